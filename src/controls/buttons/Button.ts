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

/** How far something is moved in each state. */
export type StateOffsets = Record<string, PixelPoint>;

/** A skin and a text for each state; a click raises "action". It fills its size, or takes that of its text. */
export class Button extends CaptionedComponent {
  static readonly CS_HINT_AREA = 'hintArea';
  static readonly CS_WORD_WRAP = 'wordWrap';
  static readonly ANCHOR = 'anchor';
  static readonly DFT_UP_OFFSET = new PixelPoint('0', '0');
  static readonly DFT_DOWN_OFFSET = new PixelPoint('1', '0');

  protected readonly _container = new ButtonContainer();
  protected _skinEntity: SkinObject | undefined;
  protected _action = '';
  /** The point, in parts of the size, around which a press scales the button. */
  protected _anchor = PixelPoint.ZERO;
  protected _padding = PixelPadding.ZERO;
  protected _offsetsText: StateOffsets = {};
  protected _wordWrap = true;
  protected _stateSwitcherEffect: BubbleStateSwitcher | undefined;
  protected _specialHitArea: string | null = null;
  protected _specialHitPadding: PixelPadding | undefined;
  protected _hint = '';
  protected _hintArea: readonly string[] | undefined;
  protected _tipsStyle = PopoutStyle.HINT;
  protected readonly _toolTip = new HoverHint(this);

  constructor() {
    super();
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
    this._stateSwitcherEffect?.destructor();
    const effect = configurator.node('stateSwitcher');
    this._stateSwitcherEffect = effect && AnimationStateSwitcher.getByXML(effect);
    this._stateSwitcherEffect?.setContainer(this._container);
    this._tipsStyle = configurator.popout(Style.TOOL_TIP, PopoutStyle.HINT);
  }

  getOffsets(prefix: string, defaultUp: PixelPoint, defaultDown: PixelPoint): StateOffsets {
    const read = (state: string, byDefault: PixelPoint) =>
      this._configurator!.point(prefix + state, byDefault);
    const up = read('up', defaultUp);
    return { up, over: read('over', up), down: read('down', defaultDown), disabled: read('disabled', up) };
  }

  override store(): void {
    this.clearToolTip();
    if (!Interfaces.check(this._skinEntity, 'IStoreComponent')) this.releaseSkin();
    super.store();
    // What waited to be drawn has no skin now, and is drawn anew when it comes back.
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

  /** How far beyond the button a press counts: "top|right|bottom|left". */
  get specialHitArea(): string | null {
    return this._specialHitArea;
  }

  set specialHitArea(value: string | null | undefined) {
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
    if (!this.isAutoSize) this.tellResize(_width, _height);
  }

  // The pointer

  eventListenerActionClick(_type?: string, _target?: unknown, _data?: ClickData): void {
    const action = this.responsive && ActionSupport.createAction(this._action);
    if (action) this.callEvent(SimpleCall.ACTION, action);
  }

  override eventListenerOver(type?: string, target?: unknown, data?: ClickData): void {
    super.eventListenerOver(type, target, data);
    if (this._hintArea) this.addEvent(MouseCall.MOVE, this.eventListenerMove, this);
    else this.showToolTip();
  }

  override eventListenerOut(type?: string, target?: unknown, data?: ClickData): void {
    super.eventListenerOut(type, target, data);
    this.removeEvent(MouseCall.MOVE, this.eventListenerMove, this);
    this.hideToolTip();
  }

  eventListenerMove(_type: string, _target: unknown, data: ClickData): void {
    if (inHintArea(this._hintArea ?? [], data, this)) this.showToolTip();
    else this.hideToolTip();
  }

  override eventListenerAddedToStage(event?: unknown): void {
    const configured = this._configured;
    super.eventListenerAddedToStage(event);
    if (configured) this.invalidateSize();
  }

  override eventListenerRemovedFromStage(event?: unknown): void {
    super.eventListenerRemovedFromStage(event);
    this.hideToolTip();
  }

  override drawVisibility(visible: boolean): void {
    super.drawVisibility(visible);
    if (!visible) this.hideToolTip();
  }

  // The tooltip

  /** A text, a label template or a locale key. */
  get hint(): string {
    return this._hint;
  }

  set hint(value: string | null | undefined) {
    const hint = String(value ?? '');
    if (hint === this._hint) return;
    this._hint = hint;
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
    return !!this._hint || (!!this._label && !!this._textEntity?.isCutOff());
  }

  getToolTipLabel(): string {
    if (this._hint) return ComplexFormat.getLabel(hintTemplate(this._hint), this._labelParams);
    const text = Screening.convertRawString(this._textEntity?.realLabel, true);
    return text && ComplexFormat.getLabel('{textOnly|%0}', [text]);
  }

  getToolTipContent(): ToolTipItem[] {
    // The label is finished: braces that are left in it came from outside and are no units.
    const label = Screening.convertRawString(this.getToolTipLabel(), true);
    return label ? textToolTip(label) : [];
  }

  // Drawing

  /** Subclasses may draw another state than the one they are in. */
  getStateToDraw(): string {
    return this._state;
  }

  override drawStyles(): void {
    if (Interfaces.check(this._skinEntity, 'IStateElement')) this._skinEntity.state = this.getStateToDraw();
    else if (this._skin) {
      this.releaseSkin();
      const entity = (this._skinEntity = this.getSkin(this._skin, this.getStateToDraw()));
      if (entity) {
        entity.clickable = false;
        this._container.addElementAt(entity, 0);
      }
    }
    this.updateEntityTextFormat();
  }

  override drawLayout(): void {
    const { _width, _height } = this;
    if (this.isAutoSize) {
      const { top, left, right, bottom, gap } = this._padding.convert(this.conv, this);
      const { x, y } = this.offsetIn(this._offsetsText);
      this.doAutoSize(top, left, right, bottom, gap, x, y);
      this.drawLayoutSkins();
      this.tellResize(_width, _height);
    } else {
      super.drawLayout();
      if (_width > 0 && _height > 0) {
        this.drawLayoutSkins();
        this.drawLayoutFields();
      }
    }
    const x = this.width * this._anchor.x.value;
    const y = this.height * this._anchor.y.value;
    this._container.pivot.set(x, y);
    this._container.setPosition(x, y);
  }

  /** Sizes the button around its text, which gets at least the inner size given. */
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
    field.maxWidth = Math.max(this.maxWidth - left - right, 0);
    field.maxHeight = Math.max(this.maxHeight - top - bottom, 0);
    field.minWidth = Math.max(minInnerWidth, this.minWidth ? this.minWidth - left - right : 0);
    field.redraw();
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

  /** The text stands in the middle of the whole height, whatever the paddings above and below. */
  drawLayoutFields(): void {
    const field = this._textEntity;
    if (!field || this.isAutoSize) return;
    if (!this._offsetsText[this._state]) QVLog.error(`State ${this._state} not found in state list`, this);
    const { x, y } = this.offsetIn(this._offsetsText);
    field.minHeight = field.maxHeight = 0;
    this.drawLayoutFieldInArea(this.conv(this._padding.left), this.conv(this._padding.right), x);
    // Only now it is known where the text wraps.
    field.y = Math.round((this.height - field.height) / 2 + y);
  }

  drawLayoutFieldInArea(left: number, right: number, offset: number): void {
    const field = this._textEntity;
    if (!field) return;
    const inner = this.width - left - right;
    field.maxWidth = Math.max(1, roundUp(inner - offset));
    field.redraw();
    const free = inner - field.width;
    const align = free > 0 ? this.textAlign : Direction.LEFT;
    if (align === Direction.LEFT) field.x = roundDown(left + offset);
    else if (align === Direction.CENTER) field.x = roundDown(left + free / 2 + offset);
    else if (align === Direction.RIGHT) field.x = roundDown(left + free + offset);
  }

  /** The offset of the present state in scene units; none for a state that the map lacks. */
  protected offsetIn(offsets: StateOffsets): { x: number; y: number } {
    const point = offsets[this._state];
    return { x: this.conv(point?.x), y: this.conv(point?.y) };
  }

  private releaseSkin(): void {
    this.storeSkin(this._skinEntity);
    this._skinEntity = undefined;
  }

  private tellResize(lastWidth: number, lastHeight: number): void {
    if (lastWidth !== this.width || lastHeight !== this.height) this.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(Button, 'IActionElement', 'IButton', 'IHinted');
