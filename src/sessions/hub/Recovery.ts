import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { ConnectionClose } from '../../net/connection/ConnectionCall';
import type { Network } from '../../net/connection/Network';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { ServerError } from '../../net/vocabulary/errors/ServerError';
import { RefreshTokenReason } from '../../net/vocabulary/web/RefreshTokenReason';
import type { SessionService } from '../../services/session/SessionService';
import { getInternalErrorMessage } from './CriticalErrors';
import { RECOVERY, type RecoveryEvent, type RecoveryState } from './recoveryStates';

export const INTERVAL_SIMPLE_RECONNECT = 5000;
export const INTERVAL_RESTORABLE_RECONNECT = 15_000;
export const INTERVAL_PING_CHECK = 16_000;

const ABNORMAL_CLOSURE = 1006;

/** How long a connection may fail with fresh tokens before the client gives it up. */
const GIVE_UP_MS = 60_000;

/** The hub, as far as its recovery goes. */
export interface Recovering {
  readonly lobby: Network | undefined;
  /** Every connection but the lobby. */
  readonly networks: readonly Network[];
  readonly tables: readonly Network[];
  handleCriticalError(code: string, description: string, target: object): unknown;
}

/** Tells one lost connection from a lost network, and brings all back in order. The states are in `RECOVERY`. */
export class Recovery {
  private _state: RecoveryState = 'normal';
  /** The timer of the state; there is never more than one. */
  private _timer: Delay | undefined;
  private _shutdownAnnounced = false;
  /** The connections of a check, and those of them that are down. */
  private readonly _checked = new Set<Network>();
  private readonly _down = new Set<Network>();
  /** The connections that got fresh tokens, and since when each of them fails all the same. */
  private readonly _failingSince = new Map<Network, number | undefined>();

  private readonly _onEnter: Readonly<Record<RecoveryState, () => void>> = {
    normal: () => this.endCheck(),
    checking: () => this.startCheck(),
    watching: () => this.evaluate(),
    refreshing: () => this.giveUp(),
    restoring: () => this.restoreLobby(),
  };

  constructor(
    private readonly _hub: Recovering,
    private readonly _session: SessionService,
  ) {}

  get state(): RecoveryState {
    return this._state;
  }

  get shutdownAnnounced(): boolean {
    return this._shutdownAnnounced;
  }

  /** The client can't be used until the server is back. */
  get active(): boolean {
    return this.fullDisconnect || this._hub.lobby?.connected === false;
  }

  /** An established connection has ended (`lost`), or an attempt has failed. */
  failed(network: Network, lost: boolean, code?: number): void {
    if (this.fullDisconnect) return;
    if (lost) this._failingSince.delete(network);
    if (!network.inited || code === ABNORMAL_CLOSURE || this._failingSince.has(network))
      void this.retryWithFreshTokens(network, code);
    else {
      if (network === this._hub.lobby) this._session.pauseSessionTimer();
      if (!lost) return;
      const wanted = network.requiredDisconnect && (!network.reconnect || network.connectionReplaced);
      if (this._checked.size) {
        // Also one that was opened during the check.
        this._checked.add(network);
        this._down.add(network);
        this.evaluate();
      } else if (!wanted && this._hub.lobby) this.take('lost');
    }
  }

  established(network: Network): void {
    this._failingSince.delete(network);
    if (this._down.delete(network)) this.evaluate();
    const { lobby, networks, tables } = this._hub;
    const othersWait = network === lobby && (this.fullDisconnect || this._shutdownAnnounced);
    if (network === lobby) {
      this._session.resumeSessionTimer();
      this.take('lobbyBack');
    }
    if (othersWait) this._shutdownAnnounced = network.restorableDisconnect = false;
    // Where one gets in, the tables that were given up can, too.
    const waiting = othersWait ? networks : tables.filter(({ inited, interrupted }) => inited && interrupted);
    for (const other of waiting.slice()) this.restore(other);
  }

  forget(network: Network): void {
    this._failingSince.delete(network);
    this._checked.delete(network);
    if (this._down.delete(network) && !this._down.size) this.evaluate();
  }

  /** After a restart the connections can be restored. What ends for good is one table: the others go on. */
  announceShutdown(restorable: boolean | undefined): void {
    if (!restorable) return;
    this.take('shutdownAnnounced');
    this._shutdownAnnounced = true;
    if (this._hub.lobby) this.log('[socket] Server shutdown! Waiting for lobby down!');
    for (const network of this.all) network.restorableDisconnect = true;
  }

  stop(): void {
    this._shutdownAnnounced = false;
    this._failingSince.clear();
    this.take('stopped');
  }

  private get fullDisconnect(): boolean {
    return this._state === 'refreshing' || this._state === 'restoring';
  }

  private get all(): Network[] {
    const { lobby, networks } = this._hub;
    return lobby ? [lobby, ...networks] : [...networks];
  }

  private take(event: RecoveryEvent): void {
    const next = RECOVERY[this._state][event];
    if (!next) return;
    this._timer?.destructor();
    this._timer = undefined;
    this._state = next;
    this._onEnter[next]();
  }

  // ---------------------------------------------------------------- the check

  private startCheck(): void {
    this.log('[socket] Start connection check');
    for (const network of this.all) {
      // A table that was left neither answers nor comes back.
      if (!network.reconnect && network !== this._hub.lobby) continue;
      this._checked.add(network);
      if (network.connected) network.probe();
      else this._down.add(network);
    }
    this._timer = Delay.wait(INTERVAL_PING_CHECK, () => this.take('timeUp'));
  }

  private evaluate(): void {
    this.log(`[networks] Disconnected: ${this._down.size} of ${this._checked.size}`);
    if (!this._down.size) this.take('allUp');
    else if (this._down.size >= this._checked.size) this.take('allDown');
  }

  private endCheck(): void {
    if (this._checked.size) this.log('[socket] Stop connection check');
    this._checked.clear();
    this._down.clear();
  }

  // ---------------------------------------------------------------- when all are down

  private giveUp(): void {
    this.endCheck();
    for (const network of this.all) network.reconnect = false;
    this.scheduleRefresh(performance.now());
  }

  private scheduleRefresh(since: number): void {
    const interval = this._shutdownAnnounced ? INTERVAL_RESTORABLE_RECONNECT : INTERVAL_SIMPLE_RECONNECT;
    const timer: Delay = (this._timer = Delay.wait(interval, async () => {
      const hopeless = performance.now() - since > 2 * this._session.tokenRefreshInterval;
      const refreshed = await this._session.refreshTokens(RefreshTokenReason.RESTORABLE, hopeless);
      // The state was left meanwhile.
      if (this._timer !== timer) return;
      if (refreshed) this.take('tokensRefreshed');
      else if (this._session.loggedIn && !this._session.logouting) this.scheduleRefresh(since);
    }));
  }

  private restoreLobby(): void {
    // The game server may stay away for longer than the fresh tokens live.
    this._session.resumeSessionTimer();
    if (this._hub.lobby) this.restore(this._hub.lobby);
  }

  private restore(network: Network): void {
    this._failingSince.delete(network);
    network.restoreConnection();
    network.callEvent(NetworkCall.SESSION_REFRESHED);
  }

  // ---------------------------------------------------------------- one connection

  /** The server may have refused the connection for its tokens. */
  private async retryWithFreshTokens(network: Network, code?: number): Promise<void> {
    network.isWaitingForToken = true;
    // Later nobody is logged out because the network is dead: a table may be opening just then.
    const isFirst = !this._hub.lobby?.inited;
    const refreshed = await this._session
      .refreshTokens(RefreshTokenReason.SOCKET, isFirst)
      .catch((error: unknown) => {
        QVLog.error(`[networks] Hard error with token: ${String(error)}`, this);
        return 0;
      });
    if (network.destroyed) {
      // Ids hold the id of the session after a bar.
      QVLog.error(`[networks] Network ${network.id.split('|', 1)[0]} is destroyed while token refresh`, this);
      return;
    }
    // From here the connection tries again by itself after a pause.
    network.isWaitingForToken = false;
    if (!refreshed) this._failingSince.delete(network);
    if (!refreshed || network.turnedAway || this.fullDisconnect) return;
    if (!this._failingSince.has(network)) {
      this.log('[networks] Tokens successfully refreshed, trying to reconnect...');
      this._failingSince.set(network, undefined);
      return network.enter();
    }
    const now = performance.now();
    const since = this._failingSince.get(network) ?? now;
    this._failingSince.set(network, since);
    // Before the player is in, the login page would say nothing for so long.
    if ((isFirst || now - since >= GIVE_UP_MS) && !this.waitsFor(network)) this.interrupt(network, code);
  }

  /**
   * True if the connection must not be given up: while the server restarts as announced, and the lobby's while a table may come
   * back, as all games would end with it.
   */
  private waitsFor(network: Network): boolean {
    const { lobby, tables } = this._hub;
    return (
      this._shutdownAnnounced ||
      (network === lobby && tables.some(({ inited, reconnect }) => inited && reconnect))
    );
  }

  private interrupt(network: Network, closeCode = 0): void {
    const code =
      closeCode === ConnectionClose.OPENING_TIMEOUT ? ServerError.ERROR_8006 : ServerError.ERROR_8001;
    const description = `Socket connection failed on reconnect..${closeCode > 0 ? ` Code ${closeCode}` : ''}, inited: ${network.inited}`;
    this._failingSince.delete(network);
    network.reconnect = false;
    network.interrupt(getInternalErrorMessage(code));
    void this._hub.handleCriticalError(code, description, network);
  }

  private log(text: string): void {
    QVLog.info(text, this);
  }
}
