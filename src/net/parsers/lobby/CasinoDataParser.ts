/*
 * Reads casino games, either grouped by the tabs of the lobby, as a flat banner list, or from
 * elements that the caller has already selected. All three ways share `parseGame`, so their games
 * have the same shape.
 */
import type { INode } from '../../../core/xml/INode';
import { children, type Parsed, record, texts } from '../fields';

const parseGame = record(texts('id', 'name', 'gameType', 'image'));
export type CasinoGame = Parsed<typeof parseGame>;

const game = children('Games/Game', parseGame);

/**
 * `casinoTabs` reads from the root itself, so it exists with an empty `tab` list even without
 * CasinoTabs.
 */
const parseCasinoLobbyTabsConfig = record({
  casinoTabs: record({ tab: children('CasinoTabs/Tab', record({ ...texts('id', 'name'), game })) }),
});
export type CasinoTabsConfig = Parsed<typeof parseCasinoLobbyTabsConfig>;

/** Parses the casino games of the lobby, and those that are shown beside tables. */
export const CasinoDataParser = {
  parseCasinoLobbyTabsConfig,
  parseCasinoTableBannersConfig: record({ game }),
  parseGames: (list: readonly INode[]): CasinoGame[] => list.map(parseGame),
};
