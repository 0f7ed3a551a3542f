import { GameSettingsPanelMobile } from './GameSettingsPanelMobile';
import { TableThemeSelector } from '../TableThemeSelector';
import { TableMenuButton } from './TableMenuButton';

/** Classes that configurations create by name. */
export const tableMenuClasses = { GameSettingsPanelMobile, TableMenuButton, TableThemeSelector };
