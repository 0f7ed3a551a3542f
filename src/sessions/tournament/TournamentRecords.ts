/*
 * Turns the server's answers about one tournament into the values its lobby shows, and writes them
 * into a shared data tree. Each answer enters through a take method, which parses it, stores the
 * result and then recalculates what depends on it. Details and schedule are two halves of one
 * result: whichever arrives second completes the schedule, and the status is published after that.
 * A change of status, player info or payouts ends in generateRegistration, which decides whether
 * the player can enter. The public fields and the tree start with the same objects; writes go
 * through the tree, while the calculations read the fields.
 */
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ServerTime } from '../../net/connection/ServerTime';
import { PlayerInfoDataParser, type PlayerInfo } from '../../net/parsers/lobby/PlayerInfoDataParser';
import { NetworkDataParser as Parser } from '../../net/parsers/records/NetworkDataParser';
import type { TournamentDetails } from '../../net/parsers/records/NetworkDataParser.details';
import type { PayoutRange } from '../../net/parsers/records/NetworkDataParser.prizes';
import type { BuyIn, RegistrationOption } from '../../net/parsers/records/NetworkDataParser.registration';
import { DataKeyTournament as Key } from '../../net/vocabulary/keys/DataKeyTournament';
import { TournamentStatus as Status } from '../../net/vocabulary/tournaments/TournamentStatus';
import type { PlayerBalance } from '../balance/PlayerBalance';
import { refill } from '../lobby/Lobby';
import type { Branch } from './Branch';
import { summaryOf, tablesOf } from './playerEntries';
import { Satellites } from './Satellites';
import { describeWindfall, readSchedule, type LevelRow, type Schedule } from './schedule';
import type { ChangedNotes } from './TournamentDataParser';

/** The server's details, and the fields that the lobby calculates. */
export type LobbyDetails = TournamentDetails & {
  finished?: boolean;
  hasStarted?: boolean;
  /** True if the player could register now. */
  registrationActive?: boolean;
  lateRegProtectionActive?: boolean;
  windfallDescription?: string;
};

/**
 * Detail keys that this class sets itself. The parsed details that takeDetails hands to the tree
 * don't contain them, so they are named there separately.
 */
const DERIVED = [
  'status',
  'finished',
  'hasStarted',
  'registrationActive',
  'lateRegProtectionActive',
  'windfallDescription',
];

/**
 * Statuses that count as started. LATE_REG is among them although players may still enter, while
 * SEATING is not. CLOSED is missing too, so a closed tournament has finished true and hasStarted
 * false.
 */
const STARTED: readonly string[] = [
  Status.LATE_REG,
  Status.RUNNING,
  Status.COMPLETED,
  Status.CANCELED_AFTER_START,
  Status.DEALING,
  Status.SYNTHETIC_BUBBLE,
  Status.SYNTHETIC_IN_PRIZES,
  Status.PAUSED,
];

const unlessEmpty = (list: ArrayCollection) => (list.length ? list : undefined);

/** Calculates the data of a tournament's lobby from the server's answers, and stores it in the data tree. */
export class TournamentRecords {
  details: LobbyDetails = { exists: false };
  schedule: Schedule = { exists: false };
  buyIn: BuyIn = { exists: false };
  satellites = { exists: false };
  playerInfo: PlayerInfo | undefined;
  readonly registrationList = new ArrayCollection<RegistrationOption>();

  private readonly _levels = new ArrayCollection<LevelRow>();
  private readonly _from = new Satellites();
  private readonly _to = new Satellites();
  /**
   * The schedule part of the last details, and below it the last schedule answer. They are kept
   * because either can arrive first and generateSchedule needs both.
   */
  private _summary: INode | null = null;
  private _answer: INode | null = null;
  /**
   * The level given for rebuys or add-ons, or -1 if the details name none.
   */
  private _addonLevel = -1;

  constructor(
    private readonly _tree: Branch,
    private readonly _balance: PlayerBalance,
    private readonly _clock: ServerTime,
  ) {
    _tree.set(Key.DETAILS, this.details);
    _tree.set(Key.SCHEDULE, this.schedule);
    _tree.set(Key.BUY_IN, this.buyIn);
    _tree.set(Key.SATELLITES, this.satellites);
  }

  destructor(): void {
    for (const list of this.lists) list.destructor();
  }

  /** True if the lobby has all data that it needs to open. */
  get complete(): boolean {
    // The details aren't tested by themselves, but the schedule can't be generated without the
    // part that takeDetails saves.
    return this.schedule.exists && !!this.playerInfo && this.satellites.exists;
  }

  /** Clears the records, but not the data tree: views continue to show it. */
  forget(): void {
    // New objects are assigned instead of emptying the old ones, so what the tree was given keeps
    // its contents.
    this.details = { exists: false };
    this.schedule = { exists: false };
    this.buyIn = { exists: false };
    this.satellites = { exists: false };
    this.playerInfo = undefined;
    // With both nodes gone, generateSchedule does nothing until new details and a new schedule
    // have arrived, so old and new halves never mix.
    this._summary = this._answer = null;
    this._addonLevel = -1;
    // The one exception to leaving the tree alone: the players of a table are removed from it.
    this._tree.set(Key.TABLE_PLAYERS_LIST, undefined);
  }

  emptyLists(): void {
    // The collections themselves stay usable, unlike after the destructor.
    for (const list of this.lists) list.removeAll();
  }

  takeDetails(element: INode): void {
    // A missing attribute gives null, so the fallback below passes from Rebuy to Addon and then to
    // -1. A level of 0 is a real value and is kept.
    const levels = (offer: string) => XPath.number(element, `*/Parameters/${offer}/@levels`, null);
    // The status is held back here and published last, by setStatus, when the schedule is up to
    // date.
    const { status, ...details } = Parser.parseTournamentDetails(element);
    this._summary = XPath.node(element, '*/Schedule');
    this._addonLevel = levels('Rebuy') ?? levels('Addon') ?? -1;
    this._tree.replace(Key.DETAILS, details, DERIVED);
    this._tree.replace(Key.BUY_IN, Parser.parseBuyIn(element));
    this._tree.set('cash', Parser.parseCash(element));
    this.generateSchedule(status ?? '');
    this.generateWindfallInfo();
    this.setStatus(status ?? '');
  }

  takeSchedule(element: INode): void {
    this._answer = element;
    // An answer without a status keeps the last known one.
    const status = XPath.string(element, '@status', this.details.status ?? '');
    this.generateSchedule(status);
    this.generateWindfallInfo();
    this.setStatus(status);
  }

  takePlayerInfo(info: PlayerInfo): void {
    const summary = summaryOf(info, this.details.mode, !!this.details.kindOfCanceled);
    // Array values are copied into a new collection, so changes to the collection don't reach the
    // arrays in `info`. Undefined values are written too, which stops an old value from staying
    // under a key that no longer applies.
    for (const [key, value] of Object.entries(summary))
      this._tree.set(key, Array.isArray(value) ? new ArrayCollection<object>([...value]) : value);
    this._tree.replace(Key.PLAYER_INFO, info);
    this.playerInfo = this._tree.get(Key.PLAYER_INFO);
    this.generateRegistration();
  }

  takeSatellites(element: INode): void {
    const { _from: from, _to: to } = this;
    from.take(XPath.node(element, 'SubSatellites'), this._clock.runtimeOffset);
    to.take(XPath.node(element, 'SuperSatellites'), this._clock.runtimeOffset);
    // `exists` becomes true even if there are no satellites, otherwise `complete` would wait
    // forever for such a tournament. With no sub-satellites and two super-satellites,
    // hasSatellites is true and satellitesFrom is undefined.
    this._tree.merge(Key.SATELLITES, {
      exists: true,
      hasSatellites: from.all.length + to.all.length > 0,
      satellitesTo: unlessEmpty(to.all),
      satellitesFrom: unlessEmpty(from.all),
      upcomingSatellitesTo: unlessEmpty(to.upcoming),
      upcomingSatellitesFrom: unlessEmpty(from.upcoming),
    });
  }

  takePayoutStructure(element: INode): void {
    const nodes = XPath.getChildren(element);
    const maximum = this.details.participants?.maximum ?? 0;
    const ranges: PayoutRange[] = [];
    for (const [index, node] of nodes.entries()) {
      const range = Parser.parsePayoutStructure(node, index, index === nodes.length - 1, maximum);
      ranges.push(range);
      // Nodes after the last prize are dropped: if the third of five has it, the list ends with
      // three ranges.
      if (range.lastPrize) break;
    }
    this._tree.set(Key.PAYOUT_STRUCTURE, new ArrayCollection(ranges));
    this.generateRegistration();
  }

  takeTablePlayers(element: INode): void {
    // A seat is either the player's element itself or a parent of it. Seats that give no player
    // are left out by the empty array.
    const players = XPath.getChildren(XPath.node(element, 'TournamentTable/Seats')).flatMap(
      seat =>
        PlayerInfoDataParser.parsePlayerInfo(
          XPath.nodeName(seat) === 'PlayerInfo' ? seat : XPath.node(seat, 'PlayerInfo'),
        ) ?? [],
    );
    this._tree.set(Key.TABLE_PLAYERS_LIST, unlessEmpty(new ArrayCollection(players)));
  }

  /** Updates the notes about a player. Without notes, the old ones are removed. */
  takeNotes({ uuid, playerNotes }: ChangedNotes): void {
    for (const key of [Key.TABLE_PLAYERS_LIST, Key.PLAYERS_LIST]) {
      const list = this._tree.get<ArrayCollection<{ uuid?: string; playerNotes?: unknown }>>(key);
      // The row is replaced by a copy through setItemAt, not changed in place. Undefined notes
      // overwrite the old ones in that copy.
      list
        ?.toArray()
        .forEach((row, index) => row.uuid === uuid && list.setItemAt({ ...row, playerNotes }, index));
    }
  }

  setStatus(status: string): void {
    const kindOfCanceled = Parser.isKindOfCanceled(status);
    const finished = kindOfCanceled || status === Status.COMPLETED || status === Status.CLOSED;
    // Must come before generateRegistration, which reads the status and the cancellation from the
    // details.
    this._tree.merge(Key.DETAILS, { status, kindOfCanceled, finished, hasStarted: STARTED.includes(status) });
    this.generateRegistration();
  }

  /**
   * Updates the payment methods. Set `ticketsOfBalance` after a change of the balance, which then has the latest number
   * of tickets.
   */
  generateRegistration(ticketsOfBalance = false): void {
    const { details, playerInfo, schedule, _tree: tree, registrationList: options } = this;
    if (!details.exists || !playerInfo) return;
    const entries = playerInfo.entry?.length ?? 0;
    const balance = this._balance.getTargetBalance();
    tree.set(Key.PLAYER_TABLES, details.kindOfCanceled ? [] : tablesOf(playerInfo));
    tree.set(Key.PLAYER_ENTRIES_LEFT, (details.maxEntries ?? 0) - entries);
    Parser.parseRegistration(
      details,
      playerInfo,
      this.buyIn,
      balance,
      entries,
      options,
      ticketsOfBalance ? balance.tickets : -1,
    );

    const { status } = details;
    const seating = status === Status.SEATING;
    // Registration stays open during seating if it ends exactly at the start. The first test keeps
    // a missing finish from matching a missing start.
    const untilStart =
      seating && !!schedule.registrationFinish && schedule.registrationFinish === schedule.tournamentStart;
    // With regEndAfterStart set, LATE_REG doesn't open registration, and SEATING does so only
    // through untilStart.
    const late = !details.regEndAfterStart && (seating || status === Status.LATE_REG);
    const open = status === Status.REGISTERING || late || untilStart;
    // The options must be parsed before this, because an empty list makes registration inactive.
    // Late registration protection depends on neither the options nor free places.
    tree.merge(Key.DETAILS, {
      registrationActive: open && options.length > 0 && !details.participants?.isFull,
      lateRegProtectionActive: open && !!details.lateRegProtection,
    });
  }

  /** Updates the schedule. Call it before publishing the status: listeners read the start time from the schedule. */
  private generateSchedule(status: string): void {
    const { _summary: summary, _answer: answer, _addonLevel: addonLevel } = this;
    if (!summary || !answer) return;
    // A finish time that is already known is kept; otherwise the present time stands in for it.
    const finished = this.schedule.tournamentFinish || this._clock.time;
    const { schedule, rows } = readSchedule(
      { summary, answer, addonLevel },
      { ...this.details, status },
      finished,
    );
    // The same collection is refilled each time, so its listeners stay attached.
    refill(this._levels, rows);
    this._tree.replace(Key.SCHEDULE, { ...schedule, levelsList: this._levels });
  }

  private generateWindfallInfo(): void {
    if (!this.details.windfall) return;
    // Uses the first level, so the schedule has to be generated before this.
    const windfallDescription = describeWindfall(
      this.details,
      this.schedule.exists,
      this._levels.source?.[0],
    );
    this._tree.merge(Key.DETAILS, { windfallDescription });
  }

  private get lists(): ArrayCollection[] {
    const { _from: from, _to: to } = this;
    return [this._levels, this.registrationList, from.all, from.upcoming, to.all, to.upcoming];
  }
}
