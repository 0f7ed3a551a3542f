import { BigMath } from '../../../core/math/BigMath';
import { Screening } from '../../../core/xml/Screening';
import { Lang } from '../../../format/locale/Lang';
import type { Prizes } from '../../../net/parsers/lobby/PromotionsDataParser.prizes';
import { VIPLevels } from '../../../net/vocabulary/players/VIPLevels';
import { ClientAppearanceManager } from '../../games/ClientAppearanceManager';

/** One kind of prize that a level brings, and how much of it. */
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

/** Adds the prize of a bonus to a list, or its amount to the same prize there. One of a kind that isn't shown is none. */
export function parsePrize(bonus: Bonus, prizes: LevelPrize[]): void {
  const found = bonus.status !== VIPLevels.STATUS_FAILED && prizeOf(bonus);
  if (!found) return;
  const prize = { amount: 1, ...found };
  const same = prizes.find(({ id, type }) => id === prize.id && type === prize.type);
  if (same) same.amount = BigMath.sum(same.amount, prize.amount);
  else prizes.push({ ...prize, priority: VIPLevels.PRIORITY.indexOf(prize.type) });
}

/** A new list: the earlier prizes and those of the bonuses, in the order in which they are shown. */
export function gatherPrizes(
  bonuses: readonly Bonus[] = [],
  earlier: readonly LevelPrize[] = [],
): LevelPrize[] {
  const prizes = earlier.map(prize => ({ ...prize }));
  for (const bonus of bonuses) parsePrize(bonus, prizes);
  return prizes.toSorted((a, b) => a.priority - b.priority);
}

const named = (type: string, name: string) => ({ type, id: name, name });

function prizeOf(bonus: Bonus): (Omit<LevelPrize, 'priority' | 'amount'> & { amount?: number }) | undefined {
  const money = bonus.money?.[0] ?? bonus.flatAmount?.[0];
  const [offline, ticket, level, random] = [
    bonus.offlinePrize?.[0],
    bonus.ticket?.[0],
    bonus.cpLevel?.[0],
    bonus.randomPrize?.[0],
  ];
  if (money) {
    const type = money.type === 'TOURNAMENT_MONEY' ? VIPLevels.PRIZE_TM : VIPLevels.PRIZE_MONEY;
    return { ...named(type, money.wallet), amount: money.amount || 0 };
  }
  if (offline) return named(VIPLevels.PRIZE_OFFLINE, offline.comment);
  if (ticket) return { type: VIPLevels.PRIZE_TICKET, id: ticket.tournamentSettingsId, name: ticket.to };
  if (level) return named(VIPLevels.PRIZE_CP_LEVEL, levelTitle(level.level, level.levelName));
  return random && named(VIPLevels.PRIZE_RANDOM, random.name);
}

function levelTitle(level: number, levelName: string | undefined): string {
  const key = `STR_LEVEL_${level}`;
  const name =
    ClientAppearanceManager.getLevelName(level) ||
    (Lang.exist(key)
      ? `{locale|${key}}`
      : Screening.convertRawString(levelName || (Number.isNaN(level) ? '' : level)));
  return name && `{locale|STR_LEVEL} ${name}`;
}
