/*
 * Finds the label format that belongs to the current table skin. The settings node either holds a
 * base name, which is completed with the skin, or lists options that name the skins they apply to.
 */
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { XPath } from '../../core/xml/XPath';

const { TABLE_SKIN_SKIN_TABLE, TABLE_FORMAT_POSTFIX, TABLE_POTS_LABEL_COLOR } = PokerSettings;

/** Returns a text format that is readable on the player's felt, if the settings define one. */
export function potsLabelFormat(): string | undefined {
  // Only the part after the last underscore counts: "a_b_c" gives "c".
  const skin = AppSettings.string(TABLE_SKIN_SKIN_TABLE).split('_').at(-1);
  const node = AppSettings.node(`${TABLE_SKIN_SKIN_TABLE}${TABLE_FORMAT_POSTFIX}/${TABLE_POTS_LABEL_COLOR}`);
  if (!skin || !node) return undefined;
  const options = XPath.getChildren(node);
  if (!options.length) return `${XPath.string(node)}_${skin}`;
  // If several options list the skin, the last one wins. If none does, the result is undefined.
  const chosen = options.findLast(option => XPath.string(option, '@skins').split('|').includes(skin));
  return chosen && XPath.string(chosen, '@format');
}
