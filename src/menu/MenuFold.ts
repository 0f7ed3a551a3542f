import { gsap } from 'gsap';
import { Delay } from '../core/time/Delay';
import { SimpleShape } from '../display/objects/SimpleShape';

/** Reduces the menu's column to its icons, and widens it again, by moving the column's mask. */
export class MenuFold {
  readonly mask = new SimpleShape();
  private _minified = false;
  private _travel = 0;
  private readonly _now = { progress: 0 };
  private _widenDelay: Delay | undefined;

  /** `draw` gets 0 for the whole column and 1 for the icons only. */
  constructor(private readonly draw: (progress: number) => void) {}

  get minified(): boolean {
    return this._minified;
  }

  /** Sets new sizes, and moves to the final position without an animation. */
  reset(width: number, height: number, croppedWidth: number, minified: boolean): void {
    this.stay();
    gsap.killTweensOf(this._now);
    this.mask.setSize(width, height);
    this._travel = croppedWidth - width;
    this._minified = minified;
    this._now.progress = Number(minified);
    this.apply();
  }

  collapse(): void {
    this.stay();
    if (!this._minified) this.move(true, 0.3);
  }

  widenAfter(milliseconds: number): void {
    this.stay();
    if (this._minified) this._widenDelay = Delay.wait(milliseconds, () => this.move(false, 0.2));
  }

  private stay(): void {
    this._widenDelay?.destructor();
    this._widenDelay = undefined;
  }

  private move(minified: boolean, duration: number): void {
    this._minified = minified;
    const onUpdate = () => this.apply();
    gsap.to(this._now, {
      progress: Number(minified),
      duration,
      ease: 'power1.out',
      overwrite: true,
      onUpdate,
    });
  }

  private apply(): void {
    this.mask.x = this._travel * this._now.progress;
    this.draw(this._now.progress);
  }
}
