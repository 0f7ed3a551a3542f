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
/** A list is one step, whose members play together. */
export type AnimationStep = Animation | readonly Animation[];

/** Seconds between the end of the last step and the call of `animationComplete`. */
const CLOSING_PAUSE = 0.04;

/**
 * The base of the table's animations. A subclass builds animations for what `distribute` hands it and starts them;
 * `animationComplete` hears of their end, unless they were stopped. Who waits on the way does it with `wait`: what fails in
 * a wait, in a tween of a step or at the end is logged, and "failed" comes in place of an end that never does.
 */
export abstract class ATween extends EventCaller {
  private readonly timelines: gsap.core.Timeline[] = [];
  private readonly waits = new Set<IDelay>();
  /** Something has failed, and no end was told since. */
  private broken = false;

  /** Calls back after some seconds, or is a mere pause within a sequence. */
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

  /** Cuts short whatever plays or is about to; nobody hears of its end. */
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

  /** Runs a step later, unless the animation is stopped before. */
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

  /** While more is to come, that may still bring the end. */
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

  /** Plays the steps one after another, from the next frame of the stage on. */
  startSimple(...steps: AnimationStep[]): void {
    this.realStart([], steps);
  }

  /** The same, with arguments for `animationComplete`. */
  startExtended(completeArguments: readonly unknown[], ...steps: AnimationStep[]): void {
    this.realStart(completeArguments, steps);
  }

  realStart(completeArguments: readonly unknown[], steps: readonly AnimationStep[]): void {
    const timeline = this.sequence(steps);
    timeline.call(() => this.tweenComplete(timeline, completeArguments), [], `+=${CLOSING_PAUSE}`);
    timeline.pause();
    this.waitFrames(1, () => timeline.resume());
  }

  /** Plays the steps at once, without a closing pause. */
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

  /** An error in a tween would take the rest of the frame along, and with it the end of the sequence. */
  private guard(part: Animation): void {
    for (const type of ['onStart', 'onUpdate', 'onComplete'] as const) {
      const call = part.eventCallback(type) as ((...args: unknown[]) => unknown) | undefined;
      if (call) part.eventCallback(type, (...args: unknown[]) => void this.log(() => call.apply(part, args)));
    }
  }

  private sequence(steps: readonly AnimationStep[]): gsap.core.Timeline {
    const timeline = gsap.timeline();
    // An array's members are placed at the same time: the end of the timeline so far.
    for (const step of steps) timeline.add(Array.isArray(step) ? [...step] : (step as Animation));
    for (const part of timeline.getChildren()) this.guard(part);
    Resolution.registerAnimation(timeline);
    this.timelines.push(timeline);
    return timeline;
  }
}
