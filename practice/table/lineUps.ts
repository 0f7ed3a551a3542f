// The players of the next hand and their blinds.
import type { Random } from '../Random';
import { type Card, rankOf, shuffledDeck } from '../rules/cards';
import type { Entry } from '../rules/events';
import { hasBlinds } from '../rules/GameRules';
import { behind, lineUp, lineUpAt, type Lineup, missedBlinds, type Posting } from '../rules/positions';
import { xml } from '../xml';
import { flags } from './messages';
import type { TableSettings } from './TableSettings';
import type { TableState } from './TableState';

export const postsBlinds = ({ rules, flipOut }: TableSettings): boolean => hasBlinds(rules) && !flipOut;

export function nextLineUp({ seats, settings, dealer }: TableState, button?: number): Lineup | undefined {
  const ready = seats.flatMap((seated, seat) =>
    seated && (!seated.out || settings.dealsAbsent) && seated.stack > 0
      ? [{ seat, owes: seated.owes, waits: seated.waits }]
      : [],
  );
  if (settings.house && !ready.some(({ seat }) => seats[seat]!.account)) return undefined;
  if (button === undefined && postsBlinds(settings)) return lineUp(dealer.positions, ready);
  return lineUpAt(button ?? behind(ready, dealer.positions?.button ?? -1)[0]?.seat ?? 0, ready);
}

export function postOf({ rules, small, big }: TableSettings, { blind, dead }: Posting): Entry['post'] {
  if (blind === 'small') return { name: 'PostSmallBlind', amount: small };
  return blind && { name: rules.bigBlind ?? 'PostBigBlind', amount: big, dead: dead ? small : 0 };
}

/**
 * Updates the blinds that each player owes. Players in the hand owe nothing, and the others owe the blinds
 * that pass them.
 */
export function noteBlinds(table: TableState, next: Lineup): void {
  table.seats.forEach((seated, seat) => {
    if (!seated) return;
    seated.mayWait = next.dealt.every(each => each.seat !== seat);
    if (!seated.mayWait) {
      seated.owes = { big: false, small: false };
      seated.missed = 0;
      if (!seated.waits) return;
      seated.waits = false;
      table.tellOne(seat, xml('GameFlagsChange', { flags: flags(seated) }));
    } else {
      const { big, small } = missedBlinds(seat, table.dealer.positions, next);
      // A new player who waits owes only the big blind.
      seated.owes = {
        big: seated.owes.big || big,
        small: seated.owes.small || (small && (seated.out || !seated.owes.big)),
      };
      seated.missed++;
    }
  });
}

/** Returns one card for each seat. The seat with the first button gets the highest card. */
export function determineDealer(
  { button, dealt }: Pick<Lineup, 'button'> & { dealt: readonly { seat: number }[] },
  random: Random,
  deck?: readonly Card[],
): string {
  const ranks = new Map(shuffledDeck(random, deck).map(card => [rankOf(card), card]));
  const cards = [...ranks.values()].slice(0, dealt.length);
  const [highest] = cards.splice(cards.indexOf(cards.toSorted((a, b) => rankOf(b) - rankOf(a))[0]!), 1);
  const each = dealt.map(({ seat }) => xml('Card', { seat }, seat === button ? highest : cards.pop()));
  return xml('DetermineDealer', { dealer: button }, each);
}
