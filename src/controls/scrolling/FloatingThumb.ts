import { gsap } from 'gsap';
import type { Padding } from '../../core/geometry/Padding';
import { Background } from '../../framework/components/Background';
import { across, type Axis } from './scrollAxes';

const FADE_SECONDS = 0.3;
const FAINT = 0.28;

/** Thin scroll indicator of a touch scroller, for one direction. Only has a skin while it is visible. */
export class FloatingThumb {
  readonly view = new Background();
  /** If true, the indicator stays slightly visible while nothing scrolls. */
  showIfExist = false;
  /** True for the right or bottom edge, false for the opposite edge. */
  planeAlign = true;
  private _scrollable = false;
  private _stored = false;
  private _fade: gsap.core.Tween | undefined;

  constructor(private readonly _axis: Axis) {
    this.view.clickable = false;
    this.view.visible = false;
  }

  /** True from the start of the fade-in to the end of the fade-out. */
  get awake(): boolean {
    return this._fade !== undefined;
  }

  get scrollable(): boolean {
    return this._scrollable;
  }

  set scrollable(value: boolean) {
    this._scrollable = this.view.visible = value;
    if (value && this.showIfExist) this.takeSkin();
  }

  /** Sets the skin and the look without scrolling. */
  dress(skin: string): void {
    this.stopFade();
    this.view.skin = `scroll${this._axis.letter}Thumb_${skin}`;
    this.view.alpha = this.idleAlpha;
  }

  show(): void {
    this.stopFade();
    if (!this._scrollable) return;
    this.takeSkin();
    this.view.visible = true;
    this._fade = gsap.to(this.view, { alpha: 1, duration: FADE_SECONDS });
  }

  hide(): void {
    this.stopFade();
    if (!this._scrollable) this.view.alpha = this.idleAlpha;
    else {
      const vars = { alpha: this.idleAlpha, duration: FADE_SECONDS, onComplete: () => this.rest() };
      this._fade = gsap.to(this.view, vars);
    }
  }

  stopFade(): void {
    this._fade?.kill();
    this._fade = undefined;
  }

  placeAtEdge(box: { width: number; height: number }, insets: Padding, thickness: number): void {
    const { at, length, start, end } = across(this._axis);
    this.view[length] = thickness;
    this.view[at] = this.planeAlign ? box[length] - thickness - insets[end] - 1 : 1 + insets[start];
  }

  /** Sets size and position of the thumb. If the content fits, the thumb fills the track. */
  placeOnTrack(box: number, content: number, offset: number, insets: Padding, shortest: number): void {
    if (!this._scrollable) return;
    const { at, length, start, end } = this._axis;
    const track = box - insets[start] - insets[end];
    const overflows = content > box;
    const size = overflows ? Math.max((box / content) * track, shortest) : track;
    this.view[length] = size;
    this.view[at] = insets[start] + (overflows ? ((track - size) * -offset) / (content - box) : 0);
  }

  private get idleAlpha(): number {
    return this.showIfExist ? FAINT : 0;
  }

  private rest(): void {
    this._fade = undefined;
    this.view.visible = this.showIfExist && this._scrollable;
    if (this.view.visible) return;
    this._stored = true;
    this.view.store();
  }

  private takeSkin(): void {
    if (!this._stored) return;
    this._stored = false;
    this.view.restore();
  }
}
