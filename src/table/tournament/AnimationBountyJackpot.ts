/*
 * Plays the jackpot prizes of one knockout, either as a timed sequence or all at once in their
 * resting state for the history. In the sequence, a frame listener derives the index of the
 * current prize from the elapsed time and shows the prizes with that index. The player's own prize
 * goes to a single main scroll above a shade, the others to small scrolls that fly to their seats.
 * Set the duration before starting a sequence, and call the destructor to remove the stage
 * listeners and remaining scrolls.
 */
import { gsap } from 'gsap';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { SimpleShape } from '../../display/objects/SimpleShape';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { DistributorActions } from '../contracts/DistributorActions';
import type { ITableContent } from '../contracts/markers';
import type { TableSeatMobile } from '../seats/TableSeatMobile';
import type { Knockout } from './knockouts';
import { PrizeScroll, type ScrollLook } from './PrizeScroll';

/**
 * Read again at each use, so a change of seats, layer or currency mode applies to the next scroll.
 * Without an interaction layer no prize is shown.
 */
export interface ScrollOwner {
  readonly seats: readonly TableSeatMobile[];
  readonly theme: string;
  readonly interaction: InteractiveContainer | undefined;
  readonly tableContent: ITableContent | undefined;
  readonly mode: string;
  readonly pocket: string;
}

const MAIN: ScrollLook = {
  skin: 'jackpotBountyMain',
  slot: 'PrizeText',
  format: 'BountyJackpot.scrollMain',
  width: 235,
  showAndHide: 2900,
};
/**
 * The width also decides how far from the seat the scroll stands, and when it changes sides.
 */
const SMALL: ScrollLook = {
  skin: 'jackpotBountySmall',
  slot: 'PrizeTextSmall',
  format: 'BountyJackpot.scrollSmall',
  width: 100,
  showAndHide: 2400,
};
const SMALL_SCROLL_OFFSET = 10;
/**
 * Above the upper edge of the stage, so that the scroll flies in from outside.
 */
const SMALL_SCROLL_START_Y = -50;
/**
 * Below this distance, the flight and the appearance use their short variants.
 */
const MEDIUM_THROW_DISTANCE = 250;

/**
 * Shows the prizes of a bounty jackpot: the player's own on a large scroll, and those of others on small
 * scrolls at their seats.
 */
export class AnimationBountyJackpot {
  /** Duration for each prize, in milliseconds. */
  animationTime = 0;

  /**
   * One shade serves all main scrolls. It is detached between them and destroyed only with this
   * object. It ignores clicks.
   */
  private readonly shade = Object.assign(new SimpleShape(), { clickable: false, alpha: 0 });
  private main: PrizeScroll | undefined;
  /**
   * Keeps the seat of each small scroll, so that its place can be calculated again after a resize.
   */
  private readonly small = new Map<PrizeScroll, TableSeatMobile>();
  private knockout: Knockout | undefined;
  private started = 0;
  /**
   * Elapsed time, in milliseconds, at which the next prize is to be shown.
   */
  private due = 0;

  constructor(private readonly owner: ScrollOwner) {}

  destructor(): void {
    Resolution.stage?.removeEvent(ResolutionCall.ENTER_FRAME, this.eventListenerEnterFrame, this);
    Resolution.stage?.removeEvent(ResolutionCall.RESIZE_STOP, this.drawScrollsPosition, this);
    // Must come before the shade is destroyed, because it ends the shade's tween and detaches it.
    this.dropMain();
    this.shade.destructor();
    for (const scroll of this.small.keys()) scroll.destructor();
    this.small.clear();
  }

  /**
   * A new knockout replaces the current one, and its sequence begins again with the first prize.
   */
  distribute(type: string, knockout: Knockout): void {
    Resolution.stage.addEvent(ResolutionCall.RESIZE_STOP, this.drawScrollsPosition, this);
    this.knockout = knockout;
    if (type === DistributorActions.KNOCKOUT_HISTORY) return this.showHistoryState(knockout);
    this.started = performance.now();
    this.due = 0;
    Resolution.stage.addEvent(ResolutionCall.ENTER_FRAME, this.eventListenerEnterFrame, this);
  }

  private eventListenerEnterFrame(): void {
    const { animationTime, knockout } = this;
    const elapsed = performance.now() - this.started;
    // With 3000 ms per prize and two prizes, index 0 shows at once, index 1 from 3000 ms, and the
    // listener goes after 6000 ms. A duration of 0 shows nothing.
    if (elapsed > animationTime * knockout!.jackpotWinsCount) {
      return Resolution.stage.removeEvent(ResolutionCall.ENTER_FRAME, this.eventListenerEnterFrame, this);
    }
    if (elapsed < this.due) return;
    // Comes from the clock and not from a counter, so a long pause between frames skips prizes
    // instead of delaying the rest.
    const index = Math.floor(elapsed / animationTime);
    this.due = (index + 1) * animationTime;
    const wins = this.winsAt(knockout!, index);
    // The player's own prize takes the whole turn: other winners with the same index get no small
    // scroll.
    const own = wins.find(({ seat }) => seat.mainSeat);
    if (own) this.showMain(own.prize);
    else for (const { seat, prize } of wins) this.throwSmall(seat, prize);
  }

  private showHistoryState(knockout: Knockout): void {
    for (let index = 0; index < knockout.jackpotWinsCount; index++) {
      for (const { seat, prize } of this.winsAt(knockout, index)) {
        // Each main scroll replaces the one before, so the player's last prize remains. Positions
        // are set once, after the loop.
        (seat.mainSeat ? this.createMain(prize) : this.createSmall(seat, prize)).rest();
      }
    }
    this.drawScrollsPosition();
  }

  /** Returns the winners who have a prize with this index. */
  private winsAt({ seats, prizes }: Knockout, index: number): { seat: TableSeatMobile; prize: number }[] {
    // Drops empty seats and winners with fewer prizes, but keeps a prize of 0. With prizes [[50],
    // [20, 30]], index 1 gives just the second winner, with 30. The check of the layer is what
    // allows the later `interaction!`.
    return seats.flatMap((number, at) => {
      const [seat, prize] = [this.owner.seats[number], prizes[at]?.[index]];
      return seat && prize !== undefined && this.owner.interaction ? [{ seat, prize }] : [];
    });
  }

  private showMain(prize: number): void {
    // Comes first, because it also detaches the shade and stops a fade left from the previous
    // prize.
    const scroll = this.createMain(prize);
    const layer = this.owner.interaction!;
    const fade = (alpha: number, duration: number) =>
      Resolution.registerAnimation(gsap.to(this.shade, { alpha, duration, ease: 'none', overwrite: true }));
    // Taking the index of the scroll puts the shade directly below it and above the rest of the
    // layer.
    layer.addElementAt(this.shade, layer.getElementIndex(scroll.unit));
    this.placeMain();
    this.shade.alpha = 0;
    fade(0.4, 0.2);
    scroll.show(
      'appearance',
      this.animationTime,
      () => fade(0, 0.6),
      () => this.dropMain(),
    );
  }

  private throwSmall(seat: TableSeatMobile, prize: number): void {
    const scroll = this.createSmall(seat, prize);
    const { unit } = scroll;
    const place = this.getSmallScrollPosition(seat);
    unit.setPosition(Math.round(Resolution.width / 2), SMALL_SCROLL_START_Y);
    // On a stage 1000 wide, the flight starts at (500, -50). A place at (400, 150) is about 224
    // away, so it takes 0.33 seconds.
    const short = Math.hypot(place.x - unit.x, place.y - unit.y) < MEDIUM_THROW_DISTANCE;
    Resolution.registerAnimation(gsap.to(unit, { ...place, duration: short ? 0.33 : 0.45, ease: 'none' }));
    const gone = () => {
      // Forget the scroll before destroying it, or the next resize would move a destroyed unit.
      this.small.delete(scroll);
      scroll.destructor();
    };
    scroll.show(short ? 'shortAppearance' : 'appearance', this.animationTime, () => {}, gone);
  }

  private createMain(prize: number): PrizeScroll {
    this.dropMain();
    return (this.main = this.createScroll(MAIN, prize));
  }

  private createSmall(seat: TableSeatMobile, prize: number): PrizeScroll {
    const scroll = this.createScroll(SMALL, prize);
    this.small.set(scroll, seat);
    return scroll;
  }

  private createScroll(look: ScrollLook, prize: number): PrizeScroll {
    const { theme, mode, pocket, interaction } = this.owner;
    return new PrizeScroll(look, theme, `{currency|${prize}|${mode}|pocket=${pocket}}`, interaction!);
  }

  /**
   * Also works without a main scroll. The shade is only detached, because the next prize uses it
   * again.
   */
  private dropMain(): void {
    this.main?.destructor();
    this.main = undefined;
    gsap.killTweensOf(this.shade);
    this.shade.removeFromParent();
  }

  /** Returns a position to the left of the seat, or to the right if there is no space. */
  private getSmallScrollPosition(seat: TableSeatMobile): { x: number; y: number } {
    const area = seat.throwableAroundArea?.bounds ?? { x: 0, y: 0, width: 0, height: 0 };
    const bounds = this.owner.tableContent?.tableBounds ?? { x: 0, y: 0, scale: 1 };
    const x = (area.x + seat.x - bounds.x) * bounds.scale;
    const y = (area.y + seat.y - bounds.y) * bounds.scale;
    const aside = SMALL.width / 2 + SMALL_SCROLL_OFFSET;
    // The scroll needs 110 to the left of the area. At x = 200 its middle goes to 200 - 60 = 140.
    // At x = 80 with an area 90 wide, it goes to 80 + 90 + 60 = 230.
    const fitsLeft = x > SMALL.width + SMALL_SCROLL_OFFSET;
    return {
      x: Math.round(fitsLeft ? x - aside : x + area.width + aside),
      y: Math.round(y + area.height / 2),
    };
  }

  private placeMain(): void {
    const { width = 0, height = 0 } = this.owner.interaction ?? {};
    this.main?.unit.setPosition(Math.round(width / 2), Math.round(height / 2));
    this.shade.setSize(width, height);
  }

  private drawScrollsPosition(): void {
    this.placeMain();
    for (const [{ unit }, seat] of this.small) {
      const { x, y } = this.getSmallScrollPosition(seat);
      // A running flight still aims at the old place and would pull the scroll back there.
      gsap.killTweensOf(unit);
      unit.setPosition(x, y);
    }
  }
}
