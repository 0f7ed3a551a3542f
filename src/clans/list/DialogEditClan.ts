/*
 * One dialog that works in two main modes, chosen by the `action` of the record. `prepareForOpen`
 * stores that action and the clan id, fills the inputs and shows the elements that fit the mode.
 * When the player accepts, `getActionData` replaces the plain OK with the stored action, so the
 * screen that opened the dialog can tell creating from joining.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { TextInput } from '../../controls/inputs/TextInput';
import { Dialog } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Background } from '../../framework/components/Background';
import { showElements } from '../../framework/components/showElements';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { asTyped } from '../../sessions/clan/records';
import { fillLabels, logoSkin, setTemplate, setTexts, textOf } from '../parts';

const { ADD_CLAN, JOIN_CLAN, ACTION_OK } = InteractionIds;

/** Its texts are not escaped. */
export interface ClanRecord extends OpenRecord {
  clanId?: string;
  description?: string;
  logoId?: string;
  /** Mode of the dialog. An "ok" is raised as this action. */
  action?: string;
}

/**
 * Dialog for the name and description of a new clan. It also shows an existing clan that the player may ask
 * to join.
 */
export class DialogEditClan extends Dialog {
  private _clanId = '';
  private _mode = '';

  override get id(): string {
    return InteractionIds.DIALOG_EDIT_CLAN;
  }

  override configurateDialog(): void {
    super.configurateDialog();
    // Completing the name input works like pressing the main button.
    this.element('inputName', TextInput)?.addEvent(SimpleCall.COMPLETE, this.pressMain, this);
  }

  override prepareForOpen(record: ClanRecord): void {
    const { title = '', clanId = '', description = '', logoId, action = '' } = record;
    // Any other action leaves both flags false. Then the accept button and the description label
    // are hidden, and the description can't be edited.
    const [creates, joins] = [action === ADD_CLAN, action === JOIN_CLAN];
    super.prepareForOpen({
      ...record,
      title: creates ? '{locale|STR_CLANS_EDIT_TITLE_CREATE}' : asTyped(title),
    });
    // Kept for `getActionData`, which runs later and no longer has the record.
    this._clanId = clanId;
    this._mode = action;
    // The inputs take the plain title and description. The dialog title and the id label are
    // templates, so those texts go through `asTyped` first.
    setTexts(this, { inputName: title, inputDescription: description });
    const [logo, input] = [this.element('clanLogo', Background), this.element('inputDescription', TextInput)];
    if (logo) logo.skin = logoSkin(this._theme, logoId);
    if (input) input.editable = creates;
    fillLabels(this, { clanIdLabel: asTyped(clanId) });
    setTemplate(this, 'buttonAccept', joins ? '{locale|STR_CLANS_ACTION_JOIN}' : '{locale|STR_OK}');
    showElements(this, {
      'buttonUploadLogo|iconUploadLogo|labelName|inputName': creates,
      'labelDescription|buttonAccept': creates || joins,
      clanIdLabel: !creates,
    });
  }

  /**
   * With an empty name the answer becomes an `error` with a text to show, and carries no clan
   * data. In join mode the name input is hidden but still holds the clan's title, so the same
   * check reads that title. The data must be changed before the base method gets it.
   */
  override getActionData(data: ActionData): ActionData {
    if (data.action === ACTION_OK) {
      const [name, description] = [textOf(this, 'inputName'), textOf(this, 'inputDescription')];
      Object.assign(
        data,
        name
          ? { action: this._mode, name, description, logo: '', clanId: this._clanId }
          : { action: 'error', text: '{locale|STR_CLANS_EVENT_ENTER_CLAN_NAME}' },
      );
    }
    return super.getActionData(data);
  }
}
