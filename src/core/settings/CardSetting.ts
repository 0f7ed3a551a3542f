import { AppInfo } from '../environment/AppInfo';
import { QVLog } from '../log/QVLog';
import { AppSettings } from './AppSettings';
import { PokerSettings } from './PokerSettings';
import { ThemesTable } from './ThemesTable';

/** Reads which card face and back the player has chosen for a table theme. */
export class CardSetting {
  /** Card themes by table theme. */
  static readonly THEMES: Readonly<Record<string, string>> = {
    [ThemesTable.MOVE]: 'move',
    [ThemesTable.EDGE]: 'classic',
  };

  /** The mobile client has one card setting for all themes. */
  static theme(tableTheme?: string | null): string {
    if (AppInfo.mobile || !tableTheme) return '';
    const key = ThemesTable.extractKey(tableTheme);
    const theme = CardSetting.THEMES[key];
    if (!theme) QVLog.error(`Cant define card theme for '${key}'..`, CardSetting);
    return theme ?? 'move';
  }

  static face(tableTheme?: string | null): string {
    return choice(PokerSettings.CARD_FACE, tableTheme);
  }

  static back(tableTheme?: string | null): string {
    return choice(PokerSettings.CARD_BACK, tableTheme);
  }

  static fourColored(): boolean {
    return AppSettings.boolean(PokerSettings.CARD_FOUR_COLORED);
  }
}

function choice(setting: string, tableTheme?: string | null): string {
  return (
    AppSettings.string(`${setting}_${CardSetting.theme(tableTheme)}`, null) ?? AppSettings.string(setting)
  );
}
