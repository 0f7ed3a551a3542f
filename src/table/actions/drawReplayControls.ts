/*
 * Turns the state of a hand replay into the texts, enabled flags and icon of its controls.
 * Positions and neighbours of the hand come from HistoryManager by table id, while the step and
 * the playing flag come from the passed object. The results are written to elements found by name,
 * and an element that fails its interface check is left as it is.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { PokerActions as A } from '../../net/vocabulary/views/PokerActions';
import { HistoryManager } from '../../sessions/table/history/HistoryManager';
import type { HistoryNetwork } from '../../sessions/table/history/HistoryNetwork';
import { ActionsConstants as C } from '../../sessions/table/state/ActionsConstants';

/** Updates the buttons and labels of a replay for the current hand and step. */
export function drawReplayControls(
  elements: ReadonlyMap<string, unknown>,
  { historyTableId: table, handId, step, stepsCount, playing }: HistoryNetwork,
): void {
  const count = HistoryManager.getHandsCount(table);
  const index = HistoryManager.getHandIndex(table, handId);
  const last = HistoryManager.getLastHand(table);
  // The index counts from 1 here, as it is also shown next to the count. With 0 or less, the step
  // buttons and the main button are disabled.
  const stored = index > 0;

  const labels = { [C.HL_HISTORY_HAND]: [handId], [C.HL_HISTORY_HANDS]: [index, count] };
  for (const [name, params] of Object.entries(labels)) {
    const label = elements.get(name);
    if (Interfaces.check(label, 'IComplexLabel')) label.labelParams = params;
  }

  const possible = {
    [C.HB_HANDS_FIRS]: HistoryManager.getFirstHand(table) !== handId,
    [C.HB_HANDS_BACKWARD]: HistoryManager.getPrevHand(table, handId) > 0,
    [C.HB_HANDS_FORWARD]: HistoryManager.getNextHand(table, handId) > 0,
    [C.HB_HANDS_LAST]: last > 0 && last !== handId,
    [C.HB_HAND_FIRST]: stored && step > 0,
    [C.HB_HAND_BACKWARD]: stored && step > 0,
    [C.HB_HAND_FORWARD]: stored && step < stepsCount,
    [C.HB_HAND_LAST]: stored && step < stepsCount,
    [C.HB_HAND_MAIN]: stored,
  };
  for (const [name, enabled] of Object.entries(possible)) {
    const button = elements.get(name);
    // The count is checked for every button, because a comparison such as the one for the first
    // hand can be true even without hands.
    if (Interfaces.check(button, 'IButton')) button.enabled = enabled && count > 0;
  }

  const main = elements.get(C.HB_HAND_MAIN);
  // The last step wins over the playing flag: at step 12 of 12 the button offers a replay even
  // while playing is still true.
  const action = step === stepsCount ? A.HAA_REPLAY : playing ? A.HAA_PAUSE : A.HAA_PLAY;
  if (Interfaces.check(main, 'IButton')) main.action = action;
  // The prefix is cut off by its length alone, so the three actions must start with it for the
  // icon name to be right.
  if (Interfaces.check(main, 'IIconElement'))
    main.icon = C.HB_HAND_MAIN_ICON + action.slice(A.HAA_PREFIX.length);
}
