/*
 * Draws the skin that a symbol's location names. New data invalidates the properties and the size;
 * drawing the properties then swaps the background, and the layout fits it to the component.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces } from '../../core/events/Interfaces';
import type { SkinObject } from '../../display/skins/SkinObject';
import { QVComponent } from '../../framework/components/QVComponent';
import type { SymbolLocation } from '../../text/markup/SymbolLocation';

/** Skin of a symbol in a text. */
export class SymbolIcon extends QVComponent {
  private _data: SymbolLocation | undefined;
  private _background: SkinObject | undefined;

  override destructor(): void {
    SkinsManager.storeSkin(this._background);
    this._background = this._data = undefined;
    super.destructor();
  }

  override configurate(): void {
    this.drawProperties();
    this.drawLayout();
  }

  get data(): SymbolLocation | undefined {
    return this._data;
  }

  set data(value: SymbolLocation | undefined) {
    // Compares by identity, so changing a field of the current location doesn't redraw the icon.
    if (value === this._data) return;
    this._data = value;
    this.invalidateProperties();
    this.invalidateSize();
  }

  override drawProperties(): void {
    // The old background is handed back even if the new data has no skin.
    SkinsManager.storeSkin(this._background);
    this._background = this._data?.skin ? SkinsManager.getSkin('com', this._data.skin) : undefined;
    // Index 0 keeps the background behind content that a subclass adds.
    if (this._background) this.addElementAt(this._background, 0);
  }

  override drawLayout(): void {
    this.layoutIt(this._background, this.width, this.height);
  }
}

Interfaces.mark(SymbolIcon, 'IDataElement');
