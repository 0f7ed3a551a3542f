/*
 * Shows a data label as formatted text and keeps the format in step with the state. The format id
 * is split into a style id and case modifiers: the style id and the state select the text format
 * in drawFormat, while the modifiers change the label in drawDataLabel. Redrawing compares the
 * size before and after to report RESIZE, and decides whether the text has to follow the scale of
 * the stage. That subscription is shared state between redrawing and the destructor.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Screening } from '../../core/xml/Screening';
import { DataLabelMixin } from '../../display/binding/DataLabelMixin';
import { DataRootMixin } from '../../display/binding/DataRootMixin';
import { DataVisibleMixin } from '../../display/binding/DataVisibleMixin';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import type { TextFormat } from '../../display/style/textFormat';
import { HTMLTextField } from '../../text/field/HTMLTextField';
import { SimpleStateMixin } from '../mixins/SimpleStateMixin';
import type { TypeTable } from '../params/vocabulary';
import { applyModifiers, CompositeTextMod, formatForState, MOD_SEPARATOR } from './textFormats';

const KEYS = {
  string: 'format renderStrategyId fontName align hAlign vAlign alternativeTextForCutOff label',
  number: 'fontSize fontColor lineSpacing letterSpacing maxChars',
  boolean:
    'uppercase lowercase capitalizedWords underline bold italic wordWrap autoScale useCutOff useAlternativeTextForCutOff html',
};
/**
 * Turns the lists into one entry per key, so "fontSize fontColor" under "number" becomes fontSize:
 * 'number', fontColor: 'number'.
 */
const TYPES: TypeTable = Object.fromEntries(
  Object.entries(KEYS).flatMap(([type, keys]) => keys.split(' ').map(key => [key, type])),
);

/** Element "Text": shows its data label. Its text format depends on its state. */
export class CompositeText extends SimpleStateMixin(
  DataLabelMixin(DataVisibleMixin(DataRootMixin(HTMLTextField))),
) {
  private _format = '';
  private _styleFormat = '';
  private _modifiers = new Set<string>();
  /**
   * The format applied last, compared by identity to avoid applying it again.
   */
  private _applied: TextFormat | undefined;
  private _followsScale = false;

  constructor(
    private readonly _component: string,
    public theme: string,
  ) {
    super();
    // Spans and links use the text formats of the description.
    Object.assign(this._htmlParserAdditionalParameters, { theme, format: _component });
  }

  override destructor(): void {
    super.destructor();
    // The stage would otherwise keep calling this text after its destruction. This comes last, so
    // a redraw during the inherited destructor can't leave the listener behind.
    this.followScale(false);
  }

  get types(): TypeTable {
    return TYPES;
  }

  /** The id of a format. It may be followed by modifiers, each after "~": "title~uppercase". */
  get format(): string {
    return this._format;
  }

  set format(value: string | undefined) {
    if (value === this._format) return;
    this._format = value ?? '';
    // "title~uppercase" gives the style id "title" and the modifier "uppercase". The whole set is
    // replaced, so a modifier switched on earlier through its own setter is lost unless the new id
    // names it.
    const [format = '', ...modifiers] = this._format.split(MOD_SEPARATOR);
    this._styleFormat = format;
    this._modifiers = new Set(modifiers);
    this._requiresRedraw = true;
    this.drawFormat();
  }

  get uppercase(): boolean {
    return this._modifiers.has(CompositeTextMod.UPPERCASE);
  }

  set uppercase(value: boolean) {
    this.setModifier(CompositeTextMod.UPPERCASE, value);
  }

  get lowercase(): boolean {
    return this._modifiers.has(CompositeTextMod.LOWERCASE);
  }

  set lowercase(value: boolean) {
    this.setModifier(CompositeTextMod.LOWERCASE, value);
  }

  get capitalizedWords(): boolean {
    return this._modifiers.has(CompositeTextMod.CAPITALIZED_WORDS);
  }

  set capitalizedWords(value: boolean) {
    this.setModifier(CompositeTextMod.CAPITALIZED_WORDS, value);
  }

  invalidateComplexLabel(): void {
    this._dataLabel?.invalidate();
    this.drawDataLabel();
  }

  redraw(): void {
    this.forceRedraw(true);
  }

  override drawDataLabel(): void {
    // A missing data label counts as an empty text.
    this.label = Screening.convertToRawString(applyModifiers(this._dataLabel?.value ?? '', this._modifiers));
    this.redraw();
  }

  override getDataLabelFormatStyle(): string {
    return this._component;
  }

  override drawState(): void {
    this.drawFormat();
  }

  override redrawContents(): void {
    // The size is read before the inherited redraw, which may change it, so that RESIZE is raised
    // only for a real difference.
    const { width, height } = this;
    super.redrawContents();
    // Checked again after each redraw, because new contents may have gained or lost the last piece
    // of text with a resize config.
    this.followScale(
      this._parsedText.some(
        ({ defaultStyle, customStyle }) => defaultStyle.resizeConfig ?? customStyle?.resizeConfig,
      ),
    );
    if (width !== this.width || height !== this.height) this.callEvent(SimpleCall.RESIZE);
  }

  override dispatchEventWithLinkUrl(linkText: string, target: string | undefined): boolean {
    // Returning false tells the caller that nobody listens for links here.
    if (!this.hasEvents(SimpleCall.LINK)) return false;
    this.callEvent(SimpleCall.LINK, { linkText, target });
    return true;
  }

  private setModifier(modifier: string, on: boolean): void {
    if (on === this._modifiers.has(modifier)) return;
    if (on) this._modifiers.add(modifier);
    else this._modifiers.delete(modifier);
    this.drawDataLabel();
  }

  private drawFormat(): void {
    const format =
      this._styleFormat && formatForState(this.theme, this._component, this._styleFormat, this.state);
    // A format that can't be found leaves the current one in place. If "title-over" doesn't exist,
    // the state "over" gets "title" again, and nothing is applied.
    if (!format || format === this._applied) return;
    this._applied = format;
    this.applyTextStyle(format);
  }

  private followScale(follows: boolean): void {
    // Keeps the listener added at most once and removes it only if it was added.
    if (follows === this._followsScale) return;
    this._followsScale = follows;
    if (follows) Resolution.stage.addEvent(ResolutionCall.SCALE, this.redrawContents, this);
    else Resolution.stage.removeEvent(ResolutionCall.SCALE, this.redrawContents, this);
  }
}

Interfaces.mark(CompositeText, 'ICompositePrimitive', 'IComplexLabelContainer', 'IAutoSize', 'IQVRender');
