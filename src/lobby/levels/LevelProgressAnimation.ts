/*
 * Plays a timed sequence for a list of prizes: the component fades in, then for each prize an
 * icon, a shared ray of light and a shared label bounce in and out together, and at the end it
 * fades out. `play` builds one holder per prize and puts the bounces on a single gsap timeline,
 * which also serves as the lock against a second start. A separate tween drives `progress`, which
 * turns the ray and flickers the light bands. `killAnimation` is the common end for a finished,
 * cancelled or destroyed animation.
 */
import { gsap } from 'gsap';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Resolution } from '../../display/stage/Resolution';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import { skinned } from '../../framework/components/skinned';
import { VIPLevels } from '../../net/vocabulary/players/VIPLevels';
import type { LevelPrize } from '../../sessions/lobby/player/levelPrizes';
import { autoLabel, dropParts, measure, middle, skinInOwnSize } from '../widgetParts';

const FADE = { duration: 0.3, ease: 'sine.out' };
/**
 * Starting state of each bouncing part, equal to the state in which `bounce` leaves it, so the ray
 * and the label holder can be used again for the next prize.
 */
const HIDDEN = { alpha: 0, scaleX: 0.2, scaleY: 0.2 };
/** In seconds, for each prize. */
const BLOCK = 1.9;

/** Returns the label template for a prize. */
export function prizeText({ type, name = '', amount }: LevelPrize): string {
  if (type === VIPLevels.PRIZE_MONEY) return `{currency|${amount}|${name}}`;
  if (type === VIPLevels.PRIZE_TM) return `{currency|${amount}|${name}|pocket=TM}`;
  if (!VIPLevels.PRIORITY.includes(type)) return '';
  // An amount of 1 is left out: three tickets read "3 x name", a single one just "name".
  return amount > 1 ? `${amount} x ${name}` : name;
}

/** Shows an object with a bounce, and hides it again. A later start makes the time in between shorter. */
function bounce(target: object, wait: number, onStart = () => {}): gsap.core.Timeline {
  const step = (scale: number, duration: number, ease: string) => ({
    scaleX: scale,
    scaleY: scale,
    duration,
    ease,
  });
  // The steps last 0.25 + 0.15 + 0.1 + (1 - wait) + 0.15 + 0.25 seconds. With the wait in front
  // that is 1.9, one BLOCK, whatever the wait, so parts that start late still vanish together.
  return gsap
    .timeline()
    .to(target, { ...step(1, 0.25, 'sine.in'), alpha: 1, onStart }, wait)
    .to(target, step(0.7, 0.15, 'sine.inOut'))
    .to(target, step(0.85, 0.1, 'sine.out'))
    .to(target, step(1, 1 - wait, 'none'))
    .to(target, step(1.15, 0.15, 'sine.inOut'))
    .to(target, { ...step(0.2, 0.25, 'sine.in'), alpha: 0 });
}

/**
 * Shows the prizes of a new level one after another. Raises "change" after it has faded in, and "complete" at
 * the end.
 */
export class LevelProgressAnimation extends skinned(ComplexQVComponent) {
  private readonly _label = autoLabel({ wordWrap: true });
  private readonly _labelHolder = new Content();
  /** Container that rotates and scales the ray around its centre. */
  private readonly _ray = new Content();
  private _skins: Partial<Record<'Bg' | 'BottomLight' | 'TopLight' | 'MidLight', SkinObject | undefined>> =
    {};
  private _holders: Content[] = [];
  /**
   * Set while the prizes are playing; `play` does nothing until `killAnimation` has cleared it.
   */
  private _sequence: gsap.core.Timeline | undefined;
  private _lineHeight = 0;
  private _iconHeight = 0;

  override destructor(): void {
    // Without this guard, a second call would raise "complete" again.
    if (this.destroyed) return;
    this.killAnimation();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.addChild(this._ray);
    this.addChild(this._labelHolder).addChild(this._label);
    this.drawStyles();
    this.drawLayout();
  }

  /** Rotation of the ray. The bands of light flicker with it. */
  get progress(): number {
    return this._ray.rotation;
  }

  set progress(value: number) {
    const { TopLight, BottomLight } = this._skins;
    this._ray.rotation = value;
    // Moves between 0.4 and 1. The bottom band uses the sine, so the two do not peak together: at
    // rotation 0 the top has 1 and the bottom 0.7.
    if (TopLight) TopLight.alpha = 0.7 + 0.3 * Math.cos(5 * value);
    if (BottomLight) BottomLight.alpha = 0.7 + 0.3 * Math.sin(5 * value);
  }

  play(prizes: readonly LevelPrize[]): void {
    if (this._sequence) return;
    this.alpha = this.progress = 0;
    // Measured once with a sample letter and kept for later plays, because the layout needs a line
    // height before there is a text.
    if (!this._lineHeight) {
      this._label.label = 'T';
      measure(this._label);
      this._lineHeight = this._label.height;
      this._label.label = '';
    }
    dropParts(this._holders);
    this._holders = prizes.map(prize => this.createHolder(prize));
    this.addChild(this._labelHolder);
    // The bounces animate from the current values, so the parts must be hidden before the timeline
    // runs.
    for (const part of [this._ray, this._labelHolder, ...this._holders]) Object.assign(part, HIDDEN);
    // Has to follow the measuring and `createHolder`, which supply the line and icon heights.
    this.drawLayout();

    const sequence = (this._sequence = gsap.timeline());
    sequence.to(this, { ...FADE, alpha: 1, onComplete: () => this.callEvent(SimpleCall.CHANGE) });
    prizes.forEach((prize, index) => {
      // Blocks follow each other without a gap: the third prize starts at 0.3 + 2 * 1.9 = 4.1
      // seconds.
      const start = FADE.duration + BLOCK * index;
      sequence.add(bounce(this._holders[index]!, 0), start).add(bounce(this._ray, 0.1), start);
      // The label starts 0.2 seconds into the block, when the bounce of the previous prize is
      // over, so its text changes while the holder is invisible.
      sequence.add(
        bounce(this._labelHolder, 0.2, () => this.setLabel(prize)),
        start,
      );
    });
    // Appended after the last block: two prizes take 0.3 + 3.8 + 0.3 = 4.4 seconds, an empty list
    // just 0.6.
    sequence.to(this, { ...FADE, alpha: 0, onComplete: () => this.killAnimation() });
    // Not part of the timeline, so killing the timeline does not stop it; `killTweensOf` in
    // `killAnimation` does.
    gsap.to(this, { progress: 3 * Math.PI, duration: 24 });
    Resolution.registerAnimation(sequence);
  }

  killAnimation(): void {
    this._sequence?.kill();
    // Cleared before the event, so that a listener for "complete" can call `play` again. The event
    // is raised even if nothing was playing.
    this._sequence = undefined;
    gsap.killTweensOf(this);
    this.callEvent(SimpleCall.COMPLETE);
  }

  setLabel(prize: LevelPrize): void {
    const label = this._label;
    label.labelFormat = prizeText(prize);
    // A prize without a template would otherwise keep the text of the previous one.
    if (!label.labelFormat) label.label = '';
    measure(label, Math.round(this.width * 0.8));
    label.setPosition(middle(0, label.width), middle(0, label.height));
  }

  override drawStyles(): void {
    for (const skin of Object.values(this._skins)) SkinsManager.storeSkin(skin);
    this._skins = {};
    if (!this._skin) return;
    // Each skin is inserted at the bottom, so the last one, Bg, ends up behind the two bands.
    for (const name of ['TopLight', 'BottomLight', 'Bg'] as const) {
      const skin = (this._skins[name] = skinInOwnSize(this.theme, this._skin + name));
      if (skin) this.addChildAt(skin, 0);
    }
    const ray = (this._skins.MidLight = skinInOwnSize(this.theme, `${this._skin}MidLight`));
    if (ray) this._ray.addChild(ray).setPosition(-ray.width / 2, -ray.height / 2);
    this._label.format = `${this._skin}Text.text`;
  }

  override drawLayout(): void {
    const { width, height, _lineHeight: line, _iconHeight: icon } = this;
    if (!width) return;
    const { Bg, TopLight, BottomLight } = this._skins;
    Bg?.setSize(width, height);
    // The height follows the width in proportion: a band of 100 x 20 becomes 200 x 40 at a width
    // of 200.
    for (const band of [TopLight, BottomLight]) band?.setSize(width, (width * band.height) / band.width);
    if (BottomLight) BottomLight.y = height - BottomLight.height;
    const [x, top] = [Math.round(width / 2), (height - 2 * line - icon) / 2];
    for (const part of [this._ray, ...this._holders])
      part.setPosition(x, Math.round(top + 2 * line + icon / 2));
    this._labelHolder.setPosition(x, Math.round(top + line / 2));
  }

  /** Prizes without an icon show only their text. */
  private createHolder({ type, id }: LevelPrize): Content {
    const holder = this.addChild(Object.assign(new Content(), { name: `${type}_${id}` }));
    const skin = `${this._skin}Icon_${type.toLowerCase()}`;
    const icon = skinInOwnSize(this.theme, skin);
    if (icon) holder.addChild(icon).setPosition(-icon.width / 2, -icon.height / 2);
    // The first icon with a height sets the value for the layout; later icons do not change it.
    this._iconHeight ||= icon?.height ?? 0;
    return holder;
  }
}
