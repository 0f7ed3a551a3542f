import type { IScreensPage } from './IScreensPage';
import type { PokerMobileScreen } from './PokerMobileScreen';

export type ScreenClass = new (owner: IScreensPage) => PokerMobileScreen;

/** The class of each screen id. The application fills it at start-up. */
export class ScreensMap {
  static readonly classes: Partial<Record<string, ScreenClass>> = {};
}
