import type { Container } from 'pixi.js';
import { ResourceManager } from '../../assets/packs/ResourceManager';
import type { BoundsRect } from '../../controls/content/BoundsRect';
import { AppInfo } from '../../core/environment/AppInfo';
import { GameClientType } from '../../core/environment/GameClientType';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { PixelPoint } from '../../core/geometry/PixelPoint';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import type { IDataRoot } from '../../display/binding/SimpleDataRootMixin';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import type { BaseContainer } from '../../display/renderer/base';
import { Resolution } from '../../display/stage/Resolution';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import type { Background } from '../../framework/components/Background';
import { passDown } from '../../framework/components/passDown';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { Dialog } from '../window/Dialog';
import type { IDialog, OpenRecord, ToastRequest } from '../window/IDialog';
import { FocusStack } from './FocusStack';
import { InteractionStock, MODAL } from './InteractionStock';
import { checkToastTime } from './Message';
import { ToastStack } from './ToastStack';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IInteraction: InteractionNode;
  }
}

const THEME_LOBBY = 'themeLobby';

interface Shown {
  readonly id: string;
  readonly dialog: IDialog;
}

const keyOf = (id: string, variation: string) => `${id}.${variation}`;

/**
 * Layer for the dialogs and toasts of a page, a screen or a table, with the shade under modal dialogs. Raises
 * their actions as "action".
 */
export class InteractionNode extends FocusStack {
  /** Name of the control style. Read only once, when the layer is first added to the stage. */
  style = '';

  private _enabled = true;
  private _configurate = false;
  private _theme = '';
  /** Dialogs by id and variation. An entry exists from `showDialog` until the dialog has raised "close". */
  private readonly _dialogsStore = new Map<string, Shown>();
  private readonly _toasts = new ToastStack(this);
  private _modal: Background | undefined;
  private _dialogVariationOffset: PixelPoint | undefined;

  /** In the casino client, every layer uses the lobby's theme. */
  static invalidateTheme(theme: string): string {
    if (AppInfo.clientType !== GameClientType.HTML5_CASINO) return theme;
    const lobby = AppSettings.string(THEME_LOBBY);
    if (!lobby) throw new Error('Set the property themeLobby in settingi.xml!');
    if (!ResourceManager.getThemes().includes(lobby)) AppSettings.removeRecord(THEME_LOBBY);
    return AppSettings.string(THEME_LOBBY);
  }

  /** Destroys all unused dialogs, toasts and shades. */
  static clearPool(): void {
    InteractionStock.shared.clear();
  }

  override containDataElements(): boolean {
    return true;
  }

  /** A `Dialog` has its own data root. */
  override isDataRootComponent(object: unknown): object is IDataRoot {
    return !(object instanceof Dialog) && super.isDataRootComponent(object);
  }

  override eventListenerAddedToStage(event?: unknown): void {
    super.eventListenerAddedToStage(event);
    if (this._configurate) return;
    this._configurate = true;
    this.configurate();
  }

  override destructor(): void {
    if (this.destroyed) return;
    this.clearTemporary();
    for (const key of this._dialogsStore.keys()) this.storeDialog(key);
    this._toasts.destructor();
    this.storeModal();
    super.destructor();
  }

  configurate(): void {
    // Create the shared stock now: the first layer reads the settings.
    void InteractionStock.shared;
    const style = ControlsConfigurator.link('InteractionNode', this.style, this._theme);
    this._dialogVariationOffset = style.point('dialogVariationOffset');
    this._toasts.style = {
      minHeight: style.pixel('messageMinHeight'),
      minWidth: style.pixel('messageMinWidth'),
      maxWidth: style.pixel('messageMaxWidth'),
      padding: style.padding('messagePadding'),
    };
  }

  /** Area in which toasts are centred, for layouts whose main content is not in the middle of the layer. */
  get toastArea(): BoundsRect {
    return this._toasts.area;
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    if (value === this._enabled) return;
    this._enabled = value;
    passDown(this, 'IEnableElement', child => void (child.enabled = value));
  }

  get theme(): string {
    return this._theme;
  }

  /** Children that already have a theme keep it. */
  set theme(value: string) {
    this._theme = InteractionNode.invalidateTheme(value);
    passDown(this, 'IQVThemeComponent', child => void (child.theme ||= value));
  }

  invalidateComplexLabel(): void {
    for (const dialog of this.dialogs) dialog.invalidateComplexLabel();
    for (const toast of this._toasts.toasts) toast.invalidateComplexLabel();
  }

  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    children.forEach(this.giveTheme, this);
    return super.addChild(...children);
  }

  override addChildAt<U extends BaseContainer>(child: U, index: number): U {
    this.giveTheme(child);
    return super.addChildAt(child, index);
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    super.drawSize(horizontal, vertical);
    for (const dialog of this.dialogs) {
      if (!dialog.opened) continue;
      dialog.externalResize();
      if (dialog instanceof Dialog) dialog.invalidateSize();
    }
    this._modal?.setSize(this.width, this.height);
    this.clearTemporary();
    this._toasts.arrange();
  }

  // Dialogs

  /**
   * Returns true if the dialog is new. An open dialog takes the new record, and the result is false. It is
   * also false if the dialog doesn't exist.
   */
  showDialog(descriptor: OpenRecord | string, variation = '', instantly = false): boolean {
    const record = typeof descriptor === 'string' ? { id: descriptor } : descriptor;
    const id = record.id ?? '';
    const key = keyOf(id, variation);
    const known = this._dialogsStore.get(key)?.dialog;
    if (known) {
      known.open(record, instantly);
      this.drawModal();
      return false;
    }
    const dialog = InteractionStock.shared.getDialog(id, this._theme, record);
    if (!dialog) {
      QVLog.error(`Missed dialog '${id}'`, this);
      return false;
    }
    QVLog.info(`Show dialog '${id}' ${dialog}`, this);
    const count = [...this._dialogsStore.values()].filter(shown => shown.id === id).length;
    const step = this._dialogVariationOffset;
    this._dialogsStore.set(key, { id, dialog });
    this.listenToDialog(dialog, 'addEvent');
    try {
      dialog.addElementToContainer((record.content as Container | undefined) ?? this);
      dialog.variation = variation;
      const offset = (axis: 'x' | 'y') => Math.round(count * Resolution.convAbs(step?.[axis]));
      dialog.open(record, instantly, offset('x'), offset('y'));
    } catch (error) {
      // Destroy the half-built dialog, so that it is not used again.
      dialog.destructor();
      this.storeDialog(key);
      throw error;
    }
    this.setFocusAtTarget(dialog);
    // If this layer is on another one, bring it to the front there, too.
    if (this.parent instanceof FocusStack) this.parent.setFocusAtTarget(this);
    if (dialog.modal > 0 || (record.modal ?? 0) > 0) this.drawModal();
    return true;
  }

  /** Only dialogs of the class `Dialog` accept new data. */
  updateDialog(id: string, data: unknown, variation = ''): boolean {
    const dialog = this._dialogsStore.get(keyOf(id, variation))?.dialog;
    if (dialog instanceof Dialog) dialog.update(data);
    return dialog instanceof Dialog;
  }

  dialogAction(id: string, data: unknown, variation = ''): void {
    this.openedDialog(id, variation)?.dialogAction(data);
  }

  hideDialog(id: string, variation = '', instantly = false): boolean {
    const dialog = this.openedDialog(id, variation);
    dialog?.close(instantly);
    return !!dialog;
  }

  /** Closes all dialogs instantly, except those with the given ids. */
  hideDialogs(...keep: string[]): void {
    for (const { id, dialog } of Array.from(this._dialogsStore.values())) {
      if (!keep.includes(id) && dialog.opened) dialog.close(true);
    }
  }

  /** Without an id, true if any dialog exists, also one that is closing. */
  isDialogOpened(id = '', variation = ''): boolean {
    return id ? !!this.openedDialog(id, variation) : this._dialogsStore.size > 0;
  }

  isDialogExist(id: string, _variation = ''): boolean {
    return InteractionStock.shared.canBuild(id);
  }

  /** Puts the shade directly below the topmost modal dialog. */
  drawModal(): void {
    const top = this.children.findLast(child => Interfaces.check(child, 'IDialog') && child.modal > 0);
    if (!Interfaces.check(top, 'IDialog')) return this.storeModal();
    this._modal ??= InteractionStock.shared.getModal(this._theme);
    this.shade(top);
  }

  override setFocusAtTarget(target: Container): void {
    super.setFocusAtTarget(target);
    if (target instanceof Dialog && target.parent === this && target.modal > 0) this.shade(target);
  }

  // Toasts

  /**
   * Shows a label template for `time` milliseconds. With 0 it stays until it is hidden, and below 0 it also
   * has animated dots. A tap raises the action, or hides the toast if the action is "close". Returns true if
   * the toast is new.
   */
  showSimpleMessage(id: string, state: string, message: string, time = 0, action = ''): boolean {
    checkToastTime(time);
    return this._toasts.show(id, state, action, toast => toast.showSimple(message, time));
  }

  /**
   * Replaces "%time%" in the message with a countdown to `stopTime` on the server's clock. At the end, shows
   * `afterMessage`.
   */
  showTimeMessage(
    id: string,
    state: string,
    timeMessage: string,
    afterMessage: string,
    stopTime: number,
    runtimeOffset: number,
    action = '',
    timeFormat = '',
  ): boolean {
    return this._toasts.show(id, state, action, toast =>
      toast.showTimed(timeMessage, afterMessage, stopTime, runtimeOffset, timeFormat),
    );
  }

  hideMessage(id: string): boolean {
    return this._toasts.hide(other => other === id);
  }

  /** Hides all toasts, except those with the given ids. */
  hideMessages(...keep: string[]): void {
    this._toasts.hide(id => !keep.includes(id));
  }

  eventListenerAction(_type: string, target: object, data: ActionData): void {
    this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, target));
  }

  protected override takesFocus(child: Container): boolean {
    return child !== this._modal;
  }

  private get dialogs(): IDialog[] {
    return Array.from(this._dialogsStore.values(), ({ dialog }) => dialog);
  }

  private openedDialog(id: string, variation: string): IDialog | undefined {
    const dialog = this._dialogsStore.get(keyOf(id, variation))?.dialog;
    return dialog?.opened ? dialog : undefined;
  }

  private giveTheme(child: unknown): void {
    if (Interfaces.check(child, 'IQVThemeComponent')) child.theme ||= this._theme;
  }

  private shade(dialog: IDialog): void {
    const shade = this._modal;
    if (!shade) return;
    if (shade.parent !== this) this.addChild(shade);
    const index = this.getChildIndex(dialog);
    this.setChildIndex(shade, this.getChildIndex(shade) < index ? index - 1 : index);
    shade.alpha = dialog.modal;
    shade.setSize(this.width, this.height);
  }

  private storeModal(): void {
    if (this._modal) InteractionStock.shared.park(this._modal, MODAL);
    this._modal = undefined;
  }

  private storeDialog(key: string): void {
    const { id, dialog } = this._dialogsStore.get(key)!;
    this._dialogsStore.delete(key);
    this.listenToDialog(dialog, 'removeEvent');
    this.forgetFocus(dialog);
    if (dialog.opened) dialog.close(true);
    InteractionStock.shared.park(dialog, id);
  }

  private listenToDialog(dialog: IDialog, how: 'addEvent' | 'removeEvent'): void {
    dialog[how](SimpleCall.OPENED, this.eventListenerDialogOpened, this);
    dialog[how](SimpleCall.MESSAGE, this.eventListenerDialogMessage, this);
    dialog[how](SimpleCall.CLOSE, this.eventListenerDialogClose, this);
    dialog[how](SimpleCall.ACTION, this.eventListenerAction, this);
  }

  private eventListenerDialogOpened(): void {
    for (const dialog of this.dialogs) if (dialog.alwaysOnTop) this.setFocusAtTarget(dialog);
  }

  private eventListenerDialogMessage(_type: string, _dialog: IDialog, toast: ToastRequest): void {
    const { id, state, message, time, action } = toast;
    this.showSimpleMessage(
      id || InteractionIds.MESSAGE_ANY,
      state,
      message,
      time,
      action || SimpleCall.CLOSE,
    );
  }

  private eventListenerDialogClose(_type: string, dialog: IDialog): void {
    for (const [key, shown] of this._dialogsStore) {
      if (shown.dialog !== dialog) continue;
      QVLog.info(`Close dialog '${shown.id}' ${dialog}`, this);
      this.storeDialog(key);
    }
    this.drawModal();
  }
}

Interfaces.mark(
  InteractionNode,
  'IInteraction',
  'IQVThemeComponent',
  'IComplexLabelContainer',
  'IEnableElement',
);
