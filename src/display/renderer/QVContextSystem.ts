import { ExtensionType, type WebGLRenderer } from 'pixi.js';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';

/**
 * Detects when the drawing context of a renderer is lost and restored. After that, it raises "refresh".
 * Listeners must then draw everything again that only existed in the context.
 */
export class QVContextSystem extends EventCaller {
  static readonly extension = { type: [ExtensionType.WebGLSystem], name: 'contextEvents' } as const;
  /**
   * The maximum number of textures in a batch. It is reduced if a device can't create a renderer with more.
   */
  static maxTextures = 32;

  private _canvas: HTMLCanvasElement | undefined;

  constructor(private readonly _renderer: WebGLRenderer) {
    super();
    this.name = 'QVContextSystem';
  }

  /** Called by the renderer at the start and each time the context is restored. */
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
