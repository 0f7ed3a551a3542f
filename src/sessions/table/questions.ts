// What the server asks of the players at a table, as the kept state holds it.
import type { ITableSession } from './ITableSession';
import type { Answered, WaitingForRebuyChange } from './state/records';

/** The parts of the kept state that ask for something, in the order in which their dialogs lie over each other. */
export const QUESTIONS = [
  'dealState',
  'mutualActions',
  'captchaState',
  'waitingForRebuy',
  'rematch',
] as const;
export type Question = (typeof QUESTIONS)[number];

/**
 * `listed`: the server waits for the player, whatever he has said. `me`: he is to be asked. `others`: it waits for others,
 * too.
 */
export function rebuyAsks(
  wait: (Pick<WaitingForRebuyChange, 'seats'> & Answered) | undefined,
  mySeat: number,
) {
  const seats = wait?.seats ?? [];
  const listed = seats.some(({ id }) => id === mySeat);
  return {
    listed,
    me: listed && !wait?.declined && !wait?.sent,
    others: seats.some(({ id }) => id !== mySeat),
  };
}

/** Whether the table shows a countdown that is none of a turn. */
export function countsDown({
  buyIn,
  gameState,
  details,
}: Pick<ITableSession, 'buyIn' | 'gameState' | 'details'>): boolean {
  return !!(buyIn?.time || details.tiBreak?.active || QUESTIONS.some(question => gameState?.[question]));
}
