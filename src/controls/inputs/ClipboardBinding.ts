/*
 * Connects a text editor to a bar with clipboard commands for as long as the binding exists.
 * Presses on the owner and selection changes in the editor decide whether the bar is open, and the
 * caret position of the last press tells a repeated tap from a move of the caret. Commands come
 * back from the bar as action events and run against the browser's asynchronous clipboard, so the
 * binding may already be destroyed when a result arrives.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Direction } from '../../core/geometry/Direction';
import { QVLog } from '../../core/log/QVLog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { MouseCall } from '../../display/objects/MouseCall';
import { Await } from '../../display/stage/Await';
import { Resolution } from '../../display/stage/Resolution';
import { VarService } from '../../display/style/VarService';
import type { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { CrossFadeShowEffect } from './CrossFadeShowEffect';
import type { QVTextEditor } from './QVTextEditor';

export const ClipboardAction = {
  PASTE: 'clipboardPaste',
  COPY: 'clipboardCopy',
  CUT: 'clipboardCut',
  ALL: 'clipboardAll',
} as const;

export type ClipboardOwner = InteractiveContainer & { readonly theme: string };

interface Popout extends ComplexQVComponent {
  inputs: string;
  direction: string;
  offer(canCopy: boolean, canSelect: boolean): void;
}

const VIBRATION_TIME = 50;
const showUp = new CrossFadeShowEffect(0.14, Direction.TOP, 30);
const showDown = new CrossFadeShowEffect(0.14, Direction.BOTTOM, 30);

/** Shows and hides the clipboard bar for one focused input, and runs its commands. */
export class ClipboardBinding {
  private readonly _listening = new Subscriptions(this);
  private _shown: Popout | undefined;
  /**
   * Turns false in the destructor, so that a paste still waiting for the clipboard can tell that
   * it came too late.
   */
  private _bound = true;
  /** The caret position at the last long press or tap. */
  private _pressIndex = -1;

  constructor(
    readonly owner: ClipboardOwner,
    private readonly _editor: QVTextEditor,
    private readonly _popout: () => Popout,
  ) {
    this._listening.on(_editor, { [SimpleCall.SELECT]: this.onSelect, [SimpleCall.CHANGE]: this.drawOffer });
    if (AppInfo.os('ios')) {
      // Ignore the tap that gives the input its focus.
      const wait = Await.wait(() => {
        this._pressIndex = _editor.selectionStartIndex;
        this._listening.on(owner, { [MouseCall.DOWN]: this.onTap });
      });
      // Cancels the wait if the binding is destroyed first. Otherwise the tap listener would be
      // added after the clean-up.
      this._listening.add(() => wait.destructor());
    } else this._listening.on(owner, { [MouseCall.CLAMP_CLICK]: this.onLongPress });
  }

  destructor(): void {
    this._bound = false;
    this.hide();
    this._listening.clear();
  }

  private show(): void {
    if (this._shown) return;
    const { owner } = this;
    const { stage } = Resolution;
    const popout = (this._shown = this._popout());
    QVLog.info('[input] Show clipboard input', owner);
    popout.inputs = owner.name;
    popout.theme = owner.theme;
    popout.invalidateComplexLabel();
    popout.addEvent(SimpleCall.ACTION, this.onAction, this);
    // Needs `_shown`, which is set above. Without it the call would do nothing.
    this.drawOffer();
    stage.addElement(popout);
    const { x, y } = DisplayUtils.getScaledPosition(owner, { x: 0, y: 0 });
    const top = y - stage.y / stage.scaleY;
    // The bar goes below the input if it would rise above the reserved top area. With a reserve of
    // 0, an input at 40 and a bar 50 high give -10, so it goes below.
    const below = top - popout.height < Number(VarService.instance.getVar(TreeLayout.VAR_FS_LEAVE_TOP));
    popout.direction = below ? Direction.BOTTOM : Direction.TOP;
    popout.setPosition(x, below ? top + owner.height : top - popout.height);
    // The position must be set before this call, since the effect takes the current position as
    // its target. A bar placed below at y = 100 starts at 70 and slides down to 100.
    (below ? showDown : showUp).show(popout);
  }

  private hide(): void {
    const popout = this._shown;
    if (!popout) return;
    this._shown = undefined;
    QVLog.info('[input] Hide clipboard input', this.owner);
    // Which effect opened the bar is not remembered, so both are interrupted. This does nothing
    // for an effect that is not running on it.
    for (const effect of [showUp, showDown]) effect.interrupt(popout);
    popout.removeEvent(SimpleCall.ACTION, this.onAction, this);
    popout.removeFromParent();
  }

  private get hasSelection(): boolean {
    return this._editor.selectionStartIndex !== this._editor.selectionEndIndex;
  }

  private drawOffer(): void {
    // Copying needs a selection and is never offered for a password. Selecting all needs some
    // text.
    this._shown?.offer(!this._editor.password && this.hasSelection, this._editor.value !== '');
  }

  private onLongPress(): void {
    // Remembered so that a selection event with the caret still here does not close the bar.
    this._pressIndex = this._editor.selectionStartIndex;
    this.show();
    (navigator as Partial<Navigator>).vibrate?.(VIBRATION_TIME);
  }

  /**
   * A second tap at the same caret position opens the bar, while a tap elsewhere closes it unless
   * text is selected. Tapping at 3 and again at 3 opens it, then tapping at 7 closes it.
   */
  private onTap(): void {
    const index = this._editor.selectionStartIndex;
    if (index === this._pressIndex) this.show();
    else if (!this.hasSelection) this.hide();
    this._pressIndex = index;
  }

  private onSelect(): void {
    this.drawOffer();
    if (this.hasSelection) this.show();
    else if (this._editor.selectionStartIndex !== this._pressIndex) this.hide();
  }

  private async onAction(_type: string, _popout: unknown, { action }: ActionData): Promise<void> {
    QVLog.info(`[input] Clipboard action "${action}"`, this.owner);
    // Returns before `hide`, so the bar stays open for a command on the new selection.
    if (action === ClipboardAction.ALL) return this._editor.select();
    try {
      if (action === ClipboardAction.PASTE) await this.paste();
      else await this.copy(action === ClipboardAction.CUT);
    } catch (error) {
      QVLog.error(`[input] Clipboard API not working: ${String(error)}`, this.owner);
    }
    this.hide();
  }

  private async paste(): Promise<void> {
    const text = await navigator.clipboard.readText();
    // Reading can take a while, for example when the browser asks for permission, and the binding
    // may be gone by then.
    if (!this._bound) throw new Error('The input has lost the focus');
    this._editor.paste(text);
  }

  private async copy(cut: boolean): Promise<void> {
    const editor = this._editor;
    // Taken before the cut, and `rest` after it. Cutting "b" from "abc" leaves "ac". If the write
    // fails, "abc" returns only while the value is still "ac", so later typing is not overwritten.
    const whole = editor.value;
    const text = editor.copy(cut);
    const rest = editor.value;
    try {
      await navigator.clipboard.writeText(text);
    } catch (error) {
      // Restore the text if the clipboard refuses it. Otherwise it would be lost.
      if (cut && !editor.destroyed && editor.value === rest) editor.replaceText(whole);
      // Passed on so that `onAction` logs the failure and closes the bar.
      throw error;
    }
  }
}
