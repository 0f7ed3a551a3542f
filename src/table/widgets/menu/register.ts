import { GameSettingsPanelMobile } from './GameSettingsPanelMobile';
import { TableThemeSelector } from '../TableThemeSelector';
import { TableMenuButton } from './TableMenuButton';

/** What configurations make by name. */
export const tableMenuClasses = { GameSettingsPanelMobile, TableMenuButton, TableThemeSelector };
