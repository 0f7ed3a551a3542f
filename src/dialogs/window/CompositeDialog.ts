import type { Container } from 'pixi.js';
import { CompositeComponent } from '../../composite/component/CompositeComponent';
import { ActionMixin, type ActionResult } from '../../composite/mixins/ActionMixin';
import { asPlainData, type ConstructionData } from '../../composite/params/vocabulary';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Pixel } from '../../core/geometry/Pixel';
import { QVLog } from '../../core/log/QVLog';
import { TimeTracer } from '../../core/log/TimeTracer';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import type { HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { letTapPass } from '../../display/input/letTapPass';
import type { ActionData } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { MouseCall } from '../../display/objects/MouseCall';
import { Frame } from '../../display/stage/Frame';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import type { IDialog, IDialogAnimation, OpenRecord, ToastRequest } from './IDialog';
import { keepKeys } from './keepKeys';

const ACTION_CLOSE = 'close';
const MAIN_BUTTON = 'buttonAccept';
/** Value for a side that is as long as that of the stage. */
const RESOLUTION = 'resolution';
const TRACE = 'Dialog Open';

/** Reads one side of the node "size". A bound of 0 means that the side has a fixed length. */
function readSide(size: INode, side: 'Width' | 'Height', stageLength: number) {
  const text = XPath.string(size, `@${side.toLowerCase()}`);
  const follows = text === RESOLUTION;
  const [min, max] = ['min', 'max'].map(bound => XPath.string(size, `@${bound}${side}`) || '0');
  const pixel = new Pixel(follows ? String(stageLength) : text, min, max);
  const length = Resolution.conv(pixel);
  return { follows, length, min: pixel.min || length, max: pixel.max || length };
}

const within = (value: number, room: number) => (value < 0 ? 0 : Math.min(value, room));

/**
 * Dialog that is created from a description. Its layout contains its size. It opens in the centre, can be
 * dragged, closes on the back key, and answers Enter through its buttons. It adds its id and variation to
 * every action. It is never pooled.
 */
export class CompositeDialog extends ActionMixin(CompositeComponent) implements IDialog {
  /** The description sets `id` and `modal` as properties. */
  id = '';
  modal = 0;
  variation = '';
  focused = false;
  animation: IDialogAnimation | undefined;
  readonly temporary = false;

  private _opened = false;
  /** True while the dialog is closing. */
  private _closed = false;
  /**
   * Counts how often the dialog was closed, so that `open` can see after a wait whether it is still valid.
   */
  private _closes = 0;
  /** The action that closes the dialog. The layer must receive it before it destroys the dialog. */
  private _closingAction: ActionData | undefined;
  private _offset = { x: 0, y: 0 };
  /** Distance from the pointer to the dialog's corner during a drag. */
  private _grip = { x: 0, y: 0 };

  constructor() {
    super();
    super.constrain = false;
  }

  /** The data contain texts of the server and of players. Never treat these as bindings. */
  override construct(config: INode, data?: ConstructionData | null, owner?: CompositeComponent): void {
    super.construct(config, owner ? data : asPlainData(data), owner);
  }

  override get constrain(): boolean {
    return false;
  }

  override set constrain(_value: boolean) {}

  override destructor(): void {
    if (this.destroyed) return;
    this._opened = this._closed = false;
    this._closes++;
    this.animation?.stop(this.name);
    Resolution.back.remove(this);
    this.leaveStage();
    super.destructor();
  }

  /** Receives a result for this dialog from the layer, such as an error of the server. */
  dialogAction(_data: unknown): void {}

  get opened(): boolean {
    return this._opened;
  }

  store(): void {}

  restore(): void {}

  back(): void {
    if (!this._opened) return;
    // The dialog stays open, so the next press of the back button must reach it again.
    if (this.answersForGood) Resolution.back.add(this);
    else void this.generateActionEvent(ACTION_CLOSE);
  }

  eventListenerHotkey(_type: string, _target: unknown, data: HotkeyData): void {
    keepKeys(this, data);
    const named = (name: string) => Interfaces.cast(this.elements.get(name), 'IActionElement');
    let button;
    if (data.action === HotkeyCoreAction.MINOR_ACTION) button = named(this.params.minorActionOwner);
    else if (data.action === HotkeyCoreAction.MAIN_ACTION)
      button = named(this.params.mainActionOwner) ?? named(MAIN_BUTTON);
    const shown = Interfaces.check(button, 'IDisplayObject') && DisplayUtils.isOnVisible(button);
    if (shown && Interfaces.cast(button, 'IEnableElement')?.enabled) this.raiseByHotkey(button?.action, data);
  }

  eventListenerDown(_type: string, _target: unknown, data: ClickData): void {
    if (this.params.lockPosition || !this.isDragableElement(data.subTargets)) return;
    const scale = this.getScaleFromStage();
    this._grip = { x: this.x - data.stageX / scale, y: this.y - data.stageY / scale };
    Resolution.stage.addEvent(MouseCall.UP, this.eventListenerUp, this);
    Resolution.stage.addEvent(MouseCall.LEAVE, this.eventListenerUp, this);
    Resolution.stage.addEvent(MouseCall.MOVE, this.eventListenerDrag, this);
  }

  eventListenerDrag(_type: string, _target: unknown, data: ClickData): void {
    const { parent } = this;
    if (!parent) return;
    const scale = this.getScaleFromStage();
    this.setPosition(
      within(Math.round(this._grip.x + data.stageX / scale), parent.width - this.width),
      within(Math.round(this._grip.y + data.stageY / scale), parent.height - this.height),
    );
  }

  eventListenerUp(): void {
    Resolution.stage.removeEvent(MouseCall.UP, this.eventListenerUp, this);
    Resolution.stage.removeEvent(MouseCall.LEAVE, this.eventListenerUp, this);
    Resolution.stage.removeEvent(MouseCall.MOVE, this.eventListenerDrag, this);
  }

  /** Only sides that follow the stage change their length. */
  eventListenerStageResize(): void {
    this.refreshLayout();
    this.centerPosition();
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    if (!keys.has('orientation')) return;
    this.refreshLayout();
    this.centerPosition();
  }

  override async processActionData(data: ActionData): Promise<ActionResult> {
    if (data.action !== ACTION_CLOSE || !this._opened) return 'global';
    if (!this.animates) this._closingAction = data;
    this.close();
    return 'global';
  }

  override callEvent(type: string, data: unknown = null): void {
    super.callEvent(type, data);
    if (type !== SimpleCall.ACTION || data !== this._closingAction) return;
    this._closingAction = undefined;
    if (this._closed) this.onCloseComplete();
  }

  override prepareActionData(data: ActionData): ActionData {
    return Object.assign(data, { id: this.id, variation: this.variation });
  }

  /**
   * True if an answer pays money or gives something up. Then only the buttons answer, not keys and not
   * "back".
   */
  protected get answersForGood(): boolean {
    return false;
  }

  async open(record: OpenRecord, instantly = false, offsetX = 0, offsetY = 0): Promise<void> {
    if (this.destroyed) return;
    this._offset = { x: offsetX, y: offsetY };
    TimeTracer.start(TRACE);
    Resolution.back.add(this);
    const closes = this._closes;
    const again = this._opened;
    if (again || this._closed) this.params.overrideParams(asPlainData(record), this._styles);
    // Closing disables clicks, and a dialog may open again while it still closes.
    this.clickable = true;
    letTapPass(this);
    if (!again) {
      this._opened = true;
      this._closed = this.visible = false;
      this.animation?.stop(this.name);
    }
    this.prepareForOpen();
    if (!again) this.callEvent(SimpleCall.OPEN);
    this.callEvent(SimpleCall.FOCUS);
    const trace = TimeTracer.stop(TRACE);
    if (AppInfo.debugLaunch && !again) QVLog.info(`${this.name} ${trace}`, this);

    await Frame.stop(2);
    if (closes !== this._closes) return;
    this.centerPosition();
    if (again) return;
    this.visible = true;
    letTapPass(this);
    if (!instantly && this.animation) {
      this.animation.open(this, () => this.onOpenComplete());
      return;
    }
    this.alpha = this.scaleX = this.scaleY = 1;
    this.onOpenComplete();
  }

  close(instantly = false): void {
    if (!this._opened) return;
    Resolution.back.remove(this);
    this.prepareForClose();
    this._closed = true;
    this._opened = false;
    this._closes++;
    this.animation?.stop(this.name);
    if (!instantly && this.animates) this.animation?.close(this, () => this.onCloseComplete());
    else if (!this._closingAction) this.onCloseComplete();
  }

  prepareForOpen(): void {
    Resolution.focus.add(this);
    this.refreshLayout();
    this.drawLayout();
    this.addEvent(MouseCall.DOWN, this.eventListenerDown, this);
    this.addEvent(KeyboardCall.HOTKEY, this.eventListenerHotkey, this);
  }

  prepareForClose(): void {
    this.leaveStage();
    this.removeEvent(MouseCall.DOWN, this.eventListenerDown, this);
    this.removeEvent(KeyboardCall.HOTKEY, this.eventListenerHotkey, this);
    this.clickable = false;
  }

  onOpenComplete(): void {
    // The size of the stage may have changed during the animation.
    this.centerPosition();
    this.callEvent(SimpleCall.OPENED);
  }

  onCloseComplete(): void {
    this._closed = this.visible = false;
    if (this.focused) {
      this.focused = false;
      this.callEvent(SimpleCall.UNFOCUS);
    }
    this.callEvent(SimpleCall.CLOSE);
  }

  /** Asks the layer to show a toast. */
  showSimpleMessage(message: ToastRequest): void {
    this.callEvent(SimpleCall.MESSAGE, message);
  }

  externalResize(): void {
    if (!this.parent) return;
    const { width, height } = this.parent;
    if (this.isAutoSize) {
      this.minWidth = Math.min(this.minWidth, width);
      this.maxWidth = Math.min(this.maxWidth, width);
      this.minHeight = Math.min(this.minHeight, height);
      this.maxHeight = Math.min(this.maxHeight, height);
    } else this.setSize(Math.min(this.width, width), Math.min(this.height, height));
    this.centerPosition();
  }

  /** Sets the size from the data of the layout's root node. */
  refreshLayout(): void {
    const size = XPath.node(this.layout?.getLayoutNode()?.data ?? null, 'size');
    if (!size) throw new Error('The layout node of a dialog must give its size');
    const width = readSide(size, 'Width', Resolution.width);
    const height = readSide(size, 'Height', Resolution.height);
    if (width.follows || height.follows) {
      Resolution.stage.addEvent(ResolutionCall.RESIZE_STOP, this.eventListenerStageResize, this);
    }
    this.minWidth = width.min;
    this.maxWidth = width.max;
    this.minHeight = height.min;
    this.maxHeight = height.max;
    this.isAutoSize = XPath.boolean(size, '@auto');
    this.setSize(width.length, height.length);
  }

  centerPosition(): void {
    const { parent, _offset: offset } = this;
    if (!parent) return;
    this.setPosition(
      Math.round((parent.width - this.width) / 2) + offset.x,
      Math.round((parent.height - this.height) / 2) + offset.y,
    );
  }

  /** Returns the total scale of the dialog and its ancestors, without the one directly on the stage. */
  getScaleFromStage(): number {
    const scaleOf = (object: Container): number =>
      object.parent && object.parent !== Resolution.stage ? object.scale.y * scaleOf(object.parent) : 1;
    return scaleOf(this);
  }

  /** True if the pressed element can start a drag. Controls and inputs can't. */
  isDragableElement(path: readonly object[] = []): boolean {
    return !path
      .slice(path.indexOf(this) + 1)
      .some(
        entry =>
          Interfaces.cast(entry, 'IComplexElement')?.lockInteraction || Interfaces.check(entry, 'ITextInput'),
      );
  }

  /** Ignores repeated events of a held key, because its first press may have changed what the button does. */
  protected raiseByHotkey(action: string | undefined, data: HotkeyData): void {
    if (!action) return;
    data.stopPropagation?.();
    data.preventDefault?.();
    if (!data.key?.repeat && this.takesTouch && !this.answersForGood) void this.generateActionEvent(action);
  }

  private get animates(): boolean {
    return this.visible && !!this.animation && !!this.parent;
  }

  private leaveStage(): void {
    Resolution.focus.remove(this);
    this.eventListenerUp();
    Resolution.stage.removeEvent(ResolutionCall.RESIZE_STOP, this.eventListenerStageResize, this);
  }
}

Interfaces.mark(CompositeDialog, 'IDialog', 'IFocused', 'IFocusTarget');
