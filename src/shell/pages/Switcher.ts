import { gsap } from 'gsap';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { IEventCaller } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { Await } from '../../display/stage/Await';
import { SwitchPageType } from './SwitchPageType';

const SLIDE = { duration: 0.6, ease: 'power1.inOut', immediateRender: false };
/** In milliseconds. A busy stage may never settle. */
const SETTLE_LIMIT = 1000;

/**
 * A page or screen that can be switched to. It raises "created" or "failed" after it has been asked to
 * prepare.
 */
export interface Switchable extends IEventCaller {
  readonly id: string;
  pause(): void;
}

export interface Sliding {
  x: number;
  readonly width: number;
}

export interface SwitchResult<T> {
  readonly from: T | null;
  readonly to: T;
  /** True if the target was completely created. */
  readonly created: boolean;
  readonly message?: string | undefined;
}

interface Switch<T> {
  readonly from: T | null;
  readonly to: T;
  readonly index: number;
  type: SwitchPageType;
  created: boolean;
  animation?: gsap.core.Timeline;
}

/**
 * Switches from one page or screen to another. The target is created, the stage settles, then both slide.
 * Raises "init", "waiting" and "start" with the target, then "complete" or "failed" with the result. `stop`
 * can interrupt a switch at any time.
 */
export abstract class Switcher<T extends Switchable> extends EventCaller {
  protected _switchIndex = 0;
  private _running: Switch<T> | undefined;
  private readonly _creation = new Subscriptions(this);

  /** `kind` is only for the log. */
  constructor(private readonly kind: 'page' | 'screen') {
    super();
  }

  get active(): boolean {
    return !!this._running;
  }

  get target(): T | undefined {
    return this._running?.to;
  }

  /** True if a manual switch has prepared its target and waits for `start`. */
  get waiting(): boolean {
    return this._running?.type === SwitchPageType.MANUAL && this._running.created;
  }

  /** Returns the object that slides for a target, or nothing if the target is not built yet. */
  protected abstract slidingOf(target: T | null): Sliding | undefined;

  /** Starts to create the target, and raises "init". Returns true if the target had already been created. */
  protected abstract prepare(from: T | null, to: T, type: SwitchPageType): boolean;

  /** Called before the slide. */
  protected abstract reveal(from: T | null, to: T): void;

  /** Called after the slide. A returned promise delays the completion. */
  protected afterSlide(): Promise<void> | undefined {
    return undefined;
  }

  protected beforeComplete(_to: T): void {}

  switchPage(from: T | null, to: T, type: SwitchPageType): void {
    if (this._running) return QVLog.error('[application] Switch on switching..', this);
    if (!this.slidingOf(from)) type = SwitchPageType.INSTANTLY;
    const running = (this._running = { from, to, type, index: ++this._switchIndex, created: false });
    this._creation.on(to, {
      [SimpleCall.CREATED]: () => void this.created(running),
      [SimpleCall.FAILED]: (_type, _target, message?: string) => this.fail(running, message ?? undefined),
    });
    if (this.prepare(from, to, type)) void this.created(running);
  }

  /** Continues a manual switch. */
  start(type: SwitchPageType): void {
    const running = this._running;
    if (running?.type !== SwitchPageType.MANUAL) {
      QVLog.error(`[application] Try to manual switch on animation [${running?.type}]`, this);
    } else if (!running.created) {
      QVLog.error('[application] Try to manual switch not in waiting state..', this);
    } else {
      running.type = type;
      this.animate(running);
    }
  }

  /**
   * Interrupts the switch. Stays at the target if it was created, otherwise at the previous page or screen.
   */
  stop(): SwitchResult<T> | undefined {
    const running = this._running;
    if (!running) return undefined;
    const { from, to, created } = running;
    QVLog.info(
      `[application] Interrupt switch to ${this.kind} '${to.id}'${from ? ` from '${from.id}'` : ''}`,
      this,
    );
    running.animation?.kill();
    this.clear();
    this.place(created ? to : from);
    return { from, to, created };
  }

  override destructor(): void {
    this._running?.animation?.kill();
    this.clear();
    super.destructor();
  }

  private async created(running: Switch<T>): Promise<void> {
    this._creation.clear();
    running.to.pause();
    running.created = true;
    if (running.type === SwitchPageType.MANUAL) return this.callEvent(SimpleCall.WAITING, running.to);
    await settled();
    if (this._running === running) return this.animate(running);
    QVLog.error(
      `[application] Cancel start switch ${this.kind}s.. ${running.index}/${this._running?.index ?? 0}`,
      this,
    );
  }

  private animate(running: Switch<T>): void {
    const { from, to, type } = running;
    const side = type === SwitchPageType.BACK ? -1 : 1;
    const coming = this.slidingOf(to)!;
    const going = type === SwitchPageType.INSTANTLY ? undefined : this.slidingOf(from);
    coming.x = going ? side * coming.width : 0;
    this.reveal(from, to);
    this.callEvent(SimpleCall.START, to);
    if (this._running !== running) return;
    if (!going) return this.complete(running);
    const finish = () => this._running === running && this.complete(running);
    running.animation = gsap
      .timeline({ onComplete: () => void (this.afterSlide()?.then(finish) ?? finish()) })
      .to(going, { ...SLIDE, x: -side * going.width }, 0)
      .to(coming, { ...SLIDE, x: 0 }, 0);
  }

  private complete({ from, to }: Switch<T>): void {
    this.beforeComplete(to);
    this.clear();
    this.callEvent(SimpleCall.COMPLETE, { from, to, created: true });
  }

  private fail({ from, to }: Switch<T>, message: string | undefined): void {
    this.clear();
    this.place(from);
    this.callEvent(SimpleCall.FAILED, { from, to, created: false, message });
  }

  private place(target: T | null): void {
    const sliding = this.slidingOf(target);
    if (sliding) sliding.x = 0;
  }

  private clear(): void {
    this._running = undefined;
    this._creation.clear();
  }
}

function settled(): Promise<void> {
  return new Promise(resolve => {
    const end = () => {
      for (const wait of waits) wait.destructor();
      resolve();
    };
    const waits = [Await.wait(end), Delay.wait(SETTLE_LIMIT, end)];
  });
}
