/*
 * Draws a switch from three skins, an off track, an on track above it and a thumb, all driven by
 * one ratio from 0 to 100. A new state gives a target ratio, and a tween moves `ratio` there, with
 * a new layout at each step; `rewind` jumps there at once. The on track is uncovered by a mask
 * that grows with the ratio or faded in by its alpha, depending on the style. Skins are given back
 * before new ones are drawn and when the component is stored.
 */
import { gsap } from 'gsap';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import { StringUtils } from '../../core/utils/StringUtils';
import { ButtonState } from '../../display/objects/ButtonState';
import { MaskSkin } from '../../display/objects/MaskSkin';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Resolution } from '../../display/stage/Resolution';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { Style } from '../contracts/Style';
import { StatesQVComponent } from '../states/StatesQVComponent';

/**
 * Returns the position of the thumb in a state, from 0 (off) to 100 (on). A pressed thumb moves slightly
 * towards its next position.
 */
function ratioOf(state: string): number {
  // A pressed thumb leads by 20, so the results are 0 when off, 20 when off and pressed, 80 when
  // on and pressed, and 100 when on.
  const lead = state.toLowerCase().includes(ButtonState.DOWN) ? 20 : 0;
  return state.toLowerCase().includes(ButtonState.SELECTED) ? 100 - lead : lead;
}

/** The two tracks and the thumb of a switch. It uses the style of its switch box. */
export class SwitchIcon extends StatesQVComponent {
  static readonly SKIN_OFF = 'Off';
  static readonly SKIN_ON = 'On';
  static readonly SKIN_THUMB = 'Thumb';
  static readonly CS_ANIMATION_TYPE = 'animationType';
  static readonly ANIMATION_MASK = 'mask';
  static readonly ANIMATION_FADE = 'fade';

  /** Used by subclasses only. */
  onLabel = '';
  offLabel = '';
  protected _offEntity: SkinObject | undefined;
  protected _onEntity: SkinObject | undefined;
  protected _thumbEntity: SkinObject | undefined;
  private _ratio = 0;
  private _tween: gsap.core.Tween | undefined;
  private _maskEntity: MaskSkin | undefined;
  private _thumbSize = PixelSize.ZERO;
  private _thumbPadding = PixelPadding.ZERO;
  private _thumbOffset = PixelPoint.ZERO;

  static getPercent(value: number, min: number, max: number): number {
    // Limits the share to 0 to 1: for a range of 0 to 100, a value of 120 gives 1 and -5 gives 0.
    // The two ends must differ, since 0 / 0 is NaN and passes through both limits.
    return Math.min(Math.max((value - min) / (max - min), 0), 1);
  }

  override destructor(): void {
    // A tween left running would go on setting `ratio` and laying out a destroyed component.
    this._tween?.kill();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.drawStyles();
    this.drawLayout();
  }

  override getConfigurator(): ControlsConfigurator {
    return ControlsConfigurator.link(
      StringUtils.extractClassName(this.parent ?? this),
      this.style,
      this.theme,
    );
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    this._thumbSize = configurator.size(Style.THUMB_SIZE, PixelSize.ZERO);
    this._thumbPadding = configurator.padding('paddingThumb', PixelPadding.ZERO);
    this._thumbOffset = configurator.point('offsetThumb', PixelPoint.ZERO);
    // The old mask is detached before it is destroyed, so the on track doesn't keep a reference to
    // it. The new one is attached later, in `drawStyles`, which is why the look is invalidated
    // below.
    if (this._onEntity) this._onEntity.mask = null;
    this._maskEntity?.destructor();
    // Masking is the default: any value other than `fade`, or none, creates a mask.
    const masked = configurator.string(SwitchIcon.CS_ANIMATION_TYPE) !== SwitchIcon.ANIMATION_FADE;
    this._maskEntity = masked ? this.addChild(new MaskSkin()) : undefined;
    this.invalidateLook();
  }

  override store(): void {
    this.releaseSkins();
    super.store();
  }

  override restore(): void {
    super.restore();
    this.invalidateLook();
  }

  get ratio(): number {
    return this._ratio;
  }

  set ratio(value: number) {
    this._ratio = value;
    // Before the configuration the value is just stored; `configurate` does the first layout.
    if (this._configured) this.drawLayout();
  }

  override get state(): string {
    return this._state;
  }

  override set state(value: string) {
    if (value === this._state) return;
    super.state = value;
    this._tween?.kill();
    const ratio = ratioOf(value);
    // States that share a position, such as normal and hovered, need no tween.
    if (ratio === this._ratio) return;
    // A press or its undoing covers 20 and takes 0.07 seconds. Releasing an off switch into on
    // goes from 20 to 100, a distance of 80, and takes 0.14.
    const duration = Math.abs(ratio - this._ratio) < 40 ? 0.07 : 0.14;
    this._tween = gsap.to(this, { ratio, duration, ease: 'none' });
    Resolution.registerAnimation(this._tween);
  }

  /** Moves the thumb to the position of the current state without an animation. */
  rewind(): void {
    // Without the kill, a running tween would overwrite the ratio at its next step.
    this._tween?.kill();
    this.ratio = ratioOf(this._state);
  }

  override drawStyles(): void {
    this.releaseSkins();
    if (!this._skin) return;
    const state = this._state || ButtonState.UP;
    // On and off have tracks of their own, so the selection is taken out of the state name for
    // them: a switch that is on and pressed draws its tracks as pressed. The thumb has one skin
    // for both and gets the full state.
    const trackState = state.toLowerCase().replace(ButtonState.SELECTED, '');
    const add = (suffix: string, drawn: string) => {
      const entity = this.getSkin(this._skin + suffix, drawn);
      return entity && this.addChild(entity);
    };
    // The order of these calls is the stacking order: the on track covers the off track, and the
    // thumb is above both.
    this._offEntity = add(SwitchIcon.SKIN_OFF, trackState);
    this._onEntity = add(SwitchIcon.SKIN_ON, trackState);
    this._thumbEntity = add(SwitchIcon.SKIN_THUMB, state);
    if (this._onEntity) this._onEntity.mask = this._maskEntity ?? null;
  }

  override drawLayout(): void {
    const { width, height, _offEntity: off, _onEntity: on, _thumbEntity: thumb } = this;
    // Nothing is laid out until all three skins exist and the size is known. The ratio is kept, so
    // a later layout shows the right position.
    if (!thumb || !off || !on || !width || !height) return;
    const part = SwitchIcon.getPercent(this._ratio, 0, 100);
    const size = this._thumbSize.convert(this.conv, this);
    thumb.setSize(size.width, size.height);
    off.setSize(width, height);
    on.setSize(width, height);
    this._maskEntity?.setSize(part * width, height);
    on.alpha = this._maskEntity ? 1 : part;
    on.visible = part > 0;
    off.visible = part < 1;
    const { left, right } = this._thumbPadding.convert(this.conv, this);
    const offset = this._thumbOffset.convert(this.conv, this);
    // The way the thumb can go between the paddings. With a width of 60, a thumb of 20, paddings
    // of 4 and no offset it is 32, so the thumb is at 4 when off, 20 halfway and 36 when on.
    const travel = width - size.width - left - right;
    thumb.setPosition(travel * part - offset.x + left, (height - size.height) / 2 + offset.y);
  }

  private releaseSkins(): void {
    for (const entity of [this._offEntity, this._onEntity, this._thumbEntity]) {
      if (!entity) continue;
      // Undoes what drawing and layout have set, so a skin isn't stored while masked or hidden.
      entity.mask = null;
      entity.visible = true;
      this.storeSkin(entity);
    }
    this._offEntity = this._onEntity = this._thumbEntity = undefined;
  }
}
