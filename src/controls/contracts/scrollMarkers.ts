import type { Padding } from '../../core/geometry/Padding';
import type { Rectangle } from '../../core/geometry/Rectangle';
import type { RootContainer } from '../../display/objects/RootContainer';
import type { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { IScrollController } from '../../framework/info/infoMarkers';

export type { IScrollController };

/** Clips its content and scrolls it. A position is 0 at the start and negative after it. */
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
  /** The space that the scroll bars take. */
  readonly scrollBarPadding: Readonly<Padding> | null;
  /** The visible area, in the coordinates of the content. */
  readonly vision: Rectangle | null;
  /** Reports the visible area to the controller. */
  updateScrolling(): void;
  /** Owners call this after they have changed the position or the size of the content. */
  updateEndPosition(vertical?: boolean, horizontal?: boolean): void;
  interruptScrolling(): void;
}

/** Header of a scrolling area. It collapses before the list below it scrolls. */
export interface ICollapsableScrolling {
  readonly height: number;
  readonly minHeight: number;
  readonly maxHeight: number;
  /** The height that follows the finger. It is above `maxHeight` while the player pulls the header down. */
  progressHeight: number;
  /** Called when the finger is released. Returns to `maxHeight` if the header is taller. */
  springBack(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IScroller: IScroller;
    /** While `locked` returns true, touches on the children don't scroll. */
    IScrollLocker: { locked(): boolean };
    IScrollableContent: { readonly scroller: IScroller; readonly content: RootContainer };
    /** Can be taken out of a scrolling content so that it stays in place. */
    IStickyElement: object;
    ICollapsableScrolling: ICollapsableScrolling;
  }
}
