/*
 * Turns the state of a deal into rows for a list, with texts and the names of their formats. Each
 * kind of deal adds its own prize fields to a player's row, but only if it has an amount for that
 * seat. The players are sorted before the total is added, so it stays last. Of the prizes, only
 * those of the offer selected by `deal.dealType` are summed up.
 */
import { BigMath } from '../../core/math/BigMath';
import { Lang } from '../../format/locale/Lang';
import type { Change } from '../../sessions/table/state/records';

export type DealInfo = Change<'getDealState'>;

export const DEAL_COLUMNS_ORDER: readonly string[] = ['BY_PLACES', 'ICM', 'EQUAL', 'CUSTOM'];

const ACCEPTED = {
  icon0: 'iconDealmakingAccepted',
  skin: 'Accepted',
  textFormat_nick: 'acceptDeal',
  textFormat_chips: 'acceptDeal',
};

interface Wording {
  nickAt(seat: number): string;
  money(amount: number): string;
}

/**
 * Returns one row for each player, sorted by stack, with the amounts of each kind of deal. The last row has
 * the sums.
 */
export function dealRows(deal: DealInfo, { nickAt, money }: Wording) {
  const prize = (type: string, amount: number, format: string) => ({
    [`prize_${type}`]: money(amount || 0),
    [`textFormat_prize_${type}`]: format,
  });
  const players = deal.currentGameInfo.map(({ seat, payout, chips, accepted }) => {
    const row = {
      seat,
      payout,
      chips,
      sortChips: chips || 0,
      nick: nickAt(seat),
      chipLeader: seat === deal.chipLeader,
    };
    // `accepted` counts only during the acceptance; otherwise the row has the plain formats.
    const formats =
      deal.acceptance && accepted ? ACCEPTED : { textFormat_nick: 'nick', textFormat_chips: 'chips' };
    for (const { dealType, seatAmount } of deal.dealMakingInfo) {
      const share = seatAmount.find(each => each.seat === seat);
      if (share) Object.assign(row, prize(dealType, share.amount, 'prize'));
    }
    return { ...row, ...formats, chipsFormat: `{number|${row.sortChips}}` };
  });
  // For two stacks of 300, the first part is 0, and the second puts the chip leader first.
  players.sort((a, b) => b.sortChips - a.sortChips || Number(b.chipLeader) - Number(a.chipLeader));
  // BigMath adds 0.1, 0.2 and 0.3 to exactly 0.6, where plain numbers would give
  // 0.6000000000000001.
  const sum = (amounts: number[]) => amounts.reduce((total, amount) => BigMath.sum(total, amount || 0), 0);
  const offer = deal.dealMakingInfo.find(({ dealType }) => dealType === deal.dealType);
  const chips = sum(players.map(({ sortChips }) => sortChips));
  const total = {
    nick: `${Lang.lang('STR_TOTAL')}:`,
    sortChips: -2,
    chips,
    chipsFormat: `{number|${chips}}`,
    textFormat_nick: 'total',
    textFormat_chips: 'total',
    ...(offer && prize(offer.dealType, sum(offer.seatAmount.map(({ amount }) => amount)), 'total')),
  };
  return [...players, total];
}
