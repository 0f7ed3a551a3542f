/*
 * Draws a skin and a text in an inner container, places both for the current state, and turns
 * pointer events into actions and tooltips. The first drawing runs from styles through properties
 * to layout, and layout relies on the skin and the text field that the earlier steps prepared. An
 * auto-sized button measures its text first and derives its own size from it, while a fixed one
 * keeps its size and fits the text into it. Paddings and offsets are stored as configured and
 * converted with `conv` at each layout, so later layouts can convert them anew.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { QVLog } from '../../core/log/QVLog';
import { Screening } from '../../core/xml/Screening';
import { PopoutStyle } from '../../display/animation/PopoutStyle';
import { ActionSupport } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { HitArea } from '../../display/objects/HitArea';
import { MouseCall } from '../../display/objects/MouseCall';
import { HoverHint } from '../../display/popout/HoverHint';
import { hintTemplate, textToolTip, type ToolTipItem } from '../../display/popout/ToolTipItem';
import type { SkinObject } from '../../display/skins/SkinObject';
import { ComplexFormat } from '../../format/ComplexFormat';
import { Style } from '../contracts/Style';
import { AnimationStateSwitcher } from '../states/AnimationStateSwitcher';
import type { BubbleStateSwitcher } from '../states/BubbleStateSwitcher';
import { inHintArea, parseHitPadding } from './buttonAreas';
import { ButtonContainer } from './ButtonContainer';
import { CaptionedComponent } from './CaptionedComponent';
import { roundDown, roundUp } from './rounding';

/** The distance by which a part of the button moves in each state. */
export type StateOffsets = Record<string, PixelPoint>;

/**
 * Button with a skin and a text for each state. A click raises "action". The button fills its size or, if it
 * is auto-sized, fits its text.
 */
export class Button extends CaptionedComponent {
  static readonly CS_HINT_AREA = 'hintArea';
  static readonly CS_WORD_WRAP = 'wordWrap';
  static readonly ANCHOR = 'anchor';
  static readonly DFT_UP_OFFSET = new PixelPoint('0', '0');
  static readonly DFT_DOWN_OFFSET = new PixelPoint('1', '0');

  protected readonly _container = new ButtonContainer();
  protected _skinEntity: SkinObject | undefined;
  protected _action = '';
  /** The centre of the scaling when the button is pressed, as a fraction of the size. */
  protected _anchor = PixelPoint.ZERO;
  protected _padding = PixelPadding.ZERO;
  /**
   * Empty until updateConfigurator fills it. The keys are state names, so offsetIn can look up
   * `_state` directly.
   */
  protected _offsetsText: StateOffsets = {};
  protected _wordWrap = true;
  protected _stateSwitcherEffect: BubbleStateSwitcher | undefined;
  protected _specialHitArea: string | null = null;
  /**
   * Parsed form of `_specialHitArea`. The setter updates both together, and drawLayoutSkins reads
   * only this one.
   */
  protected _specialHitPadding: PixelPadding | undefined;
  protected _hint = '';
  /**
   * If undefined, the tooltip belongs to the whole button and appears as soon as the pointer
   * enters.
   */
  protected _hintArea: readonly string[] | undefined;
  protected _tipsStyle = PopoutStyle.HINT;
  protected readonly _toolTip = new HoverHint(this);

  constructor() {
    super();
    // The container takes no clicks itself. The button's own hit area, set in drawLayoutSkins,
    // decides where it can be hit.
    this._container.clickable = false;
    this.addElement(this._container);
  }

  override get lockInteraction(): boolean {
    return true;
  }

  override destructor(): void {
    super.destructor();
    this._stateSwitcherEffect?.destructor();
    this._stateSwitcherEffect = this._skinEntity = undefined;
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    this._hintArea = configurator.array(Button.CS_HINT_AREA);
    this._anchor = configurator.point(Button.ANCHOR, PixelPoint.ZERO);
    this._wordWrap = configurator.boolean(Button.CS_WORD_WRAP, true);
    this._padding = configurator.padding(Style.PADDING, PixelPadding.ZERO);
    this._offsetsText = this.getOffsets(
      `${Style.OFFSET_TEXT}_`,
      Button.DFT_UP_OFFSET,
      Button.DFT_DOWN_OFFSET,
    );
    // The old effect must go before the new one is attached, or two effects would work on the same
    // container after the configuration is read again.
    this._stateSwitcherEffect?.destructor();
    const effect = configurator.node('stateSwitcher');
    this._stateSwitcherEffect = effect && AnimationStateSwitcher.getByXML(effect);
    this._stateSwitcherEffect?.setContainer(this._container);
    this._tipsStyle = configurator.popout(Style.TOOL_TIP, PopoutStyle.HINT);
  }

  /**
   * "over" and "disabled" fall back to "up", but "down" has its own default. If only "up" is
   * configured, as 2 and 3, the text offset is 2, 3 in "up", "over" and "disabled", and 1, 0 in
   * "down" with the defaults of this class.
   */
  getOffsets(prefix: string, defaultUp: PixelPoint, defaultDown: PixelPoint): StateOffsets {
    const read = (state: string, byDefault: PixelPoint) =>
      this._configurator!.point(prefix + state, byDefault);
    const up = read('up', defaultUp);
    return { up, over: read('over', up), down: read('down', defaultDown), disabled: read('disabled', up) };
  }

  override store(): void {
    this.clearToolTip();
    // A skin marked as IStoreComponent stays with the button. Another skin is given back, and
    // drawStyles fetches a new one after restore.
    if (!Interfaces.check(this._skinEntity, 'IStoreComponent')) this.releaseSkin();
    super.store();
    // A stored button has no skin. Skip waiting redraws, and draw everything when the button is restored.
    this._invalidateStyles = this._invalidateProperties = this._invalidateSize = false;
  }

  override restore(): void {
    super.restore();
    this.invalidateProperties();
    this.invalidateLook();
  }

  // Properties

  get action(): string {
    return this._action;
  }

  set action(value: string | null | undefined) {
    this._action = String(value ?? '');
  }

  /** Extends the clickable area beyond the button: "top|right|bottom|left". */
  get specialHitArea(): string | null {
    return this._specialHitArea;
  }

  set specialHitArea(value: string | null | undefined) {
    // Null and undefined both mean that there is no extension, so switching between them changes
    // nothing.
    if ((value ?? null) === this._specialHitArea) return;
    this._specialHitArea = value ?? null;
    this._specialHitPadding = value == null ? undefined : parseHitPadding(String(value), this);
    this.invalidateProperties();
    this.invalidateSize();
  }

  override updateState(): void {
    super.updateState();
    this._stateSwitcherEffect?.setState(this._state);
  }

  override setSize(width: number, height: number): void {
    const { _width, _height } = this;
    super.setSize(width, height);
    // An auto-sized button only knows its final size after measuring the text, so drawLayout
    // reports its resize instead.
    if (!this.isAutoSize) this.tellResize(_width, _height);
  }

  // Pointer

  eventListenerActionClick(_type?: string, _target?: unknown, _data?: ClickData): void {
    // A button that isn't responsive raises nothing, and neither does one whose action string
    // yields no action.
    const action = this.responsive && ActionSupport.createAction(this._action);
    if (action) this.callEvent(SimpleCall.ACTION, action);
  }

  override eventListenerOver(type?: string, target?: unknown, data?: ClickData): void {
    super.eventListenerOver(type, target, data);
    // With a hint area, entering the button isn't enough: each move is tested until the pointer
    // leaves.
    if (this._hintArea) this.addEvent(MouseCall.MOVE, this.eventListenerMove, this);
    else this.showToolTip();
  }

  override eventListenerOut(type?: string, target?: unknown, data?: ClickData): void {
    super.eventListenerOut(type, target, data);
    // Removed without checking `_hintArea`, because the configuration may have changed since the
    // pointer entered.
    this.removeEvent(MouseCall.MOVE, this.eventListenerMove, this);
    this.hideToolTip();
  }

  eventListenerMove(_type: string, _target: unknown, data: ClickData): void {
    // Runs on each move inside the button. The `shown` check in showToolTip keeps an open tooltip
    // from being built again.
    if (inHintArea(this._hintArea ?? [], data, this)) this.showToolTip();
    else this.hideToolTip();
  }

  override eventListenerAddedToStage(event?: unknown): void {
    // Read before the super call, so that only a button that was already configured when it
    // arrived asks for another layout.
    const configured = this._configured;
    super.eventListenerAddedToStage(event);
    if (configured) this.invalidateSize();
  }

  override eventListenerRemovedFromStage(event?: unknown): void {
    super.eventListenerRemovedFromStage(event);
    // Hides the tooltip without waiting for an out event, just as drawVisibility does.
    this.hideToolTip();
  }

  override drawVisibility(visible: boolean): void {
    super.drawVisibility(visible);
    if (!visible) this.hideToolTip();
  }

  // Tooltip

  /** A text, a label template or a locale key. */
  get hint(): string {
    return this._hint;
  }

  set hint(value: string | null | undefined) {
    const hint = String(value ?? '');
    if (hint === this._hint) return;
    this._hint = hint;
    // An open tooltip would keep the old text, because showToolTip does nothing while one is
    // shown.
    this.clearToolTip();
  }

  showToolTip(): void {
    if (AppInfo.platform('mobile') || this._toolTip.shown || !this.isToolTipAvailable()) return;
    this._toolTip.show(this.getToolTipContent(), this._tipsStyle);
  }

  hideToolTip(): void {
    this._toolTip.hide();
  }

  clearToolTip(): void {
    this._toolTip.hide(true);
  }

  isToolTipAvailable(): boolean {
    // A hint is enough by itself. Without one, the tooltip serves to show a label that the field
    // had to cut off.
    return !!this._hint || (!!this._label && !!this._textEntity?.isCutOff());
  }

  getToolTipLabel(): string {
    // The hint can use the same parameters as the label. Without a hint, the full text of the
    // field is passed as parameter %0 of a fixed template.
    if (this._hint) return ComplexFormat.getLabel(hintTemplate(this._hint), this._labelParams);
    const text = Screening.convertRawString(this._textEntity?.realLabel, true);
    return text && ComplexFormat.getLabel('{textOnly|%0}', [text]);
  }

  getToolTipContent(): ToolTipItem[] {
    // The label is already formatted. Braces that are left in it are plain text, not template units.
    const label = Screening.convertRawString(this.getToolTipLabel(), true);
    return label ? textToolTip(label) : [];
  }

  // Drawing

  /** Returns the state to draw. Subclasses may return another state than the current one. */
  getStateToDraw(): string {
    return this._state;
  }

  override drawStyles(): void {
    // A skin that handles states itself is kept and only told the new state. Another skin shows a
    // single state, so it is given back and fetched again for the state to draw.
    if (Interfaces.check(this._skinEntity, 'IStateElement')) this._skinEntity.state = this.getStateToDraw();
    else if (this._skin) {
      this.releaseSkin();
      const entity = (this._skinEntity = this.getSkin(this._skin, this.getStateToDraw()));
      if (entity) {
        entity.clickable = false;
        // Index 0 puts the skin behind the text, which is already in the container when the skin
        // is replaced.
        this._container.addElementAt(entity, 0);
      }
    }
    this.updateEntityTextFormat();
  }

  override drawLayout(): void {
    // Keeps the size from before doAutoSize, so that tellResize can tell whether the text changed
    // it.
    const { _width, _height } = this;
    if (this.isAutoSize) {
      const { top, left, right, bottom, gap } = this._padding.convert(this.conv, this);
      const { x, y } = this.offsetIn(this._offsetsText);
      this.doAutoSize(top, left, right, bottom, gap, x, y);
      // Must follow doAutoSize, because the skin and the hit area take the size that was just
      // computed.
      this.drawLayoutSkins();
      this.tellResize(_width, _height);
    } else {
      super.drawLayout();
      // A fixed button places nothing until both sides are positive. The text would have no room
      // to wrap in.
      if (_width > 0 && _height > 0) {
        this.drawLayoutSkins();
        this.drawLayoutFields();
      }
    }
    // Pivot and position are the same point, so the content doesn't move at scale 1 and shrinks
    // towards the anchor otherwise. With a width of 200 and an anchor of 0.5, both are 100, and a
    // scale of 0.9 puts the edges at 10 and 190.
    const x = this.width * this._anchor.x.value;
    const y = this.height * this._anchor.y.value;
    this._container.pivot.set(x, y);
    this._container.setPosition(x, y);
  }

  /** Fits the button to its text. The text gets at least the given inner width. */
  doAutoSize(
    top: number,
    left: number,
    right: number,
    bottom: number,
    _gap: number,
    offsetX: number,
    offsetY: number,
    minInnerWidth = 0,
    minInnerHeight = 0,
  ): void {
    const field = this._textEntity;
    if (!field) return;
    field.wordWrap = this._wordWrap;
    field.isAutoSize = true;
    // The limits apply to the whole button, so the paddings are taken off before the text gets
    // them. The result never falls below 0, even if the paddings exceed the limit.
    field.maxWidth = Math.max(this.maxWidth - left - right, 0);
    field.maxHeight = Math.max(this.maxHeight - top - bottom, 0);
    field.minWidth = Math.max(minInnerWidth, this.minWidth ? this.minWidth - left - right : 0);
    field.redraw();
    // The text is centred in the inner height. With a text of 80 by 20, side paddings of 10, top
    // and bottom of 5 and a minHeight of 40, the inner height is 30, y is 5 + 5 = 10, and the
    // button becomes 100 by 40.
    const inner = Math.max(minInnerHeight, field.height, this.minHeight ? this.minHeight - top - bottom : 0);
    field.setPosition(Math.round(left + offsetX), Math.round(top + (inner - field.height) / 2 + offsetY));
    this.renderSize(roundUp(field.width + left + right), roundUp(inner + top + bottom));
  }

  drawLayoutSkins(): void {
    const { top, left, right, bottom } = (this._specialHitPadding ?? PixelPadding.ZERO).convert(
      this.conv,
      this,
    );
    const area = this.hitArea instanceof HitArea ? this.hitArea : (this.hitArea = new HitArea());
    // Subtracting from 0 avoids a negative zero when there is no padding. For a button of 100 by
    // 40 and the padding "5|10|5|10", the area starts at -10, -5 and measures 120 by 50.
    area.setTo(0 - left, 0 - top, this.width + left + right, this.height + top + bottom);
    area.interactive = this.clickable;
    if (this._skinEntity) this.layoutIt(this._skinEntity, this.width, this.height);
    else {
      QVLog.warn(
        `The ${this.name} button does not have a skin.Without the skin, the button will not work. ` +
          'If not required, use the skin associated with this element, which references empty.png',
        this,
      );
    }
  }

  /** Centres the text in the full height. The paddings above and below don't count. */
  drawLayoutFields(): void {
    const field = this._textEntity;
    if (!field || this.isAutoSize) return;
    if (!this._offsetsText[this._state]) QVLog.error(`State ${this._state} not found in state list`, this);
    const { x, y } = this.offsetIn(this._offsetsText);
    // Drops the height limit that an earlier auto-sized layout may have left on the field.
    field.minHeight = field.maxHeight = 0;
    this.drawLayoutFieldInArea(this.conv(this._padding.left), this.conv(this._padding.right), x);
    // The height of the text is only known after wrapping.
    field.y = Math.round((this.height - field.height) / 2 + y);
  }

  drawLayoutFieldInArea(left: number, right: number, offset: number): void {
    const field = this._textEntity;
    if (!field) return;
    const inner = this.width - left - right;
    // The offset is taken off the width, so that a text moved to the right still ends before the
    // right padding. The width stays at 1 or more even if the paddings use up the button.
    field.maxWidth = Math.max(1, roundUp(inner - offset));
    field.redraw();
    // With a width of 200, paddings of 20 and a text of 100, 60 is free, so x is 20, 50 or 80 for
    // left, centre or right. Without free space the text starts at the left padding. An alignment
    // other than these three leaves x unchanged.
    const free = inner - field.width;
    const align = free > 0 ? this.textAlign : Direction.LEFT;
    if (align === Direction.LEFT) field.x = roundDown(left + offset);
    else if (align === Direction.CENTER) field.x = roundDown(left + free / 2 + offset);
    else if (align === Direction.RIGHT) field.x = roundDown(left + free + offset);
  }

  /** Returns the offset of the current state in scene units, or 0 if the map lacks the state. */
  protected offsetIn(offsets: StateOffsets): { x: number; y: number } {
    const point = offsets[this._state];
    return { x: this.conv(point?.x), y: this.conv(point?.y) };
  }

  private releaseSkin(): void {
    // Clearing the field afterwards keeps the button from using or storing a skin that it has
    // already given back.
    this.storeSkin(this._skinEntity);
    this._skinEntity = undefined;
  }

  private tellResize(lastWidth: number, lastHeight: number): void {
    if (lastWidth !== this.width || lastHeight !== this.height) this.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(Button, 'IActionElement', 'IButton', 'IHinted');
