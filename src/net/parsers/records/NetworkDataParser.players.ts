/*
 * Turns the XML node of a player into a plain row, and reads medals and awards in the same style.
 * Small readers made with record each cover one group of fields, and parsePlayer merges their
 * results with values it derives itself, such as the masked name, the blanked city and the stack.
 * An Entry child, where there is one, replaces the player node as the source of the row's stack
 * and bounty, while the chips still come from the player node.
 */
import { Lang } from '../../../format/locale/Lang';
import { XPath } from '../../../core/xml/XPath';
import { Countries } from '../../vocabulary/players/Countries';
import { MedalTypes } from '../../vocabulary/players/MedalTypes';
import {
  booleans,
  children,
  labels,
  nonZero,
  number,
  numbers,
  optional,
  type Parsed,
  record,
  type Source,
  text,
  texts,
} from '../fields';
import { parseTournamentPrize } from './NetworkDataParser.prizes';

/** The settings and permissions for lists of players. */
export interface PlayerSettings {
  /**
   * Each of these three flags blanks the city for one country code in RENAMED.
   */
  useTessamira?: boolean;
  useMarvesaan?: boolean;
  useQuorvex?: boolean;
  awardsPermission?: boolean;
}

/**
 * Countries that a brand may show under another name. Their cities are hidden, because they would reveal the country.
 */
const RENAMED = { useTessamira: '380', useMarvesaan: '780', useQuorvex: '533' } as const;

/**
 * parsePlayer spreads this record last, so a field added here replaces a computed one of the same
 * name.
 */
const readPlayer = record({
  ...texts('uuid', 'avatar'),
  ...labels('anonym'),
  ...numbers('prizeAmount'),
  bountyJpWin: number('@bountyJpWin', 0),
  ...booleans('buddy', 'deal'),
  noteInfo: text('PlayerNotes!#'),
  noteMark: text('PlayerNotes/@mark'),
  entryNumber: number('Entry/@number'),
});

const readAwards = children('Awards/*', record(texts('id', 'medalId')));

/**
 * Returns an empty object if the player has neither Chips nor a stack attribute. The size in Chips
 * wins over the attribute. A size of 0 is kept only if Chips states it: stack="0" alone gives no
 * stackSize.
 */
function readChips(node: Source, hideStack: boolean): { bet?: number; cap?: number; stackSize?: number } {
  if (!XPath.exists(node, 'Chips') && !XPath.exists(node, '@stack')) return {};
  const chips = XPath.node(node, 'Chips');
  const stackSize = XPath.number(chips, '@stack-size', XPath.number(node, '@stack', 0));
  const isKnown = XPath.exists(chips, '@stack-size') || stackSize !== 0;
  // Hiding the stack removes only stackSize. The bets stay.
  return { ...readBets(chips), ...(isKnown && !hideStack && { stackSize }) };
}
const readBets = record(optional.numbers('bet', 'cap'));

const readLocation = record({
  // The null default marks a missing attribute, so the lookup moves on to the country on the
  // player node.
  countryId: node =>
    XPath.string(node, 'Location/@countryId', null) ?? XPath.string(node, '@country', null) ?? undefined,
  network: optional.text('Location/@network'),
  city: optional.text('Location/@city'),
});

/**
 * parsePlayer spreads these values of the player's own node after those of the entry, so the
 * player's own ones win.
 */
const readKnockouts = record(optional.numbers('count', 'prize'));
const readEntryKnockouts = record({ count: nonZero('@count'), prize: nonZero('@prize') });

/** Parses a player in a list of winners or participants. */
export function parsePlayer(
  node: Source,
  settings: PlayerSettings,
  isAnonymousTable?: boolean | null,
  wallet?: string,
  rank?: number,
  tableId = '',
  hasRebuys = false,
  hasAddons = false,
  hideStack = false,
) {
  const player = readPlayer(node);
  const { anonym, uuid } = player;
  const entry = XPath.node(node, 'Entry');
  // For a player without an entry, both knockout lookups below find the same node.
  const source = entry ?? node;
  const knockouts = XPath.node(source, 'Knockouts');
  const own = XPath.node(node, 'Knockouts');
  const bounty = XPath.number(knockouts, '@bounty');
  const countryId = XPath.string(node, 'Location/@countryId');
  const countryLabel = Countries.instance.getCountryNameByCode(countryId);
  const isRenamed = Object.entries(RENAMED).some(
    ([name, id]) => id === countryId && settings[name as keyof typeof RENAMED],
  );
  // At a table that isn't anonymous, anonymous players all get the same name.
  const isMasked = isAnonymousTable === false && !!anonym && !uuid;
  // Masking needs isAnonymousTable to be exactly false. With null or undefined, an anonymous
  // player appears under the anonymous label, which is the fallback for the nickname.
  const nickname = isMasked ? '*****' : XPath.string(node, '@nickname!##', anonym);
  const level = XPath.string(node, '@level');
  // An empty list adds no medals field at all, because its length of 0 spreads to nothing.
  const awards = anonym || !settings.awardsPermission ? [] : readAwards(node);
  // This can differ from chips.stackSize, which ignores the entry. With stack="7" and 40 chips in
  // the entry, the row has a stack of 40 and chips of 7.
  const stack = XPath.number(source, 'Chips/@stack-size', XPath.number(node, 'Chips/@stack-size-new'));
  // The table is looked up in the entry, then on the player, and last in the argument. The order
  // of the spreads matters, since later fields replace earlier ones.
  return {
    nick: nickname,
    nickname,
    anonymous: !!anonym,
    country: countryLabel && Lang.lang(countryLabel),
    countryId,
    city: isRenamed ? '' : XPath.string(node, 'Location/@city'),
    ...(awards.length && { medals: awards }),
    ...(rank !== undefined && { rank }),
    tableId: XPath.string(entry, 'Table/@tableId', XPath.string(node, '@tableId', tableId)),
    entryId: XPath.string(entry, '@entryId', XPath.string(node, '@entryId')),
    playerLevelIcon: level,
    level,
    stack: hideStack ? 0 : stack,
    bounty,
    knockoutPrize: XPath.number(knockouts, '@prize'),
    knockoutCount: XPath.number(knockouts, '@count'),
    prize: parseTournamentPrize(node, hasRebuys, hasAddons, wallet),
    chips: readChips(node, hideStack),
    location: XPath.exists(node, 'Location') ? readLocation(node) : {},
    ...(own && {
      knockouts: {
        bounty: XPath.number(own, '@bounty', bounty),
        ...readEntryKnockouts(knockouts),
        ...readKnockouts(own),
      },
    }),
    ...player,
  };
}
export type PlayerRow = ReturnType<typeof parsePlayer>;

const MEDALS: readonly string[] = Object.values(MedalTypes);

export const parseMedal = record({
  ...texts('id', 'name', 'weight', 'bigImageId', 'description', 'smallImageId'),
  // A type that isn't in MedalTypes becomes undefined, so it can't pass for a known one.
  type: node => {
    const type = XPath.string(node, '@type');
    return MEDALS.includes(type) ? type : undefined;
  },
});
export type Medal = Parsed<typeof parseMedal>;

/** A medal that a player has received. */
export const parseAward = record({
  ...texts('id', 'uuid', 'time', 'comment', 'grantee', 'medalId'),
  ...labels('nickname'),
});
export type Award = Parsed<typeof parseAward>;
