import type { Account } from '../accounts/Account';

export type Place = 'lobby' | 'table' | 'tournament' | 'clan';

/** A client's socket, as the rest of the server sees it. */
export interface Line {
  /** The player and their place. Set once the client has entered a place. */
  readonly session:
    | {
        readonly place: Place;
        readonly id: string;
        readonly account: Account;
        tellMoney(purse: string): void;
      }
    | undefined;
  /** The language in which the server writes on this socket. */
  language?: string;
  readonly isOpen: boolean;
  /** Bytes that the socket has not sent to the network yet. */
  readonly backlog: number;
  send(text: string): void;
  /** Sends a frame immediately, even if the switches delay or block messages. */
  write(text: string): void;
  /** Calls `arrived` when the client has received everything sent so far. */
  confirm(arrived: () => void): void;
  /** Closes the socket with a closing handshake. */
  close(): void;
  /** Closes the socket without a closing handshake. The client sees code 1006. */
  drop(): void;
}
