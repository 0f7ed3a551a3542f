/*
 * Draws a single character from up to three layers that share one centre. The style decides in
 * updateConfigurator which layers exist, and the setters merely store values and request a new
 * layout. drawLayout then passes those values to the layers, measures the text and moves the pivot
 * to its middle. A reel can therefore place symbols of different widths by their centres.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SupportedBlendModes } from '../../display/skins/SupportedBlendModes';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { blend } from '../../framework/components/SkinnableQVComponent';
import type { QVTextField } from '../../text/field/QVTextField';
import { autoText, dropParts, measure, middle, picture } from '../widgetParts';

/**
 * One character on a reel, with its origin in its centre. It has a text and, depending on its style, a second
 * text and a skin below it.
 */
export class JackpotSymbol extends ComplexQVComponent {
  static readonly CS_SHADOW_ENABLED = 'shadowEnabled';
  static readonly CS_BACKGROUND_SIZE = 'backgroundSize';
  static readonly CS_IS_GRADIENT_SYMBOL = 'isGradientSymbol';
  static readonly CS_IS_BACKGROUND_SYMBOL = 'isBackgroundSymbol';

  protected override _instantDraw = false;
  private _text: QVTextField | undefined;
  private _gradient: QVTextField | undefined;
  private _background: Background | undefined;
  private _labelFormat = '';
  private _format = '';
  private _skin = '';

  override configurate(): void {
    // Must exist before the style is applied, because updateConfigurator sets its blend mode.
    this._text = this.addChild(this.configurateSymbol());
    super.configurate();
    this.redraw();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const style = this._configurator!;
    // Removes the layers of the previous style, so that a change of style doesn't pile them up.
    dropParts([this._gradient, this._background]);
    this._gradient = this._background = undefined;
    // Both optional layers are inserted at index 0, the background last. The order from bottom to
    // top is therefore background, gradient, text.
    if (style.boolean(JackpotSymbol.CS_IS_GRADIENT_SYMBOL, true))
      this._gradient = this.addChildAt(this.configurateSymbol(), 0);
    if (style.boolean(JackpotSymbol.CS_IS_BACKGROUND_SYMBOL))
      this._background = this.addChildAt(picture(), 0);
    // Multiplying lets the gradient below colour the text. Without a gradient, the text is drawn
    // normally.
    blend(this._text, this._gradient ? SupportedBlendModes.MULTIPLY : SupportedBlendModes.NORMAL);
    this.invalidateSize();
  }

  get labelFormat(): string {
    return this._labelFormat;
  }

  set labelFormat(value: string) {
    this._labelFormat = value;
    this.invalidateSize();
  }

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    this._format = value;
    this.invalidateSize();
  }

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    this._skin = value;
    this.invalidateSize();
  }

  configurateSymbol(): QVTextField {
    return autoText();
  }

  refreshFormat(): void {
    const shadow = this._configurator!.boolean(JackpotSymbol.CS_SHADOW_ENABLED, true) ? 'Shadow' : '';
    // The shadow belongs to the lowest text. For the format "big" with a shadow, the text gets
    // "bigShadow" if it is alone. With a gradient, the text gets "big" and the gradient
    // "bigGradientShadow".
    this._text!.format = this._format + (this._gradient ? '' : shadow);
    if (this._gradient) this._gradient.format = `${this._format}Gradient${shadow}`;
  }

  override drawLayout(): void {
    const { _text: text, _gradient: gradient, _background: background } = this;
    // Without a format nothing is laid out, so the order in which the setters are called doesn't
    // matter.
    if (!text || !this._format) return;
    this.refreshFormat();
    text.labelFormat = this._labelFormat;
    if (gradient) gradient.labelFormat = this._labelFormat;
    measure(text);
    this.renderSize(text.width, text.height);
    // A text of 21 by 40 gets the pivot 11, 20. Rounding keeps it on whole pixels.
    this.pivot.set(Math.round(text.width / 2), Math.round(text.height / 2));
    if (!background) return;
    background.skin = this._skin;
    background.setSize(...this.sizeOf(JackpotSymbol.CS_BACKGROUND_SIZE));
    background.setPosition(middle(text.width, background.width), middle(text.height, background.height));
  }
}

Interfaces.mark(JackpotSymbol, 'ISkinned', 'IFormated');
