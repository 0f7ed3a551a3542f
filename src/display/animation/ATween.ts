import { gsap } from 'gsap';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import { Frame } from '../stage/Frame';
import { Resolution } from '../stage/Resolution';

export type Animation = gsap.core.Animation;
/** One step of an animation. The members of a list play at the same time. */
export type AnimationStep = Animation | readonly Animation[];

/** Time between the end of the last step and the call of `animationComplete`, in seconds. */
const CLOSING_PAUSE = 0.04;

/**
 * Base class of the table's animations. Subclasses override `distribute`, which creates and starts the
 * animations. `animationComplete` is called at the end, unless the animation was stopped.
 * Use `wait` for delays. Errors in a delay, in a tween or at the end are logged. If an error prevents the
 * end, "failed" is raised instead.
 */
export abstract class ATween extends EventCaller {
  private readonly timelines: gsap.core.Timeline[] = [];
  private readonly waits = new Set<IDelay>();
  /** True after an error, until the next end is reported. */
  private broken = false;

  /** Calls a function after this number of seconds. Without a function, it is a pause in a sequence. */
  static delayedCall(
    seconds: number,
    callback?: ((...args: any[]) => void) | null,
    args: readonly unknown[] = [],
    context?: unknown,
  ): gsap.core.Tween {
    return gsap.delayedCall(seconds, () => (callback ?? ATween.emptyCall).apply(context, [...args]));
  }

  static emptyCall(): void {}

  override destructor(): void {
    super.destructor();
    this.stop();
  }

  /** Stops all running and waiting animations without reporting their end. */
  stop(): void {
    while (this.timelines.length) this.timelines.pop()!.kill();
    for (const wait of this.waits) wait.destructor();
    this.waits.clear();
    this.broken = false;
  }

  override callEvent(type: string, data?: unknown): void {
    if (type === SimpleCall.ACTION) this.broken = false;
    super.callEvent(type, data);
  }

  distribute(_data: unknown, _instantly = false): void {}

  distributeLater(milliseconds: number, ...args: [data: unknown, instantly: boolean]): void {
    this.wait(milliseconds, () => this.distribute(...args));
  }

  /** Runs a function after a delay, unless the animation is stopped before. */
  protected wait(milliseconds: number, step: () => void): void {
    this.later(Delay.wait, milliseconds, step);
  }

  protected waitFrames(frames: number, step: () => void): void {
    this.later(Frame.wait, frames, step);
  }

  private later(wait: (time: number, step: () => void) => IDelay, time: number, step: () => void): void {
    if (!(time > 0)) return this.attempt(step);
    const pending = wait(time, () => {
      this.waits.delete(pending);
      this.attempt(step);
    });
    this.waits.add(pending);
  }

  /**
   * Runs a step. After an error, raises "failed" only if nothing else is running that could still report the
   * end.
   */
  private attempt(step: () => void): void {
    this.broken = !this.log(step) || this.broken;
    if (!this.broken || this.timelines.length || this.waits.size) return;
    this.stop();
    this.callEvent(SimpleCall.FAILED);
  }

  private log(step: () => void): boolean {
    try {
      step();
      return true;
    } catch (error) {
      QVLog.error(StringUtils.extractError(error), this);
      return false;
    }
  }

  /** Plays the steps one after another, starting with the next frame. */
  startSimple(...steps: AnimationStep[]): void {
    this.realStart([], steps);
  }

  /** Like `startSimple`, with arguments for `animationComplete`. */
  startExtended(completeArguments: readonly unknown[], ...steps: AnimationStep[]): void {
    this.realStart(completeArguments, steps);
  }

  realStart(completeArguments: readonly unknown[], steps: readonly AnimationStep[]): void {
    const timeline = this.sequence(steps);
    timeline.call(() => this.tweenComplete(timeline, completeArguments), [], `+=${CLOSING_PAUSE}`);
    timeline.pause();
    this.waitFrames(1, () => timeline.resume());
  }

  /** Plays the steps immediately, without a pause at the end. */
  fastStart(steps: readonly AnimationStep[], completeArguments: readonly unknown[] = []): void {
    const timeline = this.sequence(steps);
    timeline.eventCallback('onComplete', () => this.tweenComplete(timeline, completeArguments));
  }

  tweenComplete(timeline: gsap.core.Timeline, completeArguments: readonly unknown[] = []): void {
    const index = this.timelines.indexOf(timeline);
    if (index >= 0) this.timelines.splice(index, 1)[0]!.kill();
    this.attempt(() => this.animationComplete(...completeArguments));
  }

  animationComplete(..._args: any[]): void {}

  /**
   * Catches errors in the callbacks of a tween. Otherwise one error would stop all other tweens of the frame,
   * and the sequence would never end.
   */
  private guard(part: Animation): void {
    for (const type of ['onStart', 'onUpdate', 'onComplete'] as const) {
      const call = part.eventCallback(type) as ((...args: unknown[]) => unknown) | undefined;
      if (call) part.eventCallback(type, (...args: unknown[]) => void this.log(() => call.apply(part, args)));
    }
  }

  private sequence(steps: readonly AnimationStep[]): gsap.core.Timeline {
    const timeline = gsap.timeline();
    // All members of an array start at the same time, at the current end of the timeline.
    for (const step of steps) timeline.add(Array.isArray(step) ? [...step] : (step as Animation));
    for (const part of timeline.getChildren()) this.guard(part);
    Resolution.registerAnimation(timeline);
    this.timelines.push(timeline);
    return timeline;
  }
}
