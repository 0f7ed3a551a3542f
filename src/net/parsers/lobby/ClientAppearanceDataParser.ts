/*
 * Converts the operator's appearance settings into nested records of texts. Tag lists, mappings
 * and other groups are left out when their elements are missing, so a reader of the record must
 * expect gaps. Weights stay texts, and no number reader is used, which keeps NaN out of a record
 * that JSON couldn't represent.
 */
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { child, optional, type Parsed, record, texts } from '../fields';

const parseTag = record({
  ...texts('id', 'name'),
  ...optional.texts('icon', 'color', 'backgroundColor', 'weight', 'pinType'),
});
export type AppearanceTag = Parsed<typeof parseTag>;

/**
 * Gives `{ tag: [...] }`, or no field if the element is missing or has no Tag.
 */
const tags = (name: string) => optional.listRecord('tag', `${name}/Tag`, parseTag);

/**
 * Maps ids to names; if an id is repeated, the last name wins.
 */
const parseTagID = (list: readonly INode[]): Record<string, string> =>
  Object.fromEntries(list.map(node => [XPath.string(node, '@id'), XPath.string(node, '@name')]));

/**
 * Accepts children of any element name. An existing element without children gives `{}`, a missing
 * one no field.
 */
const mapping = (name: string) => optional.child(name, node => parseTagID(XPath.getChildren(node)));

const parseTagMapping = record({
  TableAttributes: mapping('TableAttributes'),
  TournamentAttributes: mapping('TournamentAttributes'),
  TournamentStatuses: mapping('TournamentStatuses'),
});

/**
 * `tagMapping` uses `child` and not `optional.child`, so it is an object, if need be an empty one,
 * even without a TagMapping element.
 */
const parseClientAppearanceConfig = record({
  ...optional.texts('levelsVisibility'),
  tagMapping: child('TagMapping', parseTagMapping),
  mediaStorage: optional.listRecord('animation', 'MediaStorage/Animation', record(texts('id', 'fileId'))),
  myGames: optional.child(
    'MyGames',
    record(optional.texts('color', 'backgroundColor', 'weight', 'pinTable', 'pinTournament')),
  ),
  gamesFilter: optional.child(
    'GamesFilter',
    record({
      showTableAttributes: tags('ShowTableAttributes'),
      showTournamentAttributes: tags('ShowTournamentAttributes'),
    }),
  ),
  tileImages: optional.listRecord(
    'tileImageTag',
    'TileImages/TileImageTag',
    record({ ...texts('name'), ...optional.texts('icon') }),
  ),
  tableAttributes: tags('TableAttributes'),
  tournamentAttributes: tags('TournamentAttributes'),
  tournamentStatuses: tags('TournamentStatuses'),
  tablesTags: tags('TablesTags'),
});
export type AppearanceConfig = Parsed<typeof parseClientAppearanceConfig>;

/** Parses the icons, colours and pins of lobby rows. The record must be valid JSON, because it is stored. */
export const ClientAppearanceDataParser = {
  parseClientAppearanceConfig,
  parseTagMapping,
  parseTagID,
  parseTags: (list: readonly INode[]): AppearanceTag[] => list.map(parseTag),
};
