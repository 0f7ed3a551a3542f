// What the bonus scenes write on their cards, as label templates.
import { Screening } from '../../core/xml/Screening';
import { Lang } from '../../format/locale/Lang';
import type { Prizes } from '../../net/parsers/lobby/PromotionsDataParser.prizes';
import { VIPLevels } from '../../net/vocabulary/players/VIPLevels';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';

const POCKETS: Partial<Record<string, string>> = { GAME_BONUS: 'GB', BONUS: 'BM', TOURNAMENT_MONEY: 'TM' };

const money = (amount: number, wallet: string, pocket: string | undefined) =>
  `{currency|${amount || 0}|${Screening.convertRawString(wallet)}${pocket ? `|pocket=${Screening.convertRawString(pocket)}` : ''}}`;

const ticketTo = (name: string) => `{locale|STR_TLOBBY_REPORT_PRIZEINFO_TXT_TICKET_TO|${name}}`;

const levelName = (level: number) =>
  ClientAppearanceManager.getLevelName(level) ||
  (Lang.exist(`STR_LEVEL_${level}`) ? `{locale|STR_LEVEL_${level}}` : `{number|${level}}`);

export interface Card {
  readonly kind: string;
  readonly text: string;
}

/** The cards of a bonus in the order of their reveal; the kind ends the name of the animation. */
export function revealedCards({
  money: sums = [],
  ticket = [],
  randomPrize = [],
  cpLevel = [],
  offlinePrize = [],
}: Prizes): Card[] {
  return [
    ...sums.toReversed().map(({ amount, wallet, type }) => ({
      kind: type === 'TOURNAMENT_MONEY' ? 'TM' : 'Cash',
      text: money(amount, wallet, type === 'CASH' ? '' : (POCKETS[type] ?? type)),
    })),
    ...ticket.map(({ count = 1, tournament, to }) => ({
      kind: 'Ticket',
      text: (count > 1 ? `${count} x ` : '') + ticketTo(Screening.convertRawString(tournament ?? '') || to),
    })),
    ...randomPrize.map(({ name }) => ({ kind: 'Random', text: name })),
    ...[...new Set(cpLevel.map(({ level }) => level))].map(level => ({
      kind: 'Level',
      text: levelName(level),
    })),
    ...offlinePrize.map(({ comment }) => ({ kind: 'Offline', text: comment })),
  ];
}

/** The one prize that a card of the pick shows. */
export function pickedCard(prizes: Prizes | undefined): Card | undefined {
  const sum = prizes?.money?.[0] ?? prizes?.flatAmount?.[0];
  const level = prizes?.cpLevel?.[0] ?? prizes?.upgradeCpLevel?.[0];
  const [offline, ticket, random] = [
    prizes?.offlinePrize?.[0],
    prizes?.ticket?.[0],
    prizes?.randomPrize?.[0],
  ];
  if (sum)
    return {
      kind: sum.type === 'CASH' ? VIPLevels.PRIZE_MONEY : VIPLevels.PRIZE_TM,
      text: money(sum.amount, sum.wallet, POCKETS[sum.type]),
    };
  if (offline) return { kind: VIPLevels.PRIZE_OFFLINE, text: offline.comment };
  if (ticket) return { kind: VIPLevels.PRIZE_TICKET, text: ticketTo(ticket.to) };
  if (random) return { kind: VIPLevels.PRIZE_OFFLINE, text: random.name };
  return (
    level && {
      kind: VIPLevels.PRIZE_CP_LEVEL,
      text: `{locale|STR_BONUS_PRIZE_LEVEL} ${levelName(level.level)}`,
    }
  );
}

/** What the picked card has brought. */
export const drawnText = (bonus: Prizes & { readonly status?: string }): string =>
  bonus.status === 'CANCELED'
    ? '{locale|STR_BONUS_RANDOM_EXPIRED}'
    : `{locale|STR_BONUS_RANDOM_WIN|${pickedCard(bonus)?.text ?? ''}}`;
