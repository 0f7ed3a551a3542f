// The four open-face games and their attributes in rows and details.
import { toAmount, type Cents } from '../money';
import { FULL_DECK } from '../rules/cards';
import { type GameRules, NO_LIMIT_HOLDEM, type OpenFaceRules } from '../rules/GameRules';
import { JOKERS } from './scoring';

/**
 * Returns the rules of a Pineapple game. In "OH" games, a round is one hand and all players place their cards
 * at the same time.
 */
export function pineapple(game = 'OFC_PINEAPPLE', more: Partial<OpenFaceRules> = {}): GameRules {
  const together = game.endsWith('_OH');
  return {
    ...NO_LIMIT_HOLDEM,
    game,
    deck: game.startsWith('JOKER') ? [...FULL_DECK, ...JOKERS] : FULL_DECK,
    openFace: { games: together ? 1 : 3, together, fantasy: 'CLASSIC', royalty: 'AMERICAN', ...more },
  };
}

/** Returns the settings of a cash table. Its blinds are the value of a point. */
export const openFaceTable = (point: Cents, rules = pineapple()) => ({
  rules,
  small: point,
  big: point,
  cap: point * 50,
  minBuyIn: point * 50,
  maxBuyIn: point * 200,
});

/** Returns the name of a game. Open-face games have no limit in their name. */
export const gameName = ({ game, limit, openFace }: GameRules): string =>
  openFace ? game : `${game}_${limit}`;

export const openFaceParameters = ({ openFace }: GameRules, point: Cents) =>
  openFace && {
    pointScore: toAmount(point),
    scoring: 'SCORING_1_6',
    royalty: openFace.royalty,
    fantasy: openFace.fantasy,
  };
