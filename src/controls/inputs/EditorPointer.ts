import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { wordAt } from './editorText';
import type { EditorView } from './EditorView';
import type { TextEditing } from './TextEditing';

/** Places the caret of an editor and selects text with the pointer. */
export class EditorPointer {
  /** The text position where the current press began, in symbols. */
  private _anchor: number | undefined;
  /** True if the current or the last press gave the field its focus. */
  private _gaveFocus = false;

  constructor(
    private readonly _editor: TextEditing & { readonly readonly: boolean; readonly typedOver: boolean },
    private readonly _view: EditorView,
  ) {
    _editor.addEvent(MouseCall.DOWN, this.onDown, this);
    _editor.addEvent(MouseCall.DOUBLE_CLICK, this.onDoubleClick, this);
  }

  get pressed(): boolean {
    return this._anchor !== undefined;
  }

  /** Ends the current press. */
  release(): void {
    if (!this.pressed) return;
    this._anchor = undefined;
    this.follow('removeEvent');
  }

  private follow(how: 'addEvent' | 'removeEvent'): void {
    Resolution.stage[how](MouseCall.MOVE, this.onMove, this);
    Resolution.stage[how](MouseCall.UP, this.onUp, this);
    Resolution.stage[how](MouseCall.LEAVE, this.release, this);
  }

  private onDown(_type: string, _target: unknown, { localX, localY }: ClickData): void {
    const editor = this._editor;
    const flags = {
      readonly: editor.readonly,
      mobile: AppInfo.platform('mobile'),
      android: AppInfo.os('android'),
      fullScreen: Resolution.isFullScreen,
      container: AppInfo.isContainer3D,
    };
    // In a browser tab on Android this tap starts the full-screen mode, which would close the keyboard again.
    const inTab = flags.mobile && flags.android && !flags.container && !AppInfo.browser.standalone;
    if (flags.readonly || (inTab && !flags.fullScreen && Resolution.fullScreenAvailable())) {
      QVLog.info(`[input] Editor press ignored ${JSON.stringify(flags)}`, editor);
      return;
    }
    QVLog.info('[input] Editor focus ## on mouse down', editor);
    // Keep the text selected after the first press, so that typing replaces it. The second press places the
    // caret.
    const { selectionStartIndex: start, selectionEndIndex: end } = editor;
    const whole = end > start && end - start === editor.value.length;
    this._gaveFocus = !editor.focused || (whole && !this._gaveFocus);
    editor.focus();
    if (!editor.focused) return;
    this._anchor = this._view.indexAt(localX, localY);
    this.follow('addEvent');
    editor.selectRange(this._anchor, this._anchor);
  }

  private onMove(_type: string, _target: unknown, { windowX, windowY }: ClickData): void {
    const { x, y } = this._editor.toLocal({ x: windowX, y: windowY });
    const index = this._view.indexAt(x, y);
    if (index !== this._view.caretIndex) this._editor.selectRange(this._anchor ?? index, index);
  }

  private onUp(): void {
    this.release();
    // Phones open the keyboard only when a touch has ended.
    const editor = this._editor;
    editor.focus(false, false);
    const selected = editor.selectionStartIndex !== editor.selectionEndIndex;
    if (this._gaveFocus && editor.typedOver && !selected && !AppInfo.handheld) editor.select();
  }

  private onDoubleClick(_type: string, _target: unknown, { localX, localY, tripleClick }: ClickData): void {
    if (!this._editor.focused) return;
    const { text } = this._view;
    const place = text.getNativeCursorIndex(this._view.indexAt(localX, localY));
    if (tripleClick) this._editor.select();
    else this._editor.select(...wordAt(text.label, place));
  }
}
