/** Takes data by key and shows what its configuration says of it. */
export interface IComplexInfo {
  isActive: boolean;
  setSource(key: string, value: unknown): void;
  update(): void;
  clear(): void;
}

/** Is told by its scroller what happens to the content. */
export interface IScrollController {
  startScrolling(): void;
  /** The part of the content that is visible. */
  updateScrolling(vision: unknown): void;
  stopScrolling(): void;
  isScrollingNow(): boolean;
  /** Ends the scrolling from outside. */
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
