import { PixelSize } from '../../core/geometry/PixelSize';
import type { TButton } from './TButton';

/**
 * Mixin for the buttons of a collapsible menu. The button gets narrower, and halfway the icon replaces the
 * text.
 */
export function minimizable<T extends new (...args: any[]) => TButton>(Base: T) {
  return class Minimizable extends Base {
    static readonly CS_MINIMIZED_SIZE = 'minimizedSize';
    static readonly VISIBLE_ICON = 'visibleIcon';

    /** From 0 (minimized) to 1 (full size). */
    protected _progress = 1;
    private _coreWidth = 0;
    private _coreIcon = '';
    private _minimizedSize = PixelSize.ZERO;
    private _visibleIcon = false;

    override updateConfigurator(): void {
      super.updateConfigurator();
      this._minimizedSize = this._configurator!.size(Minimizable.CS_MINIMIZED_SIZE, PixelSize.ZERO);
      this._visibleIcon = this._configurator!.boolean(Minimizable.VISIBLE_ICON);
      // If the button was minimized before its style was read, its width is still wrong.
      if (this._progress < 1) this.renderSize(this.widthNow(), this.height);
    }

    override get icon(): string {
      return this._coreIcon;
    }

    override set icon(value: string | null | undefined) {
      this._coreIcon = value ?? '';
      this.invalidateLook();
    }

    /** Sets the full size. */
    override setSize(width: number, height: number): void {
      this._coreWidth = width;
      super.setSize(this.widthNow(), height);
    }

    /** Minimizes the button, from 0 (full size) to 1 (minimized). */
    setProgress(share: number): void {
      const side = Math.sign(this._progress - 0.5);
      this._progress = 1 - share;
      this.renderSize(this.widthNow(), this.height);
      if (!this._configured) return;
      if (this._progress !== 0.5 && Math.sign(this._progress - 0.5) !== side) {
        this.drawProperties();
        this.drawStyles();
      }
      this.drawLayout();
    }

    override drawProperties(): void {
      super.drawProperties();
      if (this._textEntity) this._textEntity.visible = this._progress > 0.5;
    }

    override drawStyles(): void {
      this._icon = this._progress < 0.5 || this._visibleIcon ? this._coreIcon : '';
      super.drawStyles();
    }

    private widthNow(): number {
      const least = this.conv(this._minimizedSize.width);
      return least + (this._coreWidth - least) * this._progress;
    }
  };
}
