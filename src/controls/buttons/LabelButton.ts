/*
 * Joins an icon button and a separate caption into one control, with the caption centred under the
 * button. The inner button holds the skin, icon, action, selection and caption format, and this
 * component passes these properties through to it. The caption's text format is built from the
 * button's skin and state, so a state event from the button makes the caption redraw. The button's
 * action event is raised again from this component, so listeners don't need to know the inner
 * button.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import type { ActionData } from '../../display/objects/ActionSupport';
import { autoSizing } from '../../framework/components/autoSizing';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Style } from '../contracts/Style';
import { Label } from '../labels/Label';
import { TButton } from './TButton';

/** Icon button with a caption below it. Only `labelFormat` sets the caption. */
export class LabelButton extends autoSizing(ComplexQVComponent) {
  static readonly CS_BUTTON_SIZE = 'buttonSize';
  static readonly CS_LABEL_MAX_SIZE = 'labelMaxSize';
  static readonly CS_INSIDE_PADDING = 'insidePadding';

  protected override _instantDraw = false;
  /**
   * The button also holds the `labelFormat` that the caption shows, hence `hideLabel`.
   */
  private readonly _button = Object.assign(new TButton(), { hideLabel: true });
  private readonly _caption = Object.assign(new Label(), { isAutoSize: true, clickable: false });
  private _buttonSize = PixelSize.ZERO;
  private _labelMaxSize = PixelSize.ZERO;
  private _insidePadding = PixelPadding.ZERO;
  private _offsetText = PixelPoint.ZERO;

  override destructor(): void {
    this._button.destructor();
    this._caption.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.addElement(this._button);
    this.addElement(this._caption);
    this._button.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    this._button.addEvent(SimpleCall.STATE, this.invalidateCaption, this);
    this.drawProperties();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    // The button shares this component's style name, so one name selects the looks of the button
    // and the measures read below.
    this._button.style = this.style;
    this._buttonSize = configurator.size(LabelButton.CS_BUTTON_SIZE, PixelSize.ZERO);
    this._labelMaxSize = configurator.size(LabelButton.CS_LABEL_MAX_SIZE, PixelSize.ZERO);
    this._insidePadding = configurator.padding(LabelButton.CS_INSIDE_PADDING, PixelPadding.ZERO);
    this._offsetText = configurator.point(Style.OFFSET_TEXT, PixelPoint.ZERO);
  }

  get skin(): string {
    return this._button.skin;
  }

  set skin(value: string) {
    this._button.skin = value;
    // The caption's format contains the skin name, so a new skin changes the text style too, and
    // with it possibly the caption's size.
    this.invalidateCaption();
  }

  get icon(): string {
    return this._button.icon;
  }

  set icon(value: string) {
    this._button.icon = value;
  }

  get action(): string {
    return this._button.action;
  }

  set action(value: string) {
    this._button.action = value;
  }

  get enabled(): boolean {
    return this._button.enabled;
  }

  set enabled(value: boolean) {
    this._button.enabled = value;
  }

  get selected(): boolean {
    return this._button.selected;
  }

  set selected(value: boolean) {
    this._button.selected = value;
  }

  get toggle(): boolean {
    return this._button.toggle;
  }

  set toggle(value: boolean) {
    this._button.toggle = value;
  }

  get labelFormat(): string {
    return this._button.labelFormat;
  }

  set labelFormat(value: string) {
    this._button.labelFormat = value;
    this.invalidateCaption();
  }

  /**
   * The accessors from here to `labelParams` return empty values and their setters drop what they
   * get, so code that treats the component as a label or hint element can assign them without
   * effect.
   */
  override get label(): string {
    return '';
  }

  override set label(_value: string) {}

  get hint(): string {
    return '';
  }

  set hint(_value: string) {}

  get shortLabelFormat(): string {
    return '';
  }

  set shortLabelFormat(_value: string) {}

  get labelParams(): readonly unknown[] | null {
    return null;
  }

  set labelParams(_value: readonly unknown[] | null) {}

  override invalidateComplexLabel(): void {
    this._caption.invalidateComplexLabel();
    // A new text can have another width and height, and both the caption's position and the
    // button's hit area depend on them.
    this.invalidateSize();
  }

  override drawProperties(): void {
    this._caption.labelFormat = this.labelFormat;
    // With the skin `Menu` and the button state `up`, the format is `MenuText.up`.
    this._caption.format = `${this.skin}Text.${this._button.state}`;
  }

  override drawLayout(): void {
    const { _button: button, _caption: caption } = this;
    const { top, gap } = this._insidePadding.convert(this.conv, this);
    button.setSize(this.conv(this._buttonSize.width), this.conv(this._buttonSize.height));
    button.setPosition((this.width - button.width) / 2, top);
    caption.maxWidth = this.conv(this._labelMaxSize.width);
    caption.maxHeight = this.conv(this._labelMaxSize.height);
    // The limits must be set before this redraw, and the redraw must come before the caption's
    // width and height are read, or the caption is centred by its old size.
    caption.redraw();
    const { x, y } = this._offsetText.convert(this.conv, this);
    caption.setPosition((this.width - caption.width) / 2 + x, top + button.height + gap + y);
    // Extends the hit area down to the end of the caption. With the button at y = 4 and 40 high, a
    // gap of 6 and a caption 14 high, the caption ends at 64 and the button at 44, which gives 20.
    // If an offset moves the caption up so far that it ends above the button's lower edge, the
    // result is 0 and not negative.
    const below = Math.max(0, caption.y + caption.height - button.y - button.height);
    button.specialHitArea = `${button.y}|${button.x}|${below}|${button.x}`;
  }

  private invalidateCaption(): void {
    this.invalidateProperties();
    this.invalidateSize();
  }

  private eventListenerAction(type: string, _button: unknown, data: ActionData): void {
    // The type and data are passed on as they come, but the event is now raised by this component.
    this.callEvent(type, data);
  }
}

Interfaces.mark(
  LabelButton,
  'ITButton',
  'ISelectable',
  'IButton',
  'ISkinned',
  'IIconElement',
  'IActionElement',
  'IEnableElement',
  'IComplexLabel',
  'IHinted',
  'ILabelElement',
);
