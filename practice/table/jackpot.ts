import { type Cents, toAmount } from '../money';
import type { Hand } from '../rules/Hand';
import { makeHand } from '../rules/made';
import { payHouse, type Site, tellMoney } from '../Site';
import { xml } from '../xml';
import { cardsXml } from './changes';
import type { Change, TableState } from './TableState';

export const JACKPOT = { id: 'j1', name: 'Thunder Jackpot', wallet: 'USD', start: 12_480_35 };

/** The lowest losing hand that wins the jackpot. This happens about every 15 minutes at a full table. */
const BAD_BEAT = makeHand(['2h', '3h', '4h', '5h', '7h']).score;
/** Shares of one hundredth of the jackpot. The others split their share. */
const SHARES = { loser: 0.5, winner: 0.25, others: 0.25 };

export const jackpotXml = ({ jackpot }: Site, more: Record<string, string> = {}): string =>
  xml('BadBeatJackpot', { name: JACKPOT.name, wallet: JACKPOT.wallet, amount: toAmount(jackpot), ...more });

/** Pays out a part of the jackpot if a flush or better loses at the showdown. */
export function payBadBeat({ site, seats, settings }: TableState, hand: Hand): Change | undefined {
  const shown = hand.alive.filter(player => player.shown);
  const [winner, ...rest] = shown.toSorted((a, b) => hand.made(b.seat).score - hand.made(a.seat).score);
  const loser = rest.find(({ seat }) => hand.made(seat).score < hand.made(winner!.seat).score);
  if (!loser || hand.made(loser.seat).score < BAD_BEAT) return undefined;
  const part = site.jackpot / 100;
  const prizes = hand.players.map((player): [number, Cents] => {
    const share =
      player === loser
        ? SHARES.loser
        : player === winner
          ? SHARES.winner
          : SHARES.others / (hand.players.length - 2);
    return [player.seat, Math.floor(part * share)];
  });
  for (const [seat, prize] of prizes) {
    site.jackpot -= prize;
    const { account } = seats[seat]!;
    if (!account) continue;
    account.cash[settings.wallet]! += prize;
    payHouse(site, settings.wallet, -prize);
    tellMoney(site, account, settings.wallet);
  }
  return me =>
    xml(
      'JackpotPayout',
      { jackpotName: JACKPOT.name },
      prizes.map(([seat, prize]) => {
        const paidAmount = toAmount(prize);
        const mine = seat === me && { myPayout: paidAmount, myPayoutWallet: settings.wallet };
        const cards = [winner!.seat, loser.seat].includes(seat) && cardsXml(hand.made(seat).cards);
        return xml('JackpotWinner', { seat, paidAmount, ...mine }, cards);
      }),
    );
}
