import type { TextureSource } from 'pixi.js';
import type { StageRenderer } from './createRenderer';

/** Returns true if the renderer has a copy of the picture on the GPU. */
export function isUploaded(renderer: StageRenderer, source: TextureSource): boolean {
  return renderer.uid in (source as unknown as { _gpuData: Record<number, unknown> })._gpuData;
}
