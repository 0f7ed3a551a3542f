/** Takes data by key and shows it as its configuration describes. */
export interface IComplexInfo {
  isActive: boolean;
  setSource(key: string, value: unknown): void;
  update(): void;
  clear(): void;
}

/** Gets notified by its scroller. */
export interface IScrollController {
  startScrolling(): void;
  /** `vision` is the visible part of the content. */
  updateScrolling(vision: unknown): void;
  stopScrolling(): void;
  isScrollingNow(): boolean;
  /** Stops the scrolling from outside. */
  interruptScrolling(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IComplexInfo: IComplexInfo;
    IScrollController: IScrollController;
    IDataElement: { data: unknown };
    IProgress: { value: number };
  }
}
