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
  /** Total duration of the opening and closing animations, in milliseconds. */
  readonly showAndHide: number;
}

/** Scroll with a prize. It opens, stays for a while and closes. */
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
    // The label is only laid out while it is on the stage.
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

  /** Shows the scroll for `time` milliseconds in total. */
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

  /** Plays an animation. Repeats it if there is no next step. */
  private play(name: string, next?: () => void): void {
    this.next = next;
    this.unit.reset(name);
    this.unit.play(name, !next);
  }
}
