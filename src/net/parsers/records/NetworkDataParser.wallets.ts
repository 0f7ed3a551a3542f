/*
 * Builds the balance summary of one wallet, and the list of rates at which comp points can be
 * exchanged. parseWalletBalance picks a reader by the wallet's code; each reader returns partial
 * amounts, or null to hide the wallet. The amounts are laid over zero defaults, and then the kinds
 * of money named in the settings are added to both the available and the total sum.
 */
import { BigMath } from '../../../core/math/BigMath';
import { AppSettings } from '../../../core/settings/AppSettings';
import { ClientCurrency } from '../../../format/money/ClientCurrency';
import { CurrencyModeTypes as Modes } from '../../../format/money/CurrencyModeTypes';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import type { CpExchangeInfo } from '../lobby/LobbyDataParser.answers';
import type { BonusItem } from './NetworkDataParser.bonuses';
import type { WalletBalance } from '../lobby/PlayerInfoDataParser';

const SETTING_AVAILABLE = 'CUREERNCY_MODES_IN_AVAILABLE_BALANCE';
const AVAILABLE_BY_DEFAULT = [Modes.POCKET_BM, Modes.POCKET_GB];

/** The summary of a wallet for the player. */
export interface WalletSummary {
  wallet: string;
  /**
   * Starts as the money that isn't in play and grows by the kinds of money that the settings name.
   */
  available: number;
  total: number;
  inPlay: number;
  cash: number;
  bonus: number;
  tourneyMoney: number;
  /**
   * Remains false in the summaries built here, because a hidden wallet gives null instead of a
   * summary.
   */
  hidden: boolean;
  /** The player's level, for the wallet of comp points. */
  level?: string | undefined;
  preferred: boolean;
}

type Amounts = Partial<WalletSummary>;

const allowed = (feature: string) => ClientPermissions.checkPermission(feature);

function readPlayMoney({ inPlay = 0, total = 0 }: WalletBalance): Amounts | null {
  if (allowed(Permissions.REAL_MONEY_ONLY) || allowed(Permissions.ORVANE_FEATURES_TOKENS)) return null;
  // Of 1000 in total with 200 in play, 800 is available.
  return { inPlay: inPlay || 0, total: total || 0, available: BigMath.sum(total, -inPlay) };
}

function readCash(balance: WalletBalance, code: string, preferred: string | undefined): Amounts | null {
  const currencies = ClientCurrency.instance;
  if (!currencies.isWalletExists(code) || allowed(Permissions.PLAY_MONEY_ONLY)) return null;
  const cash = balance.cash || 0;
  const bonus = balance.bonus || 0;
  const tourneyMoney = balance.tournamentMoney || 0;
  const inPlay = BigMath.sum(balance.cashInPlay, balance.bonusInPlay);
  // A flag in the balance itself wins over the currency's own setting, so false shows a wallet
  // that is otherwise hidden.
  if (balance.hidden ?? currencies.isWalletHidden(code)) return null;
  // Hide empty wallets: money is converted automatically, so the player doesn't need them.
  const isConverted = allowed(Permissions.ORVANE_FEATURES_CASH_AUTOCONVERSION) && code !== preferred;
  // A wallet whose cash is undefined is kept, since its emptiness isn't known.
  if (isConverted && balance.cash !== undefined) {
    // Rounding to four decimals makes a remainder such as 0.00001 count as empty.
    if (BigMath.round(BigMath.sum(cash, inPlay, bonus, tourneyMoney), 4) === 0) return null;
  }
  // Bonus and tournament money are left out of both sums on purpose: the loop in
  // parseWalletBalance adds them if the settings say so, and they would otherwise count twice.
  return { inPlay, bonus, cash, tourneyMoney, total: BigMath.sum(cash, inPlay), available: cash };
}

/** Returns the summary of a wallet, or null if the wallet isn't shown. */
export function parseWalletBalance(
  balance: WalletBalance,
  tickets: number,
  level?: string,
  gameBonuses?: readonly Pick<BonusItem, 'wallet' | 'bonusAmount'>[] | null,
): WalletSummary | null {
  const code = balance.wallet ?? '';
  const preferred = ClientCurrency.instance.preferredWallet?.code;
  let amounts: Amounts | null;
  if (code === Modes.PLAYMONEY) amounts = readPlayMoney(balance);
  else if (code === Modes.COMPPOINTS) {
    // Only the total and the level are set, so the zero defaults stand for cash and money in play.
    amounts = allowed(Permissions.PLAY_MONEY_ONLY) ? null : { total: balance.total || 0, level };
  } else amounts = readCash(balance, code, preferred);
  if (!amounts) return null;

  // The amounts are spread last so that they replace the zeros; fields that a reader leaves out
  // stay 0.
  const summary: WalletSummary = {
    wallet: code,
    available: 0,
    total: 0,
    inPlay: 0,
    cash: 0,
    bonus: 0,
    tourneyMoney: 0,
    hidden: false,
    preferred: code === preferred,
    ...amounts,
  };
  // Game bonuses count for the preferred wallet alone, and only those with the same wallet code.
  const further: Record<string, () => number> = {
    [Modes.POCKET_BM]: () => summary.bonus,
    [Modes.POCKET_GB]: () =>
      summary.preferred
        ? (gameBonuses ?? [])
            .filter(({ wallet }) => wallet === code)
            .reduce((sum, { bonusAmount }) => BigMath.sum(sum, bonusAmount), 0)
        : 0,
    [Modes.POCKET_TM]: () => summary.tourneyMoney,
    Tickets: () => tickets || 0,
  };
  // With cash of 50, a bonus of 20 and a game bonus of 30, the default kinds raise available from
  // 50 to 100, and total grows by the same 50. A kind without an entry in the table adds 0.
  for (const mode of AppSettings.array(SETTING_AVAILABLE, '|', AVAILABLE_BY_DEFAULT)) {
    const amount = Object.hasOwn(further, mode) ? further[mode]!() : 0;
    summary.available = BigMath.sum(summary.available, amount);
    summary.total = BigMath.sum(summary.total, amount);
  }
  return summary;
}

const KINDS: Readonly<Record<string, string>> = {
  [Modes.BONUS]: '{locale|STR_BM}',
  [Modes.TOURNAMENT_MONEY]: '{locale|STR_TM}',
};

/** Returns the exchange rates for comp points, by wallet. */
export function cpExchangeInfo({ cpExchangeRates = [] }: Pick<CpExchangeInfo, 'cpExchangeRates'>) {
  const currencies = ClientCurrency.instance;
  // Hidden and disabled wallets are dropped first. The rates are copied before sorting, so the
  // received order stays untouched: amounts 10, 5, 20 come out as 5, 10, 20.
  return cpExchangeRates
    .filter(({ wallet }) => !currencies.isWalletHidden(wallet) && !currencies.isWalletDisabled(wallet))
    .map(({ wallet, type, cpExchangeRate, cpExchangeLimit }) => ({
      wallet,
      type,
      labelFormat: `${currencies.getWalletByCode(wallet)?.shortName ?? ''} ${KINDS[type] ?? ''}`,
      rates: cpExchangeRate
        .map(({ amount, cpAmount }) => ({
          cpAmount: cpAmount || 0,
          amount: amount || 0,
          walletId: wallet,
          walletType: type,
        }))
        .toSorted((a, b) => a.amount - b.amount),
      limit: cpExchangeLimit,
    }));
}
