/*
 * Builds a row of throwable items on opening, lets the player drag one to a seat, and destroys the
 * row after closing. The set `animating` works as a lock between these phases: opening and sliding
 * are refused until it is empty, while closing empties it by force and then fills it with its own
 * animations. `opened` decides what the end of an animation means, since a unit that finishes
 * while the panel is closed is destroyed and otherwise stays. The row's geometry is measured anew
 * for each opening and slide instead of being stored.
 */
import { gsap } from 'gsap';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import type { IDelay } from '../../../core/time/DeferredCall';
import { Delay } from '../../../core/time/Delay';
import type { ClickData } from '../../../display/objects/ClickData';
import { MouseCall } from '../../../display/objects/MouseCall';
import { Resolution } from '../../../display/stage/Resolution';
import { Content } from '../../../framework/components/Content';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import { PickerPanel } from './PickerPanel';
import { ThrowableItem, type ThrowableEntry } from './ThrowableItem';
import { NEXT, PREVIOUS, throwables } from './throwables';
import { ThrowGesture, type TargetSeat } from './ThrowGesture';

const DEFAULT_MAX_ITEMS = 6;
const BG_MIN_WIDTH_MOBILE = 121;
const DISABLE_ITEM_ALPHA = 0.25;
const BG_ANIMATION_DURATION = 0.67;
const BG_ANIMATION_HIDE_DURATION = 0.45;
const ITEM_SLIDE_DURATION = 0.1;
const ITEM_ANIMATION_DELAY = 20;
const WHEEL_STEP = 3;

const alphaOf = ({ enabled }: ThrowableEntry) => (enabled ? 1 : DISABLE_ITEM_ALPHA);

/**
 * Panel with items to throw. Becomes a carousel if there is not enough space. The player throws an item by
 * dragging it to a seat.
 */
export class ThrowableItemsPanel extends PickerPanel {
  private readonly units = new Content();
  private readonly gesture = new ThrowGesture();
  /** Items that appear, disappear or move. */
  private readonly animating = new Set<ThrowableItem>();
  private readonly delays: IDelay[] = [];
  private entries: readonly ThrowableEntry[] = [];
  /** Sorted from left to right. */
  private items: ThrowableItem[] = [];
  private buttons: ThrowableItem[] = [];

  override destructor(): void {
    if (this.destroyed) return;
    this.stopCurrentAnimation();
    this.gesture.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { theme, background, gesture } = this;
    this.entries = throwables();
    Object.assign(background, { skin: 'throwableItemsPanel', visible: false });
    Object.assign(gesture.arrow, { theme, clickable: false, visible: false, skin: 'throwable_path' });
    // The order sets the layers: the items lie over the background, and the arrow is drawn over
    // both.
    this.addChild(background, this.units, gesture.arrow);
    this.addEvent(MouseCall.WHEEL, this.onMouseWheel, this);
  }

  setSeats(seats: readonly TargetSeat[]): void {
    this.gesture.seats = seats;
  }

  isAnimated(): boolean {
    return this.animating.size > 0;
  }

  /**
   * A drag alone isn't enough. This is true only while a seat is highlighted, which includes the
   * short moment after a release over a seat.
   */
  isTargetSelectionStage(): boolean {
    return this.gesture.target >= 0;
  }

  open(): void {
    if (this.opened || this.isAnimated()) return;
    this.opened = true;
    const { width, count, scrolling, itemX, buttonXs } = this.measure();
    this.showBackground(BG_MIN_WIDTH_MOBILE, this.pixels('panelHeight'));
    this.stretchBackground(width, BG_ANIMATION_DURATION, 'back.out(1)');
    this.items = this.entries.slice(0, count).map((entry, place) => this.addItem(entry, itemX(place)));
    if (scrolling)
      this.buttons = [this.addButton(PREVIOUS, buttonXs[0], -1), this.addButton(NEXT, buttonXs[1], 1)];
    // Units stay hidden until their turn. This has to come before `playAll`, which shows the unit
    // at place 0 immediately, without a delay.
    for (const unit of this.inOrder()) unit.visible = false;
    this.playAll('show', ITEM_ANIMATION_DELAY);
    this.playSound('soundPanelOpen');
  }

  close(instantly = false): void {
    if (!this.opened) return;
    this.opened = false;
    const { background } = this;
    // The panel may be closed in the middle of opening, sliding or dragging. Running animations
    // are stopped first, because stopping them later would also cancel the hide animations started
    // below. Cancelling the gesture doesn't call its callback, so no throw results.
    this.stopCurrentAnimation();
    this.gesture.cancel();
    if (instantly) {
      for (const unit of this.inOrder()) this.destroyUnit(unit);
      gsap.killTweensOf(background);
      background.visible = false;
    } else {
      this.setInteractive(false);
      for (const unit of this.inOrder()) unit.letGo();
      // If the background is still stretching, the units hide together instead of 20 ms apart.
      this.playAll('hide', gsap.isTweening(background) ? 0 : ITEM_ANIMATION_DELAY);
      const hide = () => void (background.visible = false);
      this.stretchBackground(BG_MIN_WIDTH_MOBILE, BG_ANIMATION_HIDE_DURATION, 'back.in(1)', hide);
    }
    this.playSound('soundPanelClose');
  }

  /** Moves the carousel by one item. 1 shows the next item on the right, -1 the previous one on the left. */
  slideItems(direction: number, duration = ITEM_SLIDE_DURATION): void {
    const { items, entries } = this;
    const forward = direction > 0;
    const [leaving, last] = forward ? [items[0], items.at(-1)] : [items.at(-1), items[0]];
    if (this.isAnimated() || !last) return;
    const { itemX, step } = this.measure();
    // The modulo wraps forward and `at` wraps backward. With 6 entries, going right from index 5
    // gives 6 % 6 = 0, and going left from index 0 gives -1 % 6 = -1, which `at` reads as index 5.
    const entry = entries.at((entries.indexOf(last.data) + direction) % entries.length)!;
    const entering = this.addItem(entry, itemX(forward ? items.length : -1));
    entering.alpha = 0;
    // The leaving item stays in the list until its tween completes. If `close` interrupts the
    // slide, it can still find that item here and destroy it.
    this.items = forward ? [...items, entering] : [entering, ...items];
    for (const item of this.items) {
      this.animating.add(item);
      item.clickable = false;
      const onComplete = () => {
        this.animating.delete(item);
        if (item === leaving) this.destroyUnit(item);
        else item.clickable = item.data.enabled;
      };
      const alpha = item === leaving ? 0 : alphaOf(item.data);
      const x = Math.round(item.x - step * direction);
      Resolution.registerAnimation(gsap.to(item, { x, alpha, duration, ease: 'none', onComplete }));
    }
    this.playSound('soundItemSlide');
  }

  /**
   * Computes the geometry for the current orientation. Example with paddings of 10, a gap of 5, 4
   * items 40 wide and buttons 30 wide: the step is 45, the room for buttons 40, and the width 10 +
   * 180 - 5 + 10 + 40 = 235. One gap is subtracted because none follows the last item.
   */
  private measure() {
    const key = Resolution.isPortrait() ? 'maxItemsPortrait' : 'maxItemsLandscape';
    const count = Math.min(this._configurator?.number(key) || DEFAULT_MAX_ITEMS, this.entries.length);
    const scrolling = this.entries.length > count;
    const { left, right, gap } = this.paddingOf();
    const itemWidth = this.pixels('itemWidth');
    const buttonRoom = scrolling ? this.pixels('buttonWidth') + 2 * gap : 0;
    const step = itemWidth + gap;
    const width = left + count * step - gap + right + buttonRoom;
    const start = (this.width - width) / 2 + left + buttonRoom / 2;
    // Returns the centre of a place, not its left edge. Places -1 and `count` are valid too: they
    // lie one step outside the row, where a sliding item enters.
    const itemX = (place: number) => Math.round(start + itemWidth / 2 + step * place);
    const buttonXs = [this.centred(width) + left, this.centred(width) + width - right] as const;
    return { width, count, scrolling, step, itemX, buttonXs };
  }

  // ---------------------------------------------------------------- units

  private addUnit(entry: ThrowableEntry, x: number, hitSizeKey: string): ThrowableItem {
    const unit = new ThrowableItem(entry, this.theme, this.pixels(hitSizeKey));
    unit.setPosition(x, Math.round(this.pixels('panelHeight') / 2));
    unit.alpha = alphaOf(entry);
    unit.clickable = entry.enabled;
    unit.addEvent(SimpleCall.COMPLETE, () => {
      // Handles the end of a show or hide animation. A unit that is still sliding is left to its
      // tween's own callback. `delete` returns false for a unit that isn't in the set, so other
      // completions have no effect.
      if (!gsap.isTweening(unit) && this.animating.delete(unit) && !this.opened) this.destroyUnit(unit);
    });
    return this.units.addChild(unit);
  }

  private addItem(entry: ThrowableEntry, x: number): ThrowableItem {
    const item = this.addUnit(entry, x, 'itemHitAreaSize');
    item.addEvent(MouseCall.DOWN, (_type, _item, pointer: ClickData) => this.pick(item, pointer));
    item.addEvent(MouseCall.OVER, () => this.playSound('soundItemHover'));
    return item;
  }

  private addButton(entry: ThrowableEntry, x: number, direction: number): ThrowableItem {
    const button = this.addUnit(entry, x, 'buttonHitAreaSize');
    button.addEvent(MouseCall.CLICK, () => this.slideItems(direction));
    return button;
  }

  /**
   * Replaces the lists instead of changing them, so a loop over an earlier list isn't disturbed
   * when its units are destroyed.
   */
  private destroyUnit(unit: ThrowableItem): void {
    this.items = this.items.filter(item => item !== unit);
    this.buttons = this.buttons.filter(button => button !== unit);
    this.units.removeChild(unit).destructor();
  }

  /**
   * Gives previous button, items, next button. Without buttons, the insert position is clamped to
   * 0 and the result is just the items.
   */
  private inOrder(): ThrowableItem[] {
    return this.buttons.toSpliced(1, 0, ...this.items);
  }

  private setInteractive(value: boolean): void {
    for (const unit of this.inOrder()) unit.clickable = value && unit.data.enabled;
  }

  /**
   * Plays an animation for all items, one after another. `stagger` is the delay between two items in
   * milliseconds.
   */
  private playAll(animation: string, stagger: number): void {
    this.inOrder().forEach((unit, place) => {
      // Units are registered before their delays start, so the panel counts as animated while some
      // still wait for their turn.
      this.animating.add(unit);
      unit.stop();
      this.later(stagger * place, () => {
        unit.visible = true;
        unit.play(animation);
      });
    });
  }

  /**
   * A delay of 0 runs the step synchronously. Others are kept in `delays`, so that
   * `stopCurrentAnimation` can cancel them.
   */
  private later(milliseconds: number, step: () => void): void {
    if (milliseconds) this.delays.push(Delay.wait(milliseconds, step, this, null, this.delays));
    else step();
  }

  /**
   * Killed tweens don't run their `onComplete`, so the set is cleared by hand. Without that, the
   * panel would count as animated forever and refuse to open.
   */
  private stopCurrentAnimation(): void {
    for (const delay of this.delays.splice(0)) delay.destructor();
    for (const unit of this.animating) gsap.killTweensOf(unit);
    this.animating.clear();
  }

  // ---------------------------------------------------------------- input

  private pick(item: ThrowableItem, pointer: ClickData): void {
    this.setInteractive(false);
    this.gesture.begin(item, pointer, seat => {
      // A seat of -1 means that the drag ended without a target. The items then become clickable
      // again, but only if the panel is still open.
      if (seat >= 0) this.choose(PokerActions.ITEM_THROW, item.action, seat);
      else this.setInteractive(this.opened);
    });
    this.playSound('soundItemSelection');
  }

  private onMouseWheel(_type: string, _panel: unknown, { delta = 0 }: ClickData): void {
    if (!this.opened || !this.buttons.length) return;
    // A delta of 3 gives one slide of 100 ms; a delta of 6 gives two of 50 ms, the second due
    // after 50 ms. A fraction counts as one more slide, and a delta of 0 gives none. `slideItems`
    // drops a slide that comes due while another is still running.
    const steps = Math.abs(delta / WHEEL_STEP);
    const duration = ITEM_SLIDE_DURATION / steps;
    for (let index = 0; index < steps; index++)
      this.later(index * duration * 1000, () => this.slideItems(Math.sign(delta), duration));
  }
}

Interfaces.mark(ThrowableItemsPanel, 'ISeatDependent');
