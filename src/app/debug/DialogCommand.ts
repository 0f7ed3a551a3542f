import { CompositeInput } from '../../composite/controls/CompositeInput';
import { CompositeDialog } from '../../dialogs/window/CompositeDialog';
import type { ActionData } from '../../display/objects/ActionSupport';

/** Lets a developer type a text that the owner then sends. At a table, this is a request to the server. */
export class DialogCommand extends CompositeDialog {
  override prepareActionData(data: ActionData): ActionData {
    return Object.assign(super.prepareActionData(data), {
      text: this.element('input', CompositeInput)?.text,
    });
  }
}
