import type { EventCallback } from '../../core/events/Interfaces';

/** Connects a table with its window or page. `ExternalProtocol` has the calls. */
export interface IExternal {
  /** True for the main window. */
  readonly isMain: boolean;
  addHandler(name: string, callback: EventCallback, context?: unknown): void;
  removeHandler(name: string, callback: EventCallback, context?: unknown): void;
  /** Makes a call and returns the answer, if there is one. */
  makeCall(name: string, data?: unknown): unknown;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IExternal: IExternal;
  }
}
