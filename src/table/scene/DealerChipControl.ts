/*
 * Keeps one chip on the marker of the dealer's seat. The seats, the layout and the chip may arrive
 * in any order, because each of them triggers a refresh, which does nothing until a chip and a
 * target exist. A move stores the new seat first, then either slides the chip or places it at
 * once. Both ways end in the same arrival step, which places the chip again and raises the event.
 */
import { gsap } from 'gsap';
import type { PointData } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { isInstant } from '../contracts/animationTable';
import { DistributorConstants } from '../contracts/DistributorConstants';
import type { ITableLayout } from '../contracts/markers';
import { chipSizeOf } from '../pieces/chipSize';
import type { MobileChip } from '../pieces/MobileChip';

const HOME = -1;

/**
 * Shows the dealer button at the dealer's seat and moves it to the next dealer. Raises "change" when it
 * arrives.
 */
export class DealerChipControl extends ComplexQVComponent {
  /** Class name of the button. */
  chipRenderer = '';
  /** True if the button is visible while there is no dealer. */
  showHomePosition = false;
  private chip: MobileChip | undefined;
  private seats: readonly { readonly tableIndex: number }[] = [];
  private tableLayout: ITableLayout | undefined;
  /**
   * Index into the seats, not the table index that selects the marker. HOME means that there is no
   * dealer.
   */
  private dealerSeat = HOME;
  private _animation = false;
  private slide: gsap.core.Tween | undefined;

  override destructor(): void {
    // Stop the slide first, because its completion handler would still use this control.
    this.clear();
    super.destructor();
    this.chip = this.tableLayout = undefined;
    this.seats = [];
  }

  override configurate(): void {
    super.configurate();
    this.clickable = false;
    // The class name must be set before this call.
    this.chip = this.addChild<[MobileChip]>(ObjectBuilder.createClass(this.chipRenderer));
    this.chip.visible = false;
    this.refresh();
  }

  setSeats(seats: readonly { readonly tableIndex: number }[]): void {
    this.seats = seats;
    // An index into the old seats has no meaning for the new ones.
    this.dealerSeat = HOME;
    this.refresh();
  }

  setTableLayout(layout: ITableLayout): void {
    this.tableLayout = layout;
    this.refresh();
  }

  /** True if the next move is animated. */
  get animation(): boolean {
    return this._animation && !isInstant(PokerSettings.PERFORMANCE_CHIPS_ANIMATION);
  }

  set animation(value: boolean) {
    this._animation = value;
  }

  newPosition(seat: number): void {
    // Without a layout the limit is 0, so every seat is ignored.
    if (this.seats[seat] && seat < (this.tableLayout?.positions.tableSeats ?? 0)) this.moveTo(seat);
  }

  homePosition(): void {
    this.moveTo(HOME);
  }

  /** Moves the button to the dealer without an animation. */
  refresh(seat = HOME): void {
    // The default of -1 keeps the current dealer. Only moveTo and setSeats can set the seat back
    // to HOME.
    if (seat >= 0) this.dealerSeat = seat;
    this.clear();
    const { chip, target } = this;
    if (!chip || !target) return;
    const { width, height } = chipSizeOf(this._configurator!);
    chip.setSize(Math.round(width), Math.round(height));
    // With the pivot in the middle, the marker position is the centre of the chip and not its
    // corner.
    chip.pivot.set(Math.round(width / 2), Math.round(height / 2));
    chip.setPosition(target.x, target.y);
    chip.visible = this.dealerSeat !== HOME || this.showHomePosition;
  }

  refreshPosition(): void {
    this.refresh();
  }

  clear(): void {
    // A killed tween does not call onComplete, so an interrupted move raises no event.
    this.slide?.kill();
    this.slide = undefined;
  }

  getMarkerPosition(place = HOME): PointData | undefined {
    const table = this.tableLayout?.layout?.getLayoutNode('table');
    return table?.getLayoutNode(place < 0 ? 'dealerMarker' : `marker${place}`)?.bounds;
  }

  override drawLayout(): void {
    // After a new layout, moves are instant until the animation is switched on again.
    this._animation = false;
    this.refresh();
  }

  private get target(): PointData | undefined {
    // For HOME the lookup gives undefined, which becomes the default place of -1 and so selects
    // "dealerMarker".
    return this.getMarkerPosition(this.seats[this.dealerSeat]?.tableIndex);
  }

  private moveTo(seat: number): void {
    this.dealerSeat = seat;
    this.clear();
    const { chip, target } = this;
    // The event is raised even if there is nothing to animate, so listeners can rely on it after
    // every move.
    if (!chip?.visible || !target || !this.animation) return this.arrive();
    const time = DistributorConstants.getTimeByPercentSpeed(
      chip,
      target,
      DistributorConstants.DEALER_CHIP_SPEED,
      this,
    );
    const onComplete = () => this.arrive();
    // On the way to a home position that is not shown, the chip disappears at once, but the event
    // still waits for the end of the slide.
    chip.visible = seat !== HOME || this.showHomePosition;
    // GSAP expects seconds, so the milliseconds are divided by 1000.
    this.slide = gsap.to(chip, { x: target.x, y: target.y, duration: time / 1000, ease: 'none', onComplete });
    Resolution.registerAnimation(this.slide);
  }

  /** Refresh the position, because the layout may have changed during the move. */
  private arrive(): void {
    this.refresh();
    this.callEvent(SimpleCall.CHANGE);
  }
}

Interfaces.mark(DealerChipControl, 'ISeatDependent', 'ISeatPositionDependent', 'ILayoutDependent');
