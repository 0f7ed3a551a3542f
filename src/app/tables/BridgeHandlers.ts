import type { EventCallback } from '../../core/events/Interfaces';
import { BroadcastAction } from '../../net/vocabulary/views/BroadcastAction';
import { ExternalProtocol } from '../../net/vocabulary/protocol/ExternalProtocol';

interface Handler {
  readonly name: string;
  readonly callback: EventCallback;
  readonly context: unknown;
  /** The bridge that registered the handler. */
  readonly bridge?: unknown;
}

/** Broadcasts that close a dialog at all tables, except at the one that has just opened it. */
const FOR_OTHERS: readonly unknown[] = [
  BroadcastAction.DIALOG_SETTINGS_OPENED,
  BroadcastAction.DIALOG_BONUSES_OPENED,
];

const same = (a: Handler, b: Handler) =>
  a.name === b.name && a.callback === b.callback && a.context === b.context;

/** Handlers that the controllers of the tables page have registered. */
export class BridgeHandlers {
  private _handlers: readonly Handler[] = [];

  add(handler: Handler): void {
    if (!this._handlers.some(other => same(other, handler))) this._handlers = [...this._handlers, handler];
  }

  remove(handler: Handler): void {
    this._handlers = this._handlers.filter(other => !same(other, handler));
  }

  removeBridge(bridge: unknown): void {
    this._handlers = this._handlers.filter(handler => handler.bridge !== bridge);
  }

  broadcast(text: string, sender: unknown): void {
    const skipsSender = FOR_OTHERS.includes(text.split('|', 1)[0]);
    for (const handler of this._handlers) {
      if (handler.name !== ExternalProtocol.BROADCAST || (skipsSender && handler.bridge === sender)) continue;
      // An earlier handler may have closed the table of this one.
      if (this._handlers.includes(handler)) Reflect.apply(handler.callback, handler.context, [text]);
    }
  }
}
