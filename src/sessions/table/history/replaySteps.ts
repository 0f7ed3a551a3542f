// The steps of a recorded hand, and the streets that a replay can jump to.
import type { INode } from '../../../core/xml/INode';
import { GameTypes as G } from '../../../net/vocabulary/tables/GameTypes';
import type { RecordedChange } from './HandHistory';

export const STEPS_ACTIONS: readonly string[] = (
  'ActiveChange MutualActions DealingCards DealingFlop DealingTurn DealingRiver DetermineDealer PotsChange ' +
  'RakeChange BoardsNumberChanged JackpotFeeChange Winners Showdown KnockoutPayouts ' +
  'PlayerActionOpen PlayerActionCall PlayerActionRaise PlayerActionUncalledBet'
).split(' ');

const COMBINATION_ACTIONS: readonly unknown[] = ['CombinationChange', 'LowCombinationChange'];

/** One button in the replay's bar of streets. */
export interface ReplayState {
  readonly labelFormat: string;
  readonly state: string;
  enabled: boolean;
  action?: string;
  step?: number;
  /** True to stop before that step instead of after it. */
  stopBeforeStep?: boolean;
  /** In Seka, the button steps through the rounds in which the player opened. */
  sekaRounds?: number[];
  position?: number;
}

export const stringIndex = (index: number | string): string => `{locale|STR_HISTORY_STATE_INDEX_${index}}`;

const named = (...states: string[]) =>
  states.map(state => ({ state, labelFormat: `{locale|STR_HISTORY_STATE_${state.toUpperCase()}}` }));

const numbered = (prefix: string, ...labels: number[]) =>
  labels.map((label, index) => ({ state: `${prefix}${index + 1}`, labelFormat: stringIndex(label) }));

const FLOP_GAMES = [G.TEXAS_HOLDEM, G.REVERSE_HOLDEM, G.POKER3X4, G.TEXAS_6PLUS, G.OMAHA_6PLUS];
const OMAHA_GAMES = [G.OMAHA, G.OMAHA5CARD, G.OMAHA6CARD, G.OMAHA7CARD].flatMap(game => [
  game,
  `${game}_HIGH_LOW`,
]);

const STATES: [games: readonly string[], states: ReturnType<typeof named>][] = [
  [[...FLOP_GAMES, ...OMAHA_GAMES], named('flop', 'turn', 'river')],
  [G.CHINESE_GAMES, numbered('street', 1, 2, 3, 4, 5)],
  [[G.STUD7CARD, G.STUD7CARD_HIGH_LOW, G.RAZZ], numbered('round', 4, 5, 6, 7)],
  [[G.TURKISH, G.AMERICANA], numbered('round', 3, 4, 5)],
  [[G.SEKA21], named('seka')],
];

export const stepsOf = (changes: readonly RecordedChange[]): RecordedChange[] =>
  changes.filter(({ name }) => STEPS_ACTIONS.includes(name));

/**
 * Returns the streets of the game, enabled if the hand reached them. Returns undefined if the game has no streets.
 */
export function replayStates(
  gameType: string,
  changes: readonly RecordedChange[],
  mySeat: number,
): ReplayState[] | undefined {
  const states = STATES.find(([games]) => games.includes(gameType))?.[1];
  const entries = states?.map((entry): ReplayState => ({ ...entry, enabled: false }));
  const seka = changes.some(({ name }) => name === 'SekaRound');
  let lastStreet: number | undefined;
  stepsOf(changes).forEach(({ name, data }, index) => {
    const { street, round, seat } = data.$ as { street?: number; round?: number; seat?: number };
    const reach = (action: string, stopBeforeStep = false) => {
      const entry = entries?.find(({ state }) => state === action);
      if (!entry) return;
      // If a flop or turn is dealt twice, it has no single position in the hand: disable its button.
      const enabled = !entry.action || (action !== 'flop' && action !== 'turn');
      Object.assign(entry, { action, enabled, step: index + 1, stopBeforeStep });
      if (action === 'seka') (entry.sekaRounds ??= []).push(index + 1);
    };
    if (name === 'DealingCards' && street !== undefined) {
      if (lastStreet !== undefined && street !== lastStreet) reach(`street${street - 1}`, true);
      lastStreet = street;
    } else if (name === 'DealingCards') reach(`round${round}`);
    else if (name.startsWith('Dealing')) reach(name.slice('Dealing'.length).toLowerCase());
    else if (name === 'Winners') reach(`street${lastStreet}`, true);
    else if (name === 'PlayerActionOpen' && seka && seat === mySeat) reach('seka');
  });
  return entries;
}

/**
 * Returns the changes up to a step, including the combinations that follow it. With `stopBefore`, returns the changes
 * before the step.
 */
export function changesUpTo(changes: readonly RecordedChange[], step: number, stopBefore: boolean): INode[] {
  const last = stepsOf(changes)[step - 1];
  let count = last ? changes.indexOf(last) : step > 0 ? changes.length : 0;
  if (last && !stopBefore) {
    do count++;
    while (COMBINATION_ACTIONS.includes(changes[count]?.name));
  }
  return changes.slice(0, count).map(({ data }) => data);
}
