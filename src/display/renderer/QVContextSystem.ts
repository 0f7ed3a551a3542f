import { ExtensionType, type WebGLRenderer } from 'pixi.js';
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces, type EventCallback } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';

/**
 * Tells when a renderer's drawing context was lost and restored: "refresh" asks everybody to draw again what lived
 * only in the lost context.
 */
export class QVContextSystem {
  static readonly extension = { type: [ExtensionType.WebGLSystem], name: 'contextEvents' } as const;
  /** The textures a batch may hold; lowered when a device can't make a renderer with more. */
  static maxTextures = 32;

  readonly name = 'QVContextSystem';
  private _events: EventCaller | undefined = new EventCaller();
  private _canvas: HTMLCanvasElement | undefined;

  constructor(private readonly _renderer: WebGLRenderer) {}

  get destroyed(): boolean {
    return !this._events;
  }

  /** Called by the renderer at the start and after each restored context. */
  contextChange(): void {
    const { limits } = this._renderer;
    limits.maxBatchableTextures = Math.min(limits.maxBatchableTextures, QVContextSystem.maxTextures);
    if (this._canvas) {
      QVLog.error('[core] Context restored', this);
      this.callEvent('refresh');
      return;
    }
    this._canvas = this._renderer.canvas as HTMLCanvasElement;
    this._canvas.addEventListener('webglcontextlost', this.eventListenerLost);
  }

  addEvent(type: string, callback: EventCallback, context?: unknown, priority?: string): void {
    this._events?.addEvent(type, callback, context, priority);
  }

  removeEvent(type: string, callback: EventCallback, context?: unknown): void {
    this._events?.removeEvent(type, callback, context);
  }

  removeEvents(type?: string): void {
    this._events?.removeEvents(type);
  }

  hasEvents(type: string): boolean {
    return this._events?.hasEvents(type) ?? false;
  }

  callEvent(type: string, data?: unknown): void {
    this._events?.callEvent(type, data);
  }

  destructor(): void {
    this._canvas?.removeEventListener('webglcontextlost', this.eventListenerLost);
    this._events?.destructor();
    this._events = undefined;
  }

  /** Called by the renderer when it is destroyed. */
  destroy(): void {
    this.destructor();
  }

  toString(): string {
    return '[- QVContextSystem -]';
  }

  private readonly eventListenerLost = (event: Event): void => {
    QVLog.error(`[core] Context lost: ${event.type} ${(event as WebGLContextEvent).statusMessage}`, this);
  };
}

Interfaces.mark(QVContextSystem, 'INamed', 'IDestructor', 'IEventCaller');
