import type { Line, Place } from './sockets/Line';
import { escape, xml } from './xml';
import { Refusal } from './Refusal';

/** The sockets that a fault affects. A missing field matches all sockets. */
export interface Target {
  place?: Place;
  /** The id of the table or tournament. */
  id?: string;
  player?: string;
}

export interface RestFault {
  status: number;
  body?: object;
  /** The number of requests that fail. The default is one. */
  times?: number;
}

/** Simulates faults between a client and the server. */
export class Switches {
  /** Delay of all answers, in milliseconds. */
  delay = 0;
  /** Delay of the answers to single requests, in milliseconds, by request name. */
  slow: Record<string, number> = {};
  /** True if the site checks the passwords and returns a one-time password. */
  preAuth = false;
  /** The client version that is offered to all players. */
  updateOffer = '';
  /** The app version that the update configuration of the phone container offers. */
  containerOffer = '';
  /**
   * If set, the container knows only these addresses. The operator's document of servers has the working one.
   */
  deadServers: string[] = [];
  /** Web requests with a matching path are cut off without an answer. */
  unreachable: RegExp | undefined;
  /** Web requests that fail, by path. */
  readonly faults: Record<string, RestFault> = {};

  private notifications = 0;
  private isSilent = false;
  private readonly held: (() => void)[] = [];

  constructor(private readonly sockets: Iterable<Line>) {}

  /**
   * True if no data gets through, although the sockets stay open. New sockets also wait. Held messages are
   * delivered in order when the silence ends.
   */
  get silent(): boolean {
    return this.isSilent;
  }

  set silent(silent: boolean) {
    this.isSilent = silent;
    while (!this.isSilent && this.held.length) this.held.shift()!();
  }

  /** Runs the action, or delays it until data gets through again. */
  carry(act: () => void): void {
    if (this.isSilent || this.held.length) this.held.push(act);
    else act();
  }

  /** Sends a frame unchanged. Returns the number of sockets that received it. */
  sendFrame(text: string, target?: Target): number {
    return this.each(target, socket => socket.write(text));
  }

  /** Sends a frame with an element that is never closed. */
  sendBrokenXml(target?: Target): number {
    return this.sendFrame('<Message><Changes>', target);
  }

  /** Sends a frame that has only a space. */
  sendBlank(target?: Target): number {
    return this.sendFrame(' ', target);
  }

  /** Closes sockets without a closing handshake (code 1006). */
  drop(target?: Target): number {
    return this.each(target, socket => socket.drop());
  }

  /** Closes the connection as if the player had connected from another device. */
  replace(target?: Target): number {
    return this.each(target, socket => {
      socket.write('<ConnectionReplaced/>');
      socket.close();
    });
  }

  /** Tells the player that the game continues at another table. */
  moveTable(nextTable: string, target: Target = {}, nextEntry?: string): number {
    const details = { NextTable: nextTable, ...(nextEntry && { NextEntry: nextEntry }) };
    return this.sendFrame(new Refusal('034', 'The table has moved.', details).toXml(), {
      place: 'table',
      ...target,
    });
  }

  /** Announces that the tables will close. Tables that are `restorable` open again later. */
  shutDownTable(
    notice: { time?: number; restorable?: boolean; lastHand?: boolean } = {},
    target: Target = {},
  ): number {
    const attributes = { serverTime: Date.now(), ...notice };
    return this.sendFrame(xml('ShutdownTable', attributes), { place: 'table', ...target });
  }

  closeTable(nextTableId?: string, target: Target = {}): number {
    return this.sendFrame(xml('CloseTable', { nextTableId }), { place: 'table', ...target });
  }

  /** Sends a message of the operator, which the client shows. Pictures are ids of the storage. */
  notify(
    text: string,
    more: { picture?: string; icon?: string; link?: { address: string; text: string } } = {},
    target: Target = {},
  ): number {
    const { picture, icon, link } = more;
    const notification = xml(
      'NotificationMessage',
      { id: `notification-${++this.notifications}`, sendReport: true },
      xml('Text', {}, escape(text)),
      picture && xml('Picture', { clientFileId: picture }),
      icon && xml('Icon', { clientFileId: icon }),
      link && xml('Link', link),
    );
    return this.sendFrame(notification, { place: 'lobby', ...target });
  }

  /** Sends a short notice, by default to the lobby. */
  alert(text: string, target: Target = {}): number {
    return this.sendFrame(xml('Alert', {}, escape(text)), { place: 'lobby', ...target });
  }

  announceSessionEnd(milliseconds: number, target: Target = {}): number {
    return this.sendFrame(xml('SessionWillBeClosed', { time: Date.now() + milliseconds }), {
      place: 'lobby',
      ...target,
    });
  }

  /** Makes the next requests to a path fail. */
  failRest(path: string, fault: RestFault): void {
    this.faults[path] = { times: 1, ...fault };
  }

  private each({ place, id, player }: Target = {}, act: (socket: Line) => void): number {
    const hit = [...this.sockets].filter(
      ({ session }) =>
        (place === undefined || session?.place === place) &&
        (id === undefined || session?.id === id) &&
        (player === undefined || session?.account.nickname === player),
    );
    hit.forEach(act);
    return hit.length;
  }
}
