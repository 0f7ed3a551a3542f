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

/** What each member can be sent or has to give back of a wanted amount. */
export function affordable(
  wanted: number,
  sendsOut: boolean,
  members: readonly MemberRow[],
  clanBalance: number,
): number {
  if (!(wanted > 0 && wanted < Infinity)) return 0;
  const amount = BigMath.floor(wanted, 2);
  if (!sendsOut) return Math.min(amount, Math.max(0, largestClaim(members)) || Infinity);
  // The server knows a balance that the client doesn't.
  if (Number.isNaN(clanBalance) || BigMath.multiply(amount, members.length) <= clanBalance) return amount;
  const share = BigMath.divide(Math.max(0, clanBalance), members.length);
  return BigMath.floor(share) || BigMath.floor(share, 2);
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
