/*
 * Connects a label, its text format and a skin to one text field, and leaves the click to the
 * subclass. Label templates are resolved into `_label` by drawLabel, and drawProperties then
 * copies the result to the field, unless a data label replaces it. The format name combines the
 * configured format with the current state. A change reported by the field requests a new layout,
 * since the text may need another size.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import { QVLog } from '../../core/log/QVLog';
import type { ClickData } from '../../display/objects/ClickData';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { MouseCall } from '../../display/objects/MouseCall';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { ComplexFormat } from '../../format/ComplexFormat';
import { Lang } from '../../format/locale/Lang';
import { autoSizing } from '../../framework/components/autoSizing';
import { templated } from '../../framework/components/templated';
import { QVTextField } from '../../text/field/QVTextField';
import { MouseStatesComponent } from '../states/MouseStatesComponent';

/** Separates the name of a text format from the locale of its variant. */
const LOCALE_MARK = '__';

/** Base class of all buttons. Handles the skin, the text, the text format of each state, and clicks. */
export abstract class CaptionedComponent extends templated(autoSizing(MouseStatesComponent)) {
  /** Holds the skin and the text. */
  protected abstract readonly _container: InteractiveContainer;
  protected _textEntity: QVTextField | undefined;
  protected _useLocaleFont = false;
  protected _hideLabel = false;
  protected _dataLabel = '';
  protected _align = '';
  protected _textEntityRenderStrategyId = '';

  abstract eventListenerActionClick(type?: string, target?: unknown, data?: ClickData): void;

  override destructor(): void {
    // Detached first, so that tearing down the field can't request a layout from a button that is
    // being destroyed.
    this._textEntity?.removeEvent(SimpleCall.CHANGE, this.eventListenerFieldChanged, this);
    super.destructor();
    this._textEntity = undefined;
    this._dataLabel = '';
    this._labelParams = null;
  }

  override configurate(): void {
    // The field must exist before the configuration is read, because updateConfigurator skips the
    // text options without one.
    if (!this._hideLabel) this.createTextEntity();
    // The skin is settled before configurateFormat, which may derive the format's name from it.
    if (this._defaultSkin && !this.hasSource(this._skin)) this._skin = this._defaultSkin;
    super.configurate();
    this.configurateFormat();
    if (this._textEntity) this._container.addElement(this._textEntity);
    // drawLabel comes before drawProperties, which hands the finished `_label` to the field. The
    // layout is last, because it measures the text and the skin.
    this.drawLabel();
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    this._useLocaleFont = configurator.boolean('useLocaleFont');
    const field = this._textEntity;
    if (!field) return;
    if (this.theme) field.theme = this.theme;
    field.uppercase = configurator.boolean('uppercase');
    field.lowercase = configurator.boolean('lowercase');
    field.capitalizedWords = configurator.boolean('capitalizedWords');
    field.useCutOff = configurator.boolean('useCutoff', true);
  }

  override containDataElements(): boolean {
    return true;
  }

  createTextEntity(): void {
    const field = (this._textEntity = new QVTextField());
    field.theme = this.theme;
    field.isAutoSize = true;
    field.useTextHint = false;
    field.clickable = false;
    field.name = `${this.name}Text`;
    field.vAlign = Direction.CENTER;
    if (this._align) field.hAlign = this._align;
    if (this._textEntityRenderStrategyId) field.renderStrategyId = this._textEntityRenderStrategyId;
    this.applyDataRoots(field);
  }

  /**
   * Falls back to the default format if the current one doesn't exist, then to the format named after the
   * skin.
   */
  configurateFormat(): void {
    // Cuts off the locale, so that suffixes don't pile up when the language changes. For the
    // format "Title__en" and the locale "de", the pure name is "Title" and the variant
    // "Title__de", which is used only if locale fonts are on and the style exists.
    const pure = this._format.split(LOCALE_MARK, 1)[0]!;
    if (!pure || !QVStyleSheet.hasStyle(this.theme, pure)) {
      this._format = this._defaultFormat || this.getEmptyFormat();
    }
    const variant = pure + LOCALE_MARK + Lang.locale;
    if (this._useLocaleFont && QVStyleSheet.hasStyle(this.theme, variant)) this._format = variant;
    this.updateTextResizeListener();
  }

  getEmptyFormat(): string {
    return `${this._skin}Text`;
  }

  updateTextResizeListener(): void {
    this._textEntity?.addEvent(SimpleCall.CHANGE, this.eventListenerFieldChanged, this);
  }

  eventListenerFieldChanged(): void {
    this.invalidateSize();
  }

  override get skin(): string {
    return this._skin;
  }

  override set skin(value: string) {
    if (value === this._skin) return;
    // A format derived from the old skin must be cleared before the skin changes, as
    // getEmptyFormat reads the current one. From "Blue" to "Red", "BlueText" is dropped, and
    // configurateFormat picks "RedText" if there is no default format.
    if (this._format === this.getEmptyFormat()) this._format = '';
    super.skin = value;
    // Before that, configurate does the same checks for the skin and the format.
    if (!this._configured) return;
    if (!this._defaultFormat || !this._format) this.configurateFormat();
    if (!this._defaultSkin || this.hasSource(value)) return;
    const reset = `reset to default - ${this._defaultSkin}`;
    QVLog.warn(`WARNING: Attempting to set a non-existent skin - ${value}, ${reset}`, this);
    this._skin = this._defaultSkin;
  }

  override get state(): string {
    return this._state;
  }

  override set state(value: string) {
    const last = this._state;
    super.state = value;
    // Compares the stored state rather than `value`, so the event is raised only if the state has
    // really changed.
    if (this._state !== last) this.callEvent(SimpleCall.STATE, this._state);
  }

  override addMouseEvents(): void {
    super.addMouseEvents();
    this.addEvent(MouseCall.CLICK, this.eventListenerActionClick, this);
  }

  override removeMouseEvents(): void {
    super.removeMouseEvents();
    this.removeEvent(MouseCall.CLICK, this.eventListenerActionClick, this);
  }

  /** True if the button has no text field. */
  get hideLabel(): boolean {
    return this._hideLabel;
  }

  set hideLabel(value: boolean) {
    this._hideLabel = value;
    // The field is created only in configurate, so a later change would have no effect on it.
    if (this._configured)
      throw new Error('The label of a button can only be hidden before it is configured!');
  }

  override get labelFormat(): string {
    return super.labelFormat;
  }

  override set labelFormat(value: string | null | undefined) {
    // drawLabel does nothing without a template, so the text made from the old one would stay. A
    // label that was set directly is kept, because then there is no old template.
    if (value === '' && this._labelFormat) this._label = '';
    super.labelFormat = value;
  }

  /** A label template that follows the data tree. It takes priority over `label` and `labelFormat`. */
  get dataLabel(): string {
    return this._dataLabel;
  }

  set dataLabel(value: string | null | undefined) {
    const template = String(value ?? '');
    if (template === this._dataLabel) return;
    this._dataLabel = template;
    this.invalidateComplexLabel();
  }

  /** If empty, the text format sets the alignment. */
  get align(): string {
    return this._align;
  }

  set align(value: string) {
    if (value === this._align) return;
    this._align = value;
    if (this._textEntity) {
      // Undefined hands the alignment back to the text format.
      this._textEntity.hAlign = value || undefined;
      this._textEntity.redraw();
    }
    this.invalidateSize();
  }

  get labelRenderStrategyId(): string {
    return this._textEntityRenderStrategyId;
  }

  set labelRenderStrategyId(value: string) {
    this._textEntityRenderStrategyId = value;
    if (this._textEntity) this._textEntity.renderStrategyId = value;
  }

  invalidateComplexLabel(): void {
    // The label is resolved at once, so `_label` is current before the waiting redraw copies it to
    // the field.
    this.drawLabel();
    this.invalidateProperties();
    this.invalidateSize();
  }

  drawLabel(): void {
    // Without a template, `_label` keeps the text that was set directly.
    if (!this._labelFormat) return;
    this._label = ComplexFormat.getLabel(this._labelFormat, this._labelParams, this._format);
  }

  updateEntityTextFormat(): void {
    // Each state has its own style: the format "BlueText" in the state "over" becomes
    // "BlueText.over".
    if (this._textEntity) this._textEntity.format = `${this._format}.${this._state}`;
  }

  override drawProperties(): void {
    const field = this._textEntity;
    if (!field) return;
    if (this._dataLabel) {
      // Only one source may fill the field, so each branch empties the other one first.
      field.label = '';
      field.dataLabel = this._dataLabel;
      // Update the text even if the template is the same, because the language may have changed.
      field.invalidateComplexLabel();
    } else {
      field.dataLabel = '';
      field.label = this._label;
      field.shortLabelFormat = this._shortLabelFormat;
      // `_label` already contains its parameters. The field needs them only to fill in the short
      // template itself.
      field.labelParams = this._shortLabelFormat ? this._labelParams : null;
    }
    this.updateTextResizeListener();
  }

  /** The text field, if it is visible and not empty. */
  protected get visibleText(): QVTextField | undefined {
    return this._textEntity?.visible && this._textEntity.realLabel ? this._textEntity : undefined;
  }

  protected get textAlign(): string {
    // The button's own alignment wins over that of the field. Without a field the result may be
    // empty.
    return this._align || (this._textEntity?.align ?? '');
  }
}

Interfaces.mark(
  CaptionedComponent,
  'IAlignHolder',
  'IComplexLabel',
  'IComplexLabelContainer',
  'ILabelElement',
  'IDataLabel',
);
