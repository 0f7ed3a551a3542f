/*
 * Tracks which answers a connection still owes the lobby, and calls `_open` when none is left.
 * `start` arms the timer, `check` crosses off names, and a lost connection restores the full set,
 * so the lobby counts as unopened until the next connection has answered.
 */
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { Lobby, Subject } from './Lobby';

const FALLBACK_MS = 10_000;

export const MINOR_RESPONSES_TO_OPEN: readonly string[] = [
  'SystemAvatars',
  'BadBeatJackpot',
  'ProfileSettings',
  'MyTables',
  'MyTournaments',
  'PlayerInfo',
  'ServerInfo',
  'TournamentJackpots',
];

/** Opens the lobby when the first answers of a connection have arrived, or after ten seconds. */
export class FirstAnswers implements Subject {
  private _awaited = new Set(MINOR_RESPONSES_TO_OPEN);
  private readonly _fallback = new UpdateTimer(FALLBACK_MS, 1, this.instantlyOpen, this);

  constructor(
    private readonly _lobby: Lobby,
    private readonly _open: (complete: boolean) => void,
  ) {}

  get opened(): boolean {
    return !this._awaited.size;
  }

  /** Called when the server has let the player in. */
  start(): void {
    if (!this.opened) this._fallback.reset();
  }

  check(name: string): void {
    // Unknown and repeated names stop here, because `delete` returns false. Otherwise each later
    // `PlayerInfo` would open the lobby again.
    if (!this._awaited.delete(name) || this._awaited.size) return;
    this._fallback.stop();
    this._open(true);
  }

  disconnected(): void {
    this._fallback.stop();
    this._awaited = new Set(MINOR_RESPONSES_TO_OPEN);
  }

  destructor(): void {
    this._fallback.destructor();
  }

  private instantlyOpen(): void {
    const missing = [...this._awaited].join(', ');
    this._lobby.logger?.error(`[socket] There aren't responses to this requests: '${missing}'`, this._lobby);
    // Emptied before the call, so that `opened` is already true there and late answers have no
    // effect.
    this._awaited.clear();
    this._open(false);
  }
}
