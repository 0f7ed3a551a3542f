/*
 * Draws an icon with a line of text below it and centres the pair vertically. Configuration
 * creates both children, fills in the text and places them. A new text, or a size change reported
 * by the label, invalidates the component, and the next layout starts again from the measured
 * height of the text. The icon size and the gap come from the configurator and fall back to 40 by
 * 40 and zero padding.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelSize } from '../../core/geometry/PixelSize';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Style } from '../contracts/Style';
import { Label } from './Label';

/** Clock with an icon above a text that follows the data tree. */
export class ServerTimer extends ComplexQVComponent {
  static readonly SKIN_ICON = 'Icon';
  static readonly DFT_PADDINGS = PixelPadding.ZERO;
  static readonly DFT_ICON_SIZE = new PixelSize('40', '40');

  /** Both must be set before the clock is configured. */
  skin = '';
  format = '';
  private _dataLabel = '';
  private _padding = ServerTimer.DFT_PADDINGS;
  private _iconSize = ServerTimer.DFT_ICON_SIZE;
  private _textEntity: Label | undefined;
  private _iconEntity: Background | undefined;

  override destructor(): void {
    super.destructor();
    this._textEntity = this._iconEntity = undefined;
  }

  override configurate(): void {
    super.configurate();
    this._textEntity = Object.assign(new Label(), { isAutoSize: true, format: this.format });
    this._iconEntity = Object.assign(new Background(), { skin: this.skin + ServerTimer.SKIN_ICON });
    this.addChild(this._textEntity, this._iconEntity);
    this.drawProperties();
    this.drawLayout();
    // The listener is added after the first layout, so the size changes made by that layout do not
    // invalidate the clock again.
    this._textEntity.addEvent(SimpleCall.RESIZE, this.eventLabelResized, this);
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._padding = this._configurator!.padding(Style.PADDING, ServerTimer.DFT_PADDINGS);
    this._iconSize = this._configurator!.size(Style.ICON_SIZE, ServerTimer.DFT_ICON_SIZE);
  }

  get dataLabel(): string {
    return this._dataLabel;
  }

  set dataLabel(value: string) {
    if (value === this._dataLabel) return;
    this._dataLabel = value;
    this.invalidateProperties();
    // A text of another height also moves the icon, so the size is invalidated together with the
    // properties.
    this.invalidateSize();
  }

  eventLabelResized(): void {
    this.invalidateSize();
  }

  override drawProperties(): void {
    // While no text is set the label shows 12:00, but the getter still returns an empty string.
    if (this._textEntity) this._textEntity.dataLabel = this._dataLabel || '12:00';
  }

  override drawLayout(): void {
    const { _textEntity: text, _iconEntity: icon } = this;
    if (!text || !icon) return;
    const gap = this.conv(this._padding.gap);
    icon.setSize(this.conv(this._iconSize.width), this.conv(this._iconSize.height));
    text.minWidth = this.width;
    // The redraw applies the new minimum width, so that the height read below is up to date.
    text.redraw();
    // With a height of 100, an icon of 40, a gap of 10 and a text of 20, the icon starts at (100 -
    // 70) / 2 = 15. If the stack is higher than the clock, this value is negative.
    icon.setPosition((this.width - icon.width) / 2, (this.height - (icon.height + gap + text.height)) / 2);
    text.setPosition(0, icon.y + icon.height + gap);
  }
}

Interfaces.mark(ServerTimer, 'IDataLabel');
