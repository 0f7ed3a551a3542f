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

/** The client gives a connection up if it fails for this long with fresh tokens. */
const GIVE_UP_MS = 60_000;

/** The parts of the hub that its recovery uses. */
export interface Recovering {
  readonly lobby: Network | undefined;
  /** All connections except the lobby. */
  readonly networks: readonly Network[];
  readonly tables: readonly Network[];
  handleCriticalError(code: string, description: string, target: object): unknown;
}

/**
 * Detects whether one connection or the whole network is lost, and restores the connections in order. `RECOVERY` has
 * the states.
 */
export class Recovery {
  private _state: RecoveryState = 'normal';
  /** The timer of the current state. */
  private _timer: Delay | undefined;
  private _shutdownAnnounced = false;
  /** The connections in the current check, and those that are down. */
  private readonly _checked = new Set<Network>();
  private readonly _down = new Set<Network>();
  /** The connections that got fresh tokens, each with the time since which it has failed again. */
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

  /** True if the client can't be used until the server is back. */
  get active(): boolean {
    return this.fullDisconnect || this._hub.lobby?.connected === false;
  }

  /** Handles an established connection that has ended (`lost`), or a failed attempt to connect. */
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
        // Add a connection that was opened during the check.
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
    // If one connection is restored, tables that were given up may succeed, too.
    const waiting = othersWait ? networks : tables.filter(({ inited, interrupted }) => inited && interrupted);
    for (const other of waiting.slice()) this.restore(other);
  }

  forget(network: Network): void {
    this._failingSince.delete(network);
    this._checked.delete(network);
    if (this._down.delete(network) && !this._down.size) this.evaluate();
  }

  /**
   * Prepares for an announced restart, after which all connections can be restored. If it isn't restorable, only one
   * table ends, and nothing else changes.
   */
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
      // Skip tables that the player has left: they don't answer or reconnect.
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
      // The state has changed meanwhile.
      if (this._timer !== timer) return;
      if (refreshed) this.take('tokensRefreshed');
      else if (this._session.loggedIn && !this._session.logouting) this.scheduleRefresh(since);
    }));
  }

  private restoreLobby(): void {
    // Resume the session timer: the game server may be down for longer than the fresh tokens are valid.
    this._session.resumeSessionTimer();
    if (this._hub.lobby) this.restore(this._hub.lobby);
  }

  private restore(network: Network): void {
    this._failingSince.delete(network);
    network.restoreConnection();
    network.callEvent(NetworkCall.SESSION_REFRESHED);
  }

  // ---------------------------------------------------------------- one connection

  /** Refreshes the tokens and retries, because the server may have refused the old ones. */
  private async retryWithFreshTokens(network: Network, code?: number): Promise<void> {
    network.isWaitingForToken = true;
    // Only log the player out if the lobby has never connected. Later, the network may be down while a table opens.
    const isFirst = !this._hub.lobby?.inited;
    const refreshed = await this._session
      .refreshTokens(RefreshTokenReason.SOCKET, isFirst)
      .catch((error: unknown) => {
        QVLog.error(`[networks] Hard error with token: ${String(error)}`, this);
        return 0;
      });
    if (network.destroyed) {
      // Log only the part before the bar: the rest is the session id.
      QVLog.error(`[networks] Network ${network.id.split('|', 1)[0]} is destroyed while token refresh`, this);
      return;
    }
    // From now on, the connection retries automatically after a pause.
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
    // During login, give up immediately: otherwise the login page would show nothing for a minute.
    if ((isFirst || now - since >= GIVE_UP_MS) && !this.waitsFor(network)) this.interrupt(network, code);
  }

  /**
   * True if the connection must not be given up. This applies during an announced restart. It also applies to the
   * lobby while a table may reconnect, because all games end with the lobby.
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
