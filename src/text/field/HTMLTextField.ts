import { Container, Graphics, type Renderer, type Sprite } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import type { IEventCaller } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Rectangle } from '../../core/geometry/Rectangle';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import type { RootFilter } from '../../display/filters/FilterStyleManager';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import type { NativePointerEvent } from '../../display/objects/MouseSupport';
import { RootContainer } from '../../display/objects/RootContainer';
import type { StageRenderer } from '../../display/renderer/createRenderer';
import { SupportedBlendModes } from '../../display/skins/SupportedBlendModes';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { devicePixelRatio } from '../layout/devicePixelRatio';
import { LineOfSymbols } from '../layout/LineOfSymbols';
import { GraphemeSplitterSmart } from '../markup/GraphemeSplitterSmart';
import type { HtmlParserParameters } from '../markup/HtmlParserParameters';
import { Link } from '../markup/Link';
import type { SpecialSymbolProcessor } from '../markup/SpecialSymbolProcessor';
import type { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyle } from '../markup/TextStyle';
import type { TextSymbol } from '../markup/TextSymbol';
import { BitmapRenderStrategy } from '../render/BitmapRenderStrategy';
import type { ITextFieldRenderStrategy } from '../render/ITextFieldRenderStrategy';
import { MixedRenderStrategy } from '../render/MixedRenderStrategy';
import { MsdfRenderStrategy } from '../render/MsdfRenderStrategy';
import { glyphGeneration, joinStage, leaveStage } from './fieldsOnStage';
import { arrangeText } from './HTMLTextField.arrange';
import { applyFilters, dropPicture, takePicture } from './HTMLTextField.filters';
import { linkMouseHandler, refreshLinkEvents } from './HTMLTextField.links';
import {
  charPositionAtIndex,
  getClickedPlaceParams,
  getCorrectCursorIndex,
  getNativeCursorIndex,
  setSelection,
} from './HTMLTextField.selection';
import { LINE_X_OFFSETS, LINE_Y_OFFSETS, TEXT_FIELD_MAX_HEIGHT, TEXT_FIELD_MAX_WIDTH } from './limits';
import { RenderStrategy } from './RenderStrategy';
import { TextHitArea } from './TextHitArea';

const STRATEGIES: Partial<Record<string, new () => ITextFieldRenderStrategy>> = {
  [RenderStrategy.BITMAP]: BitmapRenderStrategy,
  [RenderStrategy.MIXED]: MixedRenderStrategy,
  [RenderStrategy.MSDF]: MsdfRenderStrategy,
};

/**
 * Text of the client: labels, captions, chat messages and input fields. It accepts plain text or a small set
 * of HTML tags. It lays out the text, cuts or shrinks it if it doesn't fit, and lets a render strategy draw
 * it.
 * Changes only set a flag. The layout is updated when the renderer next draws the parent, or when a caller
 * reads a measurement.
 * Members with an underscore are for subclasses and for the modules beside this file.
 */
export class HTMLTextField extends RootContainer {
  static readonly LINE_X_OFFSETS = LINE_X_OFFSETS;
  static readonly LINE_Y_OFFSETS = LINE_Y_OFFSETS;
  static readonly CUTOFF_TYPE_DOTS = 1;
  static readonly TEXT_FIELD_MAX_WIDTH = TEXT_FIELD_MAX_WIDTH;
  static readonly TEXT_FIELD_MAX_HEIGHT = TEXT_FIELD_MAX_HEIGHT;
  /** Shared by all fields: one instance of each. */
  static readonly RENDER_STRATEGIES = new Map<string, ITextFieldRenderStrategy>();

  _label = '';
  _html = true;
  readonly _parsedText: TextSymbol[] = [];
  readonly _htmlParserAdditionalParameters: HtmlParserParameters = { textWithoutFormatting: [] };
  _reparseWhenRedraw = false;

  _useAlternativeTextForCutOff = false;
  _alternativeTextForCutOff = '';
  readonly _parsedAlternativeTextForCutOff: TextSymbol[] = [];
  _mainTextReplacedByAlternativeText = false;

  /** Shared by all symbols, so a change of style needs no new parsing. */
  readonly _textStyle: TextStyle = {
    fontName: 'Roboto Condensed',
    size: 16,
    color: 0xffffff,
    align: 'left',
    sizeModifierAutoScale: 0,
  };
  /** Settings of the field itself. They override every applied style. */
  readonly _externalStyle: TextStyle = {};

  /** Processors by symbol id, in the order in which they were added. */
  readonly _specialSymbolProcessors = new Map<string, SpecialSymbolProcessor>();
  /** Objects that report when a symbol can be measured. */
  _validCallers: Set<IEventCaller> | undefined = undefined;

  /** Box in which lines are cut and aligned. */
  readonly _hitArea = new Rectangle(0, 0, 1, 1);
  _isAutoSize = false;
  _minWidth = 0;
  _maxWidth = 0;
  _minHeight = 0;
  _maxHeight = 0;
  _maxChars = 0;
  _hAlign: string | undefined = undefined;
  _vAlign = 'top';
  _useCutOff = true;
  _cutOffType = HTMLTextField.CUTOFF_TYPE_DOTS;

  readonly _filledLines: LineOfSymbols[] = [];
  _textWidth = 0;
  _textHeight = 0;
  _isTextCutOff = false;
  _useAutoScaleLimitReached = false;

  readonly _mainTextLinks: Link[] = [];
  readonly _alternativeTextLinks: Link[] = [];
  /** Links of the visible text. */
  _links: readonly Link[] = this._mainTextLinks;
  _linkEvents = false;

  _renderStrategyId = '';
  _renderStrategy: ITextFieldRenderStrategy | undefined = undefined;
  readonly _contentContainer = new Container();
  _styleFilters: Map<object, RootFilter> | undefined = undefined;
  /** Shown instead of the content, so that its filters don't run in every frame. */
  _picture: Sprite | undefined = undefined;
  /** Renderer of the picture. Kept after a failure, so that the field doesn't try again in every frame. */
  _pictureRenderer: StageRenderer | undefined = undefined;
  _pictureResolution = 0;
  _blendMode = '';
  _externalAlpha = 1;

  _requiresRedraw = false;
  private _drawnGeneration = -1;

  static getDefaultRenderStrategyId(): string {
    return AppSettings.boolean('useBitmapRenderStrategy') ? RenderStrategy.BITMAP : RenderStrategy.MIXED;
  }

  constructor() {
    super();
    this.hitArea = new TextHitArea(this, this._filledLines);
    this._contentContainer.eventMode = 'auto';
    this._contentContainer.interactiveChildren = false;
    this.addChild(this._contentContainer);
    this.renderStrategyId = HTMLTextField.getDefaultRenderStrategyId();
    this.addListener(ResolutionCall.ADDED, this.eventListenerAdded, this);
    this.addListener(ResolutionCall.ADDED_TO_STAGE, this.eventListenerAddedToStage, this);
    this.onRender = (renderer: Renderer) => this.render(renderer as unknown as StageRenderer);
    this.refreshClickable();
  }

  override destructor(): void {
    if (this.destroyed) return;
    const { hitArea } = this;
    super.destructor();
    if (hitArea instanceof TextHitArea) hitArea.destructor();
    this.onRender = null!;
    this._requiresRedraw = false;
    leaveStage(this);

    dropPicture(this);
    this._contentContainer.mask = null;
    this._renderStrategy?.drawSymbols([], this._contentContainer);
    this._renderStrategy = undefined;
    this._contentContainer.removeFromParent();
    this._contentContainer.destroy();
    this._styleFilters = undefined;

    for (const symbols of [this._parsedText, this._parsedAlternativeTextForCutOff]) {
      symbols.forEach(symbol => GraphemeSplitterSmart.destroyTextSymbol(symbol));
      symbols.length = 0;
    }
    this._filledLines.forEach(line => LineOfSymbols.returnItemToPool(line));
    this._filledLines.length = 0;
    this._label = '';
    for (const links of [this._mainTextLinks, this._alternativeTextLinks]) returnLinks(links);
    this._specialSymbolProcessors.clear();
    this._validCallers?.forEach(caller =>
      caller.removeEvent(SimpleCall.VALID, this.eventListenerValid, this),
    );
    this._validCallers = undefined;
    this.removeAllListeners();
    this._linkEvents = false;
  }

  override toString(): string {
    return this.name ? `[- ${this.toClassName()}: ${this.name} -]` : `[- ${this.toClassName()} -]`;
  }

  // Text

  override get label(): string {
    return this._label;
  }

  override set label(value: string | number | null | undefined) {
    const label = String(value ?? '');
    if (label === this._label) return;
    this._label = label;
    this.parseText();
  }

  /** True if the label is read as HTML. */
  get html(): boolean {
    return this._html;
  }

  set html(value: boolean) {
    if (value === this._html) return;
    this._html = value;
    if (this._label) this.parseText();
  }

  /** Label without its tags. */
  get pureText(): string {
    return this._html ? this._htmlParserAdditionalParameters.textWithoutFormatting.join('') : this._label;
  }

  get symbolsLength(): number {
    return this._parsedText.length;
  }

  parseText(): void {
    this._reparseWhenRedraw = false;
    if (this._html) {
      this.parseTextHTML(this._label, this._parsedText, this._mainTextLinks);
    } else {
      returnLinks(this._mainTextLinks);
      const { _parsedText, _textStyle, _specialSymbolProcessors } = this;
      GraphemeSplitterSmart.splitSmart(this._label, _parsedText, _textStyle, _specialSymbolProcessors);
    }
    this._requiresRedraw = true;
  }

  parseTextHTML(text: string, destination: TextSymbol[] | null | undefined, links: Link[]): void {
    if (!destination) return;
    returnLinks(links);
    const parameters = this._htmlParserAdditionalParameters;
    parameters.linksDestination = links;
    parameters.textWithoutFormatting = [];
    parameters.numParsedLinks = 0;
    const { _textStyle, _specialSymbolProcessors } = this;
    GraphemeSplitterSmart.splitSmart(text, destination, _textStyle, _specialSymbolProcessors, parameters);
  }

  // Style

  get fontName(): string {
    return this._textStyle.fontName ?? '';
  }

  set fontName(value: string) {
    if (value) this.setStyle('fontName', value);
  }

  get fontSize(): number {
    return this._textStyle.size ?? 0;
  }

  set fontSize(value: number) {
    this.setStyle('size', value);
  }

  get fontColor(): number {
    return this._textStyle.color ?? 0;
  }

  set fontColor(value: number | string) {
    this.setStyle('color', Number(value));
  }

  get bold(): boolean {
    return this._textStyle.bold ?? false;
  }

  set bold(value: boolean) {
    this.setStyle('bold', value);
  }

  get italic(): boolean {
    return this._textStyle.italic ?? false;
  }

  set italic(value: boolean) {
    this.setStyle('italic', value);
  }

  get underline(): boolean {
    return this._textStyle.underline ?? false;
  }

  set underline(value: boolean) {
    this.setStyle('underline', value);
  }

  /** "left" or "center". Everything else aligns right. */
  get align(): string {
    return this._textStyle.align ?? '';
  }

  set align(value: string) {
    this.setStyle('align', value);
  }

  get lineSpacing(): number {
    return this._textStyle.lineSpacing ?? 0;
  }

  set lineSpacing(value: number) {
    this.setStyle('lineSpacing', value);
  }

  get letterSpacing(): number {
    return this._textStyle.letterSpacing ?? 0;
  }

  set letterSpacing(value: number) {
    this.setStyle('letterSpacing', value);
  }

  get wordWrap(): boolean {
    return this._textStyle.wordWrap ?? false;
  }

  set wordWrap(value: boolean) {
    this.setStyle('wordWrap', value);
  }

  /** True if the font shrinks until the text fits into `maxWidth`. */
  get autoScale(): boolean {
    return this._textStyle.autoScale ?? false;
  }

  set autoScale(value: boolean) {
    this.setStyle('autoScale', value);
  }

  /** Applies a style, except for settings of the field itself. */
  applyTextStyle(style: TextStyle): void {
    const next: Record<string, unknown> = { align: 'left' };
    for (const source of [style, this._externalStyle]) {
      for (const key in source) {
        const value = source[key as keyof TextStyle];
        if (value !== undefined && value !== null) next[key] = value;
      }
    }
    // Set keys to undefined instead of deleting them: the style is read for every symbol, and deleting would
    // make that slow.
    const current = this._textStyle as Record<string, unknown>;
    for (const key in { ...current, ...next }) {
      if (key === 'sizeModifierAutoScale' || current[key] === next[key]) continue;
      current[key] = next[key];
      if (key !== 'alpha') this._requiresRedraw = true;
    }
    this.applyAlpha();
  }

  private setStyle<K extends keyof TextStyle>(key: K, value: TextStyle[K]): void {
    if (value === this._textStyle[key]) return;
    this._textStyle[key] = value;
    this._externalStyle[key] = value;
    this._requiresRedraw = true;
  }

  /** Alpha set from outside. It is multiplied by the alpha of the style. */
  override get alpha(): number {
    return this._externalAlpha;
  }

  override set alpha(value: number) {
    this._externalAlpha = value;
    this.applyAlpha();
  }

  private applyAlpha(): void {
    super.alpha = this._externalAlpha * (this._textStyle.alpha || 1);
  }

  /** A name of `SupportedBlendModes`. If empty, the field uses the mode of its parent. */
  override get blendMode(): any {
    return this._blendMode;
  }

  override set blendMode(value: string) {
    if (value === this._blendMode) return;
    this._blendMode = value;
    super.blendMode = value ? SupportedBlendModes.getBlendMode(value) : 'inherit';
  }

  // Layout

  /** True if the text sets the size of the field. */
  get isAutoSize(): boolean {
    return this._isAutoSize;
  }

  set isAutoSize(value: boolean) {
    this.change('_isAutoSize', value);
  }

  get minWidth(): number {
    return this._minWidth;
  }

  set minWidth(value: number) {
    this.changeLimit('_minWidth', value);
  }

  /** 0 means no limit. */
  get maxWidth(): number {
    return this._maxWidth;
  }

  set maxWidth(value: number) {
    this.changeLimit('_maxWidth', value);
  }

  get minHeight(): number {
    return this._minHeight;
  }

  set minHeight(value: number) {
    this.changeLimit('_minHeight', value);
  }

  /** 0 means no limit. */
  get maxHeight(): number {
    return this._maxHeight;
  }

  set maxHeight(value: number) {
    this.changeLimit('_maxHeight', value);
  }

  /** 0 means no limit. */
  get maxChars(): number {
    return this._maxChars;
  }

  set maxChars(value: number) {
    this.change('_maxChars', value);
  }

  /** Overrides the alignment of the style. */
  get hAlign(): string | undefined {
    return this._hAlign;
  }

  set hAlign(value: string | undefined) {
    this.change('_hAlign', value);
  }

  /** "top", "center" or "bottom". */
  get vAlign(): string {
    return this._vAlign;
  }

  set vAlign(value: string) {
    this.change('_vAlign', value);
  }

  /** True if text that doesn't fit ends in dots. Otherwise it is clipped. */
  get useCutOff(): boolean {
    return this._useCutOff;
  }

  set useCutOff(value: boolean) {
    this.change('_useCutOff', value);
  }

  /** True if a shorter text replaces one that doesn't fit. */
  get useAlternativeTextForCutOff(): boolean {
    return this._useAlternativeTextForCutOff;
  }

  set useAlternativeTextForCutOff(value: boolean) {
    this.change('_useAlternativeTextForCutOff', value);
  }

  get alternativeTextForCutOff(): string {
    return this._alternativeTextForCutOff;
  }

  set alternativeTextForCutOff(value: string) {
    if (value === this._alternativeTextForCutOff) return;
    this._alternativeTextForCutOff = value;
    this.parseTextHTML(value, this._parsedAlternativeTextForCutOff, this._alternativeTextLinks);
    this._requiresRedraw = true;
  }

  private change<K extends keyof HTMLTextField>(key: K, value: HTMLTextField[K]): void {
    if (value === this[key]) return;
    (this as HTMLTextField)[key] = value;
    this._requiresRedraw = true;
  }

  private changeLimit(key: '_minWidth' | '_maxWidth' | '_minHeight' | '_maxHeight', value: number): void {
    const limit = Math.min(Math.max(Number(value) || 0, 0), TEXT_FIELD_MAX_WIDTH);
    if (limit === this[key]) return;
    this[key] = limit;
    if (this._isAutoSize || this.autoScale) this._requiresRedraw = true;
  }

  /** True if a cut text ends in dots. */
  get shouldCutOff(): boolean {
    return this._useCutOff && (!this.autoScale || this._useAutoScaleLimitReached);
  }

  /** True if a part of the text is missing. */
  isCutOff(): boolean {
    return this._isTextCutOff;
  }

  /** Width of the whole text before it was cut. */
  get textWidth(): number {
    this.forceRedraw(true);
    return this._textWidth;
  }

  get textHeight(): number {
    this.forceRedraw(true);
    return this._textHeight;
  }

  getLinesCount(): number {
    return this._filledLines.length;
  }

  getLineX(index: number): number {
    return this._filledLines[index]?.x ?? 0;
  }

  getLineY(index: number): number {
    return this._filledLines[index]?.y ?? 0;
  }

  /** Returns the height of a line. For the first or a missing line, returns the height from the style. */
  getLineHeight(index = 0): number {
    const line = index >= 1 ? this._filledLines[index] : undefined;
    return line?.lineHeight ?? this.toLayoutUnits(this._renderStrategy?.getLineHeight(this._textStyle));
  }

  getBaseLineHeight(): number {
    return this.toLayoutUnits(this._renderStrategy?.getBaseLine(this._textStyle));
  }

  /**
   * Converts from device pixels to layout units. Only glyphs that the canvas draws are measured in device
   * pixels.
   */
  private toLayoutUnits(value = 0): number {
    return this._renderStrategyId === RenderStrategy.MIXED ? value / devicePixelRatio() : value;
  }

  override drawSize(_horizontal: boolean, _vertical: boolean): void {
    this._hitArea.width = this.width;
    this._hitArea.height = this.height;
    if (this._isAutoSize) this._requiresRedraw = true;
    else this.forceRedraw();
  }

  // Special symbols

  addSpecialSymbolProcessor(processor: SpecialSymbolProcessor): void {
    if (this._specialSymbolProcessors.get(processor.symbolId) === processor) return;
    this._specialSymbolProcessors.set(processor.symbolId, processor);
    this._reparseWhenRedraw = this._requiresRedraw = true;
  }

  clearSpecialSymbolProcessors(): void {
    if (!this._specialSymbolProcessors.size) return;
    this._specialSymbolProcessors.clear();
    this._reparseWhenRedraw = this._requiresRedraw = true;
  }

  /** Called for every symbol before the layout. */
  modifySpecialSymbol(_symbol: TextSymbol): void {}

  getSymbolLocation(symbol: TextSymbol, previous?: SymbolLocation): SymbolLocation | undefined {
    const config = symbol.specialSymbolConfig;
    const processor = config && this._specialSymbolProcessors.get(config.processorId);
    if (!processor) return this._renderStrategy?.getSymbolLocation(symbol, previous);
    const location = processor.getSymbolLocation(symbol, previous, this._maxWidth) ?? undefined;
    if (location?.validCaller) {
      location.validCaller.addEvent(SimpleCall.VALID, this.eventListenerValid, this);
      (this._validCallers ??= new Set()).add(location.validCaller);
    }
    return location;
  }

  private eventListenerValid(type: string, caller: IEventCaller): void {
    caller.removeEvent(type, this.eventListenerValid, this);
    this._validCallers?.delete(caller);
    this._requiresRedraw = true;
  }

  // Drawing

  get renderStrategyId(): string {
    return this._renderStrategyId;
  }

  set renderStrategyId(value: string) {
    if (value === this._renderStrategyId) return;
    const strategies = HTMLTextField.RENDER_STRATEGIES;
    const Strategy = STRATEGIES[value];
    if (Strategy && !strategies.has(value)) strategies.set(value, new Strategy());
    this._renderStrategyId = value;
    this._renderStrategy = strategies.get(value);
    this._requiresRedraw = true;
  }

  /** Called whenever the renderer is about to draw the field's parent. */
  render(renderer: StageRenderer): void {
    if (!this._requiresRedraw && !(this._styleFilters && AppInfo.mobile)) return;
    if (!DisplayUtils.isOnVisible(this.parent)) return;
    if (this._requiresRedraw) this.redrawContents();
    if (this._styleFilters && AppInfo.mobile && this.visible) takePicture(this, renderer);
  }

  /** Draws the text immediately. With `checkRequires`, only if something has changed. */
  forceRedraw(checkRequires = false): void {
    if (!checkRequires || this._requiresRedraw) this.redrawContents();
  }

  redrawContents(): void {
    // Without a parent, the text is drawn later, when the field is added to one.
    this._requiresRedraw = !this.parent;
    if (!this.parent) return;
    const strategy = this._renderStrategy;
    if (!strategy) return;
    this._drawnGeneration = glyphGeneration();
    if (this.filters?.length) {
      this.filters = [];
      QVLog.warn(`Filters shouldn't be applied to TextField directly: ${this._label}`, this);
    }
    dropPicture(this);
    for (let i = this.children.length - 1; i >= 0; i--) {
      if (this.children[i] !== this._contentContainer) this.removeChildAt(i);
    }

    if (this._reparseWhenRedraw) this.parseText();
    this._requiresRedraw = false;
    arrangeText(this);
    this._contentContainer.mask = null;
    strategy.drawSymbols(this._filledLines, this._contentContainer);
    if (this._isTextCutOff && !this.shouldCutOff) this.clip();
    applyFilters(this);
  }

  /** Hides everything outside the right and bottom edges of the box. */
  private clip(): void {
    const { width, height } = this._hitArea;
    const clip = new Graphics().rect(-width, -height, 2 * width, 2 * height).fill(0);
    this._contentContainer.mask = this._contentContainer.addChild(clip);
  }

  // Stage

  isOnStage(): boolean {
    return DisplayUtils.isOnStage(this);
  }

  /** Adds a listener. The same listener is never added twice. */
  override addListener(event: string | symbol, fn: (...args: any[]) => void, context?: unknown): this {
    this.removeListener(event, fn, context);
    return super.addListener(event, fn, context);
  }

  eventListenerAdded(): void {
    this.removeListener(ResolutionCall.ADDED, this.eventListenerAdded, this);
    this.addListener(ResolutionCall.REMOVED, this.eventListenerRemoved, this);
    if (this.isOnStage()) this.emit(ResolutionCall.ADDED_TO_STAGE, ResolutionCall.ADDED_TO_STAGE);
  }

  eventListenerRemoved(): void {
    this.addListener(ResolutionCall.ADDED, this.eventListenerAdded, this);
    this.removeListener(ResolutionCall.REMOVED, this.eventListenerRemoved, this);
    this.emit(ResolutionCall.REMOVED_FROM_STAGE, ResolutionCall.REMOVED_FROM_STAGE);
  }

  eventListenerAddedToStage(): void {
    this.removeListener(ResolutionCall.ADDED_TO_STAGE, this.eventListenerAddedToStage, this);
    this.addListener(ResolutionCall.REMOVED_FROM_STAGE, this.eventListenerRemovedFromStage, this);
    joinStage(this);
    this.refreshLinkEvents();
    if (this._drawnGeneration >= 0 && this._drawnGeneration !== glyphGeneration()) this.renew();
  }

  eventListenerRemovedFromStage(): void {
    this.refreshLinkEvents();
    leaveStage(this);
    this.removeListener(ResolutionCall.REMOVED_FROM_STAGE, this.eventListenerRemovedFromStage, this);
    this.addListener(ResolutionCall.ADDED_TO_STAGE, this.eventListenerAddedToStage, this);
  }

  /** Draws the text again because its glyphs were lost. */
  renew(): void {
    this.forceRedraw();
    this.callEvent(SimpleCall.CHANGE);
  }

  // Pointer and links

  override get clickable(): boolean {
    return super.clickable;
  }

  override set clickable(value: boolean) {
    if (value === this.clickable) return;
    super.clickable = value;
    this.refreshClickable();
  }

  /** True if the field reacts to the pointer. */
  checkClickable(): boolean {
    return this.clickable || this._links.length > 0;
  }

  refreshClickable(): void {
    const interactive = !this.destroyed && this.checkClickable();
    this.eventMode = interactive ? 'static' : 'auto';
    this.interactiveChildren = interactive;
    this._contentContainer.interactiveChildren = interactive;
    if (this.hitArea instanceof TextHitArea) this.hitArea.interactive = interactive;
    this.refreshLinkEvents();
  }

  refreshLinkEvents(): void {
    refreshLinkEvents(this);
  }

  linkMouseHandler(event: NativePointerEvent): void {
    linkMouseHandler(this, event);
  }

  /** Passes an "event:" link to the owner. Returns true if the owner handled it. */
  dispatchEventWithLinkUrl(_linkText: string, _target: string | undefined): boolean {
    return false;
  }

  // Cursor and selection

  /** Returns the position in the text nearest to a point, and where the cursor is drawn there. */
  getClickedPlaceParams(x: number, y: number): { index: number; position: number } {
    return getClickedPlaceParams(this._filledLines, x, y);
  }

  /** Returns where the cursor is drawn for a position in the text. */
  charPositionAtIndex(index: number): { x: number; y: number } {
    return charPositionAtIndex(this._filledLines, index);
  }

  /** Marks the text between two positions. (-1, -1) removes the mark. */
  setSelection(from: number, to: number): void {
    setSelection(this._filledLines, from, to, this);
  }

  /** Returns the symbol index for a character index of the label. */
  getCorrectCursorIndex(characterIndex: number): number {
    return getCorrectCursorIndex(this._parsedText, characterIndex);
  }

  /** Returns the character index of the label for a symbol index. */
  getNativeCursorIndex(symbolIndex: number): number {
    return getNativeCursorIndex(this._parsedText, symbolIndex);
  }
}

function returnLinks(links: Link[]): void {
  links.forEach(link => Link.returnItemToPool(link));
  links.length = 0;
}
