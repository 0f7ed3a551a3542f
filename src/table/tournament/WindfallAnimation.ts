/*
 * Draws the lit frame around a reel as one paused GSAP timeline, which is built completely in the
 * constructor. The first `play` fades the frame in and stops at a pause, where CHANGE tells the
 * owner to fill and move the reel. The second `play` goes on from there, up to the fade-out. The
 * `instant` form has no lamps, flash or sounds and only holds the frame for about two seconds.
 */
import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { Resolution } from '../../display/stage/Resolution';
import { AutosizableBackground } from './AutosizableBackground';

/** Point of the frame that is at its origin. */
const MIDDLE = { x: 180, y: 53 };
const WAVES = 4;

/**
 * Frame of a windfall's reel, with lamps. Raises "change" when it is ready for the reel, and then waits for
 * `play`. Also raises "sound" for each sound, "select" when it starts to disappear, and "complete" at the
 * end.
 */
export class WindfallAnimation extends InteractiveContainer {
  static readonly SKIN_BACKGROUND = 'windfallAnimationBg';
  static readonly SKIN_LAMP_SMALL = 'windfallAnimationLampSmall';
  static readonly SKIN_LAMP_LEFT = 'windfallAnimationLampLeft';
  static readonly SKIN_LAMP_RIGHT = 'windfallAnimationLampRight';
  static readonly SKIN_FLASH = 'windfallAnimationFlash';

  /** Mask for the prizes. */
  readonly numbersMask = Object.assign(new MaskSkin(), { name: 'numbersMask' });
  private readonly flash: AutosizableBackground;
  private readonly timeline = gsap.timeline({ paused: true });

  constructor(theme: string, instant = false) {
    super();
    const { SKIN_BACKGROUND, SKIN_LAMP_LEFT, SKIN_LAMP_SMALL, SKIN_LAMP_RIGHT, SKIN_FLASH } =
      WindfallAnimation;
    // Takes positions relative to the corner of the background and moves them by MIDDLE, so that
    // the owner can place the container by its middle.
    const part = (skin: string, x: number, y: number) =>
      this.addChild(
        Object.assign(new AutosizableBackground(), {
          theme,
          skin,
          alpha: 0,
          x: x - MIDDLE.x,
          y: y - MIDDLE.y,
        }),
      );
    const ground = part(SKIN_BACKGROUND, 0, 0);
    this.addChild(this.numbersMask).setPosition(56 - MIDDLE.x, 14 - MIDDLE.y);
    this.numbersMask.setSize(251, 57);
    // Hidden until it is used as a mask.
    this.numbersMask.renderable = false;
    const lamps = [
      part(SKIN_LAMP_LEFT, -1, 51),
      ...[65, 105, 145, 185, 225].map(x => part(SKIN_LAMP_SMALL, x, 48)),
      part(SKIN_LAMP_RIGHT, 276, 51),
    ];
    this.flash = part(SKIN_FLASH, -11, -57);

    const raise = (type: string) => () => this.callEvent(type);
    const { timeline } = this;
    timeline.to(ground, { alpha: 1, duration: instant ? 0.1 : 0.8, ease: 'sine.in' }, 0);
    if (instant) timeline.addPause(0.1, raise(SimpleCall.CHANGE));
    else this.addLights(lamps);
    // Added last, because `timeline.duration()` must include the lamps. The last lamp starts at
    // 3.1 + 0.08 * 6 + 0.6 * 3 = 5.38 s and takes 0.9 s, so the frame fades from 6.28 s.
    timeline.to(
      ground,
      { alpha: 0, duration: 0.5, onStart: raise(SimpleCall.SELECT), onComplete: raise(SimpleCall.COMPLETE) },
      instant ? 2.1 : timeline.duration(),
    );
  }

  override destructor(): void {
    if (this.destroyed) return;
    this.timeline.kill();
    // The fade of the flash in `addLights` isn't part of the timeline, so it has to be stopped
    // separately.
    gsap.killTweensOf(this.flash);
    for (const part of this.removeChildren()) Interfaces.cast(part, 'IDestructor')?.destructor();
    super.destructor();
  }

  play(): void {
    Resolution.registerAnimation(this.timeline.resume());
  }

  stop(): void {
    this.timeline.pause();
  }

  private addLights(lamps: readonly AutosizableBackground[]): void {
    const { timeline, flash } = this;
    const sound = () => this.callEvent(SimpleCall.SOUND);
    const show = () => {
      // A separate tween, because the timeline stands still at the pause and would not run it.
      Resolution.registerAnimation(gsap.to(flash, { alpha: 0, duration: 0.8, delay: 0.1, ease: 'sine.in' }));
      this.callEvent(SimpleCall.CHANGE);
    };
    // The flash is brightest at 0.9 s, exactly at the pause. The second sound, at 0.94 s, thus
    // waits for the second `play`. Adding the flash again at 1 s puts it above the values that the
    // owner has added meanwhile.
    timeline
      .call(sound, [], 0.001)
      .to(flash, { alpha: 1, duration: 0.35, ease: 'power4.in' }, 0.55)
      .addPause(0.9, show)
      .call(() => void this.addChild(flash), [], 1)
      .fromTo(
        flash,
        { alpha: 0 },
        { alpha: 0.2, duration: 0.05, ease: 'power4.out', immediateRender: false },
        1,
      )
      .call(sound, [], 0.94)
      .to(lamps, { alpha: 1, duration: 0.8, ease: 'elastic.out' }, 0.9)
      .to(lamps, { alpha: 0, duration: 0.8, ease: 'sine.in' }, 1.9)
      .to(flash, { alpha: 0, duration: 1.4, ease: 'sine.out' }, 1.7);
    for (const [at, lamp] of lamps.entries()) {
      for (let wave = 0; wave < WAVES; wave++) {
        // A wave runs from lamp to lamp in steps of 0.08 s. The next wave starts 0.6 s later,
        // before the previous one has faded.
        const start = 3.1 + 0.08 * at + 0.6 * wave;
        timeline
          .to(lamp, { alpha: 1, duration: 0.2 }, start)
          .to(lamp, { alpha: 0, duration: 0.7 }, start + 0.2);
      }
    }
  }
}
