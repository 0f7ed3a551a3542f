/*
 * Connects a text editor element with the params, the focus of the stage, the clipboard and the
 * action system. Typed text goes from the editor into the param "text", and the change of that
 * param raises "change", so text set by code is reported in the same way. Enter becomes an
 * internal action that comes back through processActionData(). The focus is held in three places,
 * the editor, the clipboard helper and the stage, and applyFocusState() and clearFocusState() keep
 * them together.
 */
import { InputState } from '../../controls/contracts/InputState';
import { InputClipboard } from '../../controls/inputs/InputClipboard';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { CompositeComponent } from '../component/CompositeComponent';
import { CompositeEditor } from '../component/CompositeEditor';
import { ActionMixin, type ActionResult } from '../mixins/ActionMixin';
import { MouseStateMixin } from '../mixins/MouseStateMixin';

const ACTION_ENTER = 'enter';
const ACTION_CLEAR = 'clear';

/**
 * Composite text input with an element "editor". The param "text" contains the typed text. Raises "focus" and
 * "change". Enter raises "complete", then the action. Losing the focus raises "cancel".
 */
export class CompositeInput extends ActionMixin(MouseStateMixin(CompositeComponent)) {
  /** The description defines these as properties. */
  text = '';
  restrict = '';
  error = false;
  success = false;

  override destructor(): void {
    InputClipboard.blur(this);
    // Clears the stage's focus only if it belongs to this editor, so that destroying one input
    // doesn't take the focus from another. This comes before the inherited destructor, while the
    // editor can still be found.
    if (this.editor && Resolution.stage.focus === this.editor) Resolution.stage.focus = null;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { editor } = this;
    if (!editor) return;
    editor.name = `${this.name}Editor`;
    editor.addEvent(SimpleCall.CHANGE, () => (this.params.text = editor.value));
    editor.addEvent(SimpleCall.COMPLETE, () => this.generateActionEvent(ACTION_ENTER));
    editor.addEvent(SimpleCall.FOCUS, this.applyFocusState, this);
    editor.addEvent(SimpleCall.UNFOCUS, this.clearFocusState, this);
  }

  get editor(): CompositeEditor | undefined {
    return this.element('editor', CompositeEditor);
  }

  get focused(): boolean {
    return this.editor?.focused ?? false;
  }

  get caretIndex(): number {
    return this.editor?.selectionEndIndex ?? 0;
  }

  focus(): void {
    QVLog.info(`[composite][input] Editor ${this.visible ? 'focus' : 'unfocus'} ## on TextInput focus`, this);
    // A hidden input can't take the focus. The request removes it from the editor instead.
    if (!this.visible) {
      this.editor?.unfocus(false, false);
      return;
    }
    this.editor?.focus(false, false);
    // The editor may not have taken the focus, so its actual state is checked before the focus is
    // announced.
    if (this.focused) this.applyFocusState();
  }

  applyFocusState(): void {
    // Listeners run before the stage's focus moves, so they still see the previous one there. The
    // event is raised even without an editor.
    this.callEvent(SimpleCall.FOCUS);
    const { editor } = this;
    if (!editor) return;
    InputClipboard.focus(this, editor);
    Resolution.stage.focus = editor;
    this.updateState();
  }

  unfocus(): void {
    if (!this.editor) return;
    this.editor.unfocus(false, false);
    this.clearFocusState();
  }

  clearFocusState(): void {
    InputClipboard.blur(this);
    this.updateState();
    // Makes repeated calls harmless: the first one clears the stage's focus, and the next one
    // stops here, so "cancel" is raised once per loss of focus. It also stops here if another
    // element has already taken the focus.
    if (!this.editor || Resolution.stage.focus !== this.editor) return;
    Resolution.stage.focus = null;
    this.callEvent(SimpleCall.CANCEL);
  }

  setSelection(from: number, to: number): void {
    this.editor?.selectRange(from, to);
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    if (keys.has('text')) this.callEvent(SimpleCall.CHANGE);
    if (keys.has('editable') && !this.params.editable) this.unfocus();
    // Both flags influence getCurrentState(), so the state has to be determined again.
    if (keys.has('success') || keys.has('error')) this.updateState();
  }

  override async processActionData(data: ActionData): Promise<ActionResult> {
    if (data.action === ACTION_CLEAR) this.params.text = '';
    else if (data.action === ACTION_ENTER) {
      // "complete" comes first, then the input's own action, and the focus is given up last. Enter
      // can therefore also lead to "cancel", but only after "complete".
      this.callEvent(SimpleCall.COMPLETE);
      // If the input's own action had the same name, it would return here in an endless loop.
      if (this.action && this.action !== ACTION_ENTER) await this.generateActionEvent();
      if (this.focused) this.unfocus();
    } else return super.processActionData(data);
    return 'internal';
  }

  /**
   * The first match wins. A disabled input with an error shows DISABLED, and a focused one with an
   * error shows ERROR, not FOCUSED.
   */
  override getCurrentState(): string {
    if (this.permanentState) return this.permanentState;
    if (!this.enabled) return InputState.DISABLED;
    if (this.error) return InputState.ERROR;
    if (this.success) return InputState.SUCCESS;
    if (this.focused) return InputState.FOCUSED;
    return this._overState ? InputState.OVER : InputState.EDIT;
  }
}

Interfaces.mark(CompositeInput, 'ITextInput');
