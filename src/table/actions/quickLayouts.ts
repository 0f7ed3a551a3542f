// Available pre-actions for an offer, and their buttons.

const names = (text: string): readonly string[] => text.split(' ').map(name => (name === '-' ? '' : name));

/** The first entry whose actions are all offered gives the code. */
export const QUICK_TESTS: readonly (readonly [offered: readonly string[], code: number])[] = [
  [names('Pack'), 12],
  [names('AcceptMultiBoards'), 11],
  [names('Fold Check Bet'), 0],
  [names('Fold Check Raise'), 8],
  [names('Check Bet'), 1],
  [names('Fold Raise Call'), 2],
  [names('Fold Call'), 3],
  [names('Fold Pass Open'), 9],
  [names('Fold Pass'), 10],
  [names('Fold Bet Open'), 16],
  [names('Fold Bet'), 14],
  [names('Fold Open'), 15],
  [names('Fold'), 4],
  [names('ChangeCards'), 5],
  [names('Hit Stand'), 6],
  [names('Stand'), 7],
];

/** Actions of the buttons, by code. */
export const QB_ACTIONS: readonly (readonly string[])[] = [
  'Fold Check Bet CheckFold CallAny RaiseAny',
  '- Check Bet - CallAny RaiseAny',
  'Fold Call Raise - CallAny RaiseAny',
  'Fold Call',
  'Fold',
  '- ChangeCards',
  'Hit Stand',
  'Stand',
  'Fold Check Raise CheckFold',
  'Fold Pass Open',
  'Fold Pass',
  '- - - - - - AcceptMultiBoards',
  '- - - - - - Pack',
  'Fold - AllIn',
  'Fold - Bet',
  'Fold',
  'Fold Call Raise - CallAny RaiseAny',
].map(names);

const LONE_SLOT = 6;

/** True if a fold at a fast-fold table is sent before the turn. */
export const foldsAtOnce = (row: readonly string[]): boolean =>
  row.includes('Fold') && !row.includes('CheckFold');

/**
 * Reduces a row to the buttons of a phone: three, and a fourth for a single action. Only folds if the player
 * can't check.
 */
export function rowForPhone(row: readonly string[], mayCheck: boolean): readonly string[] {
  const first = [0, 1, 2].map(slot => (row[slot] === 'Fold' && mayCheck ? 'CheckFold' : (row[slot] ?? '')));
  return [...first, row[LONE_SLOT] ?? ''];
}
