import type { MobileActions } from './MobileActions';
import type { MobilePages } from './MobilePages';
import type { SwitchPageType } from './SwitchPageType';

/** Each entry sets the property with the same name on a page or screen. */
export type ViewParams = Readonly<Record<string, unknown>>;

/** The tournament or windfall whose lobby opens. */
export type TourneyParams = {
  readonly tournamentId?: string | undefined;
  readonly windfallId?: string | undefined;
  readonly uiReferrer?: string | undefined;
  readonly openRegister?: boolean | undefined;
  /**
   * True if the tournament's table opens at the same time. The table is shown first, and the lobby when the
   * player leaves the table.
   */
  readonly withTable?: boolean | undefined;
  /** Set when the player re-enters. */
  readonly sessionId?: string | undefined;
  readonly serverUrls?: unknown;
};

export type PageRequest = {
  readonly page: MobilePages;
  readonly switchType?: SwitchPageType | undefined;
  readonly tourney?: TourneyParams;
  readonly clan?: string;
};

/** Data of a "switch" event. Pages never change the page themselves. */
export type SwitchRequest = MobileActions | PageRequest;
