// Texts for the cards of the bonus scenes, as label templates.
import { Screening } from '../../core/xml/Screening';
import { Lang } from '../../format/locale/Lang';
import { type PrizeOf, type PrizeTable, tellPrizes } from '../../net/parsers/lobby/prizeTable';
import type { Prizes } from '../../net/parsers/lobby/PromotionsDataParser.prizes';
import { VIPLevels } from '../../net/vocabulary/players/VIPLevels';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';

/**
 * Short codes for the `pocket` part of a currency template, by the type of the money.
 */
const POCKETS: Partial<Record<string, string>> = { GAME_BONUS: 'GB', BONUS: 'BM', TOURNAMENT_MONEY: 'TM' };

/**
 * The wallet and the pocket go through `Screening` because they become part of a template. 2, USD
 * and TM give `{currency|2|USD|pocket=TM}`. Without a pocket that part is left out, and an amount
 * that is missing or NaN becomes 0.
 */
const money = (amount: number, wallet: string, pocket: string | undefined) =>
  `{currency|${amount || 0}|${Screening.convertRawString(wallet)}${pocket ? `|pocket=${Screening.convertRawString(pocket)}` : ''}}`;

const ticketTo = (name: string) => `{locale|STR_TLOBBY_REPORT_PRIZEINFO_TXT_TICKET_TO|${name}}`;

/**
 * Takes the configured name first, then the translated one, and at last the bare number, so level
 * 3 without any name gives `{number|3}`.
 */
const levelName = (level: number) =>
  ClientAppearanceManager.getLevelName(level) ||
  (Lang.exist(`STR_LEVEL_${level}`) ? `{locale|STR_LEVEL_${level}}` : `{number|${level}}`);

export interface Card {
  readonly kind: string;
  readonly text: string;
}

/**
 * An empty tournament name falls back to `to`.
 */
const nameOfTournament = ({ tournament, to }: PrizeOf<'ticket'>) =>
  Screening.convertRawString(tournament ?? '') || to;

/** `kind` is the last part of the animation's name. */
const REVEALED: PrizeTable<Card> = {
  // Cash has no pocket. A type without a short code is shown under its own name, unlike in
  // `pickedMoney`, which then leaves the pocket out.
  money: ({ amount, wallet, type }) => ({
    kind: type === 'TOURNAMENT_MONEY' ? 'TM' : 'Cash',
    text: money(amount, wallet, type === 'CASH' ? '' : (POCKETS[type] ?? type)),
  }),
  ticket: ticket => {
    // A missing count means one ticket, and only larger counts are written: 2 gives "2 x " before
    // the name.
    const { count = 1 } = ticket;
    return { kind: 'Ticket', text: (count > 1 ? `${count} x ` : '') + ticketTo(nameOfTournament(ticket)) };
  },
  randomPrize: ({ name }) => ({ kind: 'Random', text: name }),
  cpLevel: ({ level }) => ({ kind: 'Level', text: levelName(level) }),
  offlinePrize: ({ comment }) => ({ kind: 'Offline', text: comment }),
  flatAmount: null,
  upgradeCpLevel: null,
};

/** Returns the cards of a bonus in the order in which they are revealed. */
export function revealedCards({ money: sums = [], cpLevel = [], ...others }: Prizes): Card[] {
  // The map keeps one entry per level, at the place of its first occurrence: levels 3, 5, 3 give
  // 3, 5.
  const levels = new Map(cpLevel.map(prize => [prize.level, prize]));
  // `toReversed` makes a copy, so the caller's prizes keep their order.
  return tellPrizes({ ...others, money: sums.toReversed(), cpLevel: [...levels.values()] }, REVEALED);
}

/**
 * Everything except cash gets the kind of tournament money, bonus money included.
 */
const pickedMoney = ({ amount, wallet, type }: PrizeOf<'money' | 'flatAmount'>): Card => ({
  kind: type === 'CASH' ? VIPLevels.PRIZE_MONEY : VIPLevels.PRIZE_TM,
  text: money(amount, wallet, POCKETS[type]),
});

const pickedLevel = ({ level }: PrizeOf<'cpLevel' | 'upgradeCpLevel'>): Card => ({
  kind: VIPLevels.PRIZE_CP_LEVEL,
  text: `{locale|STR_BONUS_PRIZE_LEVEL} ${levelName(level)}`,
});

/**
 * The kinds are keys of `RandomBonusesAnimation.SKINS_MAP`, so a new kind here also needs an icon
 * there.
 */
const PICKED: PrizeTable<Card> = {
  money: pickedMoney,
  flatAmount: pickedMoney,
  offlinePrize: ({ comment }) => ({ kind: VIPLevels.PRIZE_OFFLINE, text: comment }),
  ticket: ({ to }) => ({ kind: VIPLevels.PRIZE_TICKET, text: ticketTo(to) }),
  // Random prizes use the offline kind and therefore its icon.
  randomPrize: ({ name }) => ({ kind: VIPLevels.PRIZE_OFFLINE, text: name }),
  cpLevel: pickedLevel,
  upgradeCpLevel: pickedLevel,
};

/** Returns the single prize that a card in the random bonus shows. */
export const pickedCard = (prizes: Prizes = {}): Card | undefined => tellPrizes(prizes, PICKED)[0];

/** Returns the text for the prize of the picked card. */
export const drawnText = (bonus: Prizes & { readonly status?: string }): string =>
  bonus.status === 'CANCELED'
    ? '{locale|STR_BONUS_RANDOM_EXPIRED}'
    : `{locale|STR_BONUS_RANDOM_WIN|${pickedCard(bonus)?.text ?? ''}}`;
