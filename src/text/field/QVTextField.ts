/*
 * Turns a plain label, a template with parameters or a data label into drawn text, styled by theme
 * and format. The setters for content store their value and call invalidateComplexLabel, which
 * picks the text, changes its case, hands it to the base class and forces a redraw. Setters may
 * run in any order before the field is on the stage, because expansion waits for _configured and a
 * format. Each redraw then updates what depends on its result: the scale listener, the resize
 * event and the pointer listeners of the tooltip.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Screening } from '../../core/xml/Screening';
import { GroupController } from '../../display/objects/GroupController';
import { MouseNativeCall } from '../../display/objects/MouseNativeCall';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { FormatIdType } from '../../display/style/FormatIdType';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { Themes } from '../../display/style/Themes';
import { ComplexFormat } from '../../format/ComplexFormat';
import { ComponentsPool } from '../../display/binding/ComponentsPool';
import { DataCondition } from '../../display/binding/DataCondition';
import { DataLabelMixin } from '../../display/binding/DataLabelMixin';
import { DataRootMixin } from '../../display/binding/DataRootMixin';
import { DataVisibleMixin } from '../../display/binding/DataVisibleMixin';
import { HoverHint } from '../../display/popout/HoverHint';
import { hintTemplate, textToolTip, type ToolTipItem } from '../../display/popout/ToolTipItem';
import type { TextStyle } from '../markup/TextStyle';
import type { TextSymbol } from '../markup/TextSymbol';
import { HTMLTextField } from './HTMLTextField';

/**
 * Text of all components. It gets its style from a format of its theme, and its content from a template or
 * the data tree. It can have a shorter text for small spaces, and a tooltip.
 * It is empty until it is on the stage and has a format.
 */
export class QVTextField extends DataLabelMixin(DataVisibleMixin(DataRootMixin(HTMLTextField))) {
  /**
   * Set when the field is first added to the stage and not reset in this class, so a field moved
   * to another parent keeps its theme.
   */
  _configured = false;
  _theme = '';
  _format: string | undefined = undefined;
  /** Plain label. The base class holds the expanded text. */
  _labelExternal = '';
  _labelFormat: string | undefined = undefined;
  _labelParams: readonly unknown[] | undefined = undefined;
  _shortLabelFormat = '';
  _uppercase = false;
  _lowercase = false;
  _capitalizedWords = false;
  /** Characters before the start of a word. */
  _wordDelimiters = ' -\'"({[&';
  _hint = '';
  _useTextHint = true;
  /**
   * True while the pointer listeners for the tooltip are attached. checkClickable reads it too.
   */
  _hintClickable = false;
  /**
   * Borrowed from ComponentsPool, so it has to be given back and the reference dropped.
   */
  _hintDataVisible: DataCondition | undefined = undefined;
  /** Created when it is first shown, because few texts need one. */
  _toolTip: HoverHint | undefined = undefined;
  buildId = '';
  _groupControllers: string | undefined = undefined;
  /**
   * Tells if the field is registered for scale events on the stage.
   */
  private _followsScale = false;

  /**
   * Private fields are cleared directly, because setters such as labelFormat would start another
   * expansion. Once _format is undefined, invalidateComplexLabel returns early, so late calls draw
   * nothing. The group controllers do go through their setter, which unsubscribes them.
   */
  override destructor(): void {
    if (this.destroyed) return;
    this.followScale(false);
    this.hideHint();
    this.groupControllers = '';
    this._format = this._labelFormat = this._labelParams = undefined;
    this._shortLabelFormat = this._hint = '';
    super.destructor();
    this.hintDataVisible = '';
  }

  // Configuration

  override eventListenerAddedToStage(): void {
    super.eventListenerAddedToStage();
    if (this._configured) return;
    // A theme set on the field wins, then that of the direct parent, then the common one. An empty
    // parent theme also leads to the common one.
    if (!this._theme) this._theme = Interfaces.cast(this.parent, 'IQVThemeComponent')?.theme || Themes.COMMON;
    // This must be set before configurate, otherwise invalidateComplexLabel would return without
    // drawing.
    this._configured = true;
    this.configurate();
  }

  override eventListenerRemovedFromStage(): void {
    super.eventListenerRemovedFromStage();
    // Closes the tooltip at once instead of relying on a pointer-out event.
    this.hideHint();
  }

  configurate(): void {
    // The new theme may have no resize rules. The redraw at the end of this method registers the
    // field again if its styles need it.
    this.followScale(false);
    this._htmlParserAdditionalParameters.theme = this._theme;
    this.applyFormat();
    this.invalidateComplexLabel();
  }

  redraw(): void {
    this.forceRedraw(true);
  }

  get theme(): string {
    return this._theme;
  }

  set theme(value: string) {
    if (value === this._theme) return;
    this._theme = value;
    this._htmlParserAdditionalParameters.theme = value;
    if (!this._configured) return;
    // The styles of spans and links come from the theme.
    this._reparseWhenRedraw = this._requiresRedraw = true;
    this.configurate();
  }

  /** Style and format, such as "title.big". A style alone means its format "text". */
  get format(): string {
    return this._format ?? '';
  }

  set format(value: string) {
    if (value === this._format) return;
    this._format = value;
    this.applyFormat();
    // The data label gets its style before the expansion below reads its value. For "title.big" it
    // receives "title".
    if (this._dataLabel) this._dataLabel.formatStyle = this.getDataLabelFormatStyle();
    if (this._configured) this.invalidateComplexLabel();
  }

  private applyFormat(): void {
    if (!this._format) return;
    this._htmlParserAdditionalParameters.format = this._format;
    const style: TextStyle | undefined = QVStyleSheet.getFormat(
      FormatIdType.BY_FORMAT,
      this._theme,
      this._format,
    );
    // If the theme has no such format, the field keeps the style it had.
    if (style) this.applyTextStyle(style);
  }

  get groupControllers(): string {
    return this._groupControllers ?? '';
  }

  /**
   * Both calls pass buildId as it is at that moment, so it should be set before this property and
   * stay the same while subscribed.
   */
  set groupControllers(value: string) {
    if (value === this.groupControllers) return;
    GroupController.UNSUBSCRIBE(this, this._groupControllers, this.buildId);
    this._groupControllers = value;
    GroupController.SUBSCRIBE(this, value, this.buildId);
  }

  // Text

  /** Label as it was set. */
  override get label(): string {
    return this._labelExternal;
  }

  override set label(value: string | number | null | undefined) {
    // Null and undefined become an empty label, while the number 0 becomes "0".
    const label = String(value ?? '');
    if (label === this._labelExternal) return;
    this._labelExternal = label;
    this.invalidateComplexLabel();
  }

  /** Text after expanding all settings. */
  get realLabel(): string {
    return this._label;
  }

  get labelFormat(): string {
    return this._labelFormat ?? '';
  }

  set labelFormat(value: string | null | undefined) {
    if ((value ?? undefined) === this._labelFormat) return;
    this._labelFormat = value ?? undefined;
    this.invalidateComplexLabel();
  }

  /** Values for the markers of the template. */
  get labelParams(): readonly unknown[] | undefined {
    return this._labelParams;
  }

  set labelParams(value: readonly unknown[] | null | undefined) {
    const last = this._labelParams;
    // Items are compared by identity, so a new array with the same items costs nothing. An array
    // changed in place and set again also counts as unchanged, so pass a new one.
    if (last && value?.length === last.length && value.every((item, i) => item === last[i])) return;
    this._labelParams = value ?? undefined;
    this.invalidateComplexLabel();
  }

  /** Template for the shorter text that is shown if the full one doesn't fit. */
  get shortLabelFormat(): string {
    return this._shortLabelFormat;
  }

  set shortLabelFormat(value: string | null | undefined) {
    const template = value ?? '';
    if (template === this._shortLabelFormat) return;
    this._shortLabelFormat = template;
    // Switched before the expansion, so that the redraw already knows whether a shorter text may
    // be used.
    this.useAlternativeTextForCutOff = template !== '';
    this.invalidateComplexLabel();
  }

  get uppercase(): boolean {
    return this._uppercase;
  }

  set uppercase(value: boolean) {
    this.changeCase('_uppercase', value);
  }

  get lowercase(): boolean {
    return this._lowercase;
  }

  set lowercase(value: boolean) {
    this.changeCase('_lowercase', value);
  }

  get capitalizedWords(): boolean {
    return this._capitalizedWords;
  }

  set capitalizedWords(value: boolean) {
    this.changeCase('_capitalizedWords', value);
  }

  private changeCase(key: '_uppercase' | '_lowercase' | '_capitalizedWords', value: boolean): void {
    if (value === this[key]) return;
    this[key] = value;
    this.invalidateComplexLabel();
  }

  /** Expands the label again and shows the result. */
  invalidateComplexLabel(): void {
    // Without a stage or a format the last text stays. The setters have stored their values, and a
    // later call uses them.
    if (!this._configured || !this._format) return;
    this._dataLabel?.invalidate();
    // A data label comes before the template, and the template before the plain label. Only a
    // missing value moves on to the next source, so a data label that yields an empty string still
    // hides the plain label.
    const text = this._dataLabel?.value ?? this.expand(this._labelFormat) ?? this._labelExternal;
    const shortText = this.expand(this._shortLabelFormat) ?? '';
    // The short text is in place before the redraw, which may need it if the full text is cut.
    this.alternativeTextForCutOff = this.parseLabelTags(shortText);
    // Writes to the base class on purpose. Using the setter of this class would replace the plain
    // label with its expanded text and start another expansion.
    super.label = Screening.convertToRawString(this.parseLabelTags(text));
    // The text is drawn before this returns, so callers can read the new width right after setting
    // a property.
    this.forceRedraw(true);
  }

  private expand(template: string | undefined): string | undefined {
    // An empty template gives undefined rather than an empty string, so that the caller falls back
    // to the plain label. The full and the short template share the same parameters.
    return template ? ComplexFormat.getLabel(template, this._labelParams, this._format) : undefined;
  }

  /** Changes the case of a text, but not of its tags. */
  parseLabelTags(text: string): string {
    // Uppercase wins over the other flags. Capitalized words alone leave the remaining letters as
    // they are, but together with lowercase "ANNA" becomes "Anna".
    const { _uppercase, _lowercase, _capitalizedWords } = this;
    if (!text || !(_uppercase || _lowercase || _capitalizedWords)) return text;
    let result = '';
    let startsWord = true;
    for (let i = 0; i < text.length; i++) {
      const character = text[i]!;
      if (character === '<') {
        const end = text.indexOf('>', i);
        // A tag that isn't closed runs to the end of the text, and all of it is copied unchanged.
        const next = end < 0 ? text.length : end + 1;
        result += text.slice(i, next);
        // The loop adds one afterwards. For "<b>a" the tag ends at 2, next is 3 and i becomes 2,
        // so the following pass reads "a" at 3.
        i = next - 1;
        // A tag also starts a new word, so "an<b>na</b>" is capitalized as "An<b>Na</b>".
        startsWord = true;
        continue;
      }
      if (_uppercase || (_capitalizedWords && startsWord)) result += character.toUpperCase();
      else result += _lowercase ? character.toLowerCase() : character;
      startsWord = this._wordDelimiters.includes(character);
    }
    return result;
  }

  override getDataLabelFormatStyle(): string {
    // "title.big" gives "title". Without a format the result is an empty string, since split
    // returns at least one part here.
    return this.format.split('.', 1)[0]!;
  }

  override drawDataLabel(): void {
    this.invalidateComplexLabel();
    // Called after the redraw, so listeners already see the new text and size.
    this.callEvent(SimpleCall.CHANGE);
  }

  override drawDataRoot(value: string, identifier: string): void {
    super.drawDataRoot(value, identifier);
    // The condition of the hint needs the same roots as the field. Roots set before it exists are
    // applied when it is created.
    this._hintDataVisible?.setDataRoot(value, identifier);
  }

  /** Gives special symbols the theme and format of the field. */
  override modifySpecialSymbol(symbol: TextSymbol): void {
    super.modifySpecialSymbol(symbol);
    const config = symbol.specialSymbolConfig;
    // Writes into the existing config and replaces any theme or format it had. Symbols without a
    // config are left alone.
    if (config) Object.assign(config, { theme: this._theme, format: this._format });
  }

  // Drawing

  override redrawContents(): void {
    if (!this._configured) return;
    // The old size is kept to report a resize only if the drawing really changed it, for example
    // from 20 to 40.
    const { width, height } = this;
    super.redrawContents();
    // A single symbol with a resize rule, in its default or custom style, is enough to follow the
    // scale. This is decided on each redraw, because the text and its spans can change.
    this.followScale(
      this._parsedText.some(
        ({ defaultStyle, customStyle }) => defaultStyle.resizeConfig ?? customStyle?.resizeConfig,
      ),
    );
    if (width !== this.width || height !== this.height) this.callEvent(SimpleCall.RESIZE);
    if (AppInfo.mobile) return;
    // The text may fit after this redraw, and a tooltip with the full text would then be out of
    // date.
    if (!this._isTextCutOff) this.hideHint();
    this.refreshHintEvents();
  }

  private followScale(follows: boolean): void {
    // Redraws call this often. The check keeps one registration at most and pairs each removal
    // with an earlier addition.
    if (follows === this._followsScale) return;
    this._followsScale = follows;
    const { stage } = Resolution;
    if (follows) stage.addEvent(ResolutionCall.SCALE, this.renew, this);
    else stage.removeEvent(ResolutionCall.SCALE, this.renew, this);
  }

  // Links and tooltip

  override dispatchEventWithLinkUrl(linkText: string, target: string | undefined): boolean {
    if (!this.hasEvents(SimpleCall.LINK)) return false;
    this.callEvent(SimpleCall.LINK, { linkText, target });
    return true;
  }

  override checkClickable(): boolean {
    // The tooltip needs pointer events even if the text has no other reason to be clickable.
    return super.checkClickable() || this._hintClickable;
  }

  /** Text or locale key. */
  get hint(): string {
    return this._hint;
  }

  set hint(value: string | null | undefined) {
    const hint = value ?? '';
    if (hint === this._hint) return;
    this._hint = hint;
    // The hint isn't part of the drawn text, so only the listeners need an update.
    this.refreshHintEvents();
  }

  /** True if the field can show a tooltip. */
  get useTextHint(): boolean {
    return this._useTextHint;
  }

  set useTextHint(value: boolean) {
    if (value === this._useTextHint) return;
    this._useTextHint = value;
    this.refreshHintEvents();
  }

  /** Condition on the data tree. The hint is shown only if it is true. */
  get hintDataVisible(): string {
    return this._hintDataVisible?.source ?? '';
  }

  set hintDataVisible(value: string | null | undefined) {
    if (value) {
      if (!this._hintDataVisible) {
        this._hintDataVisible = ComponentsPool.get(DataCondition);
        // The roots come before the source, so that its paths can be resolved from the start.
        // Later values reuse the same condition.
        this.applyDataRoots(this._hintDataVisible);
      }
      this._hintDataVisible.source = value;
    } else if (this._hintDataVisible) {
      ComponentsPool.store(this._hintDataVisible);
      // The pool may hand the condition to another owner, so the field must not touch it again.
      this._hintDataVisible = undefined;
    }
  }

  refreshHintEvents(): void {
    if (AppInfo.mobile) return;
    // The data condition is left out here. It can change at any time, so showHint checks it when
    // the pointer enters.
    const clickable = this._useTextHint && (this._hint !== '' || this._isTextCutOff);
    if (clickable === this._hintClickable) return;
    this._hintClickable = clickable;
    if (clickable) {
      this.addListener(MouseNativeCall.POINTEROVER, this.showHint, this);
      this.addListener(MouseNativeCall.POINTEROUT, this.hideHint, this);
    } else {
      this.removeListener(MouseNativeCall.POINTEROVER, this.showHint, this);
      this.removeListener(MouseNativeCall.POINTEROUT, this.hideHint, this);
      // The pointer-out listener is gone by now, so an open tooltip has to be closed here.
      this.hideHint();
    }
    // Comes last, because checkClickable reads the new value of _hintClickable.
    this.refreshClickable();
  }

  isHintAvailable(): boolean {
    // A hint without a condition counts as allowed.
    if (this._hint && (this._hintDataVisible?.value ?? true)) return true;
    return this._label !== '' && this._isTextCutOff;
  }

  showHint(): void {
    if (AppInfo.mobile || !this.isHintAvailable()) return;
    // The tooltip object is reused, but its content is built anew each time it is shown.
    (this._toolTip ??= new HoverHint(this)).show(this.getToolTipContent());
  }

  hideHint(): void {
    this._toolTip?.hide();
  }

  clearHints(): void {
    this.hideHint();
  }

  getHintText(): string {
    // An explicit hint takes precedence over the full version of a cut text.
    if (this._hint) return hintTemplate(this._hint);
    if (!this._isTextCutOff) return '';
    // Leading line breaks would open the tooltip with blank lines, so "\nTournament" becomes
    // "Tournament".
    return Screening.convertRawString(this._label, true).replace(/^[\r\n]+/, '');
  }

  getToolTipContent(): ToolTipItem[] | undefined {
    const text = this.getHintText();
    return text ? textToolTip(text) : undefined;
  }
}

// TypeScript interfaces don't exist at runtime, so the class is marked with names that
// Interfaces.cast can look up, as the search for the parent's theme does. The strings must match
// those used in the lookups.
Interfaces.mark(
  QVTextField,
  'IQVRender',
  'ILabelElement',
  'IFormated',
  'IComplexLabel',
  'IHinted',
  'IComplexLabelContainer',
  'IQVThemeComponent',
  'IAutoSize',
  'IBuildIdDependent',
);
