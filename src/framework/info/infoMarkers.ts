import type { IList } from '../../core/lists/IList';

/** Takes data by key and shows what its configuration says of it. */
export interface IComplexInfo {
  isActive: boolean;
  setSource(key: string, value: unknown): void;
  update(): void;
  clear(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IComplexInfo: IComplexInfo;
    /** Lets the player choose among the items of a list. */
    IDataSelector: { dataProvider: IList | null };
    IDataElement: { data: unknown };
    IProgress: { value: number };
  }
}
