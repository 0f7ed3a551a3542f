/** List with access by index that raises events for its changes. */
export interface IList<T = any> {
  readonly length: number;
  getItemAt(index: number): T;
}

declare module '../events/Interfaces' {
  interface Markers {
    IList: IList;
  }
}
