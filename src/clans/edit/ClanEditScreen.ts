import { TButton } from '../../controls/buttons/TButton';
import { cutToLimit } from '../../controls/inputs/editorText';
import { TextInput } from '../../controls/inputs/TextInput';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { showElements } from '../../framework/components/showElements';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { TIME_LONG } from '../../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../../services/NetworkServices';
import { ClanNetwork } from '../../sessions/clan/ClanNetwork';
import { asTyped, rawText } from '../../sessions/clan/records';
import { refusalText } from '../../sessions/refusalText';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import type { Handlers } from '../ClansAreaScreen';
import { ClanScreen } from '../ClanScreen';
import { fillLabels, setTexts, textOf } from '../parts';

const { MESSAGE_CLAN_DETAILS_SAVE: SAVED } = PokerInteraction;

/** Label and action of each button, for managers and for members. */
const BUTTONS = {
  manager: {
    btnOk: { labelFormat: '{locale|STR_CLANS_ACTION_SAVE}', action: PokerActions.SAVE_CLAN },
    btnDelete: { labelFormat: '{locale|STR_CLANS_ACTION_DELETE}', action: PokerActions.DELETE_CLAN },
  },
  member: {
    btnOk: { labelFormat: '{locale|STR_CLANS_ACTION_TRANSFER}', action: PokerActions.TRANSFER_CLAN },
    btnDelete: { labelFormat: '{locale|STR_CLANS_ACTION_LEAVE}', action: PokerActions.LEAVE_CLAN },
  },
};

const textsOf = ({ details }: ClanNetwork) =>
  [rawText(details, '@name'), rawText(details, 'Description')] as const;

/**
 * Name, description and logo of a clan. Managers can change them, members can only read them. A player can
 * also leave or delete the clan here.
 */
export class ClanEditScreen extends ClanScreen {
  /** True once the inputs contain the clan's texts. A refresh must not overwrite what the player types. */
  private _filled = false;
  /** The texts before the player saw "saved". The server may still refuse the change. */
  private _saving: readonly string[] | undefined;

  protected readonly _actions: Handlers<ActionData> = {
    [PokerActions.SAVE_CLAN]: () => this.save(),
    [PokerActions.DELETE_CLAN]: () => this.askToQuit(),
    [PokerActions.LEAVE_CLAN]: () => this.askToQuit(),
    [PokerActions.TRANSFER_CLAN]: () => {
      this._network?.requestMyClanTransferHistory();
      this.open(MobileScreens.CLAN_TRANSFERS_HISTORY);
    },
    [PokerInteraction.UPLOAD_LOGO]: () => NetworkServices.avatars.startSelectAvatarFile(),
    error: data => this.showInputError(data),
  };

  get id(): string {
    return MobileScreens.CLAN_EDIT;
  }

  override stop(clean = false): void {
    super.stop(clean);
    this.notification.hideNotification(NotificationType.AVATAR_FILE);
    // Otherwise, the logo would be offered as the player's own avatar.
    NetworkServices.avatars.clearLocalAvatar();
  }

  protected connect(): void {
    this._filled = false;
    this._saving = undefined;
  }

  protected override drawClan(network: ClanNetwork): void {
    super.drawClan(network);
    const { manages } = this;
    const [name, description] = textsOf(network);
    if (!this._filled) setTexts(this, { clanNameInput: name, clanInfoInput: description });
    this._filled = manages;
    if (this._saving?.[0] !== name || this._saving[1] !== description) this._saving = undefined;
    fillLabels(this, { clanInfo: asTyped(description) });
    showElements(this, {
      'clanName|clanInfo': !manages,
      'clanNameLabel|clanNameInput|clanInfoLabel|clanInfoInput|buttonUploadLogo|iconUploadLogo': manages,
    });
    for (const [name, button] of Object.entries(BUTTONS[manages ? 'manager' : 'member']))
      Object.assign(this.element(name, TButton) ?? {}, button);
  }

  protected override responseError(item: INode): void {
    if (!this._saving) return super.responseError(item);
    this._saving = undefined;
    const error = this.takeError(item);
    this.interaction?.hideMessage(SAVED);
    if (!this._network?.closed) this.toast(error.code, MessageState.ERROR, refusalText(error), TIME_LONG);
  }

  private save(): void {
    const network = this._network;
    if (!textOf(this, 'clanNameInput'))
      return this.showInputError({ action: 'error', text: '{locale|STR_CLANS_EVENT_ENTER_CLAN_NAME}' });
    if (!network?.connected) return;
    const [oldName, oldDescription] = textsOf(network);
    const name = this.typed('clanNameInput', oldName);
    const description = this.typed('clanInfoInput', oldDescription);
    network.requestUpdateClan(name, description, XPath.string(network.details, '@logoId'));
    this._saving = name === oldName && description === oldDescription ? undefined : [oldName, oldDescription];
    this.toast(SAVED, MessageState.SUCCESS, '{locale|STR_CLAN_MESSAGE_SAVED}');
  }

  /**
   * Returns the text of an input. The input shortens long texts, so return the old text if the player didn't
   * change it.
   */
  private typed(name: string, old: string): string {
    const input = this.element(name, TextInput);
    return !input || input.text === cutToLimit(old, input.maxChars) ? old : input.text;
  }
}
