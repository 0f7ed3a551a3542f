import { BigMath } from '../../core/math/BigMath';
import type { Change } from '../../sessions/table/state/records';

export type KnockoutPayouts = Change<'getKnockoutPayouts'>;

/** Knockout of one or more players. Lists about winners have the order of `seats`. */
export interface Knockout {
  readonly seats: number[];
  readonly busted: number[];
  readonly amountsChanges: (number | undefined)[];
  readonly prizes: number[][];
  readonly jackpotWinsCount: number;
  /** Time after the start of this knockout. Undefined if it has no such phase. */
  readonly bountyAt: number | undefined;
  readonly jackpotAt: number | undefined;
  readonly showTime: number;
}

const seatsIn = (text: string) => text.split(',').map(Number);
const rankOf = (busted: string) => (/^(0|[1-9]\d*)$/.test(busted) ? Number(busted) : Number.MAX_SAFE_INTEGER);

/**
 * Returns the knockouts in the order in which they are shown. With `summed`, adds all jackpot prizes of a
 * seat.
 */
export function knockoutsOf(data: KnockoutPayouts, summed: boolean): Knockout[] {
  const {
    bustedPlayerAnimationTimeout: bustedTime = 0,
    koAnimationTimeout = 0,
    bountyJpAnimationTimeout = 0,
  } = data;
  const changes = new Map<number, number>();
  for (const { seat, selfBountyChange } of data.knockoutPayouts) {
    if (selfBountyChange) changes.set(seat, BigMath.sum(changes.get(seat), selfBountyChange));
  }
  const won = new Map<number, number[]>();
  for (const { seat, prize } of data.bountyJpWins.flatMap(({ winners }) => winners)) {
    const earlier = won.get(seat) ?? [];
    won.set(seat, summed ? [BigMath.sum(earlier[0], prize)] : [...earlier, prize]);
  }
  const winners = new Map(data.knockouts.map(knockout => [knockout.busted, seatsIn(knockout.winners)]));
  return [...winners]
    .toSorted(([a], [b]) => rankOf(a) - rankOf(b))
    .map(([busted, seats]) => {
      const amountsChanges = seats.map(seat => changes.get(seat));
      const prizes = seats.map(seat => won.get(seat) ?? []);
      const jackpotWinsCount = prizes.findLast(list => list.length)?.length ?? 0;
      const raises = amountsChanges.some(Boolean);
      const settled = bustedTime + (raises ? koAnimationTimeout : 0);
      return {
        seats,
        busted: seatsIn(busted),
        amountsChanges,
        prizes,
        jackpotWinsCount,
        bountyAt: raises ? bustedTime : undefined,
        jackpotAt: jackpotWinsCount ? settled : undefined,
        showTime: settled + jackpotWinsCount * bountyJpAnimationTimeout,
      };
    });
}
