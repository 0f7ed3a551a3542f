/*
 * Draws a switch from a single number, the ratio between off and on. A new button state selects a
 * target ratio, a tween moves the ratio there, and its setter redraws the icon on the way. The
 * layout derives the thumb position and the share of "onSkin" that can be seen from the ratio. The
 * animation type is read once in configurate, so a later change of it has no effect.
 */
import { gsap } from 'gsap';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import { ButtonState } from '../../display/objects/ButtonState';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { Resolution } from '../../display/stage/Resolution';
import { CompositeComponent } from '../component/CompositeComponent';
import { ComplexStateMixin } from '../mixins/ComplexStateMixin';
import { share } from './share';

/** Icon of a switch. When it is selected, its "thumb" slides and "onSkin" appears over "offSkin". */
export class CompositeSwitchIcon extends ComplexStateMixin(CompositeComponent) {
  static readonly TIME_SWITCH = 0.14;
  static readonly ANIMATION_MASK = 'mask';
  static readonly ANIMATION_FADE = 'fade';

  private _ratio = 0;
  private _animationType: unknown;
  private _onMask: MaskSkin | undefined;
  private _tween: gsap.core.Tween | undefined;

  override destructor(): void {
    // Otherwise the tween would go on setting the ratio of a destroyed icon and redraw it.
    this._tween?.kill();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._animationType = this.params.ownerData.animationType;
    const onSkin = this.view('onSkin');
    if (!onSkin || this._animationType !== CompositeSwitchIcon.ANIMATION_MASK) return;
    this.addComponent((onSkin.mask = this._onMask = new MaskSkin()));
  }

  /** From 0 (off) to 100 (on). */
  get ratio(): number {
    return this._ratio;
  }

  set ratio(value: number) {
    if (value === this._ratio) return;
    this._ratio = value;
    this.redraw();
  }

  /** Animates the thumb. A press moves it a fifth of the way. */
  override drawState(current: string): void {
    this._tween?.kill();
    const state = current.toLowerCase();
    const pressed = state.includes(ButtonState.DOWN) ? 20 : 0;
    // A press leads towards the other side: 20 when off and 80 when selected.
    const ratio = state.includes(ButtonState.SELECTED) ? 100 - pressed : pressed;
    if (ratio === this._ratio) return;
    // Short moves take half the time. From 0 to 20 takes 0.07 seconds, and from 20 to 100 takes
    // 0.14.
    const duration = CompositeSwitchIcon.TIME_SWITCH / (Math.abs(ratio - this._ratio) < 40 ? 2 : 1);
    Resolution.registerAnimation((this._tween = gsap.to(this, { ratio, duration, ease: 'none' })));
  }

  override drawLayout(): void {
    const { width, height } = this;
    const [thumb, onSkin, offSkin] = ['thumb', 'onSkin', 'offSkin'].map(name => this.view(name));
    if (!width || !height || !thumb || !onSkin || !offSkin) return;
    const { conv } = Resolution;
    const part = share(this._ratio, 0, 100);
    const size = this.getStyle<PixelSize>('thumbSize') ?? PixelSize.ZERO;
    const offset = this.getStyle<PixelPoint>('thumbOffset') ?? PixelPoint.ZERO;
    const { left, right } = (this.getStyle<PixelPadding>('thumbPadding') ?? PixelPadding.ZERO).convert(
      conv,
      this,
    );
    thumb.setSize(conv(size.width), conv(size.height));
    onSkin.setSize(width, height);
    offSkin.setSize(width, height);
    if (this._onMask) {
      // The mask uncovers "onSkin" from the left. At ratio 20 and width 50, it is 10 wide.
      this._onMask.setSize(part * width, height);
      this._onMask.visible = part > 0;
      onSkin.alpha = 1;
    } else if (this._animationType === CompositeSwitchIcon.ANIMATION_FADE) onSkin.alpha = part;
    // At either end only one skin is drawn. In between, both are visible, because "offSkin" shows
    // wherever "onSkin" is masked or translucent.
    onSkin.visible = part > 0;
    offSkin.visible = part < 1;
    // The free width is what the thumb and the paddings leave over. Without an offset, a width of
    // 60, a thumb of 20 and paddings of 2 let x run from 2 to 38.
    thumb.setPosition(
      (width - thumb.width - left - right) * part - conv(offset.x) + left,
      (height - thumb.height) / 2 + conv(offset.y),
    );
  }
}
