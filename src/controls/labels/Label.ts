/*
 * Adds an enabled state to a text field. Changes of the state or of its two formats all end in
 * `drawEnableFormat`, which picks the format and updates each link. Before the configuration that
 * method does nothing, so `configurate` calls it to apply what was set earlier. While the label is
 * disabled, pointer events don't reach the link handling of the base class.
 */
import { Interfaces } from '../../core/events/Interfaces';
import type { NativePointerEvent } from '../../display/objects/MouseSupport';
import { styleLink } from '../../text/field/HTMLTextField.links';
import { QVTextField } from '../../text/field/QVTextField';
import { LinkState } from '../../text/markup/LinkState';

/** Text that can be disabled. Its links are then disabled, too. It can have one format for each state. */
export class Label extends QVTextField {
  protected _enabled = true;
  protected _enableFormat = '';
  protected _disableFormat = '';

  override configurate(): void {
    super.configurate();
    this.drawEnableFormat();
  }

  override get format(): string {
    return super.format;
  }

  /** Ignored if both `enableFormat` and `disableFormat` are set. */
  override set format(value: string) {
    if (!this.pairFormat) super.format = value;
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    // Setting the same state again must not cost a redraw.
    if (value === this._enabled) return;
    this._enabled = value;
    this.drawEnableFormat();
  }

  get enableFormat(): string {
    return this._enableFormat;
  }

  set enableFormat(value: string) {
    if (value === this._enableFormat) return;
    this._enableFormat = value;
    this.drawEnableFormat();
  }

  get disableFormat(): string {
    return this._disableFormat;
  }

  set disableFormat(value: string) {
    if (value === this._disableFormat) return;
    this._disableFormat = value;
    this.drawEnableFormat();
  }

  override linkMouseHandler(event: NativePointerEvent): void {
    if (this._enabled) super.linkMouseHandler(event);
  }

  drawEnableFormat(): void {
    if (!this._configured) return;
    // Set the format first, because this creates the links again.
    if (this.pairFormat) super.format = this.pairFormat;
    const coreFormat = this.getDataLabelFormatStyle();
    for (const [index, link] of this._links.entries()) {
      // Enabling resets only the links that are disabled. Links in another state keep it.
      if (!this._enabled) link.mouseState = LinkState.DISABLED;
      else if (link.mouseState === LinkState.DISABLED) link.mouseState = LinkState.LINK;
      link.coreFormat = coreFormat;
      styleLink(this, index);
      this._requiresRedraw = true;
    }
    this.redraw();
  }

  private get pairFormat(): string {
    // One format alone has no effect. The empty result also tells the `format` setter that it may
    // accept values from outside.
    if (!this._enableFormat || !this._disableFormat) return '';
    return this._enabled ? this._enableFormat : this._disableFormat;
  }
}

Interfaces.mark(Label, 'ILabel', 'IEnableElement');
