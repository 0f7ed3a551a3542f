import { Delay } from '../core/time/Delay';
import type { INode } from '../core/xml/INode';
import { XPath } from '../core/xml/XPath';
import type { Network } from '../net/connection/Network';
import { NetworkCall } from '../net/connection/NetworkCall';

type IsAnswer = (item: INode) => boolean;

const LIMIT_MS = 60_000;
/** Errors that never refuse a payment: server faults, and refusals about buddies, clans and limits. */
const OTHER_ERRORS = ['000', '003', '024', '025', '061', '062', '063', '078'];
/**
 * After these errors, the player can type the password again. On a tournament's own connection they can only refuse
 * an entry.
 */
export const PASSWORD_REFUSALS: readonly string[] = ['022', '023'];

/**
 * The open orders that cost money outside a table. It ensures that the player doesn't pay twice. An order outlives its
 * screen and its connection.
 */
export class PaidOrders {
  /** The function that ends each order, by order name. */
  private readonly _open = new Map<string, () => void>();

  isOpen(name: string): boolean {
    return this._open.has(name);
  }

  /**
   * Registers an order. Returns false if an order with this name is open: then send nothing. Call it while the
   * connection is up, right before sending the request. `refusals` are errors that can only refuse this order.
   */
  place(name: string, connection: Network, isAnswer: IsAnswer, refusals: readonly string[] = []): boolean {
    if (this.isOpen(name)) return false;
    const hear = (_type: string, _connection: unknown, item: INode) => {
      const code = XPath.nodeName(item) === 'Error' ? String(item.$?.code) : undefined;
      if (isAnswer(item) || (code && refusals.includes(code))) end();
      // The error may refuse another request. End the order when its own answer must have arrived.
      else if (code && !OTHER_ERRORS.includes(code)) connection.afterAnswers(end);
    };
    // After a reconnect, wait twice: the lists that show the result are requested only after the server has let the
    // player in.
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
      // A new order may have the same name by now.
      if (this._open.get(name) === end) this._open.delete(name);
    };
    let limit = startLimit();
    this._open.set(name, end);
    for (const [type, listener] of Object.entries(listeners)) connection.addEvent(type, listener);
    return true;
  }
}

// ---------------------------------------------------------------- answers

/**
 * Matches the answer to an entry in a tournament or windfall, or to its cancellation. The lobby also receives answers
 * about other games.
 */
export const answersEntry =
  (gameId: string): IsAnswer =>
  item => {
    if (!/^TournamentPlayer(Unr|R)egistered$/.test(XPath.nodeName(item))) return false;
    const { tournamentId, windfallId } = item.$ ?? {};
    return (!tournamentId && !windfallId) || [tournamentId, windfallId].includes(gameId);
  };

/** Matches the answer to an order of seats with chips: at any table, or in a fast-fold pool or a group of tables. */
export const answersSeats =
  (poolId = ''): IsAnswer =>
  item => {
    const { id, groupId, prevId, tournamentId } = item.$ ?? {};
    if (XPath.nodeName(item) !== 'OpenTable' || tournamentId || prevId) return false;
    return !poolId || [id, groupId].includes(poolId);
  };

export const answersExchange: IsAnswer = item => XPath.nodeName(item) === 'ExchangeCpSucceeded';

/** Matches the last answer to a clan's transfers. Each transfer has its own answer. */
export const answersTransfers = (count: number): IsAnswer => {
  let left = count;
  return item => XPath.nodeName(item) === 'MoneyTransferred' && --left <= 0;
};
