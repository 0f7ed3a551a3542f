/*
 * Extends a progress bar so that its fill can glide to a new width. Setting the value records
 * whether the fill will grow, the layout consumes the one-time animation flag, and setMaskSize
 * then applies the size at once or starts a tween. A growing fill is pushed along by a highlight
 * that sweeps in from the left, and a shrinking one is tweened directly. Tween steps write through
 * maskWidth, which uses the inherited setMaskSize, because the override here would kill the
 * running tween.
 */
import { gsap } from 'gsap';
import { ProgressBar } from '../../controls/progress/ProgressBar';
import { SimpleCall } from '../../core/events/SimpleCall';
import { MaskSkin } from '../../display/objects/MaskSkin';
import type { SkinObject } from '../../display/skins/SkinObject';
import { skinInOwnSize } from '../widgetParts';

/**
 * Progress bar that can animate to its new value, with a highlight in front. Raises "complete" at the end.
 */
export class ProgressBarAnimated extends ProgressBar {
  static readonly HIGHLIGHT = 'Highlight';

  /** Seconds for the animation from an empty to a full bar. */
  animationTimeFull = 1;
  /** Applies only to the next layout. */
  useAnimation = false;

  private readonly _maskEntityHighlight = new MaskSkin('rect');
  private _highlight: SkinObject | undefined;
  private _highlightVisible = false;
  private _animatesNow = false;
  private _change: gsap.core.Tween | undefined;

  override destructor(): void {
    // A tween left running would go on changing the bar after its destruction.
    this._change?.kill();
    super.destructor();
  }

  override configurate(): void {
    this.addChild(this._maskEntityHighlight);
    super.configurate();
  }

  override store(): void {
    this.releaseHighlight();
    super.store();
  }

  get maskConfig(): string {
    return this._maskEntityHighlight.config;
  }

  set maskConfig(value: string) {
    this._maskEntityHighlight.config = value;
  }

  override get value(): number {
    return super.value;
  }

  override set value(value: number) {
    // Compared before the new value is stored, while the mask still shows the old one. With a
    // maximum of 100 and a mask 80 wide in a bar of 200, a value of 60 grows (0.6 > 0.4) and 30
    // does not.
    this._highlightVisible = value / this._maximum > this.maskWidth / this.width;
    super.value = value;
  }

  get maskWidth(): number {
    return this._maskEntity?.width ?? 0;
  }

  set maskWidth(value: number) {
    super.setMaskSize(value, this.height);
    if (this._skinActiveEntity) this._skinActiveEntity.visible = value > 0;
  }

  get highlightX(): number {
    return this._highlight?.x ?? 0;
  }

  /** Moves the edge of the fill together with the highlight, once the highlight has passed it. */
  set highlightX(value: number) {
    if (!this._highlight) return;
    this._highlight.x = value;
    // With a fill of 80 and a highlight 30 wide, x = 40 reaches 70 and leaves the fill alone,
    // while x = 60 reaches 90 and pulls it there.
    this.maskWidth = Math.max(this.maskWidth, Math.round(value + this._highlight.width));
  }

  override drawStyles(): void {
    super.drawStyles();
    this.releaseHighlight();
    const skin = this._skin + ProgressBarAnimated.HIGHLIGHT;
    const highlight = (this._highlight = skinInOwnSize(this.theme, skin));
    if (!highlight) return;
    Object.assign(highlight, { x: -highlight.width, alpha: 0 });
    this.addChild(highlight).mask = this._maskEntityHighlight;
  }

  override drawLayout(): void {
    // Moves the flag before the inherited layout runs, so a later layout, such as one after a
    // resize, does not animate again.
    this._animatesNow = this.useAnimation;
    this.useAnimation = false;
    if (this._highlight) this._highlight.height = this.height;
    this._maskEntityHighlight.setSize(this.width, this.height);
    super.drawLayout();
    if (this._skinActiveEntity) this._skinActiveEntity.visible = this.maskWidth > 0;
  }

  override setMaskSize(width: number, height: number): void {
    const { _highlight: highlight, _change: running } = this;
    running?.kill();
    this._change = undefined;
    if (highlight && running) highlight.alpha = 0;
    const there = width === this.maskWidth && height === this._maskEntity?.height;
    if (there || !highlight || !this._animatesNow) {
      // Without a highlight the size also applies at once. A plain change that interrupts nothing
      // raises no "complete".
      super.setMaskSize(width, height);
      // If a new size interrupts an animation, the change is complete, too.
      if (there || running) this.callEvent(SimpleCall.COMPLETE);
      return;
    }

    const grows = this._highlightVisible;
    // The fade after an earlier sweep is not held in _change, so it is stopped separately.
    // Otherwise it would dim the new sweep.
    gsap.killTweensOf(highlight);
    super.setMaskSize(this.maskWidth, height);
    Object.assign(highlight, { x: -highlight.width, alpha: Number(grows) });
    // The time depends on the target width, not on the distance: with a full time of 1, a target
    // of 100 in a bar of 200 takes 0.6 seconds.
    this._change = gsap.to(this, {
      ...(grows ? { highlightX: width - highlight.width } : { maskWidth: width }),
      duration: 0.1 + (this.animationTimeFull * width) / this.width,
      ease: 'sine.out',
      onComplete: () => {
        // Cleared before the event, so a listener that sets a new size does not appear to
        // interrupt this tween. The fade still runs after "complete".
        this._change = undefined;
        if (grows) gsap.to(highlight, { alpha: 0, duration: 2 });
        this.callEvent(SimpleCall.COMPLETE);
      },
    });
  }

  private releaseHighlight(): void {
    const highlight = this._highlight;
    if (!highlight) return;
    this._highlight = undefined;
    gsap.killTweensOf(highlight);
    // Mask and transparency are reset so that the stored skin does not carry them into its next
    // use.
    this.storeSkin(Object.assign(highlight, { mask: null, alpha: 1 }));
  }
}
