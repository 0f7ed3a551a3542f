import { Lang } from '../locale/Lang';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';
import { ROUND_MODE_MAP, type RoundMode } from '../../core/math/RoundType';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { StringUtils } from '../../core/utils/StringUtils';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { CurrencyModeTypes } from './CurrencyModeTypes';
import { Wallet, type PocketFormat, type PocketFormats, type WalletRecord } from './Wallet';

export interface WalletInfo {
  readonly wallets?: readonly WalletRecord[] | null;
  /** Code of the face wallet. */
  readonly current?: string;
}

export type WalletFormatRules = Readonly<Record<string, PocketFormats>>;

export interface NumberFormatRule {
  /** Power of ten for each postfix. */
  readonly patterns?: Readonly<Record<string, number>> | null;
  readonly cutZeroInteger?: boolean | null;
  /** Sizes of the digit groups, starting from the right. */
  readonly groupingRules?: readonly number[] | null;
  readonly decimalSeparator?: string | null;
  readonly groupingSeparator?: string | null;
}

export interface NumberFormatRules {
  readonly patterns: readonly { readonly power: number; readonly postfix: string }[];
  readonly cutZeroInteger: boolean;
  readonly groupingRules: readonly number[];
  readonly decimalSeparator: string;
  readonly groupingSeparator: string;
}

export interface CurrencyRate {
  /** Wallet code or currency code. */
  readonly code: string;
  /** Price of one unit in units of the face wallet, when money leaves this wallet. */
  readonly sell?: number;
  /** The same price when money enters this wallet. */
  readonly buy?: number;
}

export interface CurrencyRates {
  readonly rates?: readonly CurrencyRate[] | null;
}

export interface PlayerWallet {
  readonly code: string;
  readonly preferred: boolean;
  readonly hidden: boolean;
}

/** Wallet fields of the lobby's player information. */
export interface PlayerWalletInfo {
  readonly preferredWallet?: string;
  readonly balance?: readonly { readonly wallet: string; readonly hidden?: boolean }[] | null;
}

/** List of the selector for the display wallet. */
export interface DisplayWallets {
  readonly length: number;
  getItemAt(index: number): any;
  addItemAt(item: object, index: number): unknown;
  removeItemAt(index: number): any;
  lock(): void;
  unlock(): void;
}

const NBSP = '\u00a0';
const AMOUNT = '{0}';

const SETTING_DISPLAY_MONEY_ONE_WALLET = 'displayMoneyOneWallet';
const SETTING_DISPLAY_MONEY_IN_WALLET = 'displayMoneyInWallet';
const SETTING_SPECIAL_WALLET_INIT = 'specialWalletSettingsInitiated';
const SETTING_SPECIAL_WALLET = 'specialWalletSetting/@code';
const WALLETS_CACHE = 'walletsCache';
const WALLET_FORMAT_RULES_CACHE = 'walletFormatRules';
const NUMBER_FORMAT_RULES_CACHE = 'numberFormatRules';
const RATES_CACHE = 'ratesCache';

let instance: ClientCurrency | undefined;

/** Wallets of the session with their display rules, the exchange rates and the number rules. */
export class ClientCurrency {
  static readonly SETTING_DISPLAY_MONEY_ONE_WALLET = SETTING_DISPLAY_MONEY_ONE_WALLET;
  static readonly SETTING_DISPLAY_MONEY_IN_WALLET = SETTING_DISPLAY_MONEY_IN_WALLET;
  static readonly SETTING_SPECIAL_WALLET_INIT = SETTING_SPECIAL_WALLET_INIT;
  static readonly SETTING_SPECIAL_WALLET = SETTING_SPECIAL_WALLET;
  static readonly WALLETS_CACHE = WALLETS_CACHE;
  static readonly WALLET_FORMAT_RULES_CACHE = WALLET_FORMAT_RULES_CACHE;
  static readonly NUMBER_FORMAT_RULES_CACHE = NUMBER_FORMAT_RULES_CACHE;
  static readonly RATES_CACHE = RATES_CACHE;

  private _wallets: Wallet[] = [];
  private _validWallets: string[] = [CurrencyModeTypes.PLAYMONEY];
  private _faceWallet: Wallet | undefined;
  /**
   * Wallet codes from the player information. Kept here, because each renewal of the session creates new
   * wallets.
   */
  private _preferredCode = '';
  private _hiddenCodes: string[] = [];
  private _formats = new Map<string, string>();
  private _currencyRates: CurrencyRates | undefined;
  private _numberFormatRules: NumberFormatRules | undefined;
  /** Rates that were used for the amounts on the screen. */
  private _shownRates: string | undefined;

  static get instance(): ClientCurrency {
    return (instance ??= new ClientCurrency());
  }

  /**
   * Wallet in which the player wants to see all real money. Empty if each amount is shown in its own wallet.
   */
  static get displayWallet(): string {
    return AppSettings.boolean(SETTING_DISPLAY_MONEY_ONE_WALLET)
      ? AppSettings.string(SETTING_DISPLAY_MONEY_IN_WALLET)
      : '';
  }

  /** Returns the display pattern of a pocket. "{0}" is the place of the amount. */
  static getFormat(format: Partial<PocketFormat>): string {
    const { symbol = '', suffix, spaceRequired, symbolPrecedesAmount } = format;
    const space = symbol && spaceRequired ? NBSP : '';
    const pattern = symbol && symbolPrecedesAmount ? symbol + space + AMOUNT : AMOUNT + space + symbol;
    return pattern + (suffix ?? '');
  }

  static searchWallet(code: string, wallets: readonly Wallet[] | null | undefined): Wallet | undefined {
    return wallets?.find(wallet => wallet.code === code);
  }

  /** Sorts the face wallet first, and the others by short name. */
  static sortWalletsFunction(a: Wallet, b: Wallet): number {
    if (a.face !== b.face) return a.face ? -1 : 1;
    const [first, second] = [a.shortName ?? '', b.shortName ?? ''];
    return Number(first > second) - Number(first < second);
  }

  static findItemIndexByWallet(provider: Pick<DisplayWallets, 'length' | 'getItemAt'>, code: string): number {
    for (let i = 0; i < provider.length; i++) if (provider.getItemAt(i)?.value === code) return i;
    return -1;
  }

  get faceWallet(): Wallet | undefined {
    return this._faceWallet;
  }

  get preferredWallet(): Wallet | undefined {
    const preferred = this.search(this._preferredCode);
    if (preferred) return preferred;
    QVLog.error('Get preferred before it inited..', this);
    return this._faceWallet;
  }

  get wallets(): readonly Wallet[] {
    return this._wallets;
  }

  get numberFormatRules(): NumberFormatRules | undefined {
    return this._numberFormatRules;
  }

  /** Sets the data of a renewed web session. Missing parts stay as they are. */
  parseSessionWallets(
    walletInfo?: WalletInfo | null,
    walletFormatRules?: WalletFormatRules | null,
    numberFormatRule?: NumberFormatRule | null,
    currencyRates?: CurrencyRates | null,
  ): void {
    if (walletInfo) this.setWalletData(walletInfo, walletFormatRules);
    if (numberFormatRule) this.setFormatRulesData(numberFormatRule);
    if (currencyRates) this.setRatesData(currencyRates);
  }

  parsePlayerInfo(info: PlayerWalletInfo): void {
    const wallets = (info.balance ?? []).map(({ wallet, hidden }) => ({
      code: wallet,
      preferred: wallet === info.preferredWallet,
      hidden: !!hidden,
    }));
    this.setSimpleWalletData(wallets);
  }

  /** Restores everything from the session storage. */
  load(): void {
    this.setRatesData();
    this.setWalletData();
    this.setSimpleWalletData();
    this.setFormatRulesData();
  }

  setWalletData(walletInfo?: WalletInfo | null, walletFormatRules?: WalletFormatRules | null): void {
    const source = sourceOf(walletInfo);
    const info = keep(WALLETS_CACHE, walletInfo);
    const rules = info && keep(WALLET_FORMAT_RULES_CACHE, walletFormatRules);
    if (!rules) return;
    const former = this._wallets;
    this._wallets = [];
    this._faceWallet = undefined;
    this._formats = new Map();
    this._validWallets = [CurrencyModeTypes.PLAYMONEY];
    for (const record of info.wallets ?? []) {
      const { protocolName: code } = record;
      const wallet = new Wallet(
        record,
        Object.hasOwn(rules, code) ? rules[code] : undefined,
        code === info.current,
      );
      const known = ClientCurrency.searchWallet(code, former);
      if (known) wallet.setBalanceState(known.hidden, known.preferred);
      this._wallets.push(wallet);
      if (wallet.face) this._faceWallet = wallet;
      if (!wallet.points && !wallet.trial) this._validWallets.push(code);
      for (const [pocket, format] of wallet.formats) {
        const pattern = ClientCurrency.getFormat(format);
        this._formats.set(`${code}.${pocket}`, pattern);
        if (pocket === CurrencyModeTypes.POCKET_CASH) this._formats.set(code, pattern);
      }
    }
    const lines = this._wallets.map(String).join('\n');
    this.addBlindsWallet();
    this._wallets.sort(ClientCurrency.sortWalletsFunction);
    if (ClientPermissions.checkPermission(Permissions.PLAYMONEY_SITE)) this.keepPlayMoneyOnly();
    this.log(`[${source}][session] Currency wallets`, lines);
  }

  /** Sets the wallets that the player hides and prefers, and updates the display settings to match. */
  setSimpleWalletData(wallets?: readonly PlayerWallet[] | null): void {
    if (!wallets) return;
    this.log('[network][session] Wallets data', wallets.map(toLine).join('\n'));
    this._hiddenCodes = [];
    for (const wallet of this._wallets) {
      const record = wallets.find(({ code }) => code === wallet.code);
      if (!record) continue;
      const preferred = record.preferred || this._wallets.length === 1;
      wallet.setBalanceState(record.hidden, preferred);
      if (preferred) this._preferredCode = wallet.code;
      if (record.hidden) this._hiddenCodes.push(wallet.code);
    }
    this.updateDisplaySettings();
  }

  setRatesData(currencyRates?: CurrencyRates | null): void {
    const rates = keep(RATES_CACHE, currencyRates);
    if (!rates) return;
    this._currencyRates = rates;
    this.log(`[${sourceOf(currencyRates)}][session] Currency rates`, rates);
  }

  setFormatRulesData(numberFormatRule?: NumberFormatRule | null): void {
    let rule: NumberFormatRule | undefined;
    try {
      rule = keep(NUMBER_FORMAT_RULES_CACHE, numberFormatRule);
    } catch (error) {
      QVLog.error(`NumberFormatRule error${String(error)}`, this);
      return;
    }
    if (!rule) {
      QVLog.error('Format Rules data not found', this);
      return;
    }
    this._numberFormatRules = {
      patterns: Object.entries(rule.patterns ?? {})
        .map(([postfix, power]) => ({ power, postfix }))
        .toSorted((a, b) => a.power - b.power),
      cutZeroInteger: rule.cutZeroInteger ?? true,
      groupingRules: rule.groupingRules ?? [],
      decimalSeparator: rule.decimalSeparator || '.',
      groupingSeparator: rule.groupingSeparator || ',',
    };
    this.log(`[${sourceOf(numberFormatRule)}][session] Number format rules`, rule);
  }

  /** Puts a formatted amount into the display pattern of its wallet and pocket, if there is one. */
  formatWallet(amount: string, code: string, pocket = ''): string {
    const pattern = this._formats.get(pocket ? `${code}.${pocket}` : code);
    return pattern === undefined ? amount : pattern.replace(AMOUNT, () => amount);
  }

  /** Returns the wallet with this code. If there is none, logs an error and returns the preferred wallet. */
  getWalletByCode(code: string): Wallet | undefined {
    const wallet = this.search(code);
    if (wallet) return wallet;
    const preferred = this.search(this._preferredCode);
    const fallback = `using default currency ${preferred?.code ?? ''}`;
    QVLog.error(`Couldn't find currency ${code}, ${fallback}`, this);
    return preferred;
  }

  isWalletExists(code: string): boolean {
    return !!this.search(code);
  }

  /** Always false: no wallet is ever disabled. */
  isWalletDisabled(_code: string): boolean {
    return false;
  }

  isWalletHidden(code: string): boolean {
    return this._hiddenCodes.includes(code);
  }

  isWalletValid(code: string): boolean {
    return this._validWallets.includes(code);
  }

  /** True if the wallet holds real money. */
  isWalletHard(code: string): boolean {
    const wallet = this.search(code);
    return !!wallet && !wallet.points && !wallet.trial;
  }

  currencyByCode(code: string): string {
    const wallet = this.search(code);
    return (wallet?.trial ? wallet.name : wallet?.currency) ?? (wallet ? '' : code);
  }

  symbolByCode(code: string): string {
    const wallet = this.search(code);
    return wallet ? (wallet.symbol ?? '') : code;
  }

  nameByCode(code: string): string {
    return this.search(code)?.name ?? '';
  }

  getRate(code: string): CurrencyRate | undefined {
    const currency = this.getCurrencyOfWallet(code);
    return this._currencyRates?.rates?.find(
      rate => rate.code === code || (currency && rate.code === currency),
    );
  }

  getCurrencyOfWallet(code: string): string {
    return this.search(code)?.currency ?? '';
  }

  /** True if the rates are known, or if both wallets are the same. */
  isConvertible(source: string, target: string): boolean {
    return source === target || !!this.getPrices(source, target);
  }

  /**
   * Converts an amount. Without the rates, returns it unchanged.
   * With `undo`, returns the amount that would convert to the given one. It uses the same price, not the
   * price of the opposite direction.
   */
  convertWallet(
    amount: number,
    source: string,
    target: string,
    decimals = -1,
    mode: RoundMode = ROUND_MODE_MAP.roundUp,
    undo = false,
  ): number {
    if (typeof amount !== 'number' || Number.isNaN(amount)) return 0;
    const prices = source === target ? undefined : this.getPrices(source, target);
    if (!prices) return amount;
    const [factor, divisor] = undo ? [prices.buy, prices.sell] : [prices.sell, prices.buy];
    const converted = BigMath.big(amount).times(factor).div(divisor);
    return converted.round(decimals < 0 ? 2 : decimals, mode).toNumber();
  }

  /**
   * Updates the selector of the display wallet. It has each wallet with a currency, and the external ones.
   */
  fillDisplayWallets(provider: DisplayWallets): void {
    if (!this._wallets.length) return;
    provider.lock();
    const preferred = this.search(this._preferredCode);
    let position = 0;
    [preferred, ...this._wallets].forEach((wallet, index) => {
      if (!wallet) return;
      if (!wallet.currency && (!wallet.external || (index > 0 && wallet === preferred))) return;
      const { code } = wallet;
      const found = ClientCurrency.findItemIndexByWallet(provider, code);
      if (found < 0) {
        provider.addItemAt(
          { value: code, labelFormat: `{wallet|${code}|name}`, additional: 'true' },
          position++,
        );
      } else {
        const placed = found < position;
        const item = provider.removeItemAt(found) as object;
        provider.addItemAt(item, placed ? position - 1 : position++);
      }
    });
    provider.unlock();
  }

  toString(): string {
    return '[- ClientCurrency -]';
  }

  private search(code: string): Wallet | undefined {
    return ClientCurrency.searchWallet(code, this._wallets);
  }

  /**
   * Returns the factor into the face wallet and the divisor out of it. Undefined if a rate is missing or not
   * positive.
   */
  private getPrices(source: string, target: string): { sell: number; buy: number } | undefined {
    const face = this._faceWallet?.code;
    if (face === undefined) return undefined;
    const sell = source === face ? 1 : Number(this.getRate(source)?.sell);
    const buy = target === face ? 1 : Number(this.getRate(target)?.buy);
    return sell > 0 && buy > 0 ? { sell, buy } : undefined;
  }

  private addBlindsWallet(): void {
    const name = Lang.lang('STR_BB');
    const format = { symbol: name, name, spaceRequired: true };
    this._wallets.push(
      new Wallet(
        { protocolName: CurrencyModeTypes.BB, trial: true },
        { [CurrencyModeTypes.POCKET_CASH]: format },
        false,
      ),
    );
    this._formats.set(CurrencyModeTypes.BB, ClientCurrency.getFormat(format));
  }

  private keepPlayMoneyOnly(): void {
    const wallet = this.search(CurrencyModeTypes.PLAYMONEY);
    if (!wallet) {
      QVLog.error('A site for play money has no wallet for it', this);
      return;
    }
    this._faceWallet = wallet;
    this._preferredCode = wallet.code;
    this._wallets = [wallet];
  }

  private updateDisplaySettings(): void {
    const preferred = this._preferredCode;
    if (!preferred) return;
    // A site can turn on "show all money in one wallet", once, for players who prefer a certain wallet.
    if (
      AppSettings.string(SETTING_SPECIAL_WALLET) === preferred &&
      AppSettings.string(SETTING_SPECIAL_WALLET_INIT) !== 'true'
    ) {
      AppSettings.setRecord(SETTING_DISPLAY_MONEY_ONE_WALLET, 'true');
    }
    AppSettings.setRecord(SETTING_SPECIAL_WALLET_INIT, 'true');
    const rates = JSON.stringify(this._currencyRates?.rates ?? null);
    const changed = this._shownRates !== undefined && this._shownRates !== rates;
    this._shownRates = rates;
    if (!this.isWalletExists(AppSettings.string(SETTING_DISPLAY_MONEY_IN_WALLET))) {
      AppSettings.setRecord(SETTING_DISPLAY_MONEY_IN_WALLET, preferred);
    } else if (changed && this._currencyRates && AppSettings.boolean(SETTING_DISPLAY_MONEY_ONE_WALLET)) {
      AppSettings.status.callEvent(SimpleCall.REFRESH, [SETTING_DISPLAY_MONEY_IN_WALLET]);
    }
  }

  private log(title: string, data: unknown): void {
    QVLog.info(StringUtils.blockComments(title, data), this);
  }
}

const sourceOf = (data: unknown): string => (data ? 'web' : 'storage');

const toLine = ({ code, preferred, hidden }: PlayerWallet): string =>
  `${code}${preferred ? ' preferred' : ''}${hidden ? ' hidden' : ''}`;

/**
 * Saves session data in the session storage, or returns the saved copy if there is no new data. If the
 * storage is full or forbidden, the page continues without copies.
 */
function keep<T extends object>(key: string, data: T | null | undefined): T | undefined {
  let text: string | null | undefined;
  try {
    const storage = AppInfo.main.sessionStorage as Storage | undefined;
    if (data) storage?.setItem(key, JSON.stringify(data));
    else text = storage?.getItem(key);
  } catch (error) {
    QVLog.warn(`No session storage for '${key}': ${String(error)}`, ClientCurrency);
  }
  return data ?? (text ? (JSON.parse(text) as T) : undefined);
}
