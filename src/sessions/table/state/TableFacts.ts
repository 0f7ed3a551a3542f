/*
 * Flattens the server's records about one table into plain fields and tells listeners when they
 * change. The details record sets the identity, game, stakes and rules and overwrites what was
 * there. A group record mostly fills gaps, and a statistics record updates the results of the
 * player's session. The parse methods write their fields first and raise CHANGE last, so a
 * listener reads a complete update. The getters keep nothing of their own: they derive their
 * answer from the current fields at each read, including fields that other classes write without
 * an event.
 */
import { EventCaller } from '../../../core/events/EventCaller';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { BigMath } from '../../../core/math/BigMath';
import { InGameSettings } from '../../../core/settings/InGameSettings';
import type {
  SingleTable,
  TableDetails,
  TournamentTable,
} from '../../../net/parsers/table/TableDetailsDataParser';
import { PokerProtocol } from '../../../net/vocabulary/protocol/PokerProtocol';
import { FantasyType } from '../../../net/vocabulary/tables/FantasyType';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import { TableTags } from '../../../net/vocabulary/tables/TableTags';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import { lossLeft } from '../../balance/lossLeft';
import { required, type Change, type Seat, type SessionLimits } from './records';

const { LIMIT_MODE_LIMIT, LIMIT_MODE_FIXED_LIMIT, LIMIT_MODE_POT_LIMIT, LIMIT_MODE_NO_LIMIT } = PokerProtocol;

/**
 * Tournament types that parseTableDetails reports as SNG_TABLE, whatever type the record itself
 * has. That also makes isTournament true for them.
 */
const SIT_AND_GO: readonly string[] = [
  TableTypes.SITANDGO_TOURNAMENT,
  TableTypes.REMOTE_SITANDGO_TOURNAMENT,
  TableTypes.WINDFALL_TOURNAMENT,
];

/**
 * Pairs of a field name and the tag that sets it. The const assertion keeps the literal names, so
 * the compiler checks that each name is a field that can hold a boolean or undefined.
 */
const TAG_FLAGS = [
  ['bombPot', TableTags.BOMB_POT],
  ['buttonBlind', TableTags.BUTTON_BLIND],
  ['runItTwice', TableTags.RUN_IT_TWICE],
  ['runItThreeTimes', TableTags.RUN_IT_THREE_TIMES],
  ['anonymous', TableTags.ANONYMOUS],
  ['forcedShowdown', TableTags.FORCED_SHOWDOWN],
  ['anonymousForObserver', TableTags.ANONYMOUS_FOR_OBSERVER],
  ['revealedForObserver', TableTags.REVEALED_FOR_OBSERVER],
  ['burnCards', TableTags.BURN_CARDS],
] as const;

/**
 * Stands in for a group's maximum number of tables if the group gives none, or gives zero.
 */
const DEFAULT_GROUP_TABLES = 10;

/**
 * The parsed form of a range such as "5-10", next to the original text. A range with a single
 * number has no rangeMax.
 */
export interface BombPotSettings {
  period: number;
  range: string;
  rangeMin: number;
  rangeMax?: number;
}

/** The game, stakes and rules of a table: the part of `GameDetails` that all tables have. */
export class TableFacts extends EventCaller {
  tableDetails: TableDetails | undefined;
  tableId: string | undefined;
  tableName: string | undefined;
  tableNumber: string | undefined;
  tableType: string | undefined;
  type: string | undefined;
  isTournament = false;
  isWindfall: boolean | undefined;
  gameType: string = GameTypes.TEXAS_HOLDEM;
  layoutType: string = GameTypes.TEXAS_HOLDEM;
  fantasy: string | undefined = FantasyType.NONE;
  mode = '';
  pocket = '';
  boostPoker: boolean | undefined;
  limitMode: string | undefined;
  seatsTotal = 6;
  /**
   * Here and in the numeric fields below, -1 means that no value is known. For the score, a zero
   * from the server is also stored as -1.
   */
  pointScore = -1;
  stacksLow: number | undefined;
  /** The big blind, or the big bet. */
  stacksHigh: number | undefined;
  actionTimeout = 120_000;
  timeoutsMode = '';
  bombPotSettings: BombPotSettings | undefined;
  /** The seats of the game state. These are the same objects, not copies. */
  seats: Seat[] | undefined;

  // Cash tables
  description: string | undefined;
  jackpot: boolean | undefined;
  straddle: boolean | undefined;
  ante: number | undefined;
  minBuyIn = 0;
  /**
   * Stays at -1 until a cash table or a group gives a maximum. A cash table that names no maximum
   * has 0 instead.
   */
  maxBuyIn = -1;
  maxChaal = -1;
  maxPot = -1;
  blindsCount = -1;
  cap = -1;
  tableWithCap = false;
  scoring: string | undefined;
  royalty: string | undefined;
  maxEntriesPerPlayer: number | undefined;
  initialTimeBank = -1;
  additionalTimeBank = -1;
  disconnectionProtection: boolean | undefined = false;
  averagePot: number | undefined;
  handsPerHour: number | undefined;
  burnCardsRound: string | undefined;

  // Tournament tables
  shootOut: boolean | undefined;
  tournamentName: string | undefined;
  password: boolean | undefined;
  knockoutFee = 0;
  bountyJpFee = 0;
  tournamentBuyIn = 0;
  knockoutType = '';
  myTotalEntries = 0;
  isMultiEntry = false;
  isReEntry = false;

  // Tags
  tags: string[] | undefined;
  bombPot: boolean | undefined;
  buttonBlind: boolean | undefined;
  runItTwice: boolean | undefined;
  runItThreeTimes: boolean | undefined;
  anonymous: boolean | undefined;
  forcedShowdown: boolean | undefined;
  anonymousForObserver: boolean | undefined;
  revealedForObserver: boolean | undefined;
  burnCards: boolean | undefined;

  // The table's group
  groupId: string | undefined;
  groupWaitingListEntries = 0;
  groupMyWaitingListEntries = 0;
  maxAvailableTables = 0;

  // The player's session here
  sessionStatistics: Change<'getSessionStatistics'> | undefined;
  statBuyIn: number | undefined = 0;
  statBets: number | undefined = 0;
  statWins: number | undefined = 0;
  statBetsWins = 0;
  statSessionStart: number | undefined = 0;
  statHandsRaked = 0;
  statHandsTotal = 0;
  statHandsWon = 0;
  statShowdownTotal = 0;
  statShowdownWon = 0;
  statAllinTotal = 0;
  statAllinWon = 0;

  // Other classes write these fields. Changes raise no event.
  /** True in the replay of a stored hand. */
  isHistory = false;
  timeBank = -1;
  limits: SessionLimits | undefined;
  profileSettings: Change<'getProfileSettings'> | undefined;
  tableConfig: Change<'getTableConfig'> | undefined;

  /**
   * Read from the kept record, so the value is gone after destructDetails().
   */
  get shareType(): string | undefined {
    return this.tableDetails?.shareType;
  }

  /**
   * Calculated at each read, because a new value in limits raises no event that could refresh a
   * stored result.
   */
  get lossAmountLeft(): number | undefined {
    return lossLeft(this.limits, this.mode);
  }

  /**
   * Only the play money mode is excluded, so the empty mode before the first record also counts as
   * real.
   */
  get real(): boolean {
    return this.mode !== 'PLAYMONEY';
  }

  /**
   * Tournaments are played in chips, whatever currency mode the table has for its buy-in.
   */
  get playMode(): string {
    return this.isTournament ? 'CHIPS' : this.mode;
  }

  /**
   * Depends on gameType alone. parseTableDetails must therefore set gameType before it uses this
   * getter for the layout and the fantasy rule.
   */
  get isOpenFace(): boolean {
    return GameTypes.CHINESE_GAMES.includes(this.gameType);
  }

  /** True if the game has a big blind, so that players can wait for it or sit out at it. */
  get isBigBlindGame(): boolean {
    return GameTypes.BB_POSSIBILITY.includes(this.gameType);
  }

  /** The family of limits, which selects the settings of automatic buy-ins and rebuys. */
  get limitFamily(): string | undefined {
    // Pot limit shares the settings of no limit, and the two names for fixed limit become one.
    // Other modes, and undefined, pass through unchanged.
    if (this.limitMode === LIMIT_MODE_POT_LIMIT) return LIMIT_MODE_NO_LIMIT;
    return this.limitMode === LIMIT_MODE_LIMIT ? LIMIT_MODE_FIXED_LIMIT : this.limitMode;
  }

  get shootOutWinnersFromTable(): number {
    return this.tableDetails?.tournamentTable?.winnersFromTable || 0;
  }

  /** The setting that stores the player's preferred buy-in for tables like this one. */
  get preferredKey(): string {
    // Only pot limit is mapped here, unlike in limitFamily: LIMIT_MODE_LIMIT keeps its own key.
    // The order of the parts is part of the stored key, so a change to it would make saved buy-ins
    // impossible to find. Stakes of 1 and 2 at a boost table end the key with "_1_2_boost".
    const limit = this.limitMode === LIMIT_MODE_POT_LIMIT ? LIMIT_MODE_NO_LIMIT : this.limitMode;
    const parts = [this.mode, this.gameType, limit, this.stacksLow, this.stacksHigh];
    return [InGameSettings.PREFERRED_BUY_IN_VALUE, ...parts, ...(this.boostPoker ? ['boost'] : [])].join('_');
  }

  /**
   * Counts the seats with a player. The placeholders that parseTableDetails creates have no
   * playerInfo, so the count is 0 until real seats replace them.
   */
  get dealEngagedPlayers(): number {
    return this.seats?.filter(seat => seat.playerInfo).length ?? 0;
  }

  get dealMakingReadyPlayers(): number {
    return this.seats?.filter(seat => seat.makeDeal).length ?? 0;
  }

  /**
   * Compares whole tags, so a tag that is only part of a longer one doesn't match. False while no
   * tags are known.
   */
  hasTag(tag: string): boolean {
    return !!this.tags?.includes(tag);
  }

  /**
   * Replaces the facts with those of a new record. A missing record changes nothing and raises no
   * event. A record with neither a cash table nor a tournament throws before the first field is
   * written, so the former facts stay intact.
   */
  parseTableDetails(record: TableDetails | null | undefined): void {
    if (!record) return;
    const { singleTable: single, tournamentTable: tournament } = record;
    const table = required(single ?? tournament, 'table in the details');
    const { parameters } = table;
    this.tableDetails = record;
    this.tableId = record.id;
    this.tableName = record.name;
    // Ignore the "#" of an escaped character such as "&#38;".
    this.tableNumber = /(?<!&)#(?:[^#]|(?<=&)#)*$/.exec(record.name)?.[0] ?? record.name;
    // Keeps an earlier id, which parseTableGroup may have set, if the details don't name a group.
    this.groupId = record.groupId || this.groupId;
    // Empty attributes become undefined before the split. Otherwise the list would hold one empty
    // tag.
    this.tags = (single?.tableAttrs || tournament?.tournamentAttrs || undefined)?.split('|');
    // A flag is false if there are tags without this one, and undefined if the table has no tags
    // at all.
    for (const [flag, tag] of TAG_FLAGS) this[flag] = this.tags?.includes(tag);

    this.tableType = tournament?.type || TableTypes.SINGLE_TABLE;
    // Uses tableType from the line above, and isTournament then uses the result, so these lines
    // must keep their order.
    this.type = SIT_AND_GO.includes(this.tableType) ? TableTypes.SNG_TABLE : record.type;
    this.isTournament = this.type === TableTypes.TOURNAMENT_TABLE || this.type === TableTypes.SNG_TABLE;
    this.isWindfall = this.tableType === TableTypes.WINDFALL_TOURNAMENT;
    this.gameType = table.game;
    // The open-face games share one layout. The getter reads the gameType that was just set.
    this.layoutType = this.isOpenFace ? GameTypes.OFC_PINEAPPLE : table.game;
    this.fantasy = this.isOpenFace ? table.fantasy : FantasyType.NONE;
    this.mode = table.mode;
    this.pocket = tournament?.pocket ?? '';
    this.boostPoker = table.boostPoker;
    this.limitMode = table.limit;
    this.seatsTotal = table.seats.number || 0;
    this.pointScore = parameters.pointScore || -1;
    // Cash tables and tournaments name their stakes differently in the parameters.
    this.stacksLow = (single ? parameters.stakesLow : parameters.lowStake) || 0;
    this.stacksHigh = (single ? parameters.stakesHigh : parameters.highStake) || 0;
    this.actionTimeout = parameters.actionTimeout || 0;
    this.timeoutsMode = parameters.timeoutsMode ?? '';
    this.bombPotSettings = table.bombPotSettings && readBombPot(table.bombPotSettings);
    // Both methods run for every record. The one without a table resets its fields, so no cash
    // values remain at a tournament, or the reverse.
    this.takeCashTable(single);
    this.takeTournamentTable(tournament);
    // Creates a separate placeholder for each seat, so a change to one can't appear in the others.
    // With seatsTotal at 6 there are six, each with the id -1.
    this.seats = Array.from({ length: this.seatsTotal }, () => ({ id: -1 }));
    this.callEvent(SimpleCall.CHANGE);
  }

  /**
   * The money fields follow each record, even if a value is missing there. The counts of hands,
   * showdowns and all-ins keep their former values if their part is absent.
   */
  parseSessionStatistics(record: Change<'getSessionStatistics'> | null | undefined): void {
    if (!record) return;
    const { hands, showdown, allin } = record;
    this.sessionStatistics = record;
    this.statBuyIn = record.buyIn;
    this.statBets = record.bets;
    this.statWins = record.wins;
    // The net result of the session: wins of 120 and bets of 150 give -30.
    this.statBetsWins = BigMath.sum(record.wins, -(record.bets ?? 0));
    this.statSessionStart = record.sessionStartTime;
    if (hands) ({ raked: this.statHandsRaked, total: this.statHandsTotal, won: this.statHandsWon } = hands);
    if (showdown) ({ total: this.statShowdownTotal, won: this.statShowdownWon } = showdown);
    if (allin) ({ total: this.statAllinTotal, won: this.statAllinWon } = allin);
    this.callEvent(SimpleCall.CHANGE);
  }

  /**
   * Adds information of the table's group. Existing details are kept, except the buy-in limits if the group has its
   * own.
   */
  parseTableGroup(group: Change<'getTableGroup'>): void {
    this.groupId = group.id;
    this.groupWaitingListEntries = group.wait || 0;
    this.groupMyWaitingListEntries = group.myWait || 0;
    this.maxAvailableTables = group.maxAvailableTables || DEFAULT_GROUP_TABLES;
    // These fields are filled only while they are empty, so values from the details win over those
    // of the group.
    this.tableName ||= group.name ?? '';
    this.mode ||= group.mode ?? '';
    this.type ||= group.type ?? '';
    // Only a negative cap is unknown. A 0 from a cash table means that it has no cap, and it must
    // not be replaced.
    if (this.cap < 0) this.cap = group.cap || -1;
    // gameType starts with a default, so a test for an empty field can't tell whether it is known.
    // Only a group with one of the Chinese games replaces it.
    if (group.game && GameTypes.CHINESE_GAMES.includes(group.game)) this.gameType = group.game;
    // Stakes of "1/2" give 2, and missing stakes give 0. A value that is already set stays, even
    // if it is 0.
    this.stacksHigh ??= Number((group.stakes || '0/0').split('/')[1]);
    // "40/200" sets a minimum of 40 and a maximum of 200. With "40" alone, the maximum becomes -1.
    if (group.buyins) [this.minBuyIn = 0, this.maxBuyIn = -1] = group.buyins.split('/').map(Number);
    this.callEvent(SimpleCall.CHANGE);
  }

  /**
   * Releases the record and the seats without an event. The flat fields keep their last values.
   */
  destructDetails(): void {
    this.tableDetails = this.seats = undefined;
  }

  /**
   * Called with undefined for a tournament, which gives each field its value for "no cash table".
   */
  private takeCashTable(table: SingleTable | undefined): void {
    const parameters = table?.parameters ?? {};
    this.description = table?.description;
    this.jackpot = table && !!table.jackpot;
    this.straddle = table?.straddle;
    // Undefined without a cash table, but 0 for a cash table without an ante.
    this.ante = table && (parameters.ante || 0);
    this.minBuyIn = parameters.minBuyIn || 0;
    this.maxBuyIn = table ? parameters.maxBuyIn || 0 : -1;
    this.maxChaal = parameters.maxChaal || -1;
    this.maxPot = parameters.maxPot || -1;
    this.blindsCount = parameters.blindsCount || -1;
    // The difference between -1 and 0 matters to parseTableGroup, which fills in a cap only if it
    // is negative.
    this.cap = table ? parameters.cap || 0 : -1;
    this.tableWithCap = this.cap > 0;
    this.scoring = parameters.scoring;
    this.royalty = parameters.royalty;
    this.maxEntriesPerPlayer = parameters.maxEntriesPerPlayer;
    this.initialTimeBank = parameters.initialTimeBank || -1;
    this.additionalTimeBank = parameters.additionalTimeBank || -1;
    this.disconnectionProtection = table ? parameters.disconnectionProtection : false;
    this.averagePot = table && (table.statistics?.averagePot || 0);
    this.handsPerHour = table && (table.statistics?.handsPerHour || 0);
    this.burnCardsRound = table?.burnCardsRound;
  }

  /**
   * The counterpart for tournaments: at a cash table the fees become 0, the flags for entries
   * false and the optional fields undefined.
   */
  private takeTournamentTable(table: TournamentTable | undefined): void {
    this.shootOut = table?.shootout;
    this.tournamentName = table?.tournamentName;
    this.password = table?.password;
    this.knockoutFee = table?.knockoutFee || 0;
    this.bountyJpFee = table?.bountyJpFee || 0;
    this.tournamentBuyIn = table?.buyIn || 0;
    this.knockoutType = table?.knockoutType ?? '';
    this.myTotalEntries = table?.maxEntries || 0;
    this.isMultiEntry = table?.entryType === 'MULTI_ENTRY';
    this.isReEntry = table?.entryType === 'RE_ENTRY';
  }
}

function readBombPot({ period, range }: { period: number; range: string }): BombPotSettings {
  // "5-10" gives 5 and 10, while "5" gives 5 and no upper end. In that case the key is left out of
  // the result, not stored as undefined.
  const [rangeMin = 0, rangeMax] = range.split('-').map(Number);
  return { period, range, rangeMin, ...(rangeMax !== undefined && { rangeMax }) };
}
