import { GraphicsPipe, type Graphics, type InstructionSet } from 'pixi.js';

/**
 * A drawing that moves before it was ever shown would be taken for one without any content, and stay empty: as a mask
 * it would then hide a whole list. Here what changed stays noted until it is drawn.
 */
export class StageGraphicsPipe extends GraphicsPipe {
  static override readonly extension = GraphicsPipe.extension;
  private readonly _unseen = new WeakSet<Graphics>();

  override updateRenderable(graphics: Graphics): void {
    if (graphics.didViewUpdate) this._unseen.add(graphics);
    const drawn = graphics._gpuData[this.renderer.uid];
    // The mask of something hidden moves, too, and may last have been drawn in a group that is gone.
    if (drawn?.batches.every(({ _batcher }) => _batcher.geometry)) super.updateRenderable(graphics);
  }

  override addRenderable(graphics: Graphics, instructions: InstructionSet): void {
    if (this._unseen.delete(graphics)) graphics.didViewUpdate = true;
    super.addRenderable(graphics, instructions);
  }
}
