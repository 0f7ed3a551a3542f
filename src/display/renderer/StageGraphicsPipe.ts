import { GraphicsPipe, type Graphics, type InstructionSet } from 'pixi.js';

/**
 * Fixes a problem of the renderer with drawings that move before they are first shown. The renderer would
 * treat them as empty and never draw them. An empty mask could hide a whole list. This class remembers the
 * changes until the drawing is shown.
 */
export class StageGraphicsPipe extends GraphicsPipe {
  static override readonly extension = GraphicsPipe.extension;
  private readonly _unseen = new WeakSet<Graphics>();

  override updateRenderable(graphics: Graphics): void {
    if (graphics.didViewUpdate) this._unseen.add(graphics);
    const drawn = graphics._gpuData[this.renderer.uid];
    // The mask of a hidden object can also move. Its last group may no longer exist.
    if (drawn?.batches.every(({ _batcher }) => _batcher.geometry)) super.updateRenderable(graphics);
  }

  override addRenderable(graphics: Graphics, instructions: InstructionSet): void {
    if (this._unseen.delete(graphics)) graphics.didViewUpdate = true;
    super.addRenderable(graphics, instructions);
  }
}
