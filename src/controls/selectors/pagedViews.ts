import type { Container } from 'pixi.js';
import type { IEventCaller } from '../../core/events/Interfaces';

type Listened = Pick<IEventCaller, 'addEvent' | 'removeEvent'>;

/** View with pages side by side. If it is a scroll controller, it is notified about drags. */
export interface IPagedView {
  /** Raises the "mouseDown" that starts a swipe. */
  readonly dispatcher: Listened;
  /** The width of one page. */
  readonly width: number;
  readonly parent: Container | null;
  /** The current page. A fraction between two pages. */
  positions: number;
  selectedIndex: number;
}

/**
 * Shows which page is selected. Raises "select" when the player selects a page, and "added" and "removed" for
 * pages.
 */
export interface IListSelector extends Listened {
  /** The number of pages. */
  readonly size: number;
  positions: number;
  selectedIndex: number;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IListSelector: IListSelector;
    IListSwitcher: Listened & { selectedIndex: number; locked: boolean; readonly userActive: boolean };
  }
}
