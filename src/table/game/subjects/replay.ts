// Buttons for the replay of hands.
import { PokerActions as A } from '../../../net/vocabulary/views/PokerActions';
import { HistoryManager as Hands } from '../../../sessions/table/history/HistoryManager';
import type { HistoryNetwork } from '../../../sessions/table/history/HistoryNetwork';
import type { TableCore } from '../TableCore';

/**
 * Turns the buttons of the replay into calls of the history session. `controlReplay` looks up the
 * pressed button in a table of functions, which either pick another hand from the stored ones or
 * move to a step of the current hand. A button without an entry has no function to run.
 */
const showHand = (pick: (tableId: string, handId: number) => number) => (replay: HistoryNetwork) => {
  const hand = pick(replay.historyTableId, replay.handId);
  // Before the first and after the last hand, stay at the current one.
  if (hand) replay.showHand(replay.historyTableId, hand);
  else replay.showStep(replay.step, false);
};

const CONTROLS: Readonly<Record<string, (replay: HistoryNetwork, state?: string) => unknown>> = {
  [A.HAA_FIRST_HAND]: showHand(table => Hands.getFirstHand(table)),
  [A.HAA_LAST_HAND]: showHand(table => Hands.getLastHand(table)),
  [A.HAA_PREV_HAND]: showHand((table, hand) => Hands.getPrevHand(table, hand)),
  [A.HAA_NEXT_HAND]: showHand((table, hand) => Hands.getNextHand(table, hand)),
  [A.HAA_FIRST_STEP]: replay => replay.showStep(0, false),
  [A.HAA_LAST_STEP]: replay => replay.showStep(replay.stepsCount, false),
  [A.HAA_PREV_STEP]: replay => replay.showStep(replay.step - 1, false),
  [A.HAA_NEXT_STEP]: replay => replay.showStep(replay.step + 1, false),
  [A.HAA_REPLAY]: replay => replay.showStep(0, true),
  // The second argument separates playing from jumping: both play buttons pass true, the step
  // buttons false.
  [A.HAA_PLAY]: replay => replay.showStep(replay.step, true),
  [A.HAA_PAUSE]: replay => replay.queueClear(),
  [A.HAA_STATE]: (replay, state) => state && replay.showState(state),
};

export function controlReplay(game: TableCore, replay: HistoryNetwork, id: string, state?: string): void {
  // Running animations belong to the old position, so they are cleared before the jump. Pausing
  // keeps the position and leaves them alone.
  if (id !== A.HAA_PAUSE) game.clearDistributors();
  CONTROLS[id]?.(replay, state);
}
