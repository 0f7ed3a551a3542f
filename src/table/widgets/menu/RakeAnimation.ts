/*
 * Briefly covers the menu button with an icon and lets an amount fade in and out over it. The
 * constructor creates both objects hidden; play() places them by the button's current position,
 * starts one timeline, and restores the button at its end. The button itself isn't moved, so a
 * restart in the middle of a run still gets the right start position.
 */
import { gsap } from 'gsap';
import type { TButton } from '../../../controls/buttons/TButton';
import { Label } from '../../../controls/labels/Label';
import { Resolution } from '../../../display/stage/Resolution';
import { FormatService } from '../../../format/FormatService';
import { Background } from '../../../framework/components/Background';
import type { Content } from '../../../framework/components/Content';
import type { MenuOwner } from './MenuOwner';

/** In seconds. */
const STEP = 0.2;
const DIP = 0.14;
const HOLD = 0.5;
const DISTANCE = 20;
/**
 * How far the label's top rises above the button. With y 4 and a label 24 high, 4 - 14 is raised
 * to 0, and the label's middle stops at 12.
 */
const LABEL_OFFSET = 14;

/** Animation of the rake. An icon and the amount replace the menu button for a moment. */
export class RakeAnimation {
  private readonly _icon = new Background();
  private readonly _label = new Label();
  private _timeline: gsap.core.Timeline | undefined;

  constructor(
    private readonly _owner: MenuOwner,
    private readonly _button: TButton,
    content: Content,
  ) {
    const hidden = { visible: false, clickable: false };
    Object.assign(this._icon, { ...hidden, skin: `${_owner.skin}RakeArrives` });
    Object.assign(this._label, {
      ...hidden,
      name: 'rake',
      format: `${_owner.format}.rake`,
      isAutoSize: true,
    });
    content.addChild(this._icon, this._label);
  }

  /** Starts the animation. If another one is running, it is stopped, and its `done` is never called. */
  play(amount: number, done: () => void): void {
    const { _icon: icon, _label: label } = this;
    const { x, y, width, height } = this._button;
    this._timeline?.kill();
    this.show(true);
    icon.setSize(width, height);
    icon.setPosition(x, y);
    label.label = FormatService.format('currency', amount, this._owner.details.mode ?? '');
    label.alpha = 0;
    label.redraw();
    // The pivot is the centre, so the positions below are those of the label's middle.
    label.pivot.set(Math.round(label.width / 2), Math.round(label.height / 2));
    label.setPosition(Math.round(x + width / 2), Math.round(y + DISTANCE));
    // The button is at the top of the screen. Keep the amount inside.
    const peak = Math.round(Math.max(y - LABEL_OFFSET, 0) + label.height / 2);
    const onComplete = () => {
      this.show(false);
      done();
    };
    // The label is up after 0.2 s, everything holds until 0.7 s, and the way back ends at 0.9 s.
    this._timeline = gsap
      .timeline({ defaults: { duration: STEP }, onComplete })
      .to(icon, { y: y + DISTANCE, duration: DIP, ease: 'sine.out' }, 0)
      .to(label, { y: peak, alpha: 1, ease: 'sine.inOut' }, 0)
      .to(icon, { y }, STEP + HOLD)
      .to(label, { y: y + DISTANCE, alpha: 0 }, STEP + HOLD);
    Resolution.registerAnimation(this._timeline);
  }

  destructor(): void {
    // Touches only the timeline, because the panel calls this after its own super.destructor().
    this._timeline?.kill();
  }

  private show(playing: boolean): void {
    this._icon.visible = this._label.visible = playing;
    this._button.alpha = playing ? 0 : 1;
  }
}
