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

/** Whether an action stays inside the dialog or goes on to its owner. */
export type ActionScope = 'internal' | 'global';

const REDIRECT = 'redirect';
/** The fields of an action whose values may stand in a log: any other may hold what the player typed. */
const PLAIN_FIELDS = new Set(['action', 'id', 'variation', 'url']);

/**
 * The base of dialogs that are classes. It is built from the build and the layout of its id when it is first opened,
 * shows data, and raises the player's choice as "action" for its owner; it never talks to a server.
 */
export class Dialog extends DialogWindow implements IDialog {
  static readonly ACTION_CLOSE = 'close';
  static readonly ACTION_MINIMIZE = 'minimize';
  static readonly ACTION_MAXIMIZE = 'maximize';

  /** Tells apart the dialogs of one id; comes back in every action. */
  variation = '';
  /** How dark the shade under the dialog is, from 0 for none to 1. */
  modal = 0;
  alwaysOnTop = false;
  animation: IDialogAnimation | undefined;
  /** The names of the buttons that Enter and Shift+Enter press. */
  mainActionOwner = '';
  minorActionOwner = '';
  /** Helpers that the build makes; they end with the dialog. */
  readonly classes: Record<string, unknown> = {};

  private _opened = false;
  private readonly _ownRoot = this.createDataRoot();
  private readonly _transition = new DialogTransition(this);

  constructor() {
    super();
    this.visible = this.clickable = false;
    this.setDataRoot(this._ownRoot);
  }

  /** The back gesture closes it, a switch of tables doesn't. */
  get temporary(): boolean {
    return false;
  }

  /** True if an answer pays or gives something up. Then only the buttons answer: no key, and not "back". */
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

  /** A container hands its data roots to what it takes; the dialog keeps its own. */
  override addElementToContainer(container: Container): void {
    super.addElementToContainer(container);
    this.setDataRoot(this._ownRoot);
  }

  // Hooks

  /** Runs once, after the build. */
  configurateDialog(): void {}

  /** Takes new data while the dialog is open. */
  update(_data: unknown): void {}

  /** Takes what the owner has to tell an open dialog. */
  dialogAction(_data: unknown): void {}

  /** Runs at every opening, also of an open dialog. */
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

  /** The build waits for the first opening. */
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
    // Before the events, so that a listener that closes the dialog has the last word.
    this._transition.open(instantly);
    // The last closing has left it wherever its animation ended.
    this.refreshPosition();
    TimeTracer.cut(OPEN_TRACE, 'Prepare for open');
    this.callEvent(SimpleCall.OPEN);
    this.callEvent(SimpleCall.FOCUS);
  }

  /** "close" follows a frame later at the earliest. */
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
    // One that asks first, or stays, is still the next to close.
    if (this._opened) Resolution.back.add(this);
  }

  onOpenComplete(): void {
    // The stage may have changed its size while the animation moved the dialog.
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
    // A key that is held answers once.
    const answers = !hotkey.key?.repeat && this.takesTouch && !this.answersForGood;
    if (answers) void this.generateActionEvent(button.action);
  }

  /** Answers for Enter in an input, which keeps the key for itself. */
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

  /** A bar without an action raises the event all the same. */
  eventListenerAction(_type: string, element: object, data: ActionData | null): Promise<void> {
    return data ? this.generateActionEvent(data, element) : Promise.resolve();
  }

  /** Raises "action" at once, unless `processActionData` takes its time. */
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

  /** Derived dialogs add their results here. */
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
