import { AppInfo } from '../../core/environment/AppInfo';
import { page } from '../../core/environment/page';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import type { HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { InputKeyCodes } from '../../display/input/KeyCode';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { MouseCall } from '../../display/objects/MouseCall';
import { Await } from '../../display/stage/Await';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { FormatIdType } from '../../display/style/FormatIdType';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { Themes } from '../../display/style/Themes';
import type { TextStyle } from '../../text/markup/TextStyle';
import { EditorPointer } from './EditorPointer';
import type { HiddenInputListeners } from './HiddenInput';
import type { CompleteKeys } from './inputMarkers';
import { OutsidePresses } from './OutsidePresses';
import { TextEditing } from './TextEditing';

const isPhone = () => AppInfo.handheld;

/**
 * Text editor, used by all inputs. The text is drawn on the canvas and typed into a hidden input of the page.
 * Only one editor at a time has the keyboard.
 * Raises "focus", "unfocus", "change", "select", and "complete" for Enter.
 */
export class QVTextEditor extends TextEditing {
  /** True after the steps that are only needed when the keyboard opens for the first time. */
  static MAGIC_KEYBOARD_ACTIVATED = false;
  private static _currentInput: QVTextEditor | undefined;
  /** All editors on the stage, in the order in which they were added. */
  private static readonly _inputs = new Set<QVTextEditor>();

  readonly = false;
  /**
   * True if players usually replace the whole text. On a computer, the press that gives the focus then
   * selects everything.
   */
  typedOver = false;
  /** The stage event for which a press outside removes the focus: "mouseDown" or "mouseClick". */
  unfocusEvent: string = MouseCall.DOWN;

  protected _configured = false;
  protected _theme = '';
  protected _format = '';
  protected _style: TextStyle | undefined;
  private _focusDelay: Await | undefined;
  private readonly _pointer = new EditorPointer(this, this._view);
  private readonly _outside = new OutsidePresses(this);
  private readonly _onStage = new Subscriptions(this);

  constructor(password = false) {
    super(password);
    this.cursor = 'text';
  }

  /** Moves the focus to the next visible editor. */
  static tab(event: Event, editor: QVTextEditor): void {
    swallow(event);
    const inputs = [...QVTextEditor._inputs];
    const place = inputs.indexOf(editor);
    const next = [...inputs.slice(place + 1), ...inputs.slice(0, place)].find(DisplayUtils.isOnVisible);
    if (!next) return;
    QVLog.info('[input][keyboard] Editor unfocus ## on tab call', QVTextEditor);
    editor.unfocus(true);
    QVLog.info('[input][keyboard] Editor focus ## on tab call', QVTextEditor);
    // Focus immediately. Otherwise text that follows directly, for example from a password manager, would be
    // lost.
    next.focus();
  }

  /** Removes the focus from a hidden editor. Otherwise it would keep the keyboard. */
  static leaveHidden(): void {
    const editor = QVTextEditor._currentInput;
    if (editor && !DisplayUtils.isOnVisible(editor)) editor.unfocus();
  }

  static override toString(): string {
    return '[QVTextEditor static]';
  }

  override destructor(): void {
    if (this.destroyed) return;
    if (this._focused) this.unfocus(false, false);
    if (Resolution.stage?.focus === this) Resolution.stage.focus = null;
    this.leaveStage();
    super.destructor();
  }

  configurate(): void {
    this._theme = Interfaces.cast(this.parent, 'IQVThemeComponent')?.theme || Themes.COMMON;
    this.drawFormat();
    this.addEvent(KeyboardCall.HOTKEY, this.eventListenerHotkey, this);
  }

  override eventListenerAddedToStage(event?: unknown): void {
    super.eventListenerAddedToStage(event);
    if (this.destroyed) return;
    this._hiddenInput.inPage = true;
    if (this._focused) this._hiddenInput.focus();
    QVTextEditor._inputs.add(this);
    this._onStage.on(Resolution.stage, {
      [ResolutionCall.DPI_CHANGED]: this.eventListenerScaleChanged,
      [ResolutionCall.SCALE]: this.eventListenerScaleChanged,
    });
    if (this._configured) return;
    this._configured = true;
    this.configurate();
  }

  override eventListenerRemovedFromStage(event?: unknown): void {
    super.eventListenerRemovedFromStage(event);
    // Some browsers don't report that an input loses the focus when it is removed from the page.
    this.eventListenerUnfocus();
    this.leaveStage();
  }

  // Text style

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (value === this._format) return;
    this._format = value;
    this.drawFormat();
  }

  get theme(): string {
    return this._theme;
  }

  set theme(value: string) {
    if (value === this._theme) return;
    this._theme = value;
    this.drawFormat();
  }

  getTextStyle(): TextStyle | undefined {
    if (!this._format || !this._theme || !this._configured) return undefined;
    return QVStyleSheet.getFormat(FormatIdType.BY_FORMAT, this._theme, this._format);
  }

  drawFormat(): void {
    const style = this.getTextStyle();
    if (!style || style === this._style) return;
    this._view.setStyle((this._style = style));
    this.drawLayout();
    this.drawHighlight();
  }

  eventListenerScaleChanged(): void {
    this._view.redrawFields();
    this.drawHighlight();
  }

  // Focus

  /** If `fromTab` is true, selects the whole text. Otherwise places the caret at its end. */
  focus(fromTab = false, callEvent = true): void {
    if (this.readonly || this.destroyed) return;
    const input = this._hiddenInput;
    Resolution.focus.add(this);
    this._focusDelay?.destructor();
    this._focusDelay = isPhone() ? undefined : Await.wait(() => this._hiddenInput.focus());
    if (this._focused) return input.focus();

    const other = QVTextEditor._currentInput;
    // Unfocus the other editor without a blur of the page's input, because a blur would close the keyboard.
    if (other) {
      QVLog.info('[input] Editor unfocus ## on other input focused', this);
      other.unfocus(true);
    }
    this.drawNativeInputPosition();
    input.shown = true;
    input.focus();
    this._outside.start();
    QVTextEditor._currentInput = this;
    this._focused = true;
    input.select(fromTab ? 0 : this._value.length, this._value.length, false);
    this.readSelection();
    if (fromTab) this.updateSelectionState();
    if (callEvent) this.callEvent(SimpleCall.FOCUS);
    if (isPhone() && this._focused) this.showKeyboard();
  }

  /** If `swapKeyboard` is true, the keyboard stays open for the next editor. */
  unfocus(swapKeyboard = false, callEvent = true): void {
    if (this.destroyed) return;
    Resolution.focus.remove(this);
    this._focusDelay?.destructor();
    this._outside.stop();
    this._pointer.release();
    this._focused = false;
    const input = this._hiddenInput;
    if (QVTextEditor._currentInput === this) {
      QVTextEditor._currentInput = undefined;
      if (!swapKeyboard) input.element.blur();
      if (!swapKeyboard && isPhone()) Resolution.hideKeyboard();
      input.shown = false;
    }
    input.select(0);
    this.readSelection();
    this.drawHighlight();
    if (callEvent) this.callEvent(SimpleCall.UNFOCUS);
  }

  /**
   * An installed web app on Android opens its first keyboard only if the focus comes after a complete touch.
   */
  standAloneMagicFocus(): void {
    Resolution.stage.removeEvent(MouseCall.UP, this.standAloneMagicFocus, this);
    if (!this._focused) return;
    QVLog.info('[input] Editor focus ## standalone magic', this);
    this.unfocus(false, false);
    this.focus(false, false);
  }

  // Keys

  /** Blocks all hotkeys while the player types. */
  eventListenerHotkey(_type: string, _target: unknown, hotkey: HotkeyData): void {
    const { action, key } = hotkey;
    hotkey.stopPropagation?.();
    if (key.ctrlKey && InputKeyCodes.includes(key.code)) return;
    if ((key.ctrlKey || key.altKey || key.metaKey) && !action.startsWith('core')) hotkey.preventDefault?.();
    if (action === HotkeyCoreAction.CANCEL) this.unfocus();
  }

  /** Handles special keys. The page's input handles all others after this. */
  eventListenerKeyDown(event: KeyboardEvent): void {
    // An input method uses Enter, Escape and the arrow keys itself.
    if (!this._focused || event.isComposing) return;
    const log = (text: string) => QVLog.info(`[input][keyboard] Editor ${text}`, this);
    const { code, altKey, shiftKey } = event;
    const command = event.ctrlKey || event.metaKey;
    if (this._pointer.pressed) {
      log('text key prevented on mouseDown');
      event.preventDefault();
      this._pointer.release();
    }
    if (code === 'Escape') {
      log('unfocus ## on key 27(ESC)');
      swallow(event);
      this.unfocus();
    } else if (code === 'KeyA' && command) {
      log('select all');
      event.preventDefault();
      this.select();
    } else if ((code === 'ArrowUp' || code === 'ArrowDown') && (this.multiline || this._view.wordWrap)) {
      log(`cursor replace '${code}'`);
      event.preventDefault();
      const { _selectionStartIndex: start, _selectionEndIndex: end } = this;
      const index = this._view.indexInNextLine(code === 'ArrowUp');
      const anchor = this._view.caretIndex === end ? start : end;
      this.selectRange(shiftKey ? anchor : index, index);
    } else if (command) {
      return;
    } else if ((code === 'Enter' || event.key === 'Enter') && !this.multiline) {
      log("process 'Enter' key");
      swallow(event);
      // Ignore a key that is still held down. It would confirm something that the player hasn't seen yet.
      if (!event.repeat) this.complete({ altKey, shiftKey, ctrlKey: false, commandKey: false });
    } else if (code === 'Tab') {
      log("process 'Tab' key");
      QVTextEditor.tab(event, this);
    } else this.readBack();
  }

  eventListenerTextInput(event: InputEvent): void {
    if (!this._focused || this.multiline || !event.data?.endsWith('\n')) return;
    swallow(event);
    this.complete({ altKey: false, shiftKey: false, ctrlKey: false, commandKey: false, buttonDown: true });
  }

  /** On a phone, this means that the player has closed the keyboard. */
  eventListenerUnfocus(): void {
    if (!this._focused || !isPhone()) return;
    QVLog.info('[input] Editor unfocus ## on input blur', this);
    this.unfocus();
  }

  protected get inputListeners(): HiddenInputListeners {
    return {
      blur: () => this.eventListenerUnfocus(),
      keyDown: event => this.eventListenerKeyDown(event),
      edited: () => this._focused && this.readBack(),
      textInput: event => this.eventListenerTextInput(event),
    };
  }

  private complete(keys: CompleteKeys): void {
    this.callEvent(SimpleCall.COMPLETE, keys);
  }

  private showKeyboard(): void {
    Resolution.showKeyboard(this._hiddenInput.element);
    if (QVTextEditor.MAGIC_KEYBOARD_ACTIVATED) return;
    QVTextEditor.MAGIC_KEYBOARD_ACTIVATED = true;
    if (!AppInfo.os('android')) return;
    if (AppInfo.isContainer3D) (page.Container3D as { showKeyboard?(): void }).showKeyboard?.();
    else if (AppInfo.browser.standalone)
      Resolution.stage.addEvent(MouseCall.UP, this.standAloneMagicFocus, this);
  }

  private leaveStage(): void {
    this._hiddenInput.inPage = false;
    this._onStage.clear();
    this._pointer.release();
    QVTextEditor._inputs.delete(this);
  }
}

function swallow(event: Event): void {
  event.preventDefault();
  event.stopPropagation();
}

Interfaces.mark(QVTextEditor, 'IFocusTarget', 'IFormated', 'IQVThemeComponent');
