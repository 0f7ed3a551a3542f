import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { ClientCurrency } from '../../format/money/ClientCurrency';
import { CurrencyModeTypes } from '../../format/money/CurrencyModeTypes';
import type { Network } from '../../net/connection/Network';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { request } from '../../net/connection/request';
import { PlayerInfoDataParser, type PlayerInfo } from '../../net/parsers/lobby/PlayerInfoDataParser';
import type { TargetBalanceType } from '../../net/vocabulary/players/TargetBalanceType';
import { SimpleWallet } from './SimpleWallet';
import { TargetBalance, type BalanceInfoRecord } from './TargetBalance';

/** A connection that has a balance. */
export interface INetBalance {
  readonly balance: PlayerBalance;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    INetBalance: INetBalance;
  }
}

const ROOT_ID = '$';
const DELAY_MS = 1000;
const RESEND_MS = 3000;
const DATA_EVENTS = [NetworkCall.ASYNCH_DATA, NetworkCall.SYNCH_DATA];
const ALWAYS_KNOWN: readonly string[] = [CurrencyModeTypes.COMPPOINTS, CurrencyModeTypes.PLAYMONEY];

/**
 * The player's wallets and target balances on one connection. Raises "change" with the changed target balance, or
 * without data if the wallets changed. Raises "refresh" after a delayed refresh.
 */
export class PlayerBalance extends EventCaller {
  /** The id for the connection's own table or tournament. */
  static readonly ROOT_ID = ROOT_ID;
  static readonly PROTOCOL_BALANCE_INFO = 'BalanceInfo';
  static readonly PROTOCOL_TARGET_BALANCE = 'TargetBalance';
  static readonly PROTOCOL_PLAYER_INFO = 'PlayerInfo';
  static readonly PROTOCOL_CPEXCHANGE_SUCCEEDED = 'ExchangeCpSucceeded';

  private _infoRequest: (() => unknown) | undefined;
  private _mainWallet = '';
  private _targetType: TargetBalanceType | undefined;
  private _wallets: Map<string, SimpleWallet> | undefined;
  /** By wallet. Targets that are paid from the same wallet share its balance. */
  private readonly _targetWallets = new Map<string, TargetBalance>();
  private readonly _targetBalance = new Map<string, TargetBalance>();
  private readonly _lastRequestMap = new Map<string, number>();
  private readonly _delay = new UpdateTimer(DELAY_MS, 1, this.delayedRefresh, this);
  /** True if an external wallet holds all money. Only tables with its currency can then change it. */
  private readonly _soloWalletSlave = [
    Permissions.ORVANE_FEATURES_REMOTE_SLAVE_INTEGRATION,
    Permissions.ORVANE_FEATURES_CASH_AUTOCONVERSION,
  ].some(name => ClientPermissions.checkPermission(name));

  constructor(private readonly _main: Pick<Network, 'addEvent' | 'removeEvent' | 'send' | 'logger'>) {
    super();
    for (const type of DATA_EVENTS) _main.addEvent(type, this.eventListenerData, this);
    _main.addEvent(NetworkCall.CONNECTION_ESTABLISHED, this.forgetRequests, this);
  }

  initDetails(
    infoRequest: (() => unknown) | undefined,
    mainWallet = '',
    targetType?: TargetBalanceType,
  ): void {
    this._infoRequest = infoRequest;
    this._mainWallet = mainWallet;
    this._targetType = targetType;
    this.refresh();
  }

  /**
   * Refreshes the balance. With `balanceChanged`, it waits a second, so that the server can book the change, and then
   * informs the other connections.
   */
  update(balanceChanged = false): void {
    if (this.destroyed || this._delay.running || !this._wallets) return;
    if (balanceChanged) this._delay.start();
    else this.refresh();
  }

  /** Returns the known balance of a target and requests an update. The answer updates the same object. */
  requestTargetBalance(type: TargetBalanceType, id: string, wallet: string, isManual = false): TargetBalance {
    const balance = this._targetWallets.get(wallet) ?? this.addTargetWallet(wallet);
    this._targetBalance.set(id, balance);
    const key = `${type}:${id}:${wallet}`;
    const now = performance.now();
    if (isManual || now - (this._lastRequestMap.get(key) ?? -Infinity) > RESEND_MS) {
      this._lastRequestMap.set(key, now);
      const target = id === ROOT_ID ? {} : id === wallet ? { wallet } : { id };
      this._main.send(request('GetTargetBalance', { type, ...target, manual: isManual || undefined }));
    }
    return balance;
  }

  getTargetBalance(id = ROOT_ID): TargetBalance {
    let balance = this._targetBalance.get(id);
    if (!balance) this._targetBalance.set(id, (balance = new TargetBalance()));
    return balance;
  }

  getWallet(code: string): SimpleWallet | undefined {
    const wallet = this._wallets?.get(code);
    if (this._wallets && !wallet) this._main.logger?.error(`Missing cash wallet ${code}`, this);
    return wallet;
  }

  override destructor(): void {
    for (const balance of this._targetWallets.values()) balance.destructor();
    this._targetWallets.clear();
    this._targetBalance.clear();
    this._infoRequest = undefined;
    for (const type of DATA_EVENTS) this._main.removeEvent(type, this.eventListenerData, this);
    this._main.removeEvent(NetworkCall.CONNECTION_ESTABLISHED, this.forgetRequests, this);
    this._delay.destructor();
    super.destructor();
  }

  /** Allows new requests immediately: the answers may be lost with the last connection. */
  private forgetRequests(): void {
    this._lastRequestMap.clear();
  }

  private addTargetWallet(wallet: string): TargetBalance {
    const code = (wallet === ROOT_ID && this._mainWallet) || wallet;
    // Keep the object: callers may have taken the connection's own balance before its details arrived.
    const balance = (wallet === ROOT_ID && this._targetBalance.get(ROOT_ID)) || new TargetBalance();
    balance.wallet = code;
    const known = this._wallets?.get(code);
    if (known) Object.assign(balance, { cash: known.cash, bm: known.bm, tm: known.tm, total: known.total });
    this._targetWallets.set(wallet, balance);
    return balance;
  }

  private refresh(): void {
    const concerned =
      !this._soloWalletSlave ||
      !this._mainWallet ||
      this._mainWallet === ClientCurrency.instance.preferredWallet?.currency;
    if (concerned) this._infoRequest?.();
    if (this._targetType) this.requestTargetBalance(this._targetType, ROOT_ID, ROOT_ID);
  }

  /** Refreshes after a payment. Recent requests are outdated, so they are repeated. */
  private delayedRefresh(): void {
    this.forgetRequests();
    this.refresh();
    this.callEvent(SimpleCall.REFRESH);
  }

  private eventListenerData(_type: string, _network: unknown, item: INode | null): void {
    if (!item) return;
    switch (XPath.nodeName(item)) {
      case PlayerBalance.PROTOCOL_TARGET_BALANCE: {
        const id = this._targetType ? ROOT_ID : XPath.string(item, '@id') || XPath.string(item, '@wallet');
        const balance = this.getTargetBalance(id);
        if (balance.parseTargetBalance(item)) this.callEvent(SimpleCall.CHANGE, balance);
        balance.callEvent(SimpleCall.UPDATE);
        break;
      }
      case PlayerBalance.PROTOCOL_BALANCE_INFO: {
        const balance = this._targetType && this.getTargetBalance();
        if (balance?.parseBalanceInfo(item.$ as unknown as BalanceInfoRecord))
          this.callEvent(SimpleCall.CHANGE, balance);
        break;
      }
      case PlayerBalance.PROTOCOL_PLAYER_INFO:
        this.takeWallets(item.$typed ? (item.$ as PlayerInfo) : PlayerInfoDataParser.parsePlayerInfo(item));
        break;
      case PlayerBalance.PROTOCOL_CPEXCHANGE_SUCCEEDED:
        this.takeWallets(PlayerInfoDataParser.parsePlayerInfo(XPath.node(item, 'PlayerInfo')));
    }
  }

  private takeWallets(info: PlayerInfo | null): void {
    if (!info) return;
    let changed = !this._wallets;
    this._wallets ??= new Map();
    for (const entry of info.balance ?? []) {
      const code = entry.wallet ?? '';
      if (!ALWAYS_KNOWN.includes(code) && !ClientCurrency.instance.isWalletExists(code)) continue;
      const wallet = this._wallets.get(code) ?? new SimpleWallet();
      this._wallets.set(code, wallet);
      if (wallet.parseInfo(entry)) changed = true;
    }
    if (changed) this.callEvent(SimpleCall.CHANGE);
  }
}
