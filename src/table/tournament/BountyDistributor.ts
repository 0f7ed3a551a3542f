/*
 * Turns the payouts of a hand into a queue of knockouts and plays it by the clock, one frame at a
 * time. Each knockout has phases for the cross, the bounties and the jackpot, and the last of
 * these is handed to a separate animation that reads seats and layers from this object. After the
 * queue, the final bounties are written to the seats and an action event reports the end. For the
 * history, all phases are played at once, without queue or event. Elements and game details must
 * be set beforehand.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { DistributorActions } from '../contracts/DistributorActions';
import type { ITableContent, TableElements } from '../contracts/markers';
import type { GameDetails } from '../contracts/tableInfo';
import type { PokerSeatsBuilder } from '../scene/PokerSeatsBuilder';
import type { TableSeatMobile } from '../seats/TableSeatMobile';
import { AnimationBountyJackpot, type ScrollOwner } from './AnimationBountyJackpot';
import { type Knockout, type KnockoutPayouts, knockoutsOf } from './knockouts';

/**
 * `at` counts milliseconds from the start of the phase's own knockout.
 */
interface Phase {
  readonly at: number;
  readonly play: () => void;
}

/**
 * Shows knockouts one after another: the cross, the bounties of the winners, and prizes of the bounty
 * jackpot.
 */
export class BountyDistributor extends ComplexQVComponent implements ScrollOwner {
  mode = '';
  pocket = '';
  /**
   * Indexed by seat number. Entries may be missing, and are then skipped.
   */
  seats: readonly TableSeatMobile[] = [];
  interaction: InteractiveContainer | undefined;
  tableContent: ITableContent | undefined;

  private jackpot: AnimationBountyJackpot | undefined;
  /**
   * Amounts that the seats show once all knockouts have been played.
   */
  private finalBounties: KnockoutPayouts['knockoutBountys'] = [];
  /** The remaining knockouts, and the start time of the first one. */
  private records: { readonly showTime: number; readonly phases: Phase[] }[] = [];
  private since = 0;

  constructor() {
    super();
    this.clickable = false;
  }

  override destructor(): void {
    this.clear();
    this.seats = [];
    this.interaction = this.tableContent = undefined;
    super.destructor();
  }

  setGameInfo({ mode, pocket }: GameDetails): void {
    this.mode = mode;
    this.pocket = pocket;
  }

  setElements(elements: TableElements): void {
    this.seats = (elements.get('seatsBuilder') as PokerSeatsBuilder).active;
    this.tableContent = elements.get('tableContent') as ITableContent | undefined;
    this.interaction = elements.get('interaction') as InteractiveContainer | undefined;
  }

  distribute(type: string, data: KnockoutPayouts): void {
    const atRest = type === DistributorActions.KNOCKOUT_HISTORY;
    this.jackpot ??= new AnimationBountyJackpot(this);
    // Set before any phase plays, because the jackpot animation divides its time by this value.
    this.jackpot.animationTime = data.bountyJpAnimationTimeout ?? 0;
    // Every knockout gets its own array of phases, which the frame listener empties as it plays
    // them.
    const records = knockoutsOf(data, atRest).map(each => ({ ...each, phases: this.phasesOf(each, type) }));
    if (atRest) return records.forEach(({ phases }) => phases.forEach(({ play }) => play()));
    this.records = records;
    this.finalBounties = data.knockoutBountys;
    this.since = performance.now();
    Resolution.stage.addEvent(ResolutionCall.ENTER_FRAME, this.eventListenerEnterFrame, this);
  }

  /**
   * Unlike `stop`, also removes the jackpot scrolls. The next distribution creates a new
   * animation.
   */
  clear(): void {
    this.stop();
    this.jackpot?.destructor();
    this.jackpot = undefined;
  }

  private phasesOf(knockout: Knockout, type: string): Phase[] {
    const { busted, seats, amountsChanges, bountyAt, jackpotAt } = knockout;
    const atRest = type === DistributorActions.KNOCKOUT_HISTORY;
    const cross = () => busted.forEach(seat => this.seats[seat]?.knockoutLoss(atRest));
    const raise = () =>
      seats.forEach((seat, at) => this.seats[seat]?.knockoutWin(amountsChanges[at], atRest));
    // The listener looks just at the first phase, so this order is also the order of play: a phase
    // whose time has come still waits for those before it. Phases without a time are left out, but
    // a time of 0 counts.
    return [
      { at: 0, play: cross },
      { at: bountyAt, play: raise },
      { at: jackpotAt, play: () => this.jackpot?.distribute(type, knockout) },
    ].filter((phase): phase is Phase => phase.at !== undefined);
  }

  private eventListenerEnterFrame(): void {
    const record = this.records[0];
    if (!record) return this.finish();
    const elapsed = performance.now() - this.since;
    // Phases not played by now are dropped with their knockout.
    if (elapsed > record.showTime) {
      // Adds the planned time instead of taking the current one, so that delays don't add up. If
      // 3000 ms end in a frame at 3020, the next knockout is already 20 ms old.
      this.since += record.showTime;
      this.records.shift();
    } else if (record.phases[0] && record.phases[0].at <= elapsed) record.phases.shift()!.play();
  }

  private finish(): void {
    // Taken before `stop` empties the field. Stopping comes before the event, so that a
    // distribution started by a listener isn't erased.
    const bounties = this.finalBounties;
    this.stop();
    try {
      for (const { seat: index, amount } of bounties) {
        const seat = this.seats[index];
        if (seat) seat.knockoutValue = amount;
      }
    } finally {
      // Raised even if updating a seat fails, so that whoever waits for the end can go on.
      this.callEvent(SimpleCall.ACTION, { action: DistributorActions.KNOCKOUT });
    }
  }

  /**
   * Leaves the jackpot animation alone, so scrolls still on show can finish after the last
   * knockout.
   */
  private stop(): void {
    Resolution.stage?.removeEvent(ResolutionCall.ENTER_FRAME, this.eventListenerEnterFrame, this);
    this.records = [];
    this.finalBounties = [];
  }
}

Interfaces.mark(BountyDistributor, 'IDistributor', 'IElementsDependent', 'IGameInfoDependent');
