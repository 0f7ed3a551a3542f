import type { IEventCaller } from '../../core/events/Interfaces';

/** Named elements of a built screen. */
export type Elements = ReadonlyMap<string, unknown>;

/** Raises "select" when its selection changes. */
export interface Selectable extends Pick<IEventCaller, 'addEvent' | 'removeEvent'> {
  selected: boolean;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    ISelectable: Selectable;
    IEnableElement: { enabled: boolean };
    /** Gets the named elements of its screen when they are built. */
    IElementsDependent: { setElements(elements: Elements): void };
    /** Controls other elements and shows nothing itself. */
    IElementController: object;
  }
}
