import { DataSprite } from '../../display/binding/DataSprite';
import { RenderManager } from '../../display/stage/RenderManager';
import type { TreeLayout } from '../layout/TreeLayout';

/**
 * Component that configures itself when it is first added to the stage. After that, a change only sets a
 * flag. Each pass draws all changes once, always in this order: styles, properties, layout.
 */
export abstract class RedrawnSprite extends DataSprite {
  protected _configured = false;
  /** True while the component waits to be redrawn. */
  protected _invalidate = false;
  protected _invalidateStyles = false;
  protected _invalidateProperties = false;
  protected _invalidateSize = false;
  /** Created by subclasses, destroyed here. */
  protected _layout: TreeLayout | undefined;

  override destructor(): void {
    this.dropLayout();
    super.destructor();
    this._invalidate = this._invalidateStyles = this._invalidateProperties = this._invalidateSize = false;
  }

  override eventListenerAddedToStage(event?: unknown): void {
    super.eventListenerAddedToStage(event);
    // A listener may have destroyed the component.
    if (this._configured || this.destroyed) return;
    this._configured = true;
    this.configurate();
  }

  /**
   * Called once, when the component is first added to the stage. Subclasses read their styles and draw their
   * first state here.
   */
  configurate(): void {}

  invalidateSize(): void {
    if (!this._configured || this._invalidateSize) return;
    this._invalidateSize = true;
    this.invalidate();
  }

  invalidateStyles(): void {
    if (!this._configured || this._invalidateStyles) return;
    this._invalidateStyles = true;
    this.invalidate();
  }

  invalidateProperties(): void {
    if (!this._configured || this._invalidateProperties) return;
    this._invalidateProperties = true;
    this.invalidate();
  }

  invalidate(): void {
    if (this._invalidate) return;
    this._invalidate = true;
    RenderManager.render(this);
  }

  /** Draws all changes now. For callers that need to measure the component. */
  redraw(): void {
    this._invalidate = false;
    if (this.destroyed) return;
    if (this._invalidateStyles) {
      this._invalidateStyles = false;
      this.drawStyles();
    }
    if (this._invalidateProperties) {
      this._invalidateProperties = false;
      this.drawProperties();
    }
    if (this._invalidateSize) {
      this._invalidateSize = false;
      this.drawLayout();
    }
  }

  drawStyles(): void {}

  drawProperties(): void {}

  drawLayout(): void {
    this._layout?.setSize(this.width, this.height);
  }

  protected dropLayout(): void {
    this._layout?.destructor();
    this._layout = undefined;
  }
}
