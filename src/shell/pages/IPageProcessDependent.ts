/** An element that follows the life of the page or screen that holds it. */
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
