// Interface of the poker table for its modules.
import type { GroundLabel } from '../../../framework/components/GroundLabel';
import type { IDestructor, IEventCaller } from '../../../core/events/Interfaces';
import type { Change, Seats, TableAction, Turn } from '../../../sessions/table/state/records';
import type { IGameSlider } from '../../contracts/actionMarkers';
import type { PokerActionsManager } from '../../actions/PokerActionsManager';
import type { IDistributor } from '../../contracts/markers';
import type { BoardCardStack } from '../../pieces/BoardCardStack';
import type { ChipStack } from '../../pieces/ChipStack';
import type { PokerCardStack } from '../../pieces/PokerCardStack';
import type { PokerPotsBuilder } from '../../scene/PokerPotsBuilder';
import type { PokerSeatMobile } from '../../seats/PokerSeatMobile';
import type { TableCore } from '../TableCore';

export type PlayerAction = Change<'getPlayerAction'>;
export type CardsAction = Change<'getPlayerActionChangeCards'>;

export interface JackpotIndicator {
  /** If true, keeps the displayed value while the jackpot is paid out. */
  lock: boolean;
  setJackpotValue(wallet: string, amount: number, name: string): void;
}

/**
 * Removes the opponents at a fast-fold table and brings new ones. Raises "action" after each of the two
 * steps.
 */
export interface SwapAnimation extends IDestructor, Pick<IEventCaller, 'addEvent' | 'removeEvent'> {
  animation: string;
  waitForClose: boolean;
  open(): void;
  close(): void;
  reset(): void;
}

export interface PokerTable extends TableCore<PokerSeatMobile> {
  /** Sum of all bets and pots. */
  totalPot: number;
  lastHandStrength: string;

  readonly actionsManager: PokerActionsManager | undefined;
  /** The same manager, but throws if the table is not built. */
  readonly buttons: PokerActionsManager;
  readonly boostAnimation: SwapAnimation | undefined;

  readonly pots: PokerPotsBuilder;
  readonly dealerCards: BoardCardStack;
  readonly dealerChipsStack: ChipStack;
  readonly jackpotChipsStack: ChipStack | undefined;
  readonly foldCards: PokerCardStack | undefined;
  readonly bombingPots: IDistributor | undefined;
  readonly jackpotIndicator: JackpotIndicator | undefined;
  readonly betSlider: IGameSlider | undefined;
  readonly handStrengthLabel: GroundLabel | undefined;
  readonly totalPotLabel: GroundLabel | undefined;
  readonly runTimesTableInfo: GroundLabel | undefined;

  runMetronome(): void;

  // Single games override these methods. They don't release the change.
  stateSeat(seats: Seats): void;
  stateActive(active: Turn | undefined, actions: TableAction[] | null | undefined): void;
  changeActiveChange(turn: Turn): void;
  changeSynchronousActions(turns: readonly Turn[]): void;
}
