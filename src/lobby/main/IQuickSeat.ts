import type { IEventCaller } from '../../core/events/Interfaces';

/** Tile in the lobby's home part, with the data of the server. */
export interface QuickSeatBlock {
  readonly id: string;
  readonly type: string;
  readonly bannerLink?: string;
}

/** Panel that opens from a tile. Raises "open", "select", "init", "hide" and "refresh". */
export interface IQuickSeat extends IEventCaller {
  readonly visible: boolean;
  readonly blockData: QuickSeatBlock | undefined;
  /** The wallet that pays for the games. Set while the panel shows its balance. */
  readonly wallet: string | undefined;
  show(block: QuickSeatBlock, tile: object): void;
  hide(): void;
  /** Completes a running animation immediately. */
  interrupt(): void;
  animateHide(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IQuickSeat: IQuickSeat;
  }
}
