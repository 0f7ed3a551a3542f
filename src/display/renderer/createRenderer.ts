// Parts of the renderer that the client uses. They register themselves when they are imported.
import 'pixi.js/events';
import 'pixi.js/filters';
import 'pixi.js/graphics';
import 'pixi.js/mesh';
import 'pixi.js/prepare';
import 'pixi.js/sprite-tiling';
import 'pixi.js/text';
// Makes the renderer work without generated functions, which the page's security policy forbids. The name is
// misleading.
import 'pixi.js/unsafe-eval';
// Uploads run-time atlases. Must be imported before a renderer is created.
import './PatchedCanvasSource';
import {
  EventSystem,
  extensions,
  GraphicsPipe,
  OverlayBlend,
  RenderGroupSystem,
  WebGLRenderer,
  type WebGLOptions,
} from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
// Draws skeletons. Must be imported before a renderer is created.
import '../skins/spine';
import { QVContextSystem } from './QVContextSystem';
import { StageEventSystem } from './StageEventSystem';
import { StageGraphicsPipe } from './StageGraphicsPipe';
import { StageGroupSystem } from './StageGroupSystem';

/** Renderer with the systems of the stage. */
export type StageRenderer = Omit<WebGLRenderer<HTMLCanvasElement>, 'events'> & {
  readonly events: StageEventSystem;
  readonly contextEvents: QVContextSystem;
};

let systemsReplaced = false;

function replaceSystems(): void {
  if (systemsReplaced) return;
  systemsReplaced = true;
  extensions.remove(EventSystem, GraphicsPipe, RenderGroupSystem);
  extensions.add(StageEventSystem, StageGraphicsPipe, StageGroupSystem, QVContextSystem, OverlayBlend);
}

/**
 * Creates a renderer. Retries with fewer textures for each batch. Returns undefined if the device can't draw.
 */
export async function createRenderer(options: Partial<WebGLOptions>): Promise<StageRenderer | undefined> {
  replaceSystems();
  while (QVContextSystem.maxTextures > 1) {
    try {
      const renderer = new WebGLRenderer<HTMLCanvasElement>();
      await renderer.init({ ...options, skipExtensionImports: true });
      return renderer as unknown as StageRenderer;
    } catch (error) {
      QVLog.warn(`[window] Couldn't create renderer, decrease num of textures. ${String(error)}`);
      QVContextSystem.maxTextures /= 2;
    }
  }
  return undefined;
}
