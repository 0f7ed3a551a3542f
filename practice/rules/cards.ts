import type { Random } from '../Random';

/** A rank and a suit: "ah" is the ace of hearts, "tc" the ten of clubs. */
export type Card = string;

/** What others see of a card. */
export const BACK: Card = 'xx';

export const RANKS = '23456789tjqka';
const DECK: readonly Card[] = [...RANKS].flatMap(rank => [...'cdhs'].map(suit => rank + suit));

export const shuffledDeck = (random: Random): Card[] => random.shuffled(DECK);
