/** A filter that draws a filter style and follows the stage's scale whenever it is updated. */
export interface IRootFilter {
  options: object;
  update(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IRootFilter: IRootFilter;
  }
}
