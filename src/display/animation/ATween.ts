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
 * `animationComplete` hears of their end, unless they were stopped. It raises "failed" in place of an end that never comes.
 */
export abstract class ATween extends EventCaller {
  private readonly timelines: gsap.core.Timeline[] = [];
  private readonly waits: IDelay[] = [];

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
    while (this.waits.length) this.waits.at(-1)!.destructor();
  }

  distribute(_data: unknown, _instantly = false): void {}

  /** For a start or an end of which nobody waits for the result. */
  protected attempt(step: () => void): void {
    try {
      step();
    } catch (error) {
      QVLog.error(StringUtils.extractError(error), this);
      this.callEvent(SimpleCall.FAILED);
    }
  }

  distributeLater(milliseconds: number, waits: IDelay[], ...args: [data: unknown, instantly: boolean]): void {
    const start = () => this.attempt(() => this.distribute(...args));
    waits.push(Delay.wait(milliseconds, start, null, null, waits));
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
    this.waits.push(Frame.wait(1, timeline.resume, timeline, null, this.waits));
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

  private sequence(steps: readonly AnimationStep[]): gsap.core.Timeline {
    const timeline = gsap.timeline();
    // An array's members are placed at the same time: the end of the timeline so far.
    for (const step of steps) timeline.add(Array.isArray(step) ? [...step] : (step as Animation));
    Resolution.registerAnimation(timeline);
    this.timelines.push(timeline);
    return timeline;
  }
}
