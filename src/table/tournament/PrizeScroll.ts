import { gsap } from 'gsap';
import { Label } from '../../controls/labels/Label';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Delay } from '../../core/time/Delay';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { SpineUnit } from '../animations/SpineUnit';

export interface ScrollLook {
  readonly skin: string;
  readonly slot: string;
  readonly format: string;
  readonly width: number;
  /** How long its coming and its going take together, in milliseconds. */
  readonly showAndHide: number;
}

/** A scroll with a prize on it: it unrolls, stays a while, and rolls up. */
export class PrizeScroll {
  readonly unit = new SpineUnit();
  private readonly label = new Label();
  private next: (() => void) | undefined;
  private stay: Delay | undefined;

  constructor(
    private readonly look: ScrollLook,
    theme: string,
    text: string,
    layer: InteractiveContainer,
  ) {
    const { unit, label } = this;
    const { skin, slot, format, width } = look;
    Object.assign(unit, { theme, skin, clickable: false });
    unit.addEvent(SimpleCall.COMPLETE, () => this.next?.());
    layer.addElement(unit);
    Object.assign(label, {
      theme,
      format,
      isAutoSize: true,
      autoScale: true,
      wordWrap: false,
      minWidth: width,
      maxWidth: width,
    });
    label.labelFormat = text;
    // It is laid out only on the stage.
    layer.addElement(label);
    label.redraw();
    label.removeFromParent();
    unit.injectElement({ name: slot, element: label, adaptiveScale: true, realSize: true });
  }

  destructor(): void {
    this.next = undefined;
    this.stay?.destructor();
    gsap.killTweensOf(this.unit);
    for (const part of [this.unit, this.label]) {
      part.removeFromParent();
      if (!part.destroyed) part.destructor();
    }
  }

  /** All in all it is seen for `time` milliseconds. */
  show(appearance: string, time: number, going: () => void, gone: () => void): void {
    this.play(appearance, () => {
      gsap.getTweensOf(this.unit).forEach(flight => flight.progress(1));
      this.play('static');
      this.stay = Delay.wait(Math.max(0, time - this.look.showAndHide), () => {
        going();
        this.play('disappearance', gone);
      });
    });
  }

  rest(): void {
    this.play('static');
    this.unit.pause();
  }

  /** An animation that nothing follows is repeated. */
  private play(name: string, next?: () => void): void {
    this.next = next;
    this.unit.reset(name);
    this.unit.play(name, !next);
  }
}
