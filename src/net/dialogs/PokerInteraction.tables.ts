/*
 * Creates the settings of dialogs around tables and tournaments. Nearly all functions just map
 * their arguments to fields and pass them to `dialog`, which leaves out undefined ones. Defaults
 * such as '', -1 or false are values, so they do reach the dialog. `buyChipsFromGroup` does more:
 * it derives the settings from a table row, with the parser that is put into the `tableGroups`
 * slot. That slot is the only shared state.
 */
import { Slot } from '../../core/Slot';
import { DialogState } from '../vocabulary/views/DialogState';
import { DialogStatePoker } from '../vocabulary/views/DialogStatePoker';
import { InteractionIds as Ids } from '../vocabulary/views/InteractionIds';
import { TargetBalanceType } from '../vocabulary/players/TargetBalanceType';
import { GameChangesDataParser } from '../parsers/table/GameChangesDataParser';
import type { TableRow } from '../parsers/records/NetworkDataParser.tables';
import { desktopShade, dialog, type Dialog, SHADE } from './Dialog';

/**
 * Dialogs that take `Data` get the caller's fields unchanged, including any `level` or `modal`.
 */
type Data = Readonly<Record<string, unknown>>;

/**
 * Without blocking content the field is omitted and the dialog blocks the whole page. The shade is
 * 0 on phones and 0.7 elsewhere.
 */
export const connection = (restorable: boolean, blockingContent?: unknown): Dialog =>
  dialog(Ids.DIALOG_CONNECTION, { restorable, content: blockingContent, modal: desktopShade() });

/** An empty `activeTab` opens the first tab. */
export const settings = (activeTab = '', avatarTabEnabled = true, gameType?: string): Dialog =>
  dialog(Ids.DIALOG_SETTINGS, { level: DialogStatePoker.SETTINGS, activeTab, avatarTabEnabled, gameType });

/**
 * `entriesNum` becomes `entries`. Its default of -1 is kept in the settings, so the dialog can
 * tell it from a real count, even from 0.
 */
export const password = (
  uiReferrer: string,
  message = '',
  subMessage = '',
  tableId = '',
  blockingContent?: unknown,
  closeOnAnyOpen = false,
  entriesNum = -1,
  observe = false,
): Dialog =>
  dialog(Ids.DIALOG_PASSWORD, {
    level: DialogState.NONE,
    modal: desktopShade(),
    content: blockingContent,
    message,
    subMessage,
    tableId,
    closeOnAnyOpen,
    entries: entriesNum,
    observe,
    uiReferrer,
  });

/**
 * The shade is set on phones too, unlike that of `password` or `connection`.
 */
export const leaveTable = (
  waitingListEntries: number,
  isMeOnTable: boolean,
  showRematchWarn: boolean,
  loss = '',
): Dialog =>
  dialog(Ids.DIALOG_LEAVE_TABLE, {
    level: DialogState.QUESTION,
    modal: SHADE,
    waitingListEntries,
    isMeOnTable,
    showRematchWarn,
    loss,
  });

export const playerNote = (nickname: string, uuid: string, note = '', icon = ''): Dialog =>
  dialog(Ids.DIALOG_PLAYER_NOTE, { level: DialogStatePoker.PLAYER_NOTE, nickname, uuid, note, icon });

export const manageTable = (config: unknown): Dialog =>
  dialog(Ids.DIALOG_MANAGE_TABLE, { level: DialogStatePoker.MANAGE_TABLE, config });

/**
 * The data are spread after the id in `dialog`, so they must not contain an `id` field: it would
 * replace the id of the dialog. The same holds for `rebuy` and `newRound`.
 */
export const buyChips = (data: Data): Dialog => dialog(Ids.DIALOG_BUY_CHIPS, data);

/** The details of a table group that dialogs need. */
export interface TableGroupDetails {
  /**
   * Becomes the `entries` of the dialog in `buyChipsFromGroup`.
   */
  readonly maxAvailableTables: number;
}

/** Parses the details of a table group, like tables do. */
export const tableGroups = new Slot<
  (group: ReturnType<typeof GameChangesDataParser.getTableGroup>) => TableGroupDetails
>('details of table groups');

/**
 * Names just the one method that is needed, so a test can pass a plain object.
 */
interface Balances {
  requestTargetBalance(type: string, id: string, wallet: string): unknown;
}

/** Buys chips for a table group in a list of the lobby. */
export function buyChipsFromGroup(
  table: TableRow,
  balance: Balances,
  uiReferrer: string,
  message?: string,
  modal = SHADE,
): Dialog {
  const { groupId, mode, isPassword, stakesSortSource1: step } = table;
  // The slot must be filled before this call. The parser gets the group's source data, not the row
  // itself.
  const details = tableGroups.value(GameChangesDataParser.getTableGroup(table.sourceForGameDetails));
  // The balance is requested while the settings are created, and the result is passed on as it is,
  // without waiting for it. For group g in USD the request is `TABLE_GROUP`, g, USD.
  return buyChips({
    details,
    balance: balance.requestTargetBalance(TargetBalanceType.TABLE_GROUP, groupId, mode),
    entries: details.maxAvailableTables,
    min: table.buyInGroupsFrom,
    max: table.buyInGroupsTo,
    step: step === undefined ? undefined : String(step),
    groupId,
    needPassword: isPassword,
    message,
    modal,
    uiReferrer,
  });
}

/**
 * The level comes first, so a `level` in the data wins. If the data have it as undefined, the
 * settings end up without a level.
 */
export const rebuy = (data: Data): Dialog =>
  dialog(Ids.DIALOG_REBUY, { level: DialogStatePoker.BUY_CHIPS, ...data });

export const newRound = (data: Data): Dialog =>
  dialog(Ids.DIALOG_NEW_ROUND, { level: DialogStatePoker.BUY_CHIPS, ...data });

/**
 * `closeable` is false, so the player can't dismiss the dialog by closing it. The shade depends on
 * the device, as for `password`.
 */
export const rematch = (
  registration: unknown,
  rematchData: unknown,
  details: unknown,
  balance: unknown,
  runtimeOffset = 0,
  blockingContent?: unknown,
): Dialog =>
  dialog(Ids.DIALOG_REMATCH, {
    level: DialogState.NONE,
    modal: desktopShade(),
    content: blockingContent,
    closeable: false,
    registration,
    rematchData,
    details,
    balance,
    runtimeOffset,
  });

/**
 * Sets no `modal`, so the dialog's own darkness applies.
 */
export const dealMaking = (
  details: unknown,
  status: unknown,
  dealInfo: unknown,
  runtimeOffset: number,
  blockingContent?: unknown,
): Dialog =>
  dialog(Ids.DIALOG_DEAL_MAKING, {
    level: DialogStatePoker.DEAL_MAKING,
    content: blockingContent,
    details,
    status,
    dealInfo,
    runtimeOffset,
  });

export const waitingList = (data: unknown): Dialog =>
  dialog(Ids.DIALOG_WAITING_LIST, { level: DialogState.NONE, data });

/**
 * Shares its level with the dialogs for buying chips.
 */
export const rakeStructure = (details: unknown, data: unknown): Dialog =>
  dialog(Ids.DIALOG_RAKE_STRUCTURE, { level: DialogStatePoker.BUY_CHIPS, details, data });

export const royaltyInfo = (royalty: unknown): Dialog =>
  dialog(Ids.DIALOG_ROYALTY_INFO, { level: DialogState.NONE, royalty });

export const sessionStatistic = (details: unknown): Dialog =>
  dialog(Ids.DIALOG_SESSION_STATISTIC, { level: DialogState.NONE, details });

/** `numbers` are the free places in the waiting list. */
export const joinGroupWaitingList = (
  groupId: string,
  numbers: unknown,
  tablePass = '',
  uiReferrer?: string,
): Dialog =>
  dialog(Ids.DIALOG_JOIN_GROUP_WAITING_LIST, {
    level: DialogState.INFORMATION,
    modal: SHADE,
    groupId,
    numbers,
    tablePass,
    uiReferrer,
  });

/**
 * An empty `tablePass` is passed on as '' and is not omitted.
 */
export const sitOnSimilarTable = (tableId: string, tablePass = ''): Dialog =>
  dialog(Ids.DIALOG_SIT_ON_SIMILAR_TABLE, { level: DialogState.NONE, tableId, tablePass });

export const tournamentDetails = (): Dialog =>
  dialog(Ids.DIALOG_TOURNAMENT_DETAILS, { level: DialogState.INFORMATION });

/** `message` contains the texts of the result. */
export const tournamentResult = (data: unknown, message: unknown, playersRanked?: unknown): Dialog =>
  dialog(Ids.DIALOG_TOURNAMENT_RESULT, {
    modal: 0,
    title: '{locale|STR_DLG_REMATCH_RESULT}',
    message,
    rematchData: data,
    playersRanked,
  });

/**
 * `options` become the field `registration`. Arguments without a default are omitted when they are
 * undefined, while `selectedNumberOfGames` is at least present as 1.
 */
export const registration = (
  options: unknown,
  details: unknown,
  balance: unknown,
  entries?: number,
  preRegType?: string,
  askPass?: boolean,
  selectedNumberOfGames = 1,
  wrongPasswordError?: unknown,
  bountyJackpot?: unknown,
): Dialog =>
  dialog(Ids.DIALOG_REGISTRATION, {
    level: DialogStatePoker.REGISTRATION,
    modal: SHADE,
    registration: options,
    details,
    balance,
    entries,
    preRegType,
    askPass,
    selectedNumberOfGames,
    wrongPasswordError,
    bountyJackpot,
  });

/**
 * `as const` keeps the literal names, from which `limits` derives the type of its argument. A name
 * added here is both required from callers and copied to the dialog.
 */
const LIMITS = [
  'wallet',
  'cooldownPeriodLeftMillis',
  'lastSessionDate',
  'lossAmountLeft',
  'lossPeriodLeftMillis',
  'playingTimeMillis',
  'limitExists',
  'messageToPlayer',
] as const;

/**
 * Copies only the fields in `LIMITS`, so anything else in the session's object stays out of the
 * settings. The other arguments come after them. No level is set.
 */
export const limits = (
  ofSession: Readonly<Record<(typeof LIMITS)[number], unknown>>,
  limitRequest = '',
  seatIndex = -1,
  isBeforeBuyChips = false,
  externalState?: unknown,
  tableId = '',
): Dialog =>
  dialog(Ids.DIALOG_LIMITS, {
    ...Object.fromEntries(LIMITS.map(name => [name, ofSession[name]])),
    limitRequest,
    seatIndex,
    isBeforeBuyChips,
    externalState,
    tableId,
  });

/**
 * The levels are passed as `tiLevelProgress`, whereas `vipLevels` of the lobby uses
 * `vipLevelData`.
 */
export const levelProgress = (vipLevelsData: unknown): Dialog =>
  dialog(Ids.DIALOG_LEVEL_PROGRESS, { level: DialogState.NONE, tiLevelProgress: vipLevelsData });

/**
 * The active bonuses come first and the locked ones second, the reverse of `cashier`.
 */
export const lockedBonuses = (
  active: unknown,
  locked: unknown,
  random: unknown,
  animationData?: unknown,
  runtimeOffset?: number,
): Dialog =>
  dialog(Ids.DIALOG_BONUSES, {
    level: DialogState.NONE,
    myActiveBonuses: active,
    myLockedBonuses: locked,
    myWaitingRandomBonuses: random,
    bonusAnimationData: animationData,
    runtimeOffset,
  });

/**
 * The tournament goes into `details` and the table into `tableDetails`; both are unknown, so the
 * compiler can't tell them apart.
 */
export const buddiesInvite = (
  tableDetails: unknown,
  ofTournament: unknown,
  schedule: unknown,
  buyIn: unknown,
  lobbyMode: string,
  runtimeOffset: number,
): Dialog =>
  dialog(Ids.DIALOG_BUDDIES_INVITE, {
    level: DialogState.NONE,
    tableDetails,
    details: ofTournament,
    schedule,
    buyIn,
    lobbyMode,
    runtimeOffset,
  });

export const report = (): Dialog => dialog(Ids.DIALOG_REPORT, { level: DialogState.NONE });
