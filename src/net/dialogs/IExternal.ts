import type { EventCallback } from '../../core/events/Interfaces';

/** How a table talks with the window or the page that holds it; the calls are those of `ExternalProtocol`. */
export interface IExternal {
  /** Whether this is the main window. */
  readonly isMain: boolean;
  addHandler(name: string, callback: EventCallback, context?: unknown): void;
  removeHandler(name: string, callback: EventCallback, context?: unknown): void;
  /** Gives the holder's answer, if there is one. */
  makeCall(name: string, data?: unknown): unknown;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IExternal: IExternal;
  }
}
