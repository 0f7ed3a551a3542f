/*
 * Lays a skin or shape over a component and fades it with the hover state. A MouseController
 * watches the owner, and its state changes lead to drawAnimation(), which attaches, sizes and
 * fades the overlay. After a fade out, completeAnimation() detaches it again. The overlay is
 * created once in the constructor and reused until destructor() stores or destroys it.
 */
import { gsap } from 'gsap';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { OverEffectStyle } from '../../display/animation/OverEffectStyle';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { SimpleShape } from '../../display/objects/SimpleShape';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Resolution } from '../../display/stage/Resolution';
import { Themes } from '../../display/style/Themes';
import { MouseController, MouseState } from './MouseController';

/** Shows a skin or a shape over a component while the pointer is over it. The overlay fades in. */
export class OverEffect {
  private readonly _mouse: MouseController;
  private _overlay: SimpleShape | SkinObject | undefined;
  private _enabled = true;

  /** `_position` is the child index of the overlay. -1 means on top. */
  constructor(
    private readonly _owner: InteractiveContainer,
    private readonly _style = new OverEffectStyle(),
    private readonly _position = -1,
  ) {
    const { fillType, fillConfig } = _style;
    const theme = Interfaces.cast(_owner, 'IQVThemeComponent')?.theme ?? Themes.COMMON;
    const isSkin = fillType === 'skin' && typeof fillConfig === 'string';
    this._overlay = isSkin ? SkinsManager.getSkin(theme, fillConfig) : new SimpleShape(fillConfig);
    // Starts invisible for the first fade in. The overlay must not receive pointer events, or it
    // would take the hover from the component below it.
    if (this._overlay) Object.assign(this._overlay, { alpha: 0, eventMode: 'none' });
    this._mouse = new MouseController(_owner);
    this._mouse.addEvent(SimpleCall.STATE, this.eventListenerMouseState, this);
  }

  destructor(): void {
    const overlay = this._overlay;
    // Cleared before the controller is destroyed. If that still reports a state change,
    // drawAnimation() finds no overlay and starts no new fade.
    this._overlay = undefined;
    this._mouse.destructor();
    if (!overlay || overlay.destroyed) return;
    // A fade that is still running would otherwise go on changing a skin that has been handed
    // back.
    gsap.killTweensOf(overlay);
    overlay.removeFromParent();
    overlay.clickable = true;
    // A shape belongs to this object and is destroyed. A skin came from SkinsManager and goes back
    // there.
    if (overlay instanceof SimpleShape) overlay.destructor();
    else SkinsManager.storeSkin(overlay);
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    this._enabled = value;
    // Hides the overlay at once, without a fade. Enabling doesn't bring it back until the next
    // change of the mouse state.
    if (!value) this._overlay?.removeFromParent();
  }

  /** A press doesn't change the overlay. */
  eventListenerMouseState(): void {
    // Also covers "down.over". If the pointer leaves while pressed, the overlay stays until the
    // release changes the state to "none", and only then fades out.
    if (!this._enabled || this._mouse.check(MouseState.DOWN)) return;
    this.drawAnimation(this._mouse.state === MouseState.OVER);
  }

  drawAnimation(isOver: boolean): void {
    const overlay = this._overlay;
    if (!overlay) return;
    if (isOver) this.addOverEntity();
    const { showTime, hideTime, padding } = this._style;
    const { top, left, right, bottom } = padding.convert(Resolution.conv);
    // Measured on each fade, so the overlay follows an owner that has changed its size. For a
    // width of 100 with converted paddings of 10 left and right, it is 80 wide.
    overlay.setSize(this._owner.width - left - right, this._owner.height - top - bottom);
    overlay.setPosition(left, top);
    // Without this, an older fade out could finish during a new fade in and remove the overlay.
    gsap.killTweensOf(overlay);
    const fade = gsap.to(overlay, {
      alpha: isOver ? 1 : 0,
      duration: isOver ? showTime : hideTime,
      ease: 'sine.out',
      // Removal waits for the end of the fade, because a detached overlay wouldn't be seen fading.
      onComplete: () => this.completeAnimation(isOver),
    });
    Resolution.registerAnimation(fade);
  }

  completeAnimation(isOver: boolean): void {
    if (!isOver) this._overlay?.removeFromParent();
  }

  addOverEntity(): void {
    if (!this._overlay) return;
    // A fixed position is applied only if the overlay isn't attached yet, so hovering again during
    // a fade out leaves it in place.
    if (this._position < 0) this._owner.addElement(this._overlay);
    else if (this._overlay.parent !== this._owner) this._owner.addElementAt(this._overlay, this._position);
  }
}

Interfaces.mark(OverEffect, 'IDestructor');
