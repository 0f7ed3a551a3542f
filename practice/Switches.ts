import type { Line, Place } from './sockets/Line';
import { escape, xml } from './xml';
import { Refusal } from './Refusal';

/** Which sockets a disturbance hits: all that fit, so all when nothing is named. */
export interface Target {
  place?: Place;
  /** The table or tournament. */
  id?: string;
  /** The nickname of the player. */
  player?: string;
}

export interface RestFault {
  status: number;
  body?: object;
  /** How many requests fail; one when absent. */
  times?: number;
}

/** What can go wrong between a client and a server, to be made to happen. */
export class Switches {
  /** All answers come later, in milliseconds. */
  delay = 0;
  /** The answers to single requests come later, by the name of the request. */
  slow: Record<string, number> = {};
  /** Passwords are checked by the site, which gives a one-time password in their place. */
  preAuth = false;
  /** A version of the client that is offered to everybody. */
  updateOffer = '';
  /** A version of the phone's container that its update configuration offers. */
  containerOffer = '';
  /** The only addresses that the container is told; this server's then stands in the operator's document of servers. */
  deadServers: string[] = [];
  /** Web requests whose path fits are cut off without an answer. */
  unreachable: RegExp | undefined;
  /** Web requests that fail, by path. */
  readonly faults: Record<string, RestFault> = {};

  private notifications = 0;
  private isSilent = false;
  private readonly held: (() => void)[] = [];

  constructor(private readonly sockets: Iterable<Line>) {}

  /**
   * The sockets stay open, but nothing gets through, new ones included. On those that live to see the end of it nothing is lost:
   * what both sides have said meanwhile arrives then, in its order.
   */
  get silent(): boolean {
    return this.isSilent;
  }

  set silent(silent: boolean) {
    this.isSilent = silent;
    while (!this.isSilent && this.held.length) this.held.shift()!();
  }

  /** Does what needs the line as soon as something gets through. */
  carry(act: () => void): void {
    if (this.isSilent || this.held.length) this.held.push(act);
    else act();
  }

  /** Sends a frame as it is. Answers how many sockets it went to. */
  sendFrame(text: string, target?: Target): number {
    return this.each(target, socket => socket.write(text));
  }

  /** A frame with an element that never ends. */
  sendBrokenXml(target?: Target): number {
    return this.sendFrame('<Message><Changes>', target);
  }

  /** A frame of one space. */
  sendBlank(target?: Target): number {
    return this.sendFrame(' ', target);
  }

  /** Closes sockets without a farewell: code 1006. */
  drop(target?: Target): number {
    return this.each(target, socket => socket.drop());
  }

  /** As if the player had connected from elsewhere. */
  replace(target?: Target): number {
    return this.each(target, socket => {
      socket.write('<ConnectionReplaced/>');
      socket.close();
    });
  }

  /** Tells the player that the game goes on at another table. */
  moveTable(nextTable: string, target: Target = {}, nextEntry?: string): number {
    const details = { NextTable: nextTable, ...(nextEntry && { NextEntry: nextEntry }) };
    return this.sendFrame(new Refusal('034', 'The table has moved.', details).toXml(), {
      place: 'table',
      ...target,
    });
  }

  /** Announces the end of the tables; `restorable` ones come back. */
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

  /** A message of the operator, shown inside the client; its pictures are ids of the storage. */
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

  /** A short notice, in the lobby unless another place is named. */
  alert(text: string, target: Target = {}): number {
    return this.sendFrame(xml('Alert', {}, escape(text)), { place: 'lobby', ...target });
  }

  /** Announces the end of the player's session. */
  announceSessionEnd(milliseconds: number, target: Target = {}): number {
    return this.sendFrame(xml('SessionWillBeClosed', { time: Date.now() + milliseconds }), {
      place: 'lobby',
      ...target,
    });
  }

  /** Lets the next requests to a path fail. */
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
