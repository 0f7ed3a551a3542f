/*
 * Lets the user pick a new role for one member. The list is filled when the dialog is configured;
 * opening stores the member and preselects their present role. The accept button follows the
 * selection, and the answer joins the stored member with the picked role.
 */
import { List } from '../../controls/lists/List';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Dialog } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { PokerProtocol } from '../../net/vocabulary/protocol/PokerProtocol';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { asTyped } from '../../sessions/clan/records';
import { roleLabel, roleRank } from '../parts';

/** Dialog for changing a member's role. Its actions contain `nickname`, `memberId` and the chosen `role`. */
export class DialogClanRole extends Dialog {
  private _member = { nickname: '', memberId: '', role: '' };

  override get id(): string {
    return InteractionIds.DIALOG_CLAN_ROLE;
  }

  override configurateDialog(): void {
    const { list } = this;
    if (!list) return;
    // The rows keep the order of CLAN_STATUSES. prepareForOpen() relies on it, as it uses
    // roleRank() as the row's index.
    list.dataProvider = new ArrayCollection(
      PokerProtocol.CLAN_STATUSES.map(role => ({ role, labelFormat: roleLabel(role) })),
    );
    list.addEvent(SimpleCall.SELECT, this.refreshAccept, this);
  }

  /** The nickname is not escaped. */
  override prepareForOpen(
    record: OpenRecord & { nickname?: string; memberId?: string; role?: string },
  ): void {
    super.prepareForOpen(record);
    const { nickname = '', memberId = '', role = '' } = record;
    this._member = { nickname, memberId, role };
    this.title = `{locale|STR_CLANS_SET_ROLE_TITLE|${asTyped(nickname)}}`;
    // An unknown role has rank -1, so no row is selected and the accept button stays disabled.
    if (this.list) this.list.selectedIndex = roleRank(role);
    this.refreshAccept();
  }

  override getActionData(data: ActionData): ActionData {
    // The chosen role comes last, so it replaces the old role held in _member.
    return Object.assign(super.getActionData(data), this._member, { role: this.chosen });
  }

  private get list(): List | undefined {
    return this.element('rolesList', List);
  }

  private get chosen(): string | undefined {
    return this.list?.selectedItem?.role;
  }

  private refreshAccept(): void {
    // For a MEMBER, picking MANAGER enables the button, and going back to MEMBER disables it.
    if (this.buttonAccept) this.buttonAccept.enabled = !!this.chosen && this.chosen !== this._member.role;
  }
}
