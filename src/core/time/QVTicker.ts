import { gsap } from 'gsap';
import { EventsController } from '../events/EventsController';
import type { EventCallback } from '../events/Interfaces';
import { SimpleCall } from '../events/SimpleCall';
import { QVLog } from '../log/QVLog';
import { MathQV } from '../utils/MathQV';
import { keepRinging } from './alarms';
import { UpdateTimer } from './UpdateTimer';

const FRAME_MS = 16.666666666;
const MISSING_MS = 2000;
/** Tweens go on as if no frame had been missed after a gap of more than this. */
const LAG_MS = 500;
const DRIFT_STEP_MS = 5;

let instance: QVTicker | undefined;

/** The drift between the clocks beyond which `now` warns; none before the ticker exists. */
let driftThreshold: number | undefined;

/** Turns the ticks of the tween engine into "frame" events, and keeps frames coming when the ticks stop. */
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

  /** Milliseconds since the epoch, never behind the system clock nor the monotonic one. */
  static get now(): number {
    const drift = clockDrift();
    // A pause of the process between the readings of the two clocks looks like a drift, but only once.
    if (isBeyondThreshold(drift) && isBeyondThreshold(clockDrift())) {
      driftThreshold = awayFromZero(drift);
      const state = `${drift}, Timer delta:${driftThreshold}`;
      QVLog.warn(`System time and performance time desynchronized! ${state}`, QVTicker);
    }
    return Math.max(monotonicTime(), Date.now());
  }

  private constructor() {
    super();
    gsap.ticker.fps(60);
    driftThreshold = awayFromZero(MathQV.round(clockDrift() * 2, 1));
    QVLog.info(`Timer delta is set to ${driftThreshold}ms`, this);
  }

  /** The frames emitted so far. */
  get current(): number {
    return this._current;
  }

  /** Milliseconds since the last frame began. */
  get frameAge(): number {
    return performance.now() - this._lastFrame;
  }

  /** Whether tweens follow the page's animation frames; false lets a plain timer drive them. */
  get useRAF(): boolean {
    return this._useRAF;
  }

  set useRAF(value: boolean) {
    if (value === this._useRAF) return;
    this._useRAF = value;
    // A hidden page ticks once a second, which tweens must not take for one late frame.
    gsap.ticker.lagSmoothing(value ? LAG_MS : 0);
    if (value) this._engineTimer.stop();
    else this._engineTimer.start();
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
    // An engine that sleeps wakes up with a tick at once: the first frame is the one after it.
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

  /** The engine still asks for animation frames, which a hidden page doesn't give: step in only when none came. */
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
