import { EventCallModifier } from '../../core/events/EventCallModifier';
import type { EventCallback } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { QVTicker } from '../../core/time/QVTicker';
import { ResolutionCall } from './ResolutionCall';
import { settle, total } from './settle';

interface Dispatcher {
  hasEvents(type: string): boolean;
  callEvent(type: string, data?: unknown): void;
}

/**
 * Passes frame events from the ticker on to the stage. Only listens to the ticker while the stage has
 * listeners for the event.
 */
export class FrameRelays {
  private readonly _relays: Partial<Record<string, EventCallback>> = {
    [ResolutionCall.FRAME]: this.eventListenerFrameCall,
    [ResolutionCall.ENTER_FRAME]: this.eventListenerFrame,
    [ResolutionCall.AWAIT]: this.eventListenerAwait,
  };
  private readonly _awaitFrames: number[] = [];
  private _awaitTime = 0;

  constructor(private readonly _stage: Dispatcher) {}

  /** Called before a listener is added. */
  join(type: string): void {
    const relay = this._relays[type];
    if (!relay) return;
    if (type === ResolutionCall.AWAIT && !this._stage.hasEvents(type)) this._awaitTime = performance.now();
    QVTicker.instance.addEvent(SimpleCall.FRAME, relay, this);
  }

  /** Called after the last listener for the event is removed. */
  leave(type: string): void {
    const relay = this._relays[type];
    if (!relay) return;
    if (type === ResolutionCall.AWAIT) this._awaitFrames.length = 0;
    QVTicker.instance.removeEvent(SimpleCall.FRAME, relay, this);
  }

  destructor(): void {
    for (const type of Object.keys(this._relays)) this.leave(type);
  }

  private eventListenerFrameCall(): void {
    this.callOnce(ResolutionCall.FRAME);
  }

  private eventListenerFrame(_type: string, _ticker: unknown, interval: number): void {
    this._stage.callEvent(ResolutionCall.ENTER_FRAME, interval);
  }

  private eventListenerAwait(): void {
    const samples = this._awaitFrames;
    const now = performance.now();
    samples.push(now - this._awaitTime);
    this._awaitTime = now;
    // While the page is hidden, there is no frame rate to wait for.
    const state = QVTicker.instance.useRAF ? settle(samples) : 'settled';
    if (state === 'waiting') return;
    if (state === 'too long') QVLog.warn(`[window] Await to long time: ${total(samples)}`, this._stage);
    if (state === 'too many') QVLog.warn(`[window] Await to long frames: ${samples.join(', ')}`, this._stage);
    samples.length = 0;
    this.callOnce(ResolutionCall.AWAIT);
  }

  private callOnce(type: string): void {
    this._stage.callEvent(type + EventCallModifier.ONCE);
    if (!this._stage.hasEvents(type)) this.leave(type);
  }
}
