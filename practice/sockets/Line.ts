import type { Account } from '../accounts/Account';

export type Place = 'lobby' | 'table' | 'tournament' | 'clan';

/** One socket of a client, as those see it who talk on it. */
export interface Line {
  /** Who is where on it, once a place is entered. */
  readonly session:
    | {
        readonly place: Place;
        readonly id: string;
        readonly account: Account;
        tellMoney(purse: string): void;
      }
    | undefined;
  /** In which the site talks on it. */
  language?: string;
  readonly isOpen: boolean;
  /** Frames that have not reached the network yet, in bytes. */
  readonly backlog: number;
  send(text: string): void;
  /** Sends a frame as it is, whatever the switches say. */
  write(text: string): void;
  /** Calls back when all that has been said so far has arrived. */
  confirm(arrived: () => void): void;
  /** Says goodbye and hangs up. */
  close(): void;
  /** Hangs up without a word: the client sees code 1006. */
  drop(): void;
}
