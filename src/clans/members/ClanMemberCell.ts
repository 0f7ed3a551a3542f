import { CompositeCell } from '../../composite/controls/CompositeCell';
import { asTyped, balanceOf, type MemberRow } from '../../sessions/clan/records';
import { roleLabel } from '../parts';

/** A member with their role and chips, or a player who asks to join. */
export class ClanMemberCell extends CompositeCell {
  override drawData(row: MemberRow | null | undefined): void {
    super.drawData(row);
    this.params.nickname = asTyped(row?.nickname);
    this.params.avatar = row?.avatar ?? '';
    this.params.role = roleLabel(row?.role) || '{locale|STR_CLANS_WANTS_TO_JOIN}';
    this.params.chips = row?.balance === undefined ? '' : `{currency|${balanceOf(row)}|chips}`;
  }
}
