/*
 * Registers one table's handlers in the shared list under its own identity and hands the table's
 * calls to a function of the page, until the destructor ends both.
 */
import { Interfaces, type EventCallback } from '../../core/events/Interfaces';
import type { IExternal } from '../../net/dialogs/IExternal';
import type { BridgeHandlers } from './BridgeHandlers';

/** Bridge from one table's controller to the tables page. */
export class ExternalMobile implements IExternal {
  readonly isMain = true;

  constructor(
    private readonly _handlers: BridgeHandlers,
    private _mainCall: ((name: string, data: unknown) => void) | undefined,
  ) {}

  addHandler(name: string, callback: EventCallback, context?: unknown): void {
    this._handlers.add({ name, callback, context, bridge: this });
  }

  /**
   * Needs no bridge, since handlers are matched by name, callback and context.
   */
  removeHandler(name: string, callback: EventCallback, context?: unknown): void {
    this._handlers.remove({ name, callback, context });
  }

  makeCall(name: string, data?: unknown): undefined {
    this._mainCall?.(name, data);
  }

  /**
   * Later calls of `makeCall` do nothing, but `addHandler` would still register.
   */
  destructor(): void {
    this._handlers.removeBridge(this);
    this._mainCall = undefined;
  }
}

Interfaces.mark(ExternalMobile, 'IExternal', 'IDestructor');
