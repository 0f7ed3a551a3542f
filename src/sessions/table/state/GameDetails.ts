/*
 * Turns server messages about a tournament and its player into fields that views can read, and
 * announces them by key. A full message goes through parseTournamentInfo, which rebuilds status,
 * prize, levels and break in an order where later steps read earlier results. Between messages,
 * processTournamentDynamics moves the same records forward with the clock and reports only what
 * changed. Player messages are handled apart from this: parsePlayerInfo picks the entry that
 * belongs to this table and remembers its number. The destruct methods clear the fields without
 * raising events.
 */
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import type { INode } from '../../../core/xml/INode';
import {
  parseTournamentDetails,
  type TournamentDetails,
} from '../../../net/parsers/records/NetworkDataParser.details';
import { parseBuyIn, type BuyIn } from '../../../net/parsers/records/NetworkDataParser.registration';
import {
  GameDetailsKeyCore as Core,
  GameDetailsKeyGroups,
  GameDetailsKeyPlayer,
  GameDetailsKeyTournament as Key,
  GameDetailsRows,
  type GameDetailsKeyGroup,
} from '../../../net/vocabulary/keys/GameDetailsKeys';
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';
import type { PlayerInfo } from './records';
import { TableFacts } from './TableFacts';
import {
  adjustLevel,
  breakProgress,
  readBreak,
  readPrize,
  readStanding,
  readStatus,
  WINDFALL_TIMES,
  type Break,
  type EntryStanding,
  type Level,
  type LevelProgress,
  type Prize,
  type TournamentInfo,
  type TournamentState,
  type WindfallState,
} from './tournamentRecords';

/** A field of the details, and the value that views show for it while the table is closed. */
export interface KeyLink {
  readonly key: string;
  readonly group: GameDetailsKeyGroup;
  /**
   * An empty object for fields that hold a record, so that a view can read its members without a
   * check; undefined for the others.
   */
  readonly empty: object | undefined;
}

const LINKS: readonly KeyLink[] = GameDetailsRows.map(({ key, group, record }) => ({
  key,
  group,
  empty: record ? {} : undefined,
}));

/**
 * Caches the filtered lists by group. ANY is entered in advance because no filter on the group
 * would yield the full list.
 */
const linksByGroup = new Map<GameDetailsKeyGroup, readonly KeyLink[]>([[GameDetailsKeyGroups.ANY, LINKS]]);

/**
 * Reported after each tournament message without comparing old and new values, so listeners must
 * cope with a change event for an equal value.
 */
const INFO_KEYS = [
  Core.TOURNAMENT_INFO,
  Key.STATUS,
  Key.PRIZE,
  Key.PARTICIPANTS,
  Key.ADDON,
  Key.REBUY,
  Key.CURRENT_LEVEL,
  Key.LEVEL_PROGRESS,
  Key.AFTER_BREAK_LEVEL,
  Key.NEXT_LEVEL,
  Key.BREAK,
  Key.CP_EXCHANGE_LIMIT,
];

/** The draw of a windfall's prize may end in the first hand. */
const WINDFALL_OVERLAP_MS = 800;

/** All information about a table except the game itself: its facts, its tournament and the player's entry. */
export class GameDetails extends TableFacts {
  tournamentDetails: TournamentDetails | undefined;
  tournamentBuyInInfo: BuyIn | undefined;
  tournamentInfo: TournamentInfo | undefined;
  prevTournamentInfo: TournamentInfo | undefined;
  /** Empty until there is tournament information. */
  tiStatus: Partial<TournamentState> = {};
  tiPrize: Prize | undefined;
  tiParticipants: TournamentInfo['participants'];
  tiCurrentLevel: Level | undefined;
  tiNextLevel: Level | undefined;
  tiAfterBreakLevel: Level | undefined;
  /** The progress of the level, or of a timed break. */
  tiLevelProgress: LevelProgress | undefined;
  tiBreak: Break | undefined;
  tiRebuy: TournamentInfo['rebuy'];
  /** The latest terms. Players who are asked after the rebuy period still pay them. */
  lastRebuy: TournamentInfo['rebuy'];
  tiAddon: TournamentInfo['addon'];
  tiCpExchangeLimit: TournamentInfo['cpExchangeLimit'];

  playerInfo: PlayerInfo | undefined;
  piTournament: EntryStanding | undefined;
  myPlayedEntries = 0;
  lastRegType: string | undefined;

  /** The entry that plays at this table. It stays known after the server has moved it. */
  private _lockedEntry = -1;

  /** The big blind, until a hand sets its own. */
  get defaultHandBB(): number {
    const level = this.isTournament ? (this.tiCurrentLevel ?? this.tiNextLevel) : undefined;
    // A stake of 0 or none falls through to the point score. A tournament without a known level
    // uses the table's stake like a cash table, and 0 is the last resort.
    return (level ? level.highStake || level.pointScore : this.stacksHigh) ?? 0;
  }

  /** True if the player may enter once more. Entries that are still playing count, too. */
  get hasEntriesLeft(): boolean {
    // A limit of 0 or none means unlimited, and a player without entries counts as having one.
    // With a limit of 3, two entries leave room (3 > 2) and three don't.
    return (this.myTotalEntries || Infinity) > (this.playerInfo?.entry?.length || 1);
  }

  keys(group: GameDetailsKeyGroup): readonly KeyLink[] {
    const links = linksByGroup.get(group) ?? LINKS.filter(link => link.group === group);
    linksByGroup.set(group, links);
    return links;
  }

  parseTournamentDetails(element: INode | null | undefined): void {
    if (!element) return;
    this.tournamentDetails = parseTournamentDetails(element);
    this.tournamentBuyInInfo = parseBuyIn(element);
    this.changed(Core.TOURNAMENT_DETAILS, Core.TOURNAMENT_BUY_IN_INFO);
  }

  parseTournamentInfo(info: TournamentInfo, now: number, handInAction: boolean): void {
    const windfall = !!this.isWindfall;
    this.prevTournamentInfo = this.tournamentInfo;
    this.tournamentInfo = info;
    // Must run before tiStatus is replaced, since the pause before the first hand is carried over
    // from the old status.
    const status: TournamentState = readStatus(info, this.prevTournamentInfo, now, {
      firstHandPause: this.tiStatus.firstHandPause,
      isKnockout: !!this.knockoutType,
      isWindfall: windfall,
    });
    this.tiStatus = status;
    this.tiParticipants = info.participants;
    // A message without prize information keeps the earlier prize. The windfall state and the play
    // status below read it, so it is settled first.
    if (info.prizeInfo) this.tiPrize = readPrize(info.prizeInfo, info.participants?.remaining ?? 0, windfall);
    if (windfall) status.windfall = { ...WINDFALL_TIMES, state: this.windfallState(now) };
    status.play = this.generatePlayStatus();

    // Once the tournament has ended, add-on, rebuy and levels are dropped even if the message
    // still carries them.
    const going = status.ended ? undefined : info;
    this.tiAddon = going?.addon;
    this.tiRebuy = going?.rebuy;
    this.lastRebuy = this.tiRebuy ?? this.lastRebuy;
    this.tiCurrentLevel = adjustLevel(going?.currentLevel, this.gameType);
    this.tiNextLevel = adjustLevel(going?.nextLevel, this.gameType);
    const progress = (this.tiLevelProgress = this.tiCurrentLevel && info.levelProgress);
    if (progress?.timestamp) {
      // Adds the time since the record was stamped. With elapsed 1000, stamp 5000 and now 5300,
      // the result is 1300. The record belongs to the message and is changed in place, so a stamp
      // left on it would add the time again at the next reading.
      progress.elapsed += now - progress.timestamp;
      // Delete the time stamp: the record is saved in the hand history, and is read again there.
      delete progress.timestamp;
    }

    const pause = (this.tiBreak = readBreak(info, status, this.tiCurrentLevel, this.tiNextLevel, now));
    this.tiAfterBreakLevel = this.levelAfter(pause, handInAction);
    // A break with a known end replaces the level's progress by its own, unless a level is still
    // current or the break is only launching; then none is shown.
    if (status.active && pause.periodTo > 0) {
      this.tiLevelProgress = this.tiCurrentLevel || pause.launching ? undefined : breakProgress(pause, now);
    }
    if (status.idle) {
      this.tiLevelProgress = undefined;
      // Comes after the break has been read, which needs the levels as the server sent them. Here
      // the coming level moves up to be the current one.
      if (!this.tiCurrentLevel) [this.tiCurrentLevel, this.tiNextLevel] = [this.tiNextLevel, undefined];
    }
    this.tiCpExchangeLimit = info.cpExchangeLimit;
    this.changed(...INFO_KEYS);
  }

  /** Updates levels and breaks between two messages of the server. */
  processTournamentDynamics(delta: number, now: number, handInAction: boolean): void {
    // The old level after the break and the old progress are kept for the comparisons at the end,
    // which decide on the events.
    const { tiStatus: status, tiBreak: pause, tiAfterBreakLevel: afterBreak, tiLevelProgress: before } = this;
    if (status.paused) return;
    const wasRunning = pause?.running;
    if (pause && pause.periodFrom > 0) {
      pause.running = pause.periodFrom < now || pause.periodTo > 0;
      // Stays undefined while a hand is being played, so each call tries again until the hand is
      // over; once found, it isn't recalculated here.
      this.tiAfterBreakLevel ??= this.levelAfter(pause, handInAction);
      if (pause.running || pause.active) this.tiLevelProgress = undefined;
      if (pause.periodTo > 0 && !pause.launching) this.tiLevelProgress ??= breakProgress(pause, now);
    }

    const registrationOver = !!status.registrationFinish && status.registrationFinish < now;
    if (registrationOver) {
      // Setting 0 makes the check above fail from now on, so the end of registration is reported
      // once.
      status.registrationFinish = 0;
      status.play = this.generatePlayStatus();
    }

    const progress = this.tiLevelProgress;
    const advancing = !!progress && progress.elapsed < progress.duration;
    // Capped at the duration: with 990 of 1000 and a delta of 16 it becomes 1000. The next call
    // then finds nothing to advance and raises no event for it.
    if (advancing) progress.elapsed = Math.min(progress.duration, progress.elapsed + delta);

    const { windfall } = status;
    const drawOver =
      (windfall?.state === 'DETERMINATE' && !this.isWindfallDeterminatePossible(now)) ||
      (windfall?.state === 'INSTANT_DETERMINATE' && !this.isWindfallInstantDeterminatePossible(now));
    if (drawOver) windfall.state = 'RUNNING';

    if (registrationOver || drawOver) this.changed(Key.STATUS);
    // The comparison by identity also catches a progress that has appeared, vanished or been
    // replaced.
    if (advancing || progress !== before) this.changed(Key.LEVEL_PROGRESS);
    if (pause?.running !== wasRunning) this.changed(Key.BREAK);
    if (this.tiAfterBreakLevel !== afterBreak) this.changed(Key.AFTER_BREAK_LEVEL);
  }

  generatePlayStatus(): string {
    const { PAUSED, DEALING, LATE_REG } = TournamentStatus;
    const { current } = this.tiStatus;
    if (current === PAUSED || current === DEALING || current === LATE_REG) return current;
    // NaN makes both comparisons false, so unknown numbers lead to RUNNING. With 9 places paid, 10
    // remaining players are the bubble, 9 are in the prizes and 12 are simply running.
    const paid = this.tiPrize?.placesPaid ?? NaN;
    const remaining = this.tiParticipants?.remaining ?? NaN;
    if (paid + 1 === remaining) return TournamentStatus.SYNTHETIC_BUBBLE;
    return paid >= remaining ? TournamentStatus.SYNTHETIC_IN_PRIZES : TournamentStatus.RUNNING;
  }

  isWindfallDeterminatePossible(now: number): boolean {
    const fits = this.timeToFirstHand(now) > WINDFALL_TIMES.animationTime - WINDFALL_OVERLAP_MS;
    return fits && !!this.tournamentDetails?.windfallPayments?.length;
  }

  isWindfallInstantDeterminatePossible(now: number): boolean {
    // Without a pause there is no time to measure, so the seating phase itself decides.
    if (!this.tiStatus.firstHandPause) return this.tiStatus.current === TournamentStatus.SEATING;
    return this.timeToFirstHand(now) > WINDFALL_TIMES.instantAnimationTime;
  }

  parsePlayerInfo(player: PlayerInfo): void {
    this.playerInfo = player;
    const entries = player.entry ?? [];
    if (entries.length) {
      this.myPlayedEntries = entries.filter(({ place }) => place?.fromNumber).length;
      // A reduce without a start value throws on an empty list, hence the check above. With equal
      // numbers the earlier entry wins.
      const newest = entries.reduce((best, entry) =>
        (entry.number ?? 0) > (best.number ?? 0) ? entry : best,
      );
      this.lastRegType = newest.registrationType;
    }
    // Only the part before "@" identifies the table, so "12@3" and "12@7" match.
    const here = this.tableId?.split('@')[0];
    let entry = entries.find(({ table }) => table && table.id.split('@')[0] === here);
    if (entry) this._lockedEntry = entry.number ?? -1;
    else if (this._lockedEntry > 0) entry = entries.find(({ number }) => number === this._lockedEntry);
    // If no entry is found, the last known standing remains.
    if (entry) this.piTournament = readStanding(entry);
    this.changed(Core.PLAYER_INFO, GameDetailsKeyPlayer.TOURNAMENT);
  }

  resetLockEntryIndex(): void {
    this._lockedEntry = -1;
    // Reads the held record again, now without the remembered number, so only an entry seated at
    // this table can match.
    if (this.playerInfo) this.parsePlayerInfo(this.playerInfo);
  }

  destructTournamentInfo(): void {
    this.tournamentDetails = this.tournamentBuyInInfo = undefined;
    this.tournamentInfo = this.prevTournamentInfo = undefined;
    this.tiStatus = {};
    this.tiPrize = this.tiParticipants = this.tiLevelProgress = this.tiBreak = undefined;
    this.tiCurrentLevel = this.tiNextLevel = this.tiAfterBreakLevel = undefined;
    this.tiRebuy = this.lastRebuy = this.tiAddon = this.tiCpExchangeLimit = undefined;
  }

  /**
   * The remembered entry number and the played entries are kept.
   */
  destructPlayerInfo(): void {
    this.playerInfo = this.piTournament = undefined;
  }

  override destructor(): void {
    this.destructDetails();
    this.sessionStatistics = this.profileSettings = this.tableConfig = undefined;
    this.destructTournamentInfo();
    this.destructPlayerInfo();
    super.destructor();
  }

  /**
   * Negative once the first hand is due: start 10000 and pause 5000 leave 3000 at 12000, and -1000
   * at 16000.
   */
  private timeToFirstHand(now: number): number {
    return (this.tiStatus.startTime ?? 0) + (this.tiStatus.firstHandPause ?? 0) - now;
  }

  private windfallState(now: number): WindfallState {
    if (this.tiPrize?.payoutType === 'WINDFALL') return 'WAITING';
    if (this.isWindfallDeterminatePossible(now)) return 'DETERMINATE';
    return this.isWindfallInstantDeterminatePossible(now) ? 'INSTANT_DETERMINATE' : 'RUNNING';
  }

  /** Returns the level after the break, once the break has really begun. */
  private levelAfter(pause: Break, handInAction: boolean): Level | undefined {
    if (!pause.running || pause.launching || handInAction) return undefined;
    const { tiCurrentLevel: current, tiNextLevel: next } = this;
    // The current level goes on if the next one starts only after the break: with the break ending
    // at 600 and the next level starting at 900, it is the current one; with a start at 600, the
    // next.
    return current && next && (next.periodFrom ?? 0) > pause.periodTo ? current : next;
  }

  private changed(...keys: string[]): void {
    for (const key of keys) this.callEvent(SimpleCall.CHANGE, key);
  }
}

Interfaces.mark(GameDetails, 'IComplexData');
