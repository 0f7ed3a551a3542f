import type { Account } from '../accounts/Account';
import type { World } from '../World';
import type { Element } from '../xml';
import type { AnswerOf, Answers } from './Answers';
import type { Line, Place } from './Line';

export type { Answers };
export type Answer<S extends Session = Session> = AnswerOf<S>;

/** What a player does on one socket: in the lobby, at a table or in the lobby of a tournament. */
export abstract class Session {
  abstract readonly place: Place;

  constructor(
    readonly world: World,
    readonly socket: Line,
    readonly account: Account,
    /** The table or the tournament; empty in the lobby. */
    readonly id: string,
  ) {}

  /** What it can answer, by the name of the request. */
  protected abstract get answers(): readonly Answers<never>[];

  handle(request: Element): void {
    const answer = this.answers.find(table => Object.hasOwn(table, request.name))?.[request.name];
    const reply = (answer as Answer<this> | undefined)?.(this, request);
    for (const element of reply === undefined ? [] : [reply].flat()) this.socket.send(element);
  }

  /** The player's purse has changed: the place tells it where it shows that money. */
  tellMoney(_purse: string): void {}

  /** The socket is gone. */
  leave(): void {}

  /** Tells the player something on all sockets but those of tables. */
  notify(text: string): void {
    for (const socket of this.world.sockets) {
      if (socket.session?.account === this.account && socket.session.place !== 'table') socket.send(text);
    }
  }
}
