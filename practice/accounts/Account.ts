import { randomBytes, randomUUID, scryptSync, timingSafeEqual } from 'node:crypto';
import type { Cents } from '../money';
import { Efforts } from '../promotions/Efforts';
import { Rewards } from '../promotions/Rewards';
import type { Ticket } from '../tournaments/TournamentSettings';

/** What others see of a player. */
export interface Profile {
  uuid: string;
  nickname: string;
  /** A picture of the storage; empty for none. */
  avatar: string;
  /** A three-digit country code of ISO 3166. */
  country: string;
  city: string;
  level: number;
}

/** The place and the prize in a tournament, as they are told. */
export interface Result {
  readonly text: string;
  readonly tableId: string;
  /** On which they are under way. */
  lines: readonly { readonly isOpen: boolean; confirm(arrived: () => void): void }[];
}

/** What the server asks for once more before the player is let in. */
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

/** The answers that a player gives to questions of the tables. */
export type Ask = 'AskMe' | 'NeverAsk' | 'AlwaysAccept';
export interface Asks {
  multiBoard: Ask;
  straddle: Ask;
}

const digest = (password: string, salt: Buffer) => scryptSync(password, salt, 32, { N: 1024 });

/** A player with a password, money and settings. */
export class Account implements Profile {
  readonly uuid = randomUUID();
  nickname: string;
  avatar = '';
  country = '826';
  city = 'London';
  /** In which the site talks to the player. */
  language = 'en';
  level = 3;
  readonly rewards = new Rewards();
  readonly efforts = new Efforts();
  /** What is not on a table, by wallet. */
  readonly cash: Record<string, Cents> = {};
  /** Pays only for tournaments, by wallet. */
  readonly tournamentMoney: Record<string, Cents> = {};
  readonly tickets: Ticket[] = [];
  /** Of tournaments, as long as the player may not have got them. */
  readonly results: Result[] = [];
  /** The contests that the player has registered for, and the promotional codes that the player has used. */
  readonly contests = new Set<string>();
  readonly codes = new Set<string>();
  /** What the player has got for points, where that has a limit. */
  exchanged: Cents = 0;
  /** The player's reports of issues, each with its archive of logs. */
  readonly reports: Buffer[] = [];
  readonly buddies = new Set<string>();
  readonly muted = new Set<string>();
  readonly notes = new Map<string, { mark: string; text: string }>();
  /** Pictures that the player has uploaded. */
  readonly pictures: string[] = [];
  readonly settings = {
    showHud: true,
    multiBoard: 'AskMe' as Ask,
    straddle: 'AskMe' as Ask,
    levelStyle: 1,
    levelShown: true,
  };

  /** Until when the log-in has to wait, where it must. */
  waitUntil = 0;

  private salt = randomBytes(16);
  private hash: Buffer;

  constructor(
    /** The name to log in with. */
    readonly name: string,
    password: string,
    /** A step that the log-in demands, until it is done. */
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
