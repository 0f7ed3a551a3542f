import type { IEventCaller } from '../../core/events/Interfaces';

/** A tile of the home part, as the server describes it. */
export interface QuickSeatBlock {
  readonly id: string;
  readonly type: string;
  readonly bannerLink?: string;
}

/** The panel that grows out of a tile. Raises "open", "select", "init", "hide" and "refresh". */
export interface IQuickSeat extends IEventCaller {
  readonly visible: boolean;
  readonly blockData: QuickSeatBlock | undefined;
  /** What the games are paid from, while the panel shows its balance. */
  readonly wallet: string | undefined;
  show(block: QuickSeatBlock, tile: object): void;
  hide(): void;
  /** Ends a running animation at once. */
  interrupt(): void;
  animateHide(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IQuickSeat: IQuickSeat;
  }
}
