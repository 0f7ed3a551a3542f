// Calculations for sending and claiming chips.
import { BigMath } from '../../core/math/BigMath';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { balanceOf, type MemberRow } from '../../sessions/clan/records';

/** Result of the transfers dialog. */
export interface TransferAnswer {
  action: string;
  selectedToTransfer: readonly Pick<MemberRow, 'id'>[];
  /** Amount for each member, as typed. */
  amount?: string;
  claimAll?: boolean;
}

/** Returns the lowest balance of the members. */
export const largestClaim = (members: readonly MemberRow[]): number =>
  members.length ? Math.min(...members.map(balanceOf)) : 0;

/** Returns the amount that each member can really be sent, or has to give back. */
export function affordable(
  wanted: number,
  sendsOut: boolean,
  members: readonly MemberRow[],
  clanBalance: number,
): number {
  if (!(wanted > 0 && wanted < Infinity)) return 0;
  const amount = BigMath.floor(wanted, 2);
  if (!sendsOut) return Math.min(amount, Math.max(0, largestClaim(members)) || Infinity);
  // The clan's balance is unknown. The server will check it.
  if (Number.isNaN(clanBalance) || BigMath.multiply(amount, members.length) <= clanBalance) return amount;
  const share = BigMath.divide(Math.max(0, clanBalance), members.length);
  return BigMath.floor(share) || BigMath.floor(share, 2);
}

/** Returns the transfers to request, in order. `members` contains the current balances. */
export function transfersOf(
  { action, selectedToTransfer, amount = '', claimAll }: TransferAnswer,
  members: readonly MemberRow[],
): [memberId: string, amount: string][] {
  const sendsOut = action === InteractionIds.SEND_OUT;
  // A minus sign in the amount would reverse the transfer.
  if (!(claimAll && !sendsOut) && !(/^[\d.]+$/.test(amount) && Number(amount) > 0)) return [];
  if (sendsOut) return selectedToTransfer.toReversed().map(({ id }) => [id, amount]);
  return selectedToTransfer.flatMap(({ id }) => {
    const row = members.find(member => member.id === id);
    return row ? [[id, `-${claimAll ? Math.max(0, balanceOf(row)) : amount}`]] : [];
  });
}
