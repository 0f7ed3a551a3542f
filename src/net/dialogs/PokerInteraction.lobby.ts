/*
 * Creates the settings of dialogs that the lobby opens. The functions hold no state: they put
 * their arguments under the field names of the settings and return a new object. Most go through
 * `plain`, which sets the level `NONE` first, so that a level among the fields would replace it.
 * `dialog` then drops the fields that are undefined, and a dialog without `modal` keeps its own
 * darkness.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { DialogState } from '../vocabulary/views/DialogState';
import { DialogStatePoker } from '../vocabulary/views/DialogStatePoker';
import { InteractionIds as Ids } from '../vocabulary/views/InteractionIds';
import { dialog, type Dialog, SHADE } from './Dialog';

/**
 * The values are unknown, so the compiler checks neither the names nor the types of the fields
 * that the functions below pass.
 */
type Fields = Readonly<Record<string, unknown>>;

/** Creates a dialog without a level, like most dialogs here. */
const plain = (id: string, fields?: Fields): Dialog => dialog(id, { level: DialogState.NONE, ...fields });

// Jackpots and prizes

export const jackpotInfo = (title: string, bountyJackpotInformation: unknown): Dialog =>
  dialog(Ids.DIALOG_JACKPOT_INFO, { title, bountyJackpotInformation });

/**
 * Without `myPayout` the field is absent from the settings, not present as undefined.
 */
export const bbj = (
  tableName: string,
  jackpotName: string,
  jackpotWinners: unknown,
  myPayout?: unknown,
): Dialog => plain(Ids.DIALOG_BBJ, { tableName, jackpotName, jackpotWinners, myPayout });

/**
 * The last three arguments are all strings, so the compiler doesn't notice when a caller swaps
 * them. `prizePool` is the one argument that gets another name, `jackpotPrizePool`.
 */
export const tournamentJackpot = (
  jackpotName: string,
  tournamentName: string,
  prizePool: unknown,
  tournamentId: string,
  tableId: string,
  windfallId: string,
): Dialog =>
  plain(Ids.DIALOG_TOURNAMENT_JACKPOT, {
    jackpotName,
    tournamentName,
    jackpotPrizePool: prizePool,
    tournamentId,
    tableId,
    windfallId,
  });

export const lottery = (lotteryPayout: unknown, lotteryName: string): Dialog =>
  plain(Ids.DIALOG_LOTTERY, { lotteryPayout, lotteryName });

export const promoCode = (code: unknown): Dialog => plain(Ids.DIALOG_PROMOTIONAL_CODES, { code });

/**
 * `network` is passed on by reference, so the dialog gets the caller's own object and not a
 * snapshot.
 */
export const contests = (network: unknown, selectedContestId: string): Dialog =>
  plain(Ids.DIALOG_CONTESTS, { network, selectedContestId });

// Games

export const waitingListGroup = (groupId: string, wait: number): Dialog =>
  plain(Ids.DIALOG_WAITING_LIST_GROUP, { groupId, wait });

/**
 * The data are nested as a whole under `disconnectionProtection`; their fields are not spread into
 * the settings.
 */
export const disconnection = (data: unknown): Dialog =>
  plain(Ids.DIALOG_DISCONNECTION, { disconnectionProtection: data });

export const filters = (position: unknown): Dialog => plain(Ids.DIALOG_FILTERS, { position });

/**
 * Sets the shade to 0.7 explicitly, on phones too, and passes the data as `rematchData`.
 */
export const findTournament = (data: unknown, mode: string, pocket: string): Dialog =>
  plain(Ids.DIALOG_FIND_TOURNAMENT, { modal: SHADE, rematchData: data, mode, pocket });

export const foundTournaments = (tournaments: unknown, runtimeOffset: number): Dialog =>
  plain(Ids.DIALOG_FOUND_TOURNAMENTS, { tournaments, runtimeOffset });

export const createPrivateTable = (data: unknown): Dialog =>
  plain(Ids.DIALOG_CREATE_PRIVATE_TABLE, { privateTable: data });

export const myTournaments = (list: unknown): Dialog =>
  plain(Ids.DIALOG_MY_TOURNAMENTS, { myTournaments: list });

export const myTables = (list: unknown): Dialog => plain(Ids.DIALOG_MY_TABLES, { myTables: list });

export const findPlayer = (runtimeOffset: number): Dialog => plain(Ids.DIALOG_FIND_PLAYER, { runtimeOffset });

/**
 * Spreading the missing fields adds nothing, so the result has just the id and the level.
 */
export const buddies = (): Dialog => plain(Ids.DIALOG_BUDDIES);

/**
 * The nickname is passed as `acceptInvitationNickname`, while the other arguments keep their
 * names.
 */
export const buddiesAcceptInvitation = (
  tournamentInfo: unknown,
  nickname: string,
  message: string,
  playerUuid: string,
): Dialog =>
  plain(Ids.DIALOG_ACCEPT_INVITATION, {
    tournamentInfo,
    acceptInvitationNickname: nickname,
    message,
    playerUuid,
  });

// The account

export const vipLevels = (vipLevelsData: unknown, userData: unknown): Dialog =>
  plain(Ids.DIALOG_VIP_LEVELS, { vipLevelData: vipLevelsData, userVipLevelData: userData });

export const editAvatar = (base64: string, cropFigure: string): Dialog =>
  plain(Ids.DIALOG_EDIT_AVATAR, { modal: SHADE, base64, cropFigure });

/**
 * The order of the bonuses is locked, active, random. `lockedBonuses` for tables starts with the
 * active ones, and since all are `unknown`, a mix-up compiles. `CpExchangeRates` has a capital
 * letter here and in `CPExchange`, unlike the other fields.
 */
export const cashier = (
  balanceInfo: unknown,
  playerLevel: unknown,
  ticketsProvider: unknown,
  cpExchangeRates: unknown,
  locked: unknown,
  active: unknown,
  random: unknown,
): Dialog =>
  plain(Ids.DIALOG_CASHIER, {
    balanceInfo,
    playerLevel,
    tickets: ticketsProvider,
    CpExchangeRates: cpExchangeRates,
    myLockedBonuses: locked,
    myActiveBonuses: active,
    myWaitingRandomBonuses: random,
  });

export const CPExchange = (balance: unknown, cpInfo: unknown, cpLevel: unknown): Dialog =>
  plain(Ids.DIALOG_CP_EXCHANGE, { balance, CpExchangeRates: cpInfo, cpLevel });

export const tickets = (dataProvider: unknown, runtimeOffset: number): Dialog =>
  plain(Ids.DIALOG_TICKETS, { userTickets: dataProvider, runtimeOffset });

export const nicknameEnter = (code: unknown): Dialog =>
  plain(Ids.DIALOG_NICKNAME_ENTER, { modal: SHADE, code });

/**
 * The device is checked at each call, not once at import. Phones get a shade of 0.9, which is
 * darker than the usual 0.7.
 */
export const changePassword = (): Dialog =>
  plain(Ids.DIALOG_CHANGE_PASSWORD, { modal: AppInfo.mobile ? 0.9 : SHADE });

/**
 * Calls `dialog` directly because it has a level of its own.
 */
export const twoFaCode = (twoFaType: string): Dialog =>
  dialog(Ids.DIALOG_SMS_CONFIRM, { level: DialogStatePoker.SMS_CONFIRMATION, modal: SHADE, twoFaType });

/**
 * Sets no level at all, so the dialog keeps its default one. This differs from `plain`, which sets
 * `NONE`.
 */
export const notificationRequest = (): Dialog => dialog(Ids.DIALOG_NOTIFICATION_REQUEST);
export const version = (): Dialog => plain(Ids.DIALOG_VERSION);

// Clans

export const clanRole = (nickname: string, memberId: unknown, role: string): Dialog =>
  dialog(Ids.DIALOG_CLAN_ROLE, { level: DialogStatePoker.PLAYER_NOTE, nickname, memberId, role });

/** `typeTransfer` is `SEND_OUT` or `CLAIM_BACK`. */
export const clanTransfer = (memberForTransfer: unknown, clanData: unknown, typeTransfer: string): Dialog =>
  dialog(Ids.DIALOG_CLAN_TRANSFERS, {
    level: DialogStatePoker.CLAN_TRANSFER,
    memberForTransfer,
    clanData,
    typeTransfer,
  });

/** `message` is shown in the empty input. */
export const find = (title: string, message: string): Dialog => dialog(Ids.DIALOG_FIND, { title, message });
