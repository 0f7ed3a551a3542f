import type { Container } from 'pixi.js';
import { QVTextEditor } from '../../controls/inputs/QVTextEditor';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { TimeTracer } from '../../core/log/TimeTracer';
import { StringUtils } from '../../core/utils/StringUtils';
import { DataService } from '../../data/DataService';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import type { HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { letTapPass } from '../../display/input/letTapPass';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { DialogTransition, OPEN_TRACE } from './DialogTransition';
import { DialogWindow } from './DialogWindow';
import type { IDialog, IDialogAnimation, OpenRecord } from './IDialog';
import { keepKeys } from './keepKeys';

/** "internal": the action stays inside the dialog. "global": the dialog also raises it for its owner. */
export type ActionScope = 'internal' | 'global';

const REDIRECT = 'redirect';
/** Only these fields of an action may be logged, because any other may contain text that the player typed. */
const PLAIN_FIELDS = new Set(['action', 'id', 'variation', 'url']);

/**
 * Base class of dialogs that have their own class. The dialog is built when it first opens, from the build
 * and the layout with its id. It shows data, and raises the player's choice as "action" for its owner. It
 * never talks to a server.
 */
export class Dialog extends DialogWindow implements IDialog {
  static readonly ACTION_CLOSE = 'close';
  static readonly ACTION_MINIMIZE = 'minimize';
  static readonly ACTION_MAXIMIZE = 'maximize';

  /** Distinguishes dialogs with the same id. Part of every action. */
  variation = '';
  /** Alpha of the shade under the dialog, from 0 (none) to 1. */
  modal = 0;
  alwaysOnTop = false;
  animation: IDialogAnimation | undefined;
  /** Names of the buttons for Enter and Shift+Enter. */
  mainActionOwner = '';
  minorActionOwner = '';
  /** Helper objects from the build. They are destroyed with the dialog. */
  readonly classes: Record<string, unknown> = {};

  private _opened = false;
  private readonly _ownRoot = this.createDataRoot();
  private readonly _transition = new DialogTransition(this);

  constructor() {
    super();
    this.visible = this.clickable = false;
    this.setDataRoot(this._ownRoot);
  }

  /** True if a change of the layer's size or a switch of tables closes the dialog. */
  get temporary(): boolean {
    return false;
  }

  /**
   * True if an answer pays money or gives something up. Then only the buttons answer, not keys and not
   * "back".
   */
  get answersForGood(): boolean {
    return false;
  }

  get opened(): boolean {
    return this._opened;
  }

  get buttonAccept() {
    return Interfaces.cast(this._elements.get('buttonAccept'), 'IButton');
  }

  get buttonClose() {
    return Interfaces.cast(this._elements.get('buttonClose'), 'IButton');
  }

  override destructor(): void {
    if (this.destroyed) return;
    DataService.clearData(this._ownRoot);
    if (this._opened) Resolution.back.remove(this);
    this._opened = false;
    this._transition.cancel();
    this.animation = undefined;
    super.destructor();
    for (const helper of Object.values(this.classes)) Interfaces.cast(helper, 'IDestructor')?.destructor();
  }

  createDataRoot(): string {
    return StringUtils.generateStringId({ prefix: 'dialog', indexDigits: 4, dateMark: true });
  }

  /** A container sets its data root on new children. The dialog needs its own one back. */
  override addElementToContainer(container: Container): void {
    super.addElementToContainer(container);
    this.setDataRoot(this._ownRoot);
  }

  // Hooks

  /** Called once, after the build. */
  configurateDialog(): void {}

  /** Receives new data while the dialog is open. */
  update(_data: unknown): void {}

  /** Receives a message from the owner of the open dialog. */
  dialogAction(_data: unknown): void {}

  /** Called for every opening, also if the dialog is already open. */
  prepareForOpen(record: OpenRecord): void {
    Resolution.focus.add(this);
    this.addEvent(KeyboardCall.HOTKEY, this.eventListenerHotkey, this);
    this.startFollowing();
    if (record.title != null) this.title = record.title;
    if (record.modal != null) this.modal = record.modal;
    if (record.level != null) this.level = record.level;
    if (record.closeable != null && this.header) this.header.closeable = record.closeable;
    this.internalSetSize(this._userWidth, this._userHeight);
    this.externalResize(false);
  }

  prepareForClose(): void {
    this.clearDataWatchers();
    Resolution.focus.remove(this);
    this.stopFollowing();
    this.clickable = false;
  }

  // Opening and closing

  /** Does nothing yet: the dialog is built when it first opens. */
  override configurate(): void {
    this._configured = false;
  }

  configurateCore(): void {
    if (this._configured) return;
    ObjectBuilder.build(this, this._theme, this.id);
    this.walkChildren();
    for (const element of this._elements.values()) {
      Interfaces.cast(element, 'IActionElement')?.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
      Interfaces.cast(element, 'IElementsDependent')?.setElements(this._elements);
    }
    this._configured = true;
    this.configurateWindow();
    this.configurateDialog();
  }

  open(record: OpenRecord, instantly = false, offsetX = 0, offsetY = 0): void {
    if (this.destroyed) return;
    TimeTracer.start(OPEN_TRACE);
    if (this._opened) {
      letTapPass(this);
      this.prepareForOpen(record);
      this.drawLayout();
      this.callEvent(SimpleCall.FOCUS);
      return;
    }
    this._userOffsetX = offsetX;
    this._userOffsetY = offsetY;
    this.visible = false;
    this.configurateCore();
    if (!this._layout) this.configurateLayout();
    Resolution.back.add(this);
    this.prepareForOpen(record);
    this.drawLayout();
    this._opened = true;
    // Start this before the events, so that a listener can close the dialog again.
    this._transition.open(instantly);
    // The last closing animation may have moved the dialog.
    this.refreshPosition();
    TimeTracer.cut(OPEN_TRACE, 'Prepare for open');
    this.callEvent(SimpleCall.OPEN);
    this.callEvent(SimpleCall.FOCUS);
  }

  /** Starts to close the dialog. "close" is raised one frame later at the earliest. */
  close(instantly = false): void {
    if (!this._opened) return;
    Resolution.back.remove(this);
    this.prepareForClose();
    this._opened = false;
    this._transition.close(instantly);
  }

  back(): void {
    if (!this._opened) return;
    if (!this.answersForGood) void this.generateActionEvent(Dialog.ACTION_CLOSE);
    // If the dialog is still open, the next press of the back button must reach it again.
    if (this._opened) Resolution.back.add(this);
  }

  onOpenComplete(): void {
    // The size of the stage may have changed during the animation.
    this.refreshPosition();
    this.centerPosition();
    this.callEvent(SimpleCall.OPENED);
  }

  onCloseComplete(): void {
    if (this.focused) {
      this.focused = false;
      this.callEvent(SimpleCall.UNFOCUS);
    }
    this.callEvent(SimpleCall.CLOSE);
    QVTextEditor.leaveHidden();
  }

  // Actions

  eventListenerHotkey(_type: string, _target: unknown, hotkey: HotkeyData): void {
    keepKeys(this, hotkey);
    let button: ReturnType<Dialog['pressable']>;
    if (hotkey.action === HotkeyCoreAction.MAIN_ACTION) button = this.pressable(this.mainActionOwner, true);
    else if (hotkey.action === HotkeyCoreAction.MINOR_ACTION)
      button = this.pressable(this.minorActionOwner, false);
    if (!button) return;
    hotkey.stopPropagation?.();
    hotkey.preventDefault?.();
    // Ignore repeated events of a held key.
    const answers = !hotkey.key?.repeat && this.takesTouch && !this.answersForGood;
    if (answers) void this.generateActionEvent(button.action);
  }

  /** Presses the main button for Enter in an input, because the input doesn't pass the key on. */
  protected pressMain(): void {
    const button = this.pressable(this.mainActionOwner, true);
    if (button && this.takesTouch) void this.generateActionEvent(button.action);
  }

  private pressable(name: string, isMain: boolean) {
    const named = Interfaces.cast(this._elements.get(name), 'IButton');
    const button = named ?? (isMain ? this.buttonAccept : undefined);
    const shown = DisplayUtils.isOnVisible(Interfaces.cast(button, 'IDisplayObject'));
    return button?.enabled && button.action && shown ? button : undefined;
  }

  /** A tab bar without an action raises the event with `null`. */
  eventListenerAction(_type: string, element: object, data: ActionData | null): Promise<void> {
    return data ? this.generateActionEvent(data, element) : Promise.resolve();
  }

  /** Raises "action" immediately, unless `processActionData` returns a promise. */
  async generateActionEvent(action: ActionData | string, element?: object): Promise<void> {
    const raised = typeof action === 'string' ? { action } : action;
    const passed = element ? ActionSupport.recallAction(raised, element) : raised;
    if (!passed) return;
    const data = this.getActionData(passed);
    const answer = this.processActionData(data);
    const scope = typeof answer === 'string' ? answer : await answer;
    QVLog.info(`[action][dialog] Dialog action « ${data.action} », ${scope}`, this);
    if (scope === 'internal') return;
    if (AppInfo.debugLaunch) {
      QVLog.info(StringUtils.blockComments('[action][dialog] Dialog propagate data', forLog(data)), this);
    }
    this.callEvent(SimpleCall.ACTION, data);
  }

  /** Prepares the data of an action. Derived dialogs add their results here. */
  getActionData(data: ActionData): ActionData {
    data['id'] = this.id;
    data['variation'] = this.variation;
    const bar = data.action.indexOf('|');
    if (data.action.startsWith(REDIRECT) && bar >= 0) {
      data['url'] = data.action.slice(bar + 1);
      data.action = data.action.slice(0, bar);
    }
    return data;
  }

  processActionData({ action, subTargets }: ActionData): ActionScope | Promise<ActionScope> {
    if (action === SimpleCall.SELECT && Interfaces.check(subTargets?.[0], 'IDataGrid')) return 'internal';
    if (action === Dialog.ACTION_CLOSE) this.close();
    else if (action === Dialog.ACTION_MINIMIZE) this.minimize = !this.minimize;
    else if (action === Dialog.ACTION_MAXIMIZE) this.maximize = !this.maximize;
    return 'global';
  }
}

function forLog({ subTargets, currentTarget, ...fields }: ActionData): Record<string, unknown> {
  const shown = Object.entries(fields).map(([name, value]) => [name, PLAIN_FIELDS.has(name) ? value : '***']);
  return {
    ...Object.fromEntries(shown),
    subTargets: subTargets?.map(target => StringUtils.extractClassName(target)),
    currentTarget: currentTarget && StringUtils.extractClassName(currentTarget),
  };
}

Interfaces.mark(Dialog, 'IDialog', 'IFocusTarget', 'IBackTarget');
