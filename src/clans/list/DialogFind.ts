/*
 * Asks for one line of search text and returns it with OK. The accept button follows the input on
 * each change, and completing the input acts as OK under the same condition, so an empty search is
 * not sent from either path.
 */
import { TextInput } from '../../controls/inputs/TextInput';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Dialog } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { textOf } from '../parts';

/** Asks for a search text. "ok" contains it as `find`. */
export class DialogFind extends Dialog {
  override get id(): string {
    return InteractionIds.DIALOG_FIND;
  }

  override configurateDialog(): void {
    const input = this.element('input', TextInput);
    // Keeps the accept button in step with what is typed.
    input?.addEvent(SimpleCall.CHANGE, this.refreshAccept, this);
    input?.addEvent(SimpleCall.COMPLETE, this.eventListenerComplete, this);
  }

  override prepareForOpen(record: OpenRecord & { message?: string }): void {
    super.prepareForOpen(record);
    const input = this.element('input', TextInput);
    // The dialog can be opened repeatedly, so the previous search is erased. The button is then
    // refreshed explicitly and doesn't depend on a change event from this assignment.
    if (input) Object.assign(input, { text: '', emptyLabel: record.message ?? '' });
    this.refreshAccept();
  }

  override getActionData(data: ActionData): ActionData {
    // The handler in the clans list reads the text under this key.
    if (data.action === InteractionIds.ACTION_OK) data['find'] = textOf(this, 'input');
    return super.getActionData(data);
  }

  private eventListenerComplete(): void {
    // The disabled button doesn't cover this path, so the text is checked here again.
    if (textOf(this, 'input')) void this.generateActionEvent(InteractionIds.ACTION_OK);
  }

  private refreshAccept(): void {
    if (this.buttonAccept) this.buttonAccept.enabled = !!textOf(this, 'input');
  }
}
