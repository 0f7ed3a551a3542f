/*
 * Turns a transfer into the parameters of a history cell. The sign of the amount decides the
 * wording and the format: "-50" reads as claimed with "amountMinus", "50" as sent with
 * "amountPlus".
 */
import { CompositeCell } from '../../composite/controls/CompositeCell';
import { ClanRole } from '../../net/vocabulary/players/ClanRole';
import { asTyped, type TransferRow } from '../../sessions/clan/records';
import { roleRank } from '../parts';

/** A transfer in two lines: sender and amount, then recipient and time. */
export class ClanTransferHistoryCell extends CompositeCell {
  override drawData(data: TransferRow | null | undefined): void {
    // Without data, the cell ignores touches.
    super.drawData(null);
    // A record without an amount counts as no data, so the parameters of a reused cell are
    // overwritten instead of keeping the previous transfer.
    const row = data?.amount ? data : undefined;
    const amount = Number(row?.amount);
    const claimed = amount < 0;
    // The icon is named by the rank, such as "2" for a director. An unknown role has none.
    const icon = (role: string | undefined) => (roleRank(role) < 0 ? '' : String(roleRank(role)));
    const info = claimed ? '{locale|STR_CLANS_HISTORY_CLAIMED}' : '{locale|STR_CLANS_HISTORY_SENT}';
    const shown = {
      initiator: asTyped(row?.initiatorNick),
      initiatorStatus: row?.initiatorNick ? icon(row.initiatorRole) : '',
      recipient: asTyped(row?.recipientNick),
      recipientStatus: row?.recipientRole === ClanRole.MEMBER ? '' : icon(row?.recipientRole),
      info: row ? info : '',
      amount: row ? `{currency|${amount}|chips}` : '',
      amountFormat: claimed ? 'amountMinus' : 'amountPlus',
      date: row?.date ? `{date|DF_dayTime|${asTyped(row.date)}}` : '',
    };
    for (const [name, value] of Object.entries(shown)) this.params[name] = value;
  }
}
