/*
 * Records one hand as a first state and a timed list of changes from which it can be replayed. The
 * constructor clones the state; parse then takes the changes in order of arrival, gathers the
 * player's cards, folds and wins from them, and appends them. After the last change, commit
 * settles which table details the hand shares with others and builds its info row. destructor
 * releases the record, and details is undefined from then on.
 */
import { Interfaces } from '../../../core/events/Interfaces';
import { BigMath } from '../../../core/math/BigMath';
import { ObjectUtils } from '../../../core/utils/ObjectUtils';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import type { TableDetails } from '../../../net/parsers/table/TableDetailsDataParser';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import { drop, nameOf, recordOf, type Change, type GameState, type Turn } from '../state/records';
import { parseHandInfo, type HandInfo } from './historyRows';

export interface RecordedChange {
  readonly name: string;
  readonly data: INode;
  /** When the change arrived, on the monotonic clock, and the time since the previous one. */
  readonly pushTime: number;
  /**
   * 0 for the first change.
   */
  readonly pushInterval: number;
  /** The pause before this change in a replay. */
  readonly playInterval: number;
}

/**
 * Shorter gaps are replayed without a pause, and longer ones are cut to the limit below.
 */
const SHORTEST_PAUSE_MS = 20;
const LONGEST_PAUSE_MS = 700;

/** The details of each table, shared by all its hands. */
const detailsByTable = new Map<string, TableDetails>();

/** The record of one hand: its first state, all later changes, and the player's part in it. */
export class HandHistory {
  static readonly EXCLUDED_CHANGES: readonly string[] = ['StartRewind', 'StopRewind', 'NewWaitingPlayer'];
  static readonly EXCLUDED_ACTIONS: readonly string[] = ['MoveCards'];

  state: INode | undefined;
  changes: RecordedChange[] = [];
  readonly mySeat: number;
  readonly myValue = 0;
  meInGame = false;
  meInWinners = false;
  readonly winners: string[] = [];
  /**
   * The wins of all seats together, jackpots included, not just the player's.
   */
  totalWins = 0;
  /** Values by card id. At open-face tables, each entry is a row of cards. */
  myCards: (string | string[])[] = [];
  readonly isTournament: boolean;
  readonly mode: string;
  folded = false;
  /** The number of positions by which the view had turned the seats. */
  seatDiv = 0;
  /** Set when the hand is committed. */
  info: HandInfo | undefined;

  private _details: TableDetails | undefined;

  static getNick(seat: number, state: INode | undefined): string {
    return state ? nameOf(recordOf<GameState>(state).seats.seat[seat]?.playerInfo) : '';
  }

  constructor(
    public tableId: string,
    public handId: number,
    details: TableDetails,
    state: INode,
  ) {
    // Until a hand of this table has been committed, each hand holds its own clone, which later
    // changes to the live details don't reach.
    this._details = detailsByTable.get(tableId) ?? ObjectUtils.deepCloneObject(details);
    this.state = ObjectUtils.deepCloneObject(state);
    const start = recordOf<GameState>(this.state);
    // Works on the clone, so the live state keeps its actions.
    drop(start, 'actions', 'handMade');
    // -1 if the player has no seat.
    this.mySeat = start.seats.me ?? -1;
    this.isTournament = details.type !== TableTypes.SINGLE_TABLE;
    this.mode = this.isTournament ? 'CHIPS' : (details.singleTable?.mode ?? '');
  }

  get details(): TableDetails | undefined {
    return this._details;
  }

  parse(change: INode): void {
    const name = XPath.nodeName(change);
    const { EXCLUDED_CHANGES, EXCLUDED_ACTIONS } = HandHistory;
    // Excluded changes don't count for the timing either: the next interval runs from the last
    // recorded change.
    if (EXCLUDED_CHANGES.includes(name) || EXCLUDED_ACTIONS.some(action => name === `PlayerAction${action}`))
      return;
    // note deletes actions from the data, so it must be given a clone.
    const data = ObjectUtils.deepCloneObject(change);
    this.note(name, data);
    const pushTime = Math.round(performance.now());
    const pushInterval = pushTime - (this.changes.at(-1)?.pushTime ?? pushTime);
    // A gap of 12 ms becomes 0, 150 stays 150, and 5000 becomes 700.
    const playInterval = pushInterval < SHORTEST_PAUSE_MS ? 0 : Math.min(pushInterval, LONGEST_PAUSE_MS);
    this.changes.push({ name, data, pushTime, pushInterval, playInterval });
  }

  /** Gets the state at the end of the hand. The player's result isn't calculated and stays 0. */
  calcValue(_state: GameState): void {}

  commit(): HandInfo {
    // Looks the details up again, because another hand of the table may have been committed since
    // the constructor ran. The first commit decides for all later ones.
    const details = detailsByTable.get(this.tableId) ?? this._details!;
    detailsByTable.set(this.tableId, details);
    this._details = details;
    return (this.info = parseHandInfo(this, details));
  }

  destructor(): void {
    this.info = this.state = this._details = undefined;
    this.changes = [];
  }

  private note(name: string, data: INode): void {
    const mine = data.$?.['seat'] === this.mySeat;
    switch (name) {
      case 'CombinationChange':
        // The attribute's presence is enough, whatever its value.
        if (mine && 'dead' in data.$!) this.folded = true;
        break;
      case 'PlayerActionFold':
        if (mine) this.folded = true;
        break;
      case 'PlayerActionChangeCards':
      case 'ChangedCards':
        if (!mine || !this.myCards.length) break;
        for (const { id, value } of recordOf<Change<'getChangedCards'>>(data).cards ?? []) {
          // The player's discard empties the card's place, and the server's answer fills it under
          // the same id. The other cards keep their positions.
          this.myCards[id] = name === 'ChangedCards' ? value : '';
        }
        break;
      case 'DealingCards': {
        const dealt = recordOf<Change<'getDealingCards'>>(data).seats.seat.find(
          ({ id }) => id === this.mySeat,
        );
        // Once dealt in, the player stays in the game, even if a later deal has no cards for them.
        this.meInGame ||= !!dealt;
        for (const { value } of dealt?.cards ?? []) this.myCards.push(value);
        break;
      }
      case 'Winners':
        for (const { seat, amount } of recordOf<Change<'getWinners'>>(data).winners) {
          if (amount > 0) this.noteWin(seat, amount);
        }
        break;
      case 'JackpotPayout':
        for (const { seat, paidAmount } of recordOf<Change<'getJackpotPayout'>>(data).jackpotWinner) {
          this.noteWin(seat, paidAmount);
        }
        break;
      case 'ActiveChange':
      case 'MutualActions':
        // Removes the offered actions, as the constructor does for the first state.
        delete data.$?.['actions'];
        break;
      case 'SynchronousActions':
        for (const turn of recordOf<Turn[]>(data)) delete turn.actions;
    }
  }

  private noteWin(seat: number, amount: number): void {
    const nickname = HandHistory.getNick(seat, this.state);
    if (seat === this.mySeat) this.meInWinners = true;
    // A player who wins 30 and then 12 is listed once, but totalWins grows by 42.
    if (!this.winners.includes(nickname)) this.winners.push(nickname);
    this.totalWins = BigMath.sum(this.totalWins, amount);
  }
}

// TypeScript interfaces don't exist at run time, so the class is marked by the interface's name.
Interfaces.mark(HandHistory, 'IDestructor');
