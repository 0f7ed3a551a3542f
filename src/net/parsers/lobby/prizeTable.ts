import type { Prizes } from './PromotionsDataParser.prizes';

export type PrizeOf<Kind extends keyof Prizes> = NonNullable<Prizes[Kind]>[number];

/**
 * Converts each kind of prize for one part of the client, in display order. A kind with null isn't shown. All kinds
 * are required, so a new kind only compiles when each part handles it.
 */
export type PrizeTable<Result> = {
  readonly [Kind in keyof Prizes]-?: ((prize: PrizeOf<Kind>) => Result) | null;
};

export const tellPrizes = <Result>(prizes: Prizes, table: PrizeTable<Result>): Result[] =>
  Object.entries(table).flatMap(([kind, tell]) =>
    tell ? (prizes[kind as keyof Prizes] ?? []).map(prize => tell(prize as never)) : [],
  );
