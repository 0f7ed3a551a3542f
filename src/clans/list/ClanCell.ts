/*
 * Fills a list cell from a clan record: the logo hash becomes a skin, the role becomes a label and
 * picks the manager or member format, and a missing record is accepted.
 */
import { CompositeCell } from '../../composite/controls/CompositeCell';
import { manages } from '../../sessions/clan/records';
import { logoSkin, roleLabel } from '../parts';

/** One of the player's clans. */
export class ClanCell extends CompositeCell {
  override drawData(clan: { myRole: string; logoHash: string } | null | undefined): void {
    super.drawData(clan);
    this.params.logo = logoSkin(this.theme, clan?.logoHash);
    this.params.role = roleLabel(clan?.myRole);
    this.params.roleFormat = manages(clan?.myRole) ? 'manager' : 'member';
  }
}
