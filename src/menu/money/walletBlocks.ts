// Creates the blocks of the cashier from the lobby's data about the player's money.
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { BigMath } from '../../core/math/BigMath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { FormatService } from '../../format/FormatService';
import { ClientCurrency } from '../../format/money/ClientCurrency';
import { CurrencyModeTypes } from '../../format/money/CurrencyModeTypes';
import type { WalletRow } from '../../lobby/cells/MobileWalletCell';
import { ServerTime } from '../../net/connection/ServerTime';
import type { WalletSummary } from '../../net/parsers/records/NetworkDataParser.wallets';
import { PokerPermissions } from '../../net/vocabulary/keys/PokerPermissions';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import type { TicketRow } from '../../sessions/lobby/player/LobbyPlayer';

/**
 * The parts of the lobby that the blocks read, so that a plain object is enough to create them.
 */
export type Purse = Pick<LobbyNetwork, 'userWallets' | 'userVipData' | 'userVipLevelData' | 'userTickets'> & {
  readonly serverTime: Pick<ServerTime, 'getInterval' | 'runtimeOffset'>;
};

const { PLAYMONEY, COMPPOINTS, POCKET_BM, POCKET_TM } = CurrencyModeTypes;
/** In milliseconds. A ticket shows its expiry date if less than this time is left. */
const SOON_MS = 30 * 86_400_000;
/**
 * `tournamentState` checks these types first and shows their name instead of a start time. The
 * element type is `unknown` so that `includes` accepts any field of a ticket.
 */
const STARTS_WHEN_FULL: readonly unknown[] = [
  TableTypes.REMOTE_SITANDGO_TOURNAMENT,
  TableTypes.SITANDGO_TOURNAMENT,
  TableTypes.WINDFALL_TOURNAMENT,
];
const RUNNING: readonly unknown[] = ['RUNNING', 'SEATING', 'DEALING'];

const has = (permission: string) => ClientPermissions.checkPermission(permission);
const number = (value: number) => FormatService.format('number', value);
const points = (value: number) => formatCurrency(value, COMPPOINTS);
/**
 * The function is called without its class as `this`, so it must not depend on one.
 */
const { getLevelName: levelName } = ClientAppearanceManager;
const walletOf = ({ userWallets }: Purse, code: string) => userWallets?.find(({ wallet }) => wallet === code);
/**
 * Drops entries that are `false`, so a caller can write `condition && [key, value]` for an
 * optional row.
 */
const rows = (...all: ([key: string, value: string] | false)[]) =>
  new ArrayCollection(all.flatMap(row => (row ? { field: `{locale|${row[0]}}`, value: row[1] } : [])));

export const formatCurrency = (value: number, mode: string, pocket = ''): string =>
  `{currency|${value}|${mode}|pocket=${pocket}}`;

/**
 * A total of 0 counts as missing, and the title then shows cash + in play + bonus, with 0 for each
 * missing part. Tournament money isn't part of that sum. Without `cash`, the available amount is
 * the total minus the money in play: 10 - 4 = 6. The row for money in play appears only if `cash`
 * is known.
 */
export function realWallet(record: Pick<WalletSummary, 'wallet'> & Partial<WalletSummary>): WalletRow {
  const { wallet, total = 0, inPlay = 0, cash, bonus, tourneyMoney } = record;
  const name = ClientCurrency.instance.getWalletByCode(wallet)?.shortName || wallet;
  const money = (value: number, pocket?: string) => formatCurrency(value, name, pocket);
  return {
    titleField: `{mode|${name}}`,
    titleValue: money(total || BigMath.sum(cash ?? 0, inPlay, bonus ?? 0)),
    listProvider: rows(
      ['STR_CASHIER_TXT_AVAILABLE', money(cash ?? BigMath.sum(total, -inPlay))],
      cash !== undefined && ['STR_CASHIER_TXT_IN_GAME', money(inPlay)],
      bonus !== undefined &&
        has(Permissions.ORVANE_FEATURES_BONUS_MONEY) && ['STR_CASHIER_TXT_BONUS', money(bonus, POCKET_BM)],
      tourneyMoney !== undefined &&
        has(Permissions.ORVANE_FEATURES_TOURNAMENT_MONEY) && [
          'STR_MAINSCREEN_TXT_TOURNAMENTS_MONEY',
          money(tourneyMoney, POCKET_TM),
        ],
    ),
  };
}

export const getRealWalletsData = ({ userWallets = [] }: Purse): WalletRow[] =>
  userWallets.filter(({ wallet }) => wallet !== PLAYMONEY && wallet !== COMPPOINTS).map(realWallet);

/**
 * Returns `undefined` if the player has no wallet for play money. The amounts are formatted as
 * plain numbers, without a currency.
 */
export function getPlayWalletData(purse: Purse): WalletRow | undefined {
  const wallet = walletOf(purse, PLAYMONEY);
  return (
    wallet && {
      titleField: '{locale|STR_MAINSCREEN_TXT_PLAY_MONEY}',
      titleValue: number(wallet.total),
      listProvider: rows(
        ['STR_CASHIER_TXT_AVAILABLE', number(BigMath.sum(wallet.total, -wallet.inPlay))],
        ['STR_CASHIER_TXT_IN_GAME', number(wallet.inPlay)],
      ),
      hasResetButton: true,
    }
  );
}

/** `format` is the text style of the block. */
export function getVipPointsWalletData(purse: Purse, format: string): WalletRow | undefined {
  const [withPoints, withLevel] = [
    Permissions.ARTIFICIAL_VIPLEVELS,
    Permissions.ORVANE_FEATURES_PLAYER_CP_LEVEL,
  ].map(has);
  const wallet = walletOf(purse, COMPPOINTS);
  const state = purse.userVipLevelData;
  // Without a points wallet, or with neither permission, there is no block at all.
  if (!wallet || !(withPoints || withLevel)) return undefined;
  const title = { titleField: '{locale|STR_CASHIER_TXT_VIP_POINTS}', titleValue: points(wallet.total) };
  // Past this line the level data exists and the level may be shown, so the next check only
  // separates "level alone" from "points and level".
  if (Number.isNaN(Number(wallet.level)) || !state || !withLevel) return title;
  if (!withPoints)
    return { titleField: '{locale|STR_CASHIER_TXT_VIP_LEVEL}', titleValue: levelName(state.priority) };
  const listProvider = rows(
    ['STR_CASHIER_TXT_VIP_LEVEL', levelName(state.priority)],
    has(PokerPermissions.DIALOG_USE_WEEK_VIP_LEVEL_PERIOD) && [
      'STR_CASHIER_THIS_WEEK',
      points(state.earnedWeek),
    ],
    ['STR_CASHIER_THIS_MONTH', points(state.earnedMonth)],
    has(PokerPermissions.DIALOG_USE_QUARTER_VIP_LEVEL_PERIOD) && [
      'STR_CASHIER_THIS_QUARTER',
      points(state.earnedQuarter),
    ],
    ['STR_CASHIER_THIS_YEAR', points(state.earnedYear)],
  );
  const ladder = purse.userVipData.toArray();
  // Levels rise in steps of 1: a player with priority 1 looks for the entry with priority 2. At
  // the top there is none, and the block gets no hint about missing points.
  const next = ladder.find(({ priority }) => priority === state.priority + 1);
  if (!next) return { ...title, listProvider };
  // Both values get the style of the block: with the format "wallet", that is "wallet.infoValue".
  // A level without a name shows the text of its number, such as STR_LEVEL_2.
  const [amount, name] = [
    points(next.obtain),
    levelName(next.priority) || `{locale|STR_LEVEL_${next.priority}}`,
  ].map(text => `{format|${text}|${format}.infoValue}`);
  // The period of the last entry decides for the whole ladder. The text for an era names no date.
  // The ladder can't be empty here, because `next` was found in it.
  const info =
    ladder.at(-1)?.period === 'ERA'
      ? `{locale|STR_CASHIER_NEED_EARN_ERA|${amount}|${name}}`
      : `{locale|STR_CASHIER_NEED_EARN|${amount}|{date|DF_dateShort|${next.date}}|${name}}`;
  return { ...title, listProvider, info };
}

export const getTicketsData = ({ userTickets, serverTime }: Purse): WalletRow => ({
  titleField: '{locale|STR_TICKETS}',
  titleValue: number(userTickets.length),
  listProvider: new ArrayCollection(
    userTickets.toArray().map(ticket => ({ field: ticketText(ticket, serverTime) })),
  ),
});

/**
 * Joins the ticket's name, the tournament's state and the expiry, and leaves out what is missing.
 * The state needs a tournament id: without one, a status on the ticket is ignored.
 */
function ticketText(ticket: TicketRow, clock: Purse['serverTime']): string {
  const { to = '', tournamentId, expirationDate } = ticket;
  const state = tournamentId ? tournamentState(ticket, clock) : '';
  const expiry = ` ({locale|STR_MY_TICKETS_EXPIRE_IN} {timeLeft|${expirationDate}|0|usePrefix})`;
  // Without an expiry date this is falsy, and the text prepared above goes unused. A date in the
  // past gives a negative difference, so it's still shown.
  const soon = expirationDate && expirationDate - Date.now() < SOON_MS;
  return (
    to + (state && ` (${state})`) + (soon ? `{format|${expiry}|gridCellNoSelectText.ticketExpiration}` : '')
  );
}

/**
 * The order of the checks matters. The type wins over a start time, and a start in the future wins
 * over the status, so "late registration" or "running" can appear only when the start has passed
 * or is unknown.
 */
function tournamentState(ticket: TicketRow, clock: Purse['serverTime']): string {
  const { tournamentType: type, tournamentStart: start, tournamentStatus: status } = ticket;
  if (STARTS_WHEN_FULL.includes(type)) return `{locale|STR_${type}}`;
  if (start && clock.getInterval(start) > 0) return `{timeEvent|${start}|start|${clock.runtimeOffset}}`;
  if (status === 'LATE_REG') return '{locale|STR_MY_TICKETS_LATE_REG}';
  return RUNNING.includes(status) ? '{locale|STR_RUNNING_LOWERCASE}' : '';
}
