// Offers for exchanging a player's points.
import { BigMath } from '../../core/math/BigMath';
import { cpExchangeInfo } from '../../net/parsers/records/NetworkDataParser.wallets';

export type OfferGroup = ReturnType<typeof cpExchangeInfo>[number];
export type Offer = OfferGroup['rates'][number] & {
  readonly enabled: boolean;
  /** Set if the player has enough points, but has reached the limit of this period. */
  readonly limit: string | undefined;
};

/** Finds the player's choice in new groups. A wallet may have one group for cash and one for bonus money. */
export function indexOfChosen(groups: readonly OfferGroup[], chosen: OfferGroup | undefined): number {
  const ofWallet = groups.filter(({ wallet }) => wallet === chosen?.wallet);
  return Math.max(0, groups.indexOf(ofWallet.find(({ type }) => type === chosen?.type) ?? ofWallet[0]!));
}

/** Returns the money that the group may still pay out. Negative if it has paid too much. */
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
