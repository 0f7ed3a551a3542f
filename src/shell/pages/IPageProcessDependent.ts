/** Element that is notified when its page or screen starts and stops. */
export interface IPageProcessDependent {
  create(): void;
  start(): void;
  stop(): void;
  close(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IPageProcessDependent: IPageProcessDependent;
  }
}
