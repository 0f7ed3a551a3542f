/*
 * Draws a number on a plate, both stretched to the same size, and fades and scales the pair in or
 * out. The number and its visibility are independent: setting the count doesn't show or hide the
 * badge, so the owner also has to call `reveal`. A single field holds the running tween, and its
 * presence is what `animating` reports.
 */
import { gsap } from 'gsap';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { VariableIcon } from '../states/VariableIcon';

const SHOWN = { alpha: 1, scaleX: 1, scaleY: 1 };
const HIDDEN = { alpha: 0, scaleX: 0.3, scaleY: 0.3 };

/** Badge of a count button: a background and a number. Hidden at first. */
export class CountIcon extends ComplexQVComponent {
  private readonly _plate = new Background();
  private readonly _number = new VariableIcon();
  private _count = 0;
  private _animation: gsap.core.Tween | undefined;

  constructor() {
    super();
    Object.assign(this, HIDDEN);
    this.addChild(this._plate, this._number);
  }

  override destructor(): void {
    this._animation?.kill();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.drawLayout();
  }

  get skinFon(): string {
    return this._plate.skin;
  }

  set skinFon(value: string) {
    this._plate.skin = value;
  }

  get skinNum(): string {
    return this._number.skin;
  }

  set skinNum(value: string) {
    this._number.skin = value;
  }

  get count(): number {
    return this._count;
  }

  set count(value: number) {
    this._count = value;
    this._number.state = String(value);
  }

  /** True while the badge appears or disappears. */
  get animating(): boolean {
    return this._animation !== undefined;
  }

  /** Shows or hides the badge with an animation. Stops the current animation. */
  reveal(shown: boolean, instantly: boolean, onComplete?: () => void): void {
    // Gsap doesn't call `onComplete` of a killed tween, so a reveal that is cut short by another
    // one doesn't run its caller's callback.
    this._animation?.kill();
    this._animation = undefined;
    const end = shown ? SHOWN : HIDDEN;
    if (instantly) {
      Object.assign(this, end);
      // The instant path ends here, with no tween and no call of `onComplete`.
      return;
    }
    this._animation = gsap.to(this, {
      ...end,
      duration: shown ? 0.24 : 0.18,
      ease: shown ? 'sine.out' : 'sine.in',
      onComplete: () => {
        this._animation = undefined;
        onComplete?.();
      },
    });
    Resolution.registerAnimation(this._animation);
  }

  /** Sets position and size. The badge scales around its centre. */
  place(x: number, y: number, width: number, height: number): void {
    this.setSize(width, height);
    this.pivot.set(Math.round(width / 2), Math.round(height / 2));
    // The pivot is added so that x and y stay the top left corner at full scale. A badge 30 wide
    // at x = 100 has its pivot at 15 and its position at 115.
    this.setPosition(x + this.pivot.x, y + this.pivot.y);
  }

  override drawLayout(): void {
    this._plate.setSize(this.width, this.height);
    this._number.setSize(this.width, this.height);
  }
}
