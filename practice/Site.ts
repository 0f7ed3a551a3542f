import type { Account } from './accounts/Account';
import type { Limits } from './Limits';
import type { Cents } from './money';
import type { Pace } from './Pace';
import type { Captcha } from './rest/Captcha';
import type { Line } from './sockets/Line';

/** Times that belong to the rules, in milliseconds. */
export interface Times {
  /** To decide in one's turn. */
  turn: number;
  /** To spend in all turns of a stay at a table, when asked for. */
  bank: number;
  /** To buy chips after taking a seat. */
  buyIn: number;
}

/** What all tables and tournaments have in common. */
export interface Site {
  readonly seed: string;
  readonly times: Times;
  readonly pace: Pace;
  readonly captcha: Captcha;
  readonly limits: Limits;
  readonly sockets: Set<Line>;
  /** What the house has won and paid, by wallet; below 0 it has given more than it got. */
  readonly house: Record<string, Cents>;
  /** What the house owes for the next bad beat. */
  jackpot: Cents;
}

export function payHouse({ house }: Site, wallet: string, amount: Cents): void {
  house[wallet] = (house[wallet] ?? 0) + amount;
}

/** Tells a player that a purse has changed. */
export function tellMoney({ sockets }: Site, account: Account, purse: string): void {
  for (const { session } of sockets) if (session?.account === account) session.tellMoney(purse);
}

export function tellInLobby({ sockets }: Site, account: Account, text: string): void {
  for (const socket of sockets) {
    if (socket.session?.account === account && socket.session.place === 'lobby') socket.send(text);
  }
}
