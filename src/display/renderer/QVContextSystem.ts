import { ExtensionType, type WebGLRenderer } from 'pixi.js';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';

/**
 * Tells when a renderer's drawing context was lost and restored: "refresh" asks everybody to draw again what lived
 * only in the lost context.
 */
export class QVContextSystem extends EventCaller {
  static readonly extension = { type: [ExtensionType.WebGLSystem], name: 'contextEvents' } as const;
  /** The textures a batch may hold; lowered when a device can't make a renderer with more. */
  static maxTextures = 32;

  private _canvas: HTMLCanvasElement | undefined;

  constructor(private readonly _renderer: WebGLRenderer) {
    super();
    this.name = 'QVContextSystem';
  }

  /** Called by the renderer at the start and after each restored context. */
  contextChange(): void {
    const { limits } = this._renderer;
    limits.maxBatchableTextures = Math.min(limits.maxBatchableTextures, QVContextSystem.maxTextures);
    if (this._canvas) {
      QVLog.error('[core] Context restored', this);
      this.callEvent(SimpleCall.REFRESH);
      return;
    }
    this._canvas = this._renderer.canvas as HTMLCanvasElement;
    this._canvas.addEventListener('webglcontextlost', this.eventListenerLost);
  }

  override destructor(): void {
    this._canvas?.removeEventListener('webglcontextlost', this.eventListenerLost);
    super.destructor();
  }

  /** Called by the renderer when it is destroyed. */
  destroy(): void {
    this.destructor();
  }

  private readonly eventListenerLost = (event: Event): void => {
    QVLog.error(`[core] Context lost: ${event.type} ${(event as WebGLContextEvent).statusMessage}`, this);
  };
}
