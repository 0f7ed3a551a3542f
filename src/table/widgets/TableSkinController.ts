/*
 * Works out which skin each element of a poker table gets and assigns it. For each skin setting,
 * update first derives a variant for the currency or a final table, then lets a special tournament
 * look replace it, and checks that the result exists before assigning it. The final part of the
 * skin name then selects text formats for other elements. Plain format settings follow, and the
 * seats are refreshed last, when the new skins and formats are in place.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { ClientSettings } from '../../core/settings/ClientSettings';
import { PokerSettings as S } from '../../core/settings/PokerSettings';
import { ThemesTable } from '../../core/settings/ThemesTable';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { Lang } from '../../format/locale/Lang';
import type { TableElements } from '../contracts/markers';
import { APPEND_FINAL_TABLE as FINAL, composeFinalTable, ORIENTATIONS } from './finalTable';

interface SkinDetails {
  readonly mode?: string | undefined;
  readonly tournamentName?: string | undefined;
  readonly tiStatus?: { readonly finalTable?: boolean | undefined } | undefined;
}

const CARPET = S.TABLE_SKIN_POSTFIX_CARPET;
const BORDER = S.TABLE_BORDER_SKIN_POSTFIX_DEFAULT;

/**
 * On Android, final table looks need major version 8 or later. Other systems have no such limit.
 */
const supportsSpecialSkins = () => !AppInfo.os('android') || AppInfo.device.version.major > 7;

/** Returns the settings with a prefix. The rest of each key is the name of an element. */
const byElement = (prefix: string): [name: string, value: string][] =>
  Object.entries(AppSettings.getRecords(prefix)).map(([key, value]) => [key.slice(prefix.length), value]);

/**
 * Adds the currency to a skin name, or replaces the one it has. With EUR, "skinTable_move" and
 * "skinTable_moveModeUSD" both become "skinTable_moveModeEUR". A name that contains "Mode" more
 * than once keeps all its parts and gets the currency appended.
 */
function withMode(skin: string, mode: string): string {
  const pieces = skin.split('Mode');
  return [...(pieces.length === 2 ? pieces.slice(0, 1) : pieces), mode].join('Mode');
}

/** Returns the special skins for tournaments with this name. Theme names have no suffix there. */
function specialLook(tournament: string | undefined, theme: string, table: string) {
  const all = AppSettings.node(ClientSettings.SPECIAL_TABLES_SKINS);
  // The first entry whose node name occurs in the tournament name wins, so the order of the
  // entries matters. Without a match, the flags and the logo are read from the root node, while
  // table and carpet stay empty.
  const entry = XPath.getChildren(all).find(child => tournament?.includes(XPath.nodeName(child)));
  return {
    alwaysFinal: XPath.boolean(entry ?? all, 'tableSkin/@alwaysFinal'),
    specialCarpet: XPath.boolean(entry ?? all, 'carpetSkin/@specialCarpet'),
    logo: XPath.string(entry ?? all, 'tableSkin/@tableLogo'),
    table: entry ? XPath.string(entry, `tableSkin/@${table}_${ThemesTable.extractKey(theme)}`) : '',
    carpet: entry ? XPath.string(entry, `carpetSkin/@${table}`) : '',
  };
}

/**
 * A missing element is ignored, as settings may name elements that this table does not have.
 */
function setSkin(element: unknown, skin: string): void {
  if (element) Object.assign(element, { skin });
}

/**
 * Elements without the IFormated mark are left alone, and an empty skin keeps the current one.
 */
function setFormat(element: unknown, format: string, skin = ''): void {
  if (!Interfaces.check(element, 'IFormated')) return;
  element.format = format;
  if (skin) setSkin(element, skin);
  Interfaces.cast(element, 'IQVRender')?.redraw();
}

/**
 * Applies text formats to elements. Each rule has the name of an element. Its text is the prefix of a format,
 * or its children define formats for certain skins.
 */
function applyFormats(formats: INode | null, elements: TableElements, shortName: string): void {
  for (const rule of XPath.getChildren(formats)) {
    const element = elements.get(XPath.nodeName(rule));
    const options = XPath.getChildren(rule);
    // A rule without children joins its text and the short name: "a.b" with "move" gives
    // "a.b_move".
    if (!options.length) setFormat(element, `${XPath.string(rule, '')}_${shortName}`);
    for (const option of options) {
      if (XPath.string(option, '@skins').split('|').includes(shortName))
        setFormat(element, XPath.string(option, '@format'), XPath.string(option, '@skin'));
    }
  }
}

/** Selects the felt, carpet, border and logo of a table, and the matching text formats. */
export class TableSkinController {
  /** `table` is the name of the element for the table itself. */
  static update(theme: string, details: SkinDetails, elements: TableElements, table: string): void {
    const has = (skin: string) => SkinsManager.hasSource(theme, skin);
    const special = specialLook(details.tournamentName, theme, table);
    const final = (!!details.tiStatus?.finalTable || special.alwaysFinal) && supportsSpecialSkins();

    /** Returns the selected skin, or its variant for this currency or for a final table. */
    const variantOf = (name: string, skin: string): string => {
      if (name === table && details.mode && AppSettings.boolean(S.TABLE_SKIN_IS_CURRENCY)) {
        // The currency variant is used only if it exists as it is or for both orientations.
        // Otherwise the plain skin stays.
        const variant = withMode(skin, details.mode);
        if (has(variant) || ORIENTATIONS.every(side => has(variant + side))) return variant;
      }
      // The carpet keeps only the part before its first underscore, so "skinCarpet_night" becomes
      // "skinCarpet_TypeFinal" and all carpets share one final variant. Other names get the suffix
      // appended.
      const variant = name === CARPET ? `${skin.split('_', 1)[0]}_${FINAL}` : skin + FINAL;
      return final && (name === CARPET || name === BORDER) && has(variant) ? variant : skin;
    };
    const neededSkin = (name: string, skin: string): string => {
      if (name === table)
        return final ? composeFinalTable(theme, special.table || skin) : special.table || skin;
      // At a final table the carpet chosen by variantOf stays, unless the special look sets
      // specialCarpet.
      return name === CARPET && (!final || special.specialCarpet) ? special.carpet || skin : skin;
    };

    for (const [name, value] of byElement(S.TABLE_SKIN_PREFIX)) {
      if (!value) continue;
      const own = variantOf(name, value.replace('{theme}', ThemesTable.extractKey(theme)));
      const element = elements.get(name);
      const skin = element ? neededSkin(name, own) : own;
      // A skin counts as present if it exists plain, with the upper-case locale, or with the
      // current orientation. Otherwise the element keeps its old skin, and the formats of this
      // setting are skipped too.
      if (element && !['', Lang.locale.toUpperCase(), Resolution.orientation].some(end => has(skin + end))) {
        QVLog.error(`Attempting to set a non-existent skin [${skin}] for:${name}`, TableSkinController);
        continue;
      }
      setSkin(element, skin);
      if (special.logo && has(special.logo)) setSkin(elements.get('skinLogo'), special.logo);
      // The short name is the piece after the last underscore, such as "move" for
      // "skinTable_move". If neededSkin replaced the skin, the short name is "special", and rules
      // can match that word.
      const shortName = skin === own ? (special.table || own).split('_').at(-1)! : 'special';
      applyFormats(
        AppSettings.node(S.TABLE_SKIN_PREFIX + name + S.TABLE_FORMAT_POSTFIX),
        elements,
        shortName,
      );
    }
    // Runs after the rules above, so a plain format setting overrides a format that a rule gave
    // the same element.
    for (const [name, format] of byElement(S.TABLE_FORMAT_PREFIX)) setFormat(elements.get(name), format);
    const seats = elements.get('seatsBuilder') as
      { all: readonly { updateTableSkins(): void }[] } | undefined;
    for (const seat of seats?.all ?? []) seat.updateTableSkins();
  }
}
