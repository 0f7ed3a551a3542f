import type { Account } from '../accounts/Account';
import type { World } from '../World';
import type { Element } from '../xml';
import type { AnswerOf, Answers } from './Answers';
import type { Line, Place } from './Line';

export type { Answers };
export type Answer<S extends Session = Session> = AnswerOf<S>;

/** A player on one socket: in the lobby, at a table, or in the lobby of a tournament or clan. */
export abstract class Session {
  abstract readonly place: Place;

  constructor(
    readonly world: World,
    readonly socket: Line,
    readonly account: Account,
    /** The id of the table or tournament. Empty in the lobby. */
    readonly id: string,
  ) {}

  /** The requests that this place can answer, by name. */
  protected abstract get answers(): readonly Answers<never>[];

  handle(request: Element): void {
    const answer = this.answers.find(table => Object.hasOwn(table, request.name))?.[request.name];
    const reply = (answer as Answer<this> | undefined)?.(this, request);
    for (const element of reply === undefined ? [] : [reply].flat()) this.socket.send(element);
  }

  /** Called when the player's balance has changed. Places that show it send the new balance. */
  tellMoney(_purse: string): void {}

  /** Called when the socket has closed. */
  leave(): void {}

  /** Sends an element to all of the player's sockets, except those at tables. */
  notify(text: string): void {
    for (const socket of this.world.sockets) {
      if (socket.session?.account === this.account && socket.session.place !== 'table') socket.send(text);
    }
  }
}
