/*
 * Works through a queue of payouts, one for each winner that has something to move. `distribute`
 * prepares the whole queue at once, and `startAnimation` takes the next entry from it. After the
 * moves, `animationComplete` either goes on directly or lets the settings panel show the rake and
 * waits for its COMPLETE event. An empty queue is reported as WINS_DISTRIBUTE, on which
 * `ChineseGame` releases the current change.
 */
import { gsap } from 'gsap';
import type { PointData } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { BigMath } from '../../core/math/BigMath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { Change } from '../../sessions/table/state/records';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { AChineseChips, pileOf, plateOf } from './AChineseChips';

type Winner = Change<'getWinners'>['winners'][number];

/** Animations for one winner, and the rake that the menu button shows afterwards. */
interface Payout {
  /**
   * Functions instead of tweens, because a gsap tween starts to run when it is created, and later
   * seats have to wait for their turn.
   */
  readonly moves: (() => gsap.core.Tween)[];
  rake: number;
}

/** Pays out a hand, one seat after another. The rake goes to the house, and the rest is added to the cap. */
export class APotsWinOfc extends AChineseChips {
  static readonly ANIMATION_TIME = 0.2;

  private payouts: Payout[] = [];
  private readonly panelEvents = new Subscriptions(this);

  override stop(): void {
    super.stop();
    this.panelEvents.clear();
    this.payouts = [];
    for (const seat of this._elements.seats) Interfaces.cast(seat, 'IChineseSeat')?.stopLabelAnimation();
  }

  override distribute({ winners }: Change<'getWinners'>, instantly = false): void {
    // Must come before the new queue is set, because `stop` empties `payouts`.
    this.stop();
    this.payouts = winners.map(winner => this.prepare(winner, instantly)).filter(({ moves }) => moves.length);
    this.startAnimation();
  }

  override animationComplete(rake: number): void {
    const panel = this._elements.gameSettingsPanelMobile;
    if (!rake || !panel) return this.startAnimation();
    // Subscribes before the panel starts, so that an early COMPLETE is not missed.
    // `startAnimation` removes the subscription, so one rake starts one payout.
    this.panelEvents.on(panel, { [SimpleCall.COMPLETE]: this.startAnimation });
    panel.rakeAnimation(rake);
  }

  private startAnimation(): void {
    const payout = this.payouts.shift();
    this.panelEvents.clear();
    if (payout) this.fastStart([payout.moves.map(move => move())], [payout.rake]);
    else this.report(DistributorActions.WINS_DISTRIBUTE);
  }

  private prepare({ seat: index, amount, rake = 0 }: Winner, instantly: boolean): Payout {
    const seat = this.seatAt(index);
    const { chips } = seat;
    const payout: Payout = { moves: [], rake: 0 };
    const showsRake = !ClientPermissions.checkPermission(Permissions.HIDE_RAKE_ON_TABLE);
    if (this._elements.gameDetails?.isHistory && (instantly ? showsRake : !chips.value)) {
      seat.playLabelAnimation(amount);
      // The label is the whole result here. The payout has no moves, so `distribute` drops it.
      if (instantly) return payout;
    }
    const send = (value: number, to: PointData, delay: number, onLanded?: () => void) => {
      const stack = this.createChips(value, pileOf(seat), true);
      const onComplete = () => {
        onLanded?.();
        this.release(stack);
      };
      payout.moves.push(() =>
        gsap.to(stack, { x: to.x, y: to.y, duration: APotsWinOfc.ANIMATION_TIME, delay, onComplete }),
      );
    };

    // With 100 on the pile and a rake of 5, `won` is 95: a stack of 5 goes to the menu button, and
    // one of 95 goes to the plate and is added to the cap.
    const won = BigMath.sum(chips.value, -rake);
    const house = rake > 0 && showsRake && this.rakePoint;
    if (rake > 0 && won >= 0) chips.remove(rake);
    // If the rake is hidden or there is no button, `payout.rake` stays 0 and the next payout does
    // not wait for the panel. The pile has lost the rake even so.
    if (house) send((payout.rake = rake), house, 0);
    if (chips.value > 0) {
      // The delay equals the duration of the rake's move, so this stack leaves when the rake
      // lands.
      send(chips.value, plateOf(seat), APotsWinOfc.ANIMATION_TIME, () => {
        seat.addCap(won);
        seat.playLabelAnimation(won);
      });
      // Only after `send` has read the value for the stack. The callback uses `won`, because the
      // pile is already empty when it runs.
      chips.clear();
    }
    return payout;
  }

  /** Centre of the menu button, which is outside the scene and has another scale. */
  private get rakePoint(): PointData | undefined {
    const button = this._elements.gameSettingsPanelMobile?.buttonOpen;
    return button && this._elements.container.toLocal({ x: button.width / 2, y: button.height / 2 }, button);
  }
}
