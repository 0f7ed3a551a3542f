/*
 * Adds the typed address to the dialog's APPLY action and then lets that action travel on.
 * prepareActionData() fills in the url, and processActionData() closes the dialog; other actions
 * keep the base class's handling.
 */
import { CompositeInput } from '../../composite/controls/CompositeInput';
import type { ActionResult } from '../../composite/mixins/ActionMixin';
import { SimpleCall } from '../../core/events/SimpleCall';
import { CompositeDialog } from '../../dialogs/window/CompositeDialog';
import type { ActionData } from '../../display/objects/ActionSupport';

/** Asks for a server address if none of the known ones responds. */
export class DialogCustomLoginUrl extends CompositeDialog {
  override prepareActionData(data: ActionData): ActionData {
    const record = super.prepareActionData(data);
    // The text is stored under 'url'. It is undefined if the dialog's layout has no such input.
    if (record.action === SimpleCall.APPLY) record['url'] = this.element('input', CompositeInput)?.text;
    return record;
  }

  override async processActionData(data: ActionData): Promise<ActionResult> {
    if (data.action !== SimpleCall.APPLY) return super.processActionData(data);
    this.close();
    return 'global';
  }
}
