import type { Account } from './accounts/Account';
import type { Limits } from './Limits';
import type { Cents } from './money';
import type { Pace } from './Pace';
import type { Captcha } from './rest/Captcha';
import type { Line } from './sockets/Line';

/** Time limits of the rules, in milliseconds. */
export interface Times {
  /** To act on one's turn. */
  turn: number;
  /** The time bank: extra time for all turns while the player is at the table. */
  bank: number;
  /** To buy in after taking a seat. */
  buyIn: number;
}

/** The part of the server that all tables and tournaments share. */
export interface Site {
  readonly seed: string;
  readonly times: Times;
  readonly pace: Pace;
  readonly captcha: Captcha;
  readonly limits: Limits;
  readonly sockets: Set<Line>;
  /** The balance of the house, by wallet. Negative if it has paid more than it received. */
  readonly house: Record<string, Cents>;
  /** The current amount of the bad-beat jackpot. */
  jackpot: Cents;
}

export function payHouse({ house }: Site, wallet: string, amount: Cents): void {
  house[wallet] = (house[wallet] ?? 0) + amount;
}

/** Tells a player that the balance of a purse has changed. */
export function tellMoney({ sockets }: Site, account: Account, purse: string): void {
  for (const { session } of sockets) if (session?.account === account) session.tellMoney(purse);
}

export function tellInLobby({ sockets }: Site, account: Account, text: string): void {
  for (const socket of sockets) {
    if (socket.session?.account === account && socket.session.place === 'lobby') socket.send(text);
  }
}
