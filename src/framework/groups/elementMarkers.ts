import type { IEventCaller } from '../../core/events/Interfaces';

/** The named elements of a built screen. */
export type Elements = ReadonlyMap<string, unknown>;

/** Raises "select" when its selection changed. */
export interface Selectable extends Pick<IEventCaller, 'addEvent' | 'removeEvent'> {
  selected: boolean;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    ISelectable: Selectable;
    IEnableElement: { enabled: boolean };
    /** Takes the named elements of its screen when they are built. */
    IElementsDependent: { setElements(elements: Elements): void };
    /** Steers other elements and shows nothing itself. */
    IElementController: object;
  }
}
