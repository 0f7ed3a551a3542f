/** Filter with a style. `update` adapts it to the current scale of the stage. */
export interface IRootFilter {
  options: object;
  update(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IRootFilter: IRootFilter;
  }
}
