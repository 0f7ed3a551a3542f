/** A list that offers its items by index and announces its changes. */
export interface IList<T = any> {
  readonly length: number;
  getItemAt(index: number): T;
}

declare module '../events/Interfaces' {
  interface Markers {
    IList: IList;
  }
}
