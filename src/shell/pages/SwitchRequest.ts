import type { MobileActions } from './MobileActions';
import type { MobilePages } from './MobilePages';
import type { SwitchPageType } from './SwitchPageType';

/** Each entry is copied onto the property of that name of a page or screen. */
export type ViewParams = Readonly<Record<string, unknown>>;

/** Which tournament's or windfall's lobby to open. */
export type TourneyParams = {
  readonly tournamentId?: string | undefined;
  readonly windfallId?: string | undefined;
  readonly uiReferrer?: string | undefined;
  readonly openRegister?: boolean | undefined;
  /** Its table opens at the same time, which has the screen; the lobby comes when the player leaves that. */
  readonly withTable?: boolean | undefined;
  /** Given when the player enters again. */
  readonly sessionId?: string | undefined;
  readonly serverUrls?: unknown;
};

export type PageRequest = {
  readonly page: MobilePages;
  readonly switchType?: SwitchPageType | undefined;
  readonly tourney?: TourneyParams;
  readonly clan?: string;
};

/** What a "switch" event carries. Pages never change the page themselves. */
export type SwitchRequest = MobileActions | PageRequest;
