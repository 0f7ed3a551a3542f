// The parts of the renderer that the client uses: they register themselves when imported.
import 'pixi.js/events';
import 'pixi.js/filters';
import 'pixi.js/graphics';
import 'pixi.js/mesh';
import 'pixi.js/prepare';
import 'pixi.js/sprite-tiling';
import 'pixi.js/text';
// Despite its name: the renderer then writes no functions of its own, which the page's policy would refuse.
import 'pixi.js/unsafe-eval';
// The uploader of run-time atlases: a renderer knows those that are there when it is made.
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
// Draws skeletons; a renderer knows only what stood here before it was made.
import '../skins/spine';
import { QVContextSystem } from './QVContextSystem';
import { StageEventSystem } from './StageEventSystem';
import { StageGraphicsPipe } from './StageGraphicsPipe';
import { StageGroupSystem } from './StageGroupSystem';

/** A renderer with the stage's own systems. */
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

/** Tries with fewer and fewer textures a batch; answers nothing when the device can't draw at all. */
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
