import type { GameDetails } from '../../contracts/tableInfo';

/** What the groups of the table's menu take from their panel. */
export interface MenuOwner {
  /** What the skins, styles and text formats of the parts begin with. */
  readonly skin: string;
  readonly style: string;
  readonly format: string;
  readonly details: GameDetails;
  /** Tells the table's controller. */
  raise(data: { action: string; selected?: boolean }): void;
  hide(): void;
}
