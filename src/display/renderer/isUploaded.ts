import type { TextureSource } from 'pixi.js';
import type { StageRenderer } from './createRenderer';

/** Whether a renderer has a copy of a picture on the graphics processor. */
export function isUploaded(renderer: StageRenderer, source: TextureSource): boolean {
  return renderer.uid in (source as unknown as { _gpuData: Record<number, unknown> })._gpuData;
}
