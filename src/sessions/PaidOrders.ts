import { Delay } from '../core/time/Delay';
import type { INode } from '../core/xml/INode';
import { XPath } from '../core/xml/XPath';
import type { Network } from '../net/connection/Network';
import { NetworkCall } from '../net/connection/NetworkCall';

type IsAnswer = (item: INode) => boolean;

const LIMIT_MS = 60_000;
/** Errors that refuse no payment: faults of the server, and refusals about buddies, clans and limits. */
const OTHER_ERRORS = ['000', '003', '024', '025', '061', '062', '063', '078'];
/** The player types the password again. On a tournament's own connection only an entry can be refused for it. */
export const PASSWORD_REFUSALS: readonly string[] = ['022', '023'];

/**
 * The orders under way that cost money outside a table, so that none is paid twice. An order outlives the screen that placed
 * it, and also its connection.
 */
export class PaidOrders {
  /** The function that ends each order, by the order's name. */
  private readonly _open = new Map<string, () => void>();

  /** True if an order of that name is under way. */
  isOpen(name: string): boolean {
    return this._open.has(name);
  }

  /**
   * Answers false if an order of that name is under way: then nothing may be sent. To be called while the connection is up, right
   * before the request goes out. The errors in `refusals` can refuse nothing but this order.
   */
  place(name: string, connection: Network, isAnswer: IsAnswer, refusals: readonly string[] = []): boolean {
    if (this.isOpen(name)) return false;
    const hear = (_type: string, _connection: unknown, item: INode) => {
      const code = XPath.nodeName(item) === 'Error' ? String(item.$?.code) : undefined;
      if (isAnswer(item) || (code && refusals.includes(code))) end();
      // It may refuse something else: after this time the answer to the order would be there.
      else if (code && !OTHER_ERRORS.includes(code)) connection.afterAnswers(end);
    };
    // The lists that show what became of the order are asked for only after the server has let the player in.
    const comeBack = () => {
      limit.destructor();
      limit = startLimit();
      connection.afterAnswers(() => connection.afterAnswers(end));
    };
    const startLimit = (): Delay =>
      Delay.wait(LIMIT_MS, () => {
        if (connection.connected || connection.destroyed) end();
        else limit = startLimit();
      });
    const listeners = {
      [NetworkCall.ASYNCH_DATA]: hear,
      [NetworkCall.SYNCH_DATA]: hear,
      [NetworkCall.CONNECTION_ESTABLISHED]: comeBack,
    };
    const end = () => {
      limit.destructor();
      for (const [type, listener] of Object.entries(listeners)) connection.removeEvent(type, listener);
      // By now the name may belong to a new order.
      if (this._open.get(name) === end) this._open.delete(name);
    };
    let limit = startLimit();
    this._open.set(name, end);
    for (const [type, listener] of Object.entries(listeners)) connection.addEvent(type, listener);
    return true;
  }
}

// ---------------------------------------------------------------- answers

/** For an entry in a tournament or windfall, or for giving one up. The lobby also tells of other games. */
export const answersEntry =
  (gameId: string): IsAnswer =>
  item => {
    if (!/^TournamentPlayer(Unr|R)egistered$/.test(XPath.nodeName(item))) return false;
    const { tournamentId, windfallId } = item.$ ?? {};
    return (!tournamentId && !windfallId) || [tournamentId, windfallId].includes(gameId);
  };

/** For seats with chips: anywhere, or in a fast-fold pool or a group of tables. */
export const answersSeats =
  (poolId = ''): IsAnswer =>
  item => {
    const { id, groupId, prevId, tournamentId } = item.$ ?? {};
    if (XPath.nodeName(item) !== 'OpenTable' || tournamentId || prevId) return false;
    return !poolId || [id, groupId].includes(poolId);
  };

export const answersExchange: IsAnswer = item => XPath.nodeName(item) === 'ExchangeCpSucceeded';

/** For a clan's transfers, each of which is answered by itself. */
export const answersTransfers = (count: number): IsAnswer => {
  let left = count;
  return item => XPath.nodeName(item) === 'MoneyTransferred' && --left <= 0;
};
