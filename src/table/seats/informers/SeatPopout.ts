/*
 * Connects a tooltip with the controller that places, shows and hides it. `show` adds the view to
 * a layer, fills it and sets the permitted area before it starts the controller. `hide` only
 * starts the closing: the view leaves its layer when the controller reports `CLOSED`. The bounds
 * of the last `show` are kept for `place`.
 */
import type { BoundsRect } from '../../../controls/content/BoundsRect';
import { ToolTip } from '../../../controls/popouts/ToolTip';
import { SimpleCall } from '../../../core/events/SimpleCall';
import type { PopoutStyle } from '../../../display/animation/PopoutStyle';
import type { InteractiveContainer } from '../../../display/objects/InteractiveContainer';
import { PopoutController } from '../../../display/popout/PopoutController';
import type { PopoutRect } from '../../../display/popout/PopoutLayouter';
import type { ToolTipItem } from '../../../display/popout/ToolTipItem';
import { PokerClasses } from '../../contracts/PokerClasses';

/** Speech bubble of a seat. */
export class SeatPopout {
  readonly view = new ToolTip();
  private readonly controller: PopoutController;
  private bounds: BoundsRect | undefined;

  constructor(
    look: { theme: string; skin: string; style: string; name?: string },
    readonly placing: PopoutStyle | undefined,
    around: PopoutRect,
    root: unknown,
  ) {
    Object.assign(this.view, look, { format: PokerClasses.BALLON_FONTS_STYLE, clickable: false });
    this.controller = new PopoutController(this.view, placing, around, root);
    this.controller.addEvent(SimpleCall.HIDE, () => this.hide());
    this.controller.addEvent(SimpleCall.CLOSED, () => this.view.removeFromParent());
  }

  destructor(): void {
    // The controller works on the view, so it goes first.
    this.controller.destructor();
    this.view.removeFromParent();
    this.view.destructor();
  }

  show(
    layer: InteractiveContainer,
    item: ToolTipItem,
    bounds: BoundsRect | undefined,
    instantly = false,
  ): void {
    layer.addElement(this.view);
    this.view.prepare([item]);
    this.bounds = bounds;
    // The area has to be known before the controller shows the view, or the first position would
    // ignore it.
    this.stayWithin();
    this.controller.show(undefined, instantly);
  }

  hide(instantly = false): void {
    this.controller.hide(instantly);
  }

  /** Updates the position after the seat has moved. */
  place(): void {
    // Reads the bounds again, because their values may have changed since `show`.
    this.stayWithin();
    this.controller.draw();
  }

  private stayWithin(): void {
    if (!this.bounds) return;
    // For example, bounds at 100, 50 with a size of 800 × 600 give the edges 900 and 650.
    const { x, y, width, height } = this.bounds;
    // `setArea` expects the right and bottom edge instead of width and height.
    this.controller.setArea({ x, y, width: x + width, height: y + height });
  }
}
