/** The groups of the properties in a table's details. */
export const GameDetailsKeyGroups = {
  ANY: 'any',
  TOURNAMENT: 'torunament',
  PLAYER: 'player',
} as const;

/**
 * The union of the group texts, not of the constants' names. A row of GameDetailsRows with any
 * other group text doesn't compile.
 */
export type GameDetailsKeyGroup = (typeof GameDetailsKeyGroups)[keyof typeof GameDetailsKeyGroups];

/** The properties of a table's details. A change of a property raises an event with its name. */
export const GameDetailsKeyCore = {
  TABLE_DETAILS: 'tableDetails',
  SESSION_STATISTICS: 'sessionStatistics',
  TOURNAMENT_INFO: 'tournamentInfo',
  PLAYER_INFO: 'playerInfo',
  TOURNAMENT_DETAILS: 'tournamentDetails',
  TOURNAMENT_BUY_IN_INFO: 'tournamentBuyInInfo',
} as const;

/**
 * The "ti" at the start keeps these values apart from the core keys, which matters because a value
 * is also the name of an event. STATUS, PRIZE and BREAK start from an empty record, while the
 * other keys with a row have undefined as their empty value, so readers must check for it first.
 * BOUNTY_JACKPOT has no row, so code that walks GameDetailsRows doesn't meet it.
 */
export const GameDetailsKeyTournament = {
  STATUS: 'tiStatus',
  PRIZE: 'tiPrize',
  PARTICIPANTS: 'tiParticipants',
  ADDON: 'tiAddon',
  REBUY: 'tiRebuy',
  CURRENT_LEVEL: 'tiCurrentLevel',
  LEVEL_PROGRESS: 'tiLevelProgress',
  NEXT_LEVEL: 'tiNextLevel',
  AFTER_BREAK_LEVEL: 'tiAfterBreakLevel',
  BREAK: 'tiBreak',
  CP_EXCHANGE_LIMIT: 'tiCpExchangeLimit',
  BOUNTY_JACKPOT: 'tiBountyJackpot',
} as const;

/**
 * This key has its own prefix, "pi", and its row belongs to the PLAYER group despite the key's
 * name.
 */
export const GameDetailsKeyPlayer = {
  TOURNAMENT: 'piTournament',
} as const;

/**
 * Must stand before GameDetailsRows, whose rows are built as soon as the module loads. TOURNAMENT
 * is a group here, not the property GameDetailsKeyPlayer.TOURNAMENT.
 */
const { ANY, TOURNAMENT, PLAYER } = GameDetailsKeyGroups;

/**
 * All properties with data, with their groups. `record` is true if the empty value is an empty record instead of
 * undefined.
 */
export const GameDetailsRows: readonly { key: string; group: GameDetailsKeyGroup; record: boolean }[] = [
  { key: GameDetailsKeyCore.TABLE_DETAILS, group: ANY, record: true },
  { key: GameDetailsKeyCore.SESSION_STATISTICS, group: ANY, record: true },
  { key: GameDetailsKeyCore.TOURNAMENT_INFO, group: TOURNAMENT, record: true },
  { key: GameDetailsKeyTournament.STATUS, group: TOURNAMENT, record: true },
  { key: GameDetailsKeyTournament.PRIZE, group: TOURNAMENT, record: true },
  { key: GameDetailsKeyTournament.PARTICIPANTS, group: TOURNAMENT, record: false },
  { key: GameDetailsKeyTournament.ADDON, group: TOURNAMENT, record: false },
  { key: GameDetailsKeyTournament.REBUY, group: TOURNAMENT, record: false },
  { key: GameDetailsKeyTournament.CURRENT_LEVEL, group: TOURNAMENT, record: false },
  { key: GameDetailsKeyTournament.LEVEL_PROGRESS, group: TOURNAMENT, record: false },
  { key: GameDetailsKeyTournament.NEXT_LEVEL, group: TOURNAMENT, record: false },
  { key: GameDetailsKeyTournament.AFTER_BREAK_LEVEL, group: TOURNAMENT, record: false },
  { key: GameDetailsKeyTournament.BREAK, group: TOURNAMENT, record: true },
  { key: GameDetailsKeyTournament.CP_EXCHANGE_LIMIT, group: TOURNAMENT, record: false },
  { key: GameDetailsKeyCore.PLAYER_INFO, group: PLAYER, record: true },
  { key: GameDetailsKeyPlayer.TOURNAMENT, group: PLAYER, record: true },
];
