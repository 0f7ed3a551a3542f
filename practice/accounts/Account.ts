import { randomBytes, randomUUID, scryptSync, timingSafeEqual } from 'node:crypto';
import type { Cents } from '../money';
import { Efforts } from '../promotions/Efforts';
import { Rewards } from '../promotions/Rewards';
import type { Ticket } from '../tournaments/TournamentSettings';

/** The public profile of a player. */
export interface Profile {
  uuid: string;
  nickname: string;
  /** The id of a picture in the storage, or an empty string. */
  avatar: string;
  /** Three-digit country code (ISO 3166). */
  country: string;
  city: string;
  level: number;
}

/** The player's place and prize in a tournament, as a message to the client. */
export interface Result {
  readonly text: string;
  readonly tableId: string;
  /** The connections on which the message was sent, but not yet confirmed. */
  lines: readonly { readonly isOpen: boolean; confirm(arrived: () => void): void }[];
}

/** An additional step before the player can log in. */
export type LoginStep =
  | 'password'
  | 'nickname'
  | 'wait'
  | 'captcha'
  | 'webCaptcha'
  | 'code'
  | 'sms'
  | 'totp'
  | 'blocked'
  | 'news'
  | 'update';

export type Ask = 'AskMe' | 'NeverAsk' | 'AlwaysAccept';
export interface Asks {
  multiBoard: Ask;
  straddle: Ask;
}

const digest = (password: string, salt: Buffer) => scryptSync(password, salt, 32, { N: 1024 });

export class Account implements Profile {
  readonly uuid = randomUUID();
  nickname: string;
  avatar = '';
  country = '826';
  city = 'London';
  /** The language in which the server writes to the player. */
  language = 'en';
  level = 3;
  readonly rewards = new Rewards();
  readonly efforts = new Efforts();
  /** Money that is not at a table, by wallet. */
  readonly cash: Record<string, Cents> = {};
  /** Money that is valid only for tournaments, by wallet. */
  readonly tournamentMoney: Record<string, Cents> = {};
  readonly tickets: Ticket[] = [];
  /** Tournament results that the client may not have received yet. */
  readonly results: Result[] = [];
  /** The contests that the player has registered for. */
  readonly contests = new Set<string>();
  /** The promotional codes that the player has used. */
  readonly codes = new Set<string>();
  /** The cash that the player has already received for points. It has a limit. */
  exchanged: Cents = 0;
  /** The log archives of the player's problem reports. */
  readonly reports: Buffer[] = [];
  readonly buddies = new Set<string>();
  readonly muted = new Set<string>();
  readonly notes = new Map<string, { mark: string; text: string }>();
  readonly pictures: string[] = [];
  readonly settings = {
    showHud: true,
    multiBoard: 'AskMe' as Ask,
    straddle: 'AskMe' as Ask,
    levelStyle: 1,
    levelShown: true,
  };

  /** The end of the waiting time before login, for the "wait" step. */
  waitUntil = 0;

  private salt = randomBytes(16);
  private hash: Buffer;

  constructor(
    readonly name: string,
    password: string,
    /** The next step that the login requires, if any. */
    public step?: LoginStep,
  ) {
    this.nickname = name;
    this.hash = digest(password, this.salt);
  }

  knows(password: string): boolean {
    return timingSafeEqual(digest(password, this.salt), this.hash);
  }

  changePassword(password: string): void {
    this.salt = randomBytes(16);
    this.hash = digest(password, this.salt);
  }
}
