/*
 * Throws an item from one seat to another with built-in skeletons. start() turns the two seats
 * into areas, picks an animation for each skeleton and reads from its events where and how long
 * the unit flies. The units then play on the spot until their 'from' event arrives, which starts
 * the tween to the end area. The base class ends the throw when the last skeleton has completed.
 */
import { gsap } from 'gsap';
import { MotionPathPlugin } from 'gsap/MotionPathPlugin';
import { Rectangle } from 'pixi.js';
import { Resolution } from '../../../display/stage/Resolution';
import { SpineAnimationProcessor, type ProcessorOwner } from '../spine/SpineAnimationProcessor';
import { TableSpecificTarget } from '../spine/TableSpineDistributor';
import type { SpineUnit } from '../SpineUnit';
import {
  centreOf,
  chooseAnimation,
  curveOf,
  getAnimationPriority,
  getBezierPath,
  positionOf,
  readFlight,
  SimpleThrowEase,
  SimpleThrowTrajectory,
  type TimedEvent,
} from './throwRules';

export interface ThrowRequest {
  readonly objectId: string;
  readonly seatFrom: number;
  readonly seatTo: number;
}

/**
 * `name` is both the skin and the key of the unit. Without a trajectory the unit moves straight,
 * and `ease` has an effect on straight flights only.
 */
export interface ThrownSkeleton {
  readonly name: string;
  readonly trajectory?: string;
  readonly ease?: string;
}

interface SkeletonSource {
  readonly animations?: Readonly<Record<string, { readonly events?: readonly TimedEvent[] }>>;
}

/**
 * An ease that is not listed here means constant speed.
 */
const EASES: Readonly<Record<string, string>> = {
  [SimpleThrowEase.QUAD]: 'power1.out',
  [SimpleThrowEase.SINE]: 'sine.out',
};

/**
 * One throw. Each skeleton plays the animation that fits the two seats best, and moves between two of its own
 * events.
 */
export class ThrowAnimationProcessor extends SpineAnimationProcessor {
  private readonly flights = new Map<SpineUnit, ThrownSkeleton & ReturnType<typeof readFlight>>();

  constructor(
    owner: ProcessorOwner,
    readonly data: ThrowRequest,
    private readonly skeletons: readonly ThrownSkeleton[],
  ) {
    // Without a server id, the base class creates the units from built-in skins.
    super(owner);
  }

  override clear(): void {
    super.clear();
    this.flights.clear();
  }

  protected override async prepareConfig() {
    return { skeletons: this.skeletons };
  }

  /**
   * A missing seat or a skeleton without an animation throws, and the whole throw fails. Units
   * that already play are then removed too.
   */
  protected override start(): void {
    const [from, to] = [this.areaOf(this.data.seatFrom), this.areaOf(this.data.seatTo)];
    const key = getAnimationPriority(from, to, Resolution.width, Resolution.constrainScale);
    const scale = SpineAnimationProcessor.SPINE_SCALE;
    for (const skeleton of this.skeletons) {
      const unit = this.units.get(skeleton.name)?.unit;
      const chosen = unit && chooseAnimation(unit.animations, key);
      if (!chosen) throw new Error(`No animation in '${skeleton.name}'`);
      // An animation without events gives a flight of time 0 that starts at the `from` area, so
      // the unit plays there without moving.
      const flight = readFlight(
        (unit.source as SkeletonSource).animations?.[chosen.name]?.events ?? [],
        from,
        to,
      );
      const { x, y } = centreOf(flight.start);
      // Stored before play(), because eventSpineAction() needs the flight when the animation
      // raises its events.
      this.flights.set(unit, { ...skeleton, ...flight });
      unit.name = skeleton.name;
      // A mirrored animation gets a horizontal scale of -0.42 and keeps its height.
      unit.scale.set(chosen.flip ? -scale : scale, scale);
      unit.reset(chosen.name);
      unit.setPosition(x, y);
      unit.play(chosen.name);
      unit.visible = true;
    }
    super.start();
  }

  protected override eventSpineAction(unit: SpineUnit, name: string): void {
    if (positionOf(name) === 'from') this.throwUnit(unit);
  }

  private throwUnit(unit: SpineUnit): void {
    const flight = this.flights.get(unit);
    // Without two usable position events the time is 0, and the unit stays where start() put it.
    if (!flight || flight.time <= 0) return;
    // The duration is the time between the two events: 0.25 and 1 give a flight of 0.75 seconds,
    // so the unit arrives when the animation expects it.
    const { start, end, time: duration, trajectory = SimpleThrowTrajectory.LINEAR, ease = '' } = flight;
    let motion: gsap.TweenVars;
    if (trajectory === SimpleThrowTrajectory.LINEAR)
      motion = { ...centreOf(end), ease: EASES[ease] ?? 'none' };
    else if (trajectory === SimpleThrowTrajectory.BEZIER) {
      // GSAP needs the plugin before it can read `motionPath`. Registering it again does no harm.
      gsap.registerPlugin(MotionPathPlugin);
      motion = {
        motionPath: curveOf(getBezierPath(start, end, Resolution.constrainScale)),
        ease: 'sine.out',
      };
    } else return this.failed(`Unknown throw trajectory '${trajectory}'`);
    Resolution.registerAnimation(gsap.to(unit, { ...motion, duration }));
  }

  /**
   * Throws instead of returning undefined, because a throw has no meaning without both ends.
   */
  private areaOf(seat: number): Rectangle {
    const area = this.owner.getSpecificTarget(TableSpecificTarget.SEAT_AREA + seat);
    if (area instanceof Rectangle) return area;
    throw new Error(`No seat ${seat}`);
  }
}
