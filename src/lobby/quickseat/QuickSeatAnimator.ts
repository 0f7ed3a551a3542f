/*
 * Moves and fades panel content between its open place and the height of a tile. Elements must be
 * set before show(), which also measures the tile's position that hide() later returns to. At most
 * one tween is kept; a new animation first completes the running one, including its callback.
 */
import { gsap } from 'gsap';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { RootContainer } from '../../display/objects/RootContainer';

const AWAY = { alpha: 0, scaleX: 0.8 };

/** Animates a panel that opens from a tile, and closes into it. */
export class QuickSeatAnimator {
  static readonly SHOW_ANIMATION_TIME = 0.3;
  static readonly HIDE_ANIMATION_TIME = 0.2;

  private _content: RootContainer | undefined;
  private _tile: RootContainer | undefined;
  private _tileY = 0;
  private _tween: gsap.core.Tween | undefined;

  destructor(): void {
    this.interrupt();
    this._content = this._tile = undefined;
  }

  setElements(elements: {
    animationContent: RootContainer | undefined;
    sourceHeader: RootContainer | undefined;
  }): void {
    this._content = elements.animationContent;
    this._tile = elements.sourceHeader;
  }

  show(done: () => void): void {
    this.interrupt();
    // A tile that is missing or has no parent counts as being at the top.
    this._tileY = this._tile?.parent ? DisplayUtils.getScaledPosition(this._tile, { x: 0, y: 0 }).y : 0;
    Object.assign(this._content ?? {}, AWAY, { y: this._tileY, visible: true });
    this.move({ alpha: 1, scaleX: 1, y: 0 }, QuickSeatAnimator.SHOW_ANIMATION_TIME, 7, done);
  }

  hide(done: () => void): void {
    this.interrupt();
    this.move({ ...AWAY, y: this._tileY }, QuickSeatAnimator.HIDE_ANIMATION_TIME, 5, done);
  }

  interrupt(): void {
    const tween = this._tween;
    // Cleared first, so that an interrupt() called from within the callback finds no tween.
    // Setting the progress to 1 jumps to the end and runs onComplete, so whoever waits for `done`
    // is still told.
    this._tween = undefined;
    tween?.progress(1).kill();
  }

  /** The animation takes a little longer for tiles further down. */
  private move(goal: object, time: number, divisor: number, done: () => void): void {
    const content = this._content;
    // Without content there is nothing to animate, but the caller still gets its callback.
    if (!content) return done();
    // Equal values for x and pivot cancel out at full scale, so the content narrows towards its
    // middle rather than its left edge. Both return to 0 at the end.
    content.x = content.pivot.x = content.width / 2;
    // For a tile at 700 and a height of 1000, showing takes 0.3 * (1 + 0.7 / 7) = 0.33 s and
    // hiding 0.2 * (1 + 0.7 / 5) = 0.228 s. If both are 0, the division gives NaN, which || turns
    // into 0.
    this._tween = gsap.to(content, {
      ...goal,
      duration: time * (1 + (this._tileY / content.height / divisor || 0)),
      onComplete: () => {
        this._tween = undefined;
        content.x = content.pivot.x = 0;
        done();
      },
    });
  }
}
