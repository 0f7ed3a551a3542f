// What a player's points can be exchanged for.
import { BigMath } from '../../core/math/BigMath';
import { cpExchangeInfo } from '../../net/parsers/records/NetworkDataParser.wallets';

export type OfferGroup = ReturnType<typeof cpExchangeInfo>[number];
export type Offer = OfferGroup['rates'][number] & {
  readonly enabled: boolean;
  /** The period whose limit forbids it, where the points would do. */
  readonly limit: string | undefined;
};

/** Where the player's choice is in fresh groups. A wallet may have one for its cash and one for its bonus money. */
export function indexOfChosen(groups: readonly OfferGroup[], chosen: OfferGroup | undefined): number {
  const ofWallet = groups.filter(({ wallet }) => wallet === chosen?.wallet);
  return Math.max(0, groups.indexOf(ofWallet.find(({ type }) => type === chosen?.type) ?? ofWallet[0]!));
}

/** The money that the group may still give; below 0 when it has given more. */
export const stillAllowed = ({ limit }: Pick<OfferGroup, 'limit'>): number =>
  limit ? BigMath.sum(limit.limitAmount, -(limit.playerExchangeAmount || 0)) : Infinity;

export function offersOf(group: Pick<OfferGroup, 'rates' | 'limit'>, points: number): Offer[] {
  const allowed = stillAllowed(group);
  return group.rates.map(rate => {
    const [affordable, withinLimit] = [points >= rate.cpAmount, allowed >= rate.amount];
    return {
      ...rate,
      enabled: affordable && withinLimit,
      limit: affordable && !withinLimit ? group.limit?.period : undefined,
    };
  });
}

export const pointsText = ({ cpAmount }: Offer): string =>
  `{currency|${cpAmount}} {wallet|COMPPOINTS|shortName}`;
