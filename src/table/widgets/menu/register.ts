import { GameSettingsPanelMobile } from './GameSettingsPanelMobile';
import { TableMenuButton } from './TableMenuButton';

/** What configurations make by name. */
export const tableMenuClasses = { GameSettingsPanelMobile, TableMenuButton };
