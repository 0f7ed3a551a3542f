/*
 * Compares stored appearance settings with what the settings file lists and removes records that
 * don't match. Themes and table skins are checked on desktop only, cards on all devices.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { XPath } from '../../core/xml/XPath';

const { CARD_FACE, CARD_BACK, THEME_POKER, TABLE_SKIN_SKIN_TABLE, TABLE_SKIN_SKIN_CARPET } = PokerSettings;
const BORDER = PokerSettings.TABLE_SKIN_PREFIX + PokerSettings.TABLE_BORDER_SKIN_POSTFIX_DEFAULT;
const CARD_THEMES = ['move', 'classic'];

/** True if the settings file offers the value that is stored for `key`. */
const offered = (key: string, path: string, attribute = key): boolean =>
  XPath.getChildren(AppSettings.node(path)).some(
    row => XPath.string(row, `@${attribute}`, null) === AppSettings.string(key),
  );

function dropUnless(key: string, keep: boolean): void {
  if (!keep) AppSettings.removeRecord(key);
}

/** Removes stored looks that the client doesn't offer any more. */
export class SettingsChecker {
  static check(): void {
    if (AppInfo.desktop) {
      this.checkAndDropThemes();
      this.checkAndDropSkins();
    }
    this.checkAndDropCards();
  }

  static checkAndDropThemes(): void {
    dropUnless(THEME_POKER, offered(THEME_POKER, 'setting_themePoker'));
  }

  static checkAndDropSkins(): void {
    const border = AppSettings.string(BORDER);
    // Table skins aren't looked up in the settings file: the value must contain the {theme}
    // placeholder. The border may also be empty.
    dropUnless(TABLE_SKIN_SKIN_TABLE, AppSettings.string(TABLE_SKIN_SKIN_TABLE).includes('{theme}'));
    dropUnless(BORDER, !border || border.includes('{theme}'));
    dropUnless(TABLE_SKIN_SKIN_CARPET, offered(TABLE_SKIN_SKIN_CARPET, 'setting_carpets'));
  }

  static checkAndDropCards(): void {
    const faces = Object.keys(AppSettings.getRecords(CARD_FACE));
    if (!faces.length) return;
    const { desktop } = AppInfo;
    // Desktop stores one face per card theme, with keys that end in _move or _classic; other
    // devices use the plain key. Faces under other keys are dropped without a lookup.
    const known = desktop ? CARD_THEMES.map(theme => `${CARD_FACE}_${theme}`) : [CARD_FACE];
    for (const key of faces) {
      dropUnless(key, known.includes(key) && offered(key, desktop ? `setting_${key}` : 'settingCardType'));
    }
    // Outside desktop, the rows hold the card back in their value attribute instead of one named
    // after the key.
    dropUnless(
      CARD_BACK,
      desktop ? offered(CARD_BACK, `setting_${CARD_BACK}`) : offered(CARD_BACK, 'settingCardBack', 'value'),
    );
  }
}
