import type { GameDetails } from '../../contracts/tableInfo';

/** Interface of the menu panel for its groups. */
export interface MenuOwner {
  /** Prefixes of the skins, styles and text formats. */
  readonly skin: string;
  readonly style: string;
  readonly format: string;
  readonly details: GameDetails;
  /** Sends an action to the table's controller. */
  raise(data: { action: string; selected?: boolean }): void;
  hide(): void;
}
