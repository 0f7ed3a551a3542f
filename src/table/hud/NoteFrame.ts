/*
 * Takes frame skins from SkinsManager, adds them to the owner and gives them back when the colour
 * changes. Everything goes through show(), which clears the animation, frames and masks before it
 * creates at most one new frame. An animated change starts with show() for the old colour, adds a
 * second frame for the new one, and calls show() again at the end to leave only that frame.
 */
import { gsap } from 'gsap';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { FigureType } from '../../core/geometry/FigureType';
import { SimpleShape } from '../../display/objects/SimpleShape';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Resolution } from '../../display/stage/Resolution';
import { NoneNoteColorsId, NoteColors } from '../../net/vocabulary/tables/NoteColors';
import { HoleShape } from './HoleShape';
import type { HudPart } from './HudPart';

const FADE_TIME = 0.2;
const CHANGE_TIME = 0.5;

interface Place {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** Coloured frame around a note, with a pointer to the button of its colour. */
export class NoteFrame {
  private readonly _hole = new HoleShape();
  private readonly _circle = new SimpleShape({ figure: FigureType.ELLIPSE, color: 0, alpha: 1 });
  /**
   * Frames on loan from SkinsManager: none or one at rest, up to two during a change.
   */
  private _frames: SkinObject[] = [];
  private _animation: gsap.core.Timeline | undefined;

  constructor(
    private readonly _owner: HudPart,
    private readonly _area: Place,
    private readonly _buttons: readonly Place[],
  ) {}

  destructor(): void {
    this.show(NoneNoteColorsId);
    this._hole.destructor();
    this._circle.destructor();
  }

  /** Shows the frame in a colour, and ends a running animation. */
  show(color: number): SkinObject | undefined {
    // The timeline must stop before the skins go back, or it would keep altering skins that are no
    // longer in use here.
    this._animation?.kill();
    this._animation = undefined;
    // Resets what change() has set, so the next user of the skin gets it opaque and without a
    // mask.
    for (const frame of this._frames.splice(0))
      SkinsManager.storeSkin(Object.assign(frame, { mask: null, alpha: 1 }));
    this._hole.removeFromParent();
    this._circle.removeFromParent();
    return this.create(color);
  }

  /**
   * Animates a change of the colour. A circle grows from the button of the new colour, with the new frame
   * inside.
   */
  change(from: number, to: number, reserve: number): void {
    const { _owner: owner, _hole: hole, _circle: circle } = this;
    // The order matters: show() gives back all listed frames, so the new frame has to be created
    // after it.
    const [before, after] = [this.show(from), this.create(to)];
    const { x, y } = this.centreOf(to);
    // Reaches the farther upper corner of the owner. For a button centre at (30, 80) and a width
    // of 90, it is hypot(80, 60) = 100.
    const radius = Math.round(Math.hypot(y, Math.max(x, owner.width - x)));
    const animation = (this._animation = gsap.timeline({
      defaults: { duration: CHANGE_TIME, ease: 'sine.out' },
      onComplete: () => void this.show(to),
    }));
    if (before) {
      // With a radius of 100 and a reserve of 20, half is 110, so the shape is 220 wide and
      // centred on the button.
      const half = radius + Math.round(reserve / 2);
      Object.assign(hole, { holeRadius: 0, x: x - half, y: y - half }).setSize(half * 2, half * 2);
      before.mask = owner.addChild(hole);
      animation.to(before, { alpha: 0 }, 0).to(hole, { holeRadius: radius }, 0);
    }
    if (after) {
      Object.assign(circle, { x, y }).setSize(radius * 2, radius * 2);
      // The pivot in the middle makes the circle grow around the button's centre instead of its
      // own corner.
      circle.pivot.set(radius);
      circle.scale.set(0);
      Object.assign(after, { alpha: 0, mask: owner.addChild(circle) });
      animation.to(after, { alpha: 1, duration: FADE_TIME }, 0).to(circle.scale, { x: 1, y: 1 }, 0);
    }
    Resolution.registerAnimation(animation);
  }

  private create(color: number): SkinObject | undefined {
    const { _owner: owner, _area: area } = this;
    // There is nothing to frame without a colour, or before the area has a width.
    if (color === NoneNoteColorsId || !area.width) return undefined;
    const frame = SkinsManager.getSkin(owner.theme, `${owner.skin}Thumb${NoteColors[color]}`);
    if (!frame) return undefined;
    frame.clickable = false;
    frame.setSize(area.width, area.height);
    if (Interfaces.check(frame, 'IPointerSkin')) frame.pointerPosition = this.centreOf(color).x;
    this._frames.push(owner.addChild(frame));
    return frame;
  }

  private centreOf(color: number): { x: number; y: number } {
    const { x, y, width, height } = this._buttons[color]!;
    return { x: x + Math.round(width / 2), y: y + Math.round(height / 2) };
  }
}
