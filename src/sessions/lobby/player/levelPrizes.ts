import { BigMath } from '../../../core/math/BigMath';
import { Screening } from '../../../core/xml/Screening';
import { Lang } from '../../../format/locale/Lang';
import { type PrizeOf, type PrizeTable, tellPrizes } from '../../../net/parsers/lobby/prizeTable';
import type { Prizes } from '../../../net/parsers/lobby/PromotionsDataParser.prizes';
import { VIPLevels } from '../../../net/vocabulary/players/VIPLevels';
import { ClientAppearanceManager } from '../../games/ClientAppearanceManager';

/** One kind of prize for reaching a level, with its amount. */
export interface LevelPrize {
  readonly id?: string | undefined;
  /** One of `VIPLevels.PRIORITY`. */
  readonly type: string;
  /** A text or a label template. */
  readonly name?: string;
  amount: number;
  readonly priority: number;
}

type Bonus = Prizes & { readonly status?: string };
type Found = Omit<LevelPrize, 'priority' | 'amount'> & { amount?: number };

/**
 * Adds the prize of a bonus to a list. If the list already has the same prize, only the amount is added. Ignores
 * kinds that aren't shown.
 */
export function parsePrize(bonus: Bonus, prizes: LevelPrize[]): void {
  const found = bonus.status !== VIPLevels.STATUS_FAILED && tellPrizes(bonus, FOUND)[0];
  if (!found) return;
  const prize = { amount: 1, ...found };
  const same = prizes.find(({ id, type }) => id === prize.id && type === prize.type);
  if (same) same.amount = BigMath.sum(same.amount, prize.amount);
  else prizes.push({ ...prize, priority: VIPLevels.PRIORITY.indexOf(prize.type) });
}

/** Returns a new list with the earlier prizes and those of the bonuses, in display order. */
export function gatherPrizes(
  bonuses: readonly Bonus[] = [],
  earlier: readonly LevelPrize[] = [],
): LevelPrize[] {
  const prizes = earlier.map(prize => ({ ...prize }));
  for (const bonus of bonuses) parsePrize(bonus, prizes);
  return prizes.toSorted((a, b) => a.priority - b.priority);
}

const named = (type: string, name: string) => ({ type, id: name, name });

const moneyPrize = ({ amount, wallet, type }: PrizeOf<'money' | 'flatAmount'>): Found => ({
  ...named(type === 'TOURNAMENT_MONEY' ? VIPLevels.PRIZE_TM : VIPLevels.PRIZE_MONEY, wallet),
  amount: amount || 0,
});

/** Only the first prize of a bonus is used. */
const FOUND: PrizeTable<Found> = {
  money: moneyPrize,
  flatAmount: moneyPrize,
  offlinePrize: ({ comment }) => named(VIPLevels.PRIZE_OFFLINE, comment),
  ticket: ({ tournamentSettingsId, to }) => ({
    type: VIPLevels.PRIZE_TICKET,
    id: tournamentSettingsId,
    name: to,
  }),
  cpLevel: ({ level, levelName }) => named(VIPLevels.PRIZE_CP_LEVEL, levelTitle(level, levelName)),
  randomPrize: ({ name }) => named(VIPLevels.PRIZE_RANDOM, name),
  upgradeCpLevel: null,
};

function levelTitle(level: number, levelName: string | undefined): string {
  const key = `STR_LEVEL_${level}`;
  const name =
    ClientAppearanceManager.getLevelName(level) ||
    (Lang.exist(key)
      ? `{locale|${key}}`
      : Screening.convertRawString(levelName || (Number.isNaN(level) ? '' : level)));
  return name && `{locale|STR_LEVEL} ${name}`;
}
