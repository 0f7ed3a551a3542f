import type { Padding } from '../../core/geometry/Padding';
import type { Rectangle } from '../../core/geometry/Rectangle';
import type { RootContainer } from '../../display/objects/RootContainer';
import type { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { IScrollController } from '../../framework/info/infoMarkers';

export type { IScrollController };

/** Clips one content and moves it. Positions are 0 at the start and negative further on. */
export interface IScroller extends ComplexQVComponent {
  content: RootContainer | null;
  controller: IScrollController | null;
  vPosition: number;
  hPosition: number;
  vStep: number;
  hStep: number;
  skin: string;
  readonly vScrollable: boolean;
  readonly hScrollable: boolean;
  /** The room that scroll bars take. */
  readonly scrollBarPadding: Readonly<Padding> | null;
  /** What is visible, in the content's coordinates. */
  readonly vision: Rectangle | null;
  /** Tells the controller what is visible. */
  updateScrolling(): void;
  /** For owners that changed the content's size or the position. */
  updateEndPosition(vertical?: boolean, horizontal?: boolean): void;
  interruptScrolling(): void;
}

/** A head of a scrolling area that gives way before the list below it moves. */
export interface ICollapsableScrolling {
  readonly height: number;
  readonly minHeight: number;
  readonly maxHeight: number;
  /** The height that the finger asks for; above `maxHeight` while it pulls. */
  progressHeight: number;
  /** The finger let go: back to `maxHeight` if it is taller. */
  springBack(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IScroller: IScroller;
    /** Keeps touches on its children from scrolling while it answers true. */
    IScrollLocker: { locked(): boolean };
    IScrollableContent: { readonly scroller: IScroller; readonly content: RootContainer };
    /** May be lifted out of a scrolling content, to stay in place. */
    IStickyElement: object;
    ICollapsableScrolling: ICollapsableScrolling;
  }
}
