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

const supportsSpecialSkins = () => !AppInfo.os('android') || AppInfo.device.version.major > 7;

/** The settings that begin with a prefix, by the rest of their keys: the names of elements. */
const byElement = (prefix: string): [name: string, value: string][] =>
  Object.entries(AppSettings.getRecords(prefix)).map(([key, value]) => [key.slice(prefix.length), value]);

function withMode(skin: string, mode: string): string {
  const pieces = skin.split('Mode');
  return [...(pieces.length === 2 ? pieces.slice(0, 1) : pieces), mode].join('Mode');
}

/** What the settings have for tournaments of this name. A theme is named without its family there. */
function specialLook(tournament: string | undefined, theme: string, table: string) {
  const all = AppSettings.node(ClientSettings.SPECIAL_TABLES_SKINS);
  const entry = XPath.getChildren(all).find(child => tournament?.includes(XPath.nodeName(child)));
  return {
    alwaysFinal: XPath.boolean(entry ?? all, 'tableSkin/@alwaysFinal'),
    specialCarpet: XPath.boolean(entry ?? all, 'carpetSkin/@specialCarpet'),
    logo: XPath.string(entry ?? all, 'tableSkin/@tableLogo'),
    table: entry ? XPath.string(entry, `tableSkin/@${table}_${ThemesTable.extractKey(theme)}`) : '',
    carpet: entry ? XPath.string(entry, `carpetSkin/@${table}`) : '',
  };
}

function setSkin(element: unknown, skin: string): void {
  if (element) Object.assign(element, { skin });
}

function setFormat(element: unknown, format: string, skin = ''): void {
  if (!Interfaces.check(element, 'IFormated')) return;
  element.format = format;
  if (skin) setSkin(element, skin);
  Interfaces.cast(element, 'IQVRender')?.redraw();
}

/** Each child names an element: its text is the stem of a format, or its children choose by the skin. */
function applyFormats(formats: INode | null, elements: TableElements, shortName: string): void {
  for (const rule of XPath.getChildren(formats)) {
    const element = elements.get(XPath.nodeName(rule));
    const options = XPath.getChildren(rule);
    if (!options.length) setFormat(element, `${XPath.string(rule, '')}_${shortName}`);
    for (const option of options) {
      if (XPath.string(option, '@skins').split('|').includes(shortName))
        setFormat(element, XPath.string(option, '@format'), XPath.string(option, '@skin'));
    }
  }
}

/** Chooses a table's cloth, carpet, border and logo, and the text formats that go with them. */
export class TableSkinController {
  /** `table` is the name of the element that shows the table itself. */
  static update(theme: string, details: SkinDetails, elements: TableElements, table: string): void {
    const has = (skin: string) => SkinsManager.hasSource(theme, skin);
    const special = specialLook(details.tournamentName, theme, table);
    const final = (!!details.tiStatus?.finalTable || special.alwaysFinal) && supportsSpecialSkins();

    /** The player's choice, or its variant for this money or for a final. */
    const variantOf = (name: string, skin: string): string => {
      if (name === table && details.mode && AppSettings.boolean(S.TABLE_SKIN_IS_CURRENCY)) {
        const variant = withMode(skin, details.mode);
        if (has(variant) || ORIENTATIONS.every(side => has(variant + side))) return variant;
      }
      const variant = name === CARPET ? `${skin.split('_', 1)[0]}_${FINAL}` : skin + FINAL;
      return final && (name === CARPET || name === BORDER) && has(variant) ? variant : skin;
    };
    const neededSkin = (name: string, skin: string): string => {
      if (name === table)
        return final ? composeFinalTable(theme, special.table || skin) : special.table || skin;
      return name === CARPET && (!final || special.specialCarpet) ? special.carpet || skin : skin;
    };

    for (const [name, value] of byElement(S.TABLE_SKIN_PREFIX)) {
      if (!value) continue;
      const own = variantOf(name, value.replace('{theme}', ThemesTable.extractKey(theme)));
      const element = elements.get(name);
      const skin = element ? neededSkin(name, own) : own;
      if (element && !['', Lang.locale.toUpperCase(), Resolution.orientation].some(end => has(skin + end))) {
        QVLog.error(`Attempting to set a non-existent skin [${skin}] for:${name}`, TableSkinController);
        continue;
      }
      setSkin(element, skin);
      if (special.logo && has(special.logo)) setSkin(elements.get('skinLogo'), special.logo);
      const shortName = skin === own ? (special.table || own).split('_').at(-1)! : 'special';
      applyFormats(
        AppSettings.node(S.TABLE_SKIN_PREFIX + name + S.TABLE_FORMAT_POSTFIX),
        elements,
        shortName,
      );
    }
    for (const [name, format] of byElement(S.TABLE_FORMAT_PREFIX)) setFormat(elements.get(name), format);
    const seats = elements.get('seatsBuilder') as
      { all: readonly { updateTableSkins(): void }[] } | undefined;
    for (const seat of seats?.all ?? []) seat.updateTableSkins();
  }
}
