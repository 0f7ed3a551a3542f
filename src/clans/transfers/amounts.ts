// The arithmetic of sending chips out and claiming them back.
import { BigMath } from '../../core/math/BigMath';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { balanceOf, type MemberRow } from '../../sessions/clan/records';

/** What the transfers dialog answers with. */
export interface TransferAnswer {
  action: string;
  selectedToTransfer: readonly Pick<MemberRow, 'id'>[];
  /** For each member, as it stands in the input. */
  amount?: string;
  claimAll?: boolean;
}

/** What the poorest of them has. */
export const largestClaim = (members: readonly MemberRow[]): number =>
  members.length ? Math.min(...members.map(balanceOf)) : 0;

/** The most for each member. Where it would be 0 although there may be chips, the server is left to judge. */
export function amountLimit(sendsOut: boolean, members: readonly MemberRow[], clanBalance: number): number {
  if (!sendsOut) return largestClaim(members) || Infinity;
  if (clanBalance === 0) return 0;
  const share = members.length && clanBalance ? BigMath.divide(clanBalance, members.length) : 0;
  return BigMath.floor(share) || BigMath.round(share) || Infinity;
}

/** The transfers to ask for, in their order. `members` has the balances as they are now. */
export function transfersOf(
  { action, selectedToTransfer, amount = '', claimAll }: TransferAnswer,
  members: readonly MemberRow[],
): [memberId: string, amount: string][] {
  const sendsOut = action === InteractionIds.SEND_OUT;
  // A sign in the amount would turn the transfer round.
  if (!(claimAll && !sendsOut) && !(/^[\d.]+$/.test(amount) && Number(amount) > 0)) return [];
  if (sendsOut) return selectedToTransfer.toReversed().map(({ id }) => [id, amount]);
  return selectedToTransfer.flatMap(({ id }) => {
    const row = members.find(member => member.id === id);
    return row ? [[id, `-${claimAll ? Math.max(0, balanceOf(row)) : amount}`]] : [];
  });
}
