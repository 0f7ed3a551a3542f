import { RAD_TO_DEG, type Container, type PointData } from 'pixi.js';
import { Subscriptions } from '../../../core/events/Subscriptions';
import type { ClickData } from '../../../display/objects/ClickData';
import { MouseCall } from '../../../display/objects/MouseCall';
import { PathConstraint } from '../../../display/skins/spine';
import { Await } from '../../../display/stage/Await';
import { Resolution } from '../../../display/stage/Resolution';
import type { LayoutNode } from '../../../framework/layout/LayoutNode';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { SpineUnit } from '../../animations/SpineUnit';

export type TargetSeat = Container & {
  readonly state: string;
  readonly mainSeat: boolean;
  readonly throwableAroundArea: LayoutNode | undefined;
  throwableTarget: boolean;
};

const SHINE = '003_MoveShine';
const CURSOR_BONE = '003_Bone_For_MoveCursor';
const BEND = 'Path_For_DeformRainbow';
/** Distance between the start of the arrow and the parent of the cursor's bone. */
const CURSOR_BASE = 250;
const REACH = 150;

const isTarget = ({ state, mainSeat }: TargetSeat) =>
  state !== SeatState.OPEN && state !== SeatState.EMPTY && !mainSeat;

/** Converts a point of an object to stage coordinates, as in pointer events. */
function onStage(object: Container, x: number, y: number): PointData {
  const { stage } = Resolution;
  const global = object.toGlobal({ x, y });
  return { x: global.x / stage.scaleX - stage.x, y: global.y / stage.scaleY - stage.y };
}

/** Drag of an item to a seat. An arrow follows the pointer, and the nearest seat is highlighted. */
export class ThrowGesture {
  readonly arrow = new SpineUnit();
  seats: readonly TargetSeat[] = [];
  private readonly whileDragging = new Subscriptions(this);
  private unmarking: Await | undefined;

  /** The highlighted seat, or -1. */
  get target(): number {
    return this.seats.findIndex(seat => seat?.throwableTarget);
  }

  /** Starts the drag. `done` receives the selected seat, or -1. */
  begin(item: Container, pointer: ClickData, done: (seat: number) => void): void {
    const { arrow } = this;
    const { stage } = Resolution;
    const foot = onStage(item, 0, 0);
    const aim = ({ stageX, stageY }: ClickData) =>
      this.aim(Math.round(stageX - foot.x), Math.round(stageY - foot.y));
    const end = (seat: number) => {
      this.whileDragging.clear();
      // Keep the seat highlighted for a moment, so that it doesn't handle the release as a tap.
      if (seat >= 0) this.unmarking = Await.wait(this.unmark, this);
      this.cancel();
      done(seat);
    };
    this.unmark();
    arrow.setPosition(item.x, item.y);
    arrow.reset(SHINE);
    aim(pointer);
    arrow.visible = true;
    arrow.play(SHINE, true);
    this.whileDragging.on(stage, {
      [MouseCall.UP]: () => end(this.target),
      [MouseCall.LEAVE]: () => end(-1),
      [MouseCall.MOVE]: (_type, _stage, moved: ClickData) => {
        aim(moved);
        this.mark({ x: moved.stageX, y: moved.stageY });
      },
    });
  }

  cancel(): void {
    this.whileDragging.clear();
    this.arrow.visible = false;
    this.arrow.stop();
    if (!this.unmarking) this.unmark();
  }

  destructor(): void {
    this.whileDragging.clear();
    this.unmarking?.destructor();
    this.seats = [];
  }

  private unmark(): void {
    if (this.unmarking?.running) this.unmarking.destructor();
    this.unmarking = undefined;
    for (const seat of this.seats) if (seat?.throwableTarget) seat.throwableTarget = false;
  }

  private aim(x: number, y: number): void {
    const bone = this.arrow.getBone(CURSOR_BONE);
    const bend = this.arrow.armature?.skeleton.findConstraint(BEND, PathConstraint);
    if (bone) Object.assign(bone.data.setupPose, { x, y: -CURSOR_BASE - y });
    if (bend) bend.data.offsetRotation = -Math.atan2(y, x) * RAD_TO_DEG;
  }

  private mark(pointer: PointData): void {
    const candidates = this.seats.filter(seat => seat && isTarget(seat));
    let closest: TargetSeat | undefined;
    let least = REACH * Resolution.constrainScale;
    for (const seat of candidates) {
      const area = seat.throwableAroundArea?.bounds;
      if (!area) continue;
      const { x, y } = onStage(seat, area.x + area.width / 2, area.y + area.height / 2);
      const distance = Math.hypot(Math.round(x) - pointer.x, Math.round(y) - pointer.y);
      if (distance <= least) [closest, least] = [seat, distance];
    }
    // Check all seats, because the player at the highlighted one may have left.
    for (const seat of this.seats)
      if (seat && seat.throwableTarget !== (seat === closest)) seat.throwableTarget = seat === closest;
  }
}
