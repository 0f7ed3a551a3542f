// Pauses that let viewers follow the game, in milliseconds. Each pause is as long as the client's animation.
// Otherwise, the clock of the next turn would start during the animation.
import type { Decision, HandEvent } from '../rules/events';
import type { Hand } from '../rules/Hand';
import { BOMB_TIME } from './changes';

export const BETWEEN_HANDS = 700;
export const DETERMINING = 2800;
/**
 * Time to decide whether to wait for the big blind. It includes the animation that may hide the new chips.
 */
export const CHOOSING = 6000;
export const JACKPOT_RAIN = 9000;

const PAUSES: Partial<Record<HandEvent['kind'], number>> = {
  post: 150,
  act: 150,
  bomb: BOMB_TIME + 500,
  uncalled: 300,
  pots: 700,
  discard: 600,
  drawn: 700,
  look: 400,
  show: 700,
  muck: 200,
  odds: 900,
  boards: 500,
  seka: 3700,
  rake: 500,
  fee: 500,
};

export function pauseAfter(event: HandEvent, hand: Hand): number {
  if (event.kind === 'cards') return hand.alive.reduce((sum, { cards }) => sum + cards.length * 70, 900);
  if (event.kind === 'board') return 700 + event.cards.length * 200 + (hand.showdown ? 700 : 0);
  if (event.kind === 'win')
    return 2700 + new Set(event.wins.map(({ pot, board, low }) => `${pot} ${board} ${low}`)).size * 1600;
  return PAUSES[event.kind] ?? 0;
}

export const thinking = ({ amount }: Decision): number =>
  amount > 0 ? 800 + Math.random() * 1200 : 500 + Math.random() * 700;
