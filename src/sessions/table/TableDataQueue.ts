import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { DataQueue } from '../../net/connection/DataQueue';
import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';

const SHORTEST_BACKLOG = 10;

const isNewHand = (item: INode, index: number) => index > 0 && XPath.nodeName(item) === P.XML_NEW_HAND;
const isMarker = (item: INode) =>
  [P.XML_START_REWIND, P.XML_STOP_REWIND].some(name => name === item['#name']);

export const emptyItem = (name: string): INode => ({ '#name': name, $INode: true });

/**
 * The queue of a table. If whole hands have piled up, it marks them, so that they are applied without being
 * shown.
 */
export class TableDataQueue extends DataQueue {
  /** Returns the waiting items: all, or those with this name. */
  pending(name?: string): INode[] {
    return this._queue.filter(item => name === undefined || XPath.nodeName(item) === name);
  }

  protected override appendToQueue(items: readonly INode[], inverse: boolean): void {
    super.appendToQueue(items, inverse);
    if (inverse || this.length < SHORTEST_BACKLOG) return;
    const start = this._queue.find(isNewHand);
    const stop = this._queue.findLast(isNewHand);
    if (start === stop) return;
    this._queue = this._queue.flatMap(item => {
      if (item === start) return [emptyItem(P.XML_START_REWIND), item];
      if (item === stop) return [emptyItem(P.XML_STOP_REWIND), item];
      return isMarker(item) ? [] : [item];
    });
  }
}
