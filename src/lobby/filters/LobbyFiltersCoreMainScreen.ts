/*
 * Connects the shared filters screen to the main lobby by giving it a screen id and the root of
 * its settings.
 */
import { InGameSettings } from '../../core/settings/InGameSettings';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { LobbyFiltersCoreScreen } from './LobbyFiltersCoreScreen';

/** The filters of the main lobby. */
export class LobbyFiltersCoreMainScreen extends LobbyFiltersCoreScreen {
  get id(): string {
    return MobileScreens.FILTERS_CORE_MAIN;
  }

  protected get filtration(): string {
    return InGameSettings.LOBBY_FILTERS;
  }
}
