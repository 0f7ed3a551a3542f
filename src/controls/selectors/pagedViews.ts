import type { Container } from 'pixi.js';
import type { IEventCaller } from '../../core/events/Interfaces';

type Listened = Pick<IEventCaller, 'addEvent' | 'removeEvent'>;

/** Shows pages side by side. One that is a scroll controller is told when it is dragged. */
export interface IPagedView {
  /** Raises the "mouseDown" with which a swipe begins. */
  readonly dispatcher: Listened;
  /** Of one page. */
  readonly width: number;
  readonly parent: Container | null;
  /** The page that shows; between two pages, a fraction. */
  positions: number;
  selectedIndex: number;
}

/** Shows which page is chosen. Raises "select" for the player's pick, "added" and "removed" for pages. */
export interface IListSelector extends Listened {
  /** How many pages there are. */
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
