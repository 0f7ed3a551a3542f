import { gsap } from 'gsap';
import { EventsController } from '../events/EventsController';
import type { EventCallback } from '../events/Interfaces';
import { SimpleCall } from '../events/SimpleCall';
import { QVLog } from '../log/QVLog';
import { MathQV } from '../utils/MathQV';
import { keepRinging } from './alarms';
import { UpdateTimer } from './UpdateTimer';

const FPS = 60;
const FRAME_MS = 16.666666666;
const MISSING_MS = 2000;
/** After a longer gap than this, tweens continue as if no frame had been missed. */
const LAG_MS = 500;
const DRIFT_STEP_MS = 5;

let instance: QVTicker | undefined;

/** Difference between the clocks above which `now` logs a warning. Undefined until the ticker exists. */
let driftThreshold: number | undefined;

/** Converts the ticks of the tween engine into "frame" events. Creates frames itself if the ticks stop. */
export class QVTicker extends EventsController {
  private _current = 0;
  private _useRAF = true;
  private _active = false;
  private _lastFrame = 0;
  private readonly _watchdog = new UpdateTimer(MISSING_MS, 0, this.startEmulator, this);
  private readonly _emulator = new UpdateTimer(FRAME_MS, 0, this.tick, this);
  private readonly _engineTimer = new UpdateTimer(FRAME_MS, 0, this.driveEngine, this);
  private _engineFrame = 0;
  private readonly _engineTick = () => this.onEngineTick();

  static get instance(): QVTicker {
    return (instance ??= new QVTicker());
  }

  /** Milliseconds since 1970. Never behind the system clock or the monotonic clock. */
  static get now(): number {
    const drift = clockDrift();
    // If the process pauses between the two readings, they differ, but only once. So check twice.
    if (isBeyondThreshold(drift) && isBeyondThreshold(clockDrift())) {
      driftThreshold = awayFromZero(drift);
      const state = `${drift}, Timer delta:${driftThreshold}`;
      QVLog.warn(`System time and performance time desynchronized! ${state}`, QVTicker);
    }
    return Math.max(monotonicTime(), Date.now());
  }

  private constructor() {
    super();
    gsap.ticker.fps(FPS);
    driftThreshold = awayFromZero(MathQV.round(clockDrift() * 2, 1));
    QVLog.info(`Timer delta is set to ${driftThreshold}ms`, this);
  }

  /** Number of frames so far. */
  get current(): number {
    return this._current;
  }

  /** Milliseconds since the start of the last frame. */
  get frameAge(): number {
    return performance.now() - this._lastFrame;
  }

  /** True if tweens follow the page's animation frames. If false, a timer drives them. */
  get useRAF(): boolean {
    return this._useRAF;
  }

  set useRAF(value: boolean) {
    if (value === this._useRAF) return;
    this._useRAF = value;
    // A hidden page gets one tick a second. Tweens must not treat that as one late frame.
    gsap.ticker.lagSmoothing(value ? LAG_MS : 0);
    if (value) {
      this._engineTimer.stop();
      // The timer's ticks have moved the engine's next frame into the future. This moves it back.
      gsap.ticker.fps(FPS);
    } else this._engineTimer.start();
    keepRinging(!value);
  }

  override addEvent(type: string, callback: EventCallback, context?: unknown, priority?: string): void {
    if (type !== SimpleCall.FRAME) return;
    super.addEvent(type, callback, context, priority);
    if (!this._active && this.hasEvents(type)) this.start();
  }

  override removeEvent(type: string, callback: EventCallback, context?: unknown): void {
    if (type !== SimpleCall.FRAME) return;
    super.removeEvent(type, callback, context);
    this.stopWithoutListeners();
  }

  override removeEvents(type?: string): void {
    super.removeEvents(type);
    this.stopWithoutListeners();
  }

  override callEvent(type: string, delta: unknown): void {
    super.callEvent(type, this, delta);
  }

  start(): void {
    this._lastFrame = performance.now();
    QVLog.info('[core] Frame ticker start!', this);
    this._watchdog.start();
    // A sleeping engine ticks immediately when it wakes up. The first frame is the one after that tick.
    gsap.ticker.add(this._engineTick);
    this._active = true;
  }

  stop(): void {
    QVLog.info('[core] Frame ticker stopped!', this);
    this._active = false;
    this._watchdog.stop();
    this._emulator.stop();
    gsap.ticker.remove(this._engineTick);
  }

  tick(): void {
    const now = performance.now();
    const delta = now - this._lastFrame;
    this._lastFrame = now;
    this._current++;
    this._watchdog.reset();
    this.callEvent(SimpleCall.FRAME, delta);
  }

  private stopWithoutListeners(): void {
    if (this._active && !this.hasEvents(SimpleCall.FRAME)) this.stop();
  }

  private onEngineTick(): void {
    if (!this._active) return;
    if (this._emulator.running) {
      QVLog.info('[core] Frame emulator stopped!', this);
      this._emulator.stop();
    }
    this.tick();
  }

  private startEmulator(): void {
    QVLog.info('[core] Frame emulator start!', this);
    this._emulator.start();
  }

  /**
   * The engine still requests animation frames, but a hidden page doesn't give any. Tick only if none
   * arrived.
   */
  private driveEngine(): void {
    if (gsap.ticker.frame === this._engineFrame) gsap.ticker.tick();
    this._engineFrame = gsap.ticker.frame;
  }
}

function monotonicTime(): number {
  return performance.timeOrigin + performance.now();
}

function clockDrift(): number {
  return Date.now() - monotonicTime();
}

function isBeyondThreshold(drift: number): boolean {
  if (driftThreshold === undefined) return false;
  return driftThreshold < 0 ? drift < driftThreshold : drift > driftThreshold;
}

function awayFromZero(drift: number): number {
  return drift < 0 ? drift - DRIFT_STEP_MS : drift + DRIFT_STEP_MS;
}
