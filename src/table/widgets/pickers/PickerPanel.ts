/*
 * Base of the picker panels: it holds the background, the sounds and the way a selection is
 * reported. Subclasses implement open() and close(), call showBackground() and then
 * stretchBackground() to unfold, and choose() when the player has picked something. The flag
 * opened is only declared here; keeping it up to date is up to the subclass.
 */
import { gsap } from 'gsap';
import type { SimpleSoundPlayer } from '../../../assets/sound/SimpleSoundPlayer';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { ActionSupport } from '../../../display/objects/ActionSupport';
import { Resolution } from '../../../display/stage/Resolution';
import { Background } from '../../../framework/components/Background';
import { ComplexQVComponent } from '../../../framework/components/ComplexQVComponent';
import type { TableElements } from '../../contracts/markers';

/** Panel that opens from its centre to both sides. Raises "action" for a selection, followed by "close". */
export abstract class PickerPanel extends ComplexQVComponent {
  protected readonly background = new Background();
  protected opened = false;
  private audioPlayer: SimpleSoundPlayer | undefined;

  abstract open(): void;

  abstract close(instantly?: boolean): void;

  override destructor(): void {
    gsap.killTweensOf(this.background);
    this.audioPlayer = undefined;
    super.destructor();
  }

  setElements(elements: TableElements): void {
    // A table without this element leaves the player undefined, and playSound() then stays silent.
    this.audioPlayer = elements.get('audioPlayer') as SimpleSoundPlayer | undefined;
  }

  protected playSound(id: string): void {
    this.audioPlayer?.play(id);
  }

  protected pixels(key: string): number {
    return Math.round(this.conv(this._configurator?.pixel(key)));
  }

  protected centred(width: number): number {
    // Left edge of a centred part: 240 within 300 starts at 30. A part wider than the panel gets a
    // negative edge, such as -120 for 240 within 0.
    return Math.round((this.width - width) / 2);
  }

  protected showBackground(width: number, height: number): void {
    // A stretch left from the last closing would go on changing the size set here.
    gsap.killTweensOf(this.background);
    this.background.setSize(width, height);
    this.background.setPosition(this.centred(width), 0);
    this.background.visible = true;
  }

  protected stretchBackground(width: number, duration: number, ease: string, onComplete = () => {}): void {
    // The width and x move together, which keeps the centre in place. In a panel of width 0,
    // growing from 240 to 500 moves x from -120 to -250.
    const motion = { width, x: this.centred(width), duration, ease, onComplete, overwrite: true };
    Resolution.registerAnimation(gsap.to(this.background, motion));
  }

  protected choose(...fields: readonly (string | number)[]): void {
    // The fields become one string, such as "throwItem|tomato|0". The action has to come before
    // "close", because the button stops listening to the panel as soon as it closes.
    this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(fields.join('|')));
    this.callEvent(SimpleCall.CLOSE);
  }
}

Interfaces.mark(PickerPanel, 'IElementsDependent');
