import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { ConnectionClose } from '../../net/connection/ConnectionCall';
import { lineWaits } from '../../net/connection/lineWaits';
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

/** An opening goes to the server and back three times, a refresh of the tokens at least once. */
const OPENING_ROUNDS = 3;
const OPENING_SPARE_MS = 1000;
/** How long new sockets may be refused, though tokens can be had: for a place where the player was, and for a new one. */
const COMING_BACK_MS = 60_000;
const FIRST_OPENING_MS = 3000;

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
  /** They have fresh tokens. Since when they fail all the same: if they still do, something else is wrong. */
  private readonly _freshFailing = new Map<Network, number>();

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
    if (lost) this._freshFailing.delete(network);
    if (!network.inited || code === ABNORMAL_CLOSURE || this._freshFailing.has(network))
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
    this._freshFailing.delete(network);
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
    this._freshFailing.delete(network);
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
    this._freshFailing.clear();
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
    const refresh = async () => {
      const hopeless = performance.now() - since > 2 * this._session.tokenRefreshInterval;
      const refreshed = await this._session.refreshTokens(RefreshTokenReason.RESTORABLE, hopeless);
      // The state was left meanwhile.
      if (this._timer !== timer) return;
      if (refreshed) this.take('tokensRefreshed');
      else if (this._session.loggedIn && !this._session.logouting) this.scheduleRefresh(since);
    };
    const timer = (this._timer = Delay.wait(interval, refresh, null, null, lineWaits));
    lineWaits.push(timer);
  }

  private restoreLobby(): void {
    // The game server may stay away for longer than the fresh tokens live.
    this._session.resumeSessionTimer();
    if (this._hub.lobby) this.restore(this._hub.lobby);
  }

  private restore(network: Network): void {
    this._freshFailing.delete(network);
    network.restoreConnection();
    network.callEvent(NetworkCall.SESSION_REFRESHED);
  }

  // ---------------------------------------------------------------- one connection

  /** The server may have turned the socket away for its tokens. Whether they can be had tells whether the line is there, too. */
  private async retryWithFreshTokens(network: Network, code?: number): Promise<void> {
    network.isWaitingForToken = true;
    const askedAt = performance.now();
    // Who has got in stays in: a table may open just as the line dies.
    const isFirst = !network.inited && !this._hub.lobby?.inited;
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
    network.isWaitingForToken = false;
    const failingSince = this._freshFailing.get(network);
    if (!refreshed) this._freshFailing.delete(network);
    // Its own retry follows, after a pause.
    if (!refreshed || network.turnedAway || this.fullDisconnect) return;
    const now = performance.now();
    if (failingSince !== undefined) {
      const limit = network.inited ? COMING_BACK_MS : FIRST_OPENING_MS;
      if (now - failingSince >= limit && !this.waitsFor(network)) this.interrupt(network, code);
      else this._freshFailing.set(network, Math.min(failingSince, now));
      return;
    }
    this.log('[networks] Tokens successfully refreshed, trying to reconnect...');
    // An opening lasts as long as the line is dead: only the next one tells. Who waits for a first one is told sooner.
    this._freshFailing.set(network, network.inited ? Infinity : now);
    // Browsers open one socket at a time to a server. On a slow line the table in sight must not be the last.
    if (!network.watched) await Delay.stop(0);
    network.enter();
    // The line is good: an opening that got lost would hold up all others.
    const limit = OPENING_ROUNDS * (performance.now() - askedAt) + OPENING_SPARE_MS;
    for (const other of this.all) other.renewOpening(limit);
  }

  /**
   * While the server restarts as announced, nothing is wrong with a connection. Without the lobby's, all games would end, also at
   * a table that is just coming back.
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
    this._freshFailing.delete(network);
    network.reconnect = false;
    network.interrupt(getInternalErrorMessage(code));
    void this._hub.handleCriticalError(code, description, network);
  }

  private log(text: string): void {
    QVLog.info(text, this);
  }
}
