import { InGameSettings } from '../../core/settings/InGameSettings';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { LobbyFiltersCoreScreen } from './LobbyFiltersCoreScreen';

/** Filters of a clan's lobby. Each clan has its own. */
export class LobbyFiltersCoreClanScreen extends LobbyFiltersCoreScreen {
  clanId = '';

  get id(): string {
    return MobileScreens.FILTERS_CORE_CLAN;
  }

  /** It uses the build of the main lobby's filters. */
  override get buildName(): string {
    return `${MobileScreens.FILTERS_CORE_MAIN}Screen`;
  }

  override get layoutName(): string {
    return this.buildName;
  }

  protected get filtration(): string {
    return `${InGameSettings.CLAN_FILTERS}${this.clanId}/`;
  }
}
