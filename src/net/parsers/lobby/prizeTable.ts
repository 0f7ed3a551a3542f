import type { Prizes } from './PromotionsDataParser.prizes';

export type PrizeOf<Kind extends keyof Prizes> = NonNullable<Prizes[Kind]>[number];

/**
 * What a place makes of the prizes, in the order in which they show there; null for a kind that doesn't. A new kind compiles
 * once each place has said it.
 */
export type PrizeTable<Result> = {
  readonly [Kind in keyof Prizes]-?: ((prize: PrizeOf<Kind>) => Result) | null;
};

export const tellPrizes = <Result>(prizes: Prizes, table: PrizeTable<Result>): Result[] =>
  Object.entries(table).flatMap(([kind, tell]) =>
    tell ? (prizes[kind as keyof Prizes] ?? []).map(prize => tell(prize as never)) : [],
  );
