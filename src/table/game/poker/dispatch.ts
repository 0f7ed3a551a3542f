// Sends a request for each button that the player presses.
import type { HotkeyData } from '../../../display/input/Hotkeys';
import { request } from '../../../net/connection/request';
import { PokerInteraction } from '../../../net/dialogs/PokerInteraction';
import { DialogState } from '../../../net/vocabulary/views/DialogState';
import { PokerActions as A } from '../../../net/vocabulary/views/PokerActions';
import { ActionsConstants as C } from '../../../sessions/table/state/ActionsConstants';
import type { PokerBets } from '../../../sessions/table/state/PokerBets';
import type { TableRequests } from '../../../sessions/table/TableRequests';
import { HotkeyPokerAction } from '../../../shell/tools/HotkeyPokerAction';
import { broadcastCall } from '../subjects/broadcasts';
import { funcRemoveSitOut, funcSaveFavoriteSeat, sitIn, turnSeats } from '../subjects/preferences';
import type { ActionRecord } from '../TableCore';
import type { PokerTable } from './PokerTable';

const { QUESTION_FOLD, ACTION_OK, ACTION_CLOSE } = PokerInteraction;
/**
 * The bets that a finished slider move may send. With another bet action on the slider, completing
 * it does nothing.
 */
const SLIDER_BETS: readonly string[] = [A.AB_RAISE, A.AB_BET, A.AB_BRING_IN];
/**
 * The captured digit is the index of the button: "gameActiveButton2" gives "2", while
 * "gameActiveButton4" does not match.
 */
const BUTTON_HOTKEY = /^gameActiveButton([0-3])$/;

/**
 * The bets are read when the button is pressed, so an entry sends the amounts that hold at that
 * moment.
 */
export type Requests = Readonly<Record<string, (requests: TableRequests, bets: PokerBets) => unknown>>;

/** Actions that only send one request, with the amounts of the current turn. */
const REQUESTS: Requests = {
  [A.AB_CHECK]: requests => requests.actionCheck(),
  [A.AB_CALL]: (requests, { call }) => requests.actionCall(call),
  [A.AB_BET]: (requests, { bet }) => requests.actionBet(bet),
  [A.AB_RAISE]: (requests, { raise }) => requests.actionRaise(raise),
  [A.AB_DOUBLE_BET]: (requests, { doubleBet }) => requests.actionDoubleBet(doubleBet),
  [A.AB_DOUBLE_RAISE]: (requests, { doubleRaise }) => requests.actionDoubleRaise(doubleRaise),
  [A.AB_BRING_IN]: (requests, { bringin }) => requests.actionBringIn(bringin),
  // Folds without a question, because parseAction asks only for the two other fold actions.
  [A.AB_FAST_FOLD]: requests => requests.actionFold(),
  [A.AB_PASS]: requests => requests.actionPass(),
  [A.AB_HIT]: requests => requests.actionHit(),
  [A.AB_STAND]: requests => requests.actionStand(),
  [A.AB_SHOW]: (requests, { show }) => requests.actionShow(show),
  [A.AB_MUCK]: requests => requests.actionMuck(),
  [A.AB_DISCARD]: (requests, { selectedCards }) => requests.actionDiscard(selectedCards),
  [A.AB_ACCEPT_ALL_IN_CASHOUT]: requests => requests.actionBuyInsurance(true),
  [A.AB_REJECT_ALL_IN_CASHOUT]: requests => requests.actionBuyInsurance(false),
  [A.AB_POST_SB]: (requests, { post, ante }) => requests.actionPostSmallBlind(post, ante),
  [A.AB_POST_BB]: (requests, { post, dead, ante }) => requests.actionPostBigBlind(post, dead, ante),
  [A.AB_POST_OB]: (requests, { post, dead }) => requests.actionPostOverBlind(post, dead),
  [A.AB_POST_ANTE]: (requests, { post }) => requests.actionPostAnte(post),
  [A.AB_WAIT_BB]: requests => requests.actionWaitForBigBlind(true),
  [A.AB_POST_STRADDLE]: (requests, { straddle, dead }) => requests.actionPostStraddle(straddle, dead),
  [A.AB_POST_RESTRADDLE]: (requests, { straddle, dead }) => requests.actionPostReStraddle(straddle, dead),
  [A.AB_SKIP_STRADDLE]: (requests, bets) => requests.actionSkipStraddle(bets.skipStraddle, bets.skipDead),
  [A.AB_SKIP_RESTRADDLE]: (requests, bets) => requests.actionSkipReStraddle(bets.skipStraddle, bets.skipDead),
};

/**
 * Actions that need more than the session's requests: the table itself, the state of a checkbox or
 * the arguments after the action name.
 */
const OPERATIONS: Readonly<Record<string, (game: PokerTable, selected: boolean, args: string[]) => unknown>> =
  {
    [A.AB_NEW_GAME]: ({ session }) => session.send(request(A.AB_FAST_FOLD)),
    [A.AB_REJECT_MULTI_BOARDS]: ({ session }) => session.send(request(A.AB_REJECT_MULTI_BOARDS)),
    // With exactly one argument the number of boards is sent as the text it came in. With none or
    // several, the request carries null.
    [A.AB_ACCEPT_MULTI_BOARDS]: ({ session }, _selected, args) =>
      session.send(request(A.AB_ACCEPT_MULTI_BOARDS, args.length === 1 ? { boards: args[0] } : null)),
    [A.AB_SIT_OUT_NEXT_BLIND]: game => sitOutAtBlind(game, true),
    [A.AQ_QUICK]: game => funcRemoveSitOut(game),
    [A.MB_NEXT_SEAT]: moveToNextPlace,

    // The value is taken right after showing, so the buttons match the slider before the player
    // moves it.
    [A.AB_SHOW_SLIDER]: game => {
      game.betSlider?.show();
      takeSliderValue(game);
    },
    [`${A.AS_SLIDER}_change`]: takeSliderValue,
    [`${A.AS_SLIDER}_close`]: game => game.buttons.setSliderChanges(-1),
    // Goes back through parseAction of the game, so the bet takes the same path as a pressed
    // button, including the overrides of subclasses.
    [`${A.AS_SLIDER}_complete`]: game => {
      const action = game.betSlider?.betAction;
      if (action && SLIDER_BETS.includes(action)) game.parseAction(action, false);
    },

    [C.GS_AUTO_MUCK]: (game, selected) =>
      game.session.actionsStates.setGameSetting(C.GS_AUTO_MUCK, +selected),
    // The setting is stored and then read back, and the request follows what was really stored.
    // Switching it off leaves WAIT_BB_STATE untouched here.
    [C.GS_WAIT_BB]: ({ session: { actionsStates, requests } }, selected) => {
      actionsStates.setGameSetting(C.GS_WAIT_BB, +selected);
      const waits = actionsStates.getGameSetting(C.GS_WAIT_BB) === 1;
      if (waits) actionsStates.setGameSetting(C.WAIT_BB_STATE, 1);
      requests.actionWaitForBigBlind(waits);
    },
    [C.GS_FOLD_NEXT_ROUND]: ({ session: { actionsStates, requests } }, selected) => {
      actionsStates.setGameSetting(C.GS_FOLD_NEXT_ROUND, +selected);
      requests.actionFoldNextRound(selected);
    },
    [C.GS_SIT_OUT_NEXT_BLIND]: (game, selected) => {
      game.session.actionsStates.setGameSetting(C.GS_SIT_OUT_NEXT_BLIND, +selected);
      sitOutAtBlind(game, selected);
    },

    [A.EX_RESET_OBSERVE_STATE]: game => {
      game.externalBuyChipsOpened = false;
      game.refreshWaitingListButtons();
    },
    [A.EX_JOIN_OBSERVE_STATE]: game => game.buttons.setWaitingListButtons(game.isAnySeatAvailable(), true),
  };

/**
 * Looks at own keys only. A plain index would also find inherited members, so an action called
 * "toString" would return a function.
 */
export const entry = <T>(table: Readonly<Record<string, T>>, key: string): T | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined;

/**
 * Runs an action in three steps: a fold or its question, then the entries of both tables, then the
 * cleanup of the turn. An action without an entry is simply skipped in the middle step.
 */
export function parseAction(game: PokerTable, action: string, selected: boolean): void {
  const { net: session, actionsManager: buttons } = game;
  // The action may have closed the table.
  if (!session || !buttons) return;
  // The part before the first bar is the name and the rest are arguments, so "name|2" gives the
  // name and ["2"].
  const [id = '', ...args] = action.split('|');
  const folds = id === A.AB_FOLD || id === A.AB_CTRL_FOLD;
  // Folding while a check is possible gives up the hand for nothing, so the player is asked first
  // and no request goes out yet.
  const asks = folds && buttons.canGameAction(A.AB_CHECK);
  if (asks) askToFold(game, id === A.AB_CTRL_FOLD);
  else if (folds) fold(game, id === A.AB_CTRL_FOLD);
  entry(REQUESTS, id)?.(session.requests, session.gameBets);
  entry(OPERATIONS, id)?.(game, selected, args);

  // Settings and slider steps end here, because they are not moves of the current turn and must
  // leave its buttons and clock alone. Both kinds of fold are tested as the plain fold.
  if (!buttons.canGameAction(folds ? A.AB_FOLD : action)) return;
  // While the question is open the clock keeps running, since the turn is not over. The buttons
  // are hidden in both cases.
  if (!asks) stopClock(game);
  buttons.hideButtons();
  game.activeActions = false;
}

function stopClock(game: PokerTable): void {
  game.session.actionTimer.stop();
  game.destroyMetronome();
}

/** At a fast-fold table, a real fold means that the player stays and watches the hand. */
function fold({ session: { requests } }: PokerTable, real: boolean): void {
  if (real) requests.actionSuperFold();
  else requests.actionFold();
}

/**
 * The kind of fold travels inside the question name as "true" or "false", so no state has to be
 * kept until the answer comes.
 */
function askToFold(game: PokerTable, real: boolean): void {
  const question = PokerInteraction.message(
    `${QUESTION_FOLD}|${real}`,
    '{locale|STR_QST_CONFIRM_FOLD}',
    '{locale|STR_MESSAGE}',
    DialogState.QUESTION,
    [
      { labelFormat: '{locale|STR_CTRL_GAMECONTROL_FOLD}', action: ACTION_OK, positive: true },
      { labelFormat: '{locale|STR_CANCEL}', action: ACTION_CLOSE },
    ],
  );
  game.interaction.showDialog(question, QUESTION_FOLD);
}

/**
 * The counterpart of askToFold. A missing question becomes an empty text and does not match.
 * Confirming stops the clock and sends the fold, with the second part compared as text.
 */
export function answerFoldQuestion(game: PokerTable, { question, action }: ActionRecord): void {
  const [subject, real] = String(question ?? '').split('|');
  if (subject !== QUESTION_FOLD) return;
  if (action === ACTION_OK) {
    stopClock(game);
    fold(game, real === 'true');
  } else if (action === ACTION_CLOSE) {
    // After a cancel the buttons are still hidden, so the turn is drawn again from the state of
    // the session as it is now, which may have moved on since the question was asked.
    const state = game.session.gameState;
    game.stateActive(state?.active, state?.actions);
  }
}

/**
 * Turns a hotkey into the action of the button at that place and runs it like a press.
 */
export function takeHotkey(game: PokerTable, hotkey: HotkeyData): void {
  const buttons = game.actionsManager;
  if (!buttons) return;
  const place = BUTTON_HOTKEY.exec(hotkey.action)?.[1];
  // The place is still text here, so "0" counts as true and the first button works. After a
  // conversion to a number it would be skipped.
  let action = place && buttons.getGameAction(Number(place));
  if (hotkey.action === HotkeyPokerAction.GAME_ACTIVE_FOLD_VIEW) {
    // This hotkey works only at a fast-fold table whose first button is the fold, and it asks for
    // the fold that keeps the player watching.
    if (game.session.details.boostPoker && buttons.getGameAction(0) === A.AB_FOLD) action = A.AB_CTRL_FOLD;
  }
  if (!action) return;
  // Reached only when an action was found, so a hotkey without a use here stays free for other
  // listeners.
  hotkey.stopPropagation?.();
  game.parseAction(action, false);
}

function takeSliderValue({ betSlider, buttons }: PokerTable): void {
  if (betSlider) buttons.setSliderChanges(betSlider.value);
}

/**
 * Leaving is a request, while coming back goes through sitIn. In both cases the options of this
 * table are refreshed before the call is broadcast.
 */
function sitOutAtBlind(game: PokerTable, out: boolean): void {
  if (out) game.session.requests.actionSitOut(true);
  else sitIn(game);
  game.sessionOptions?.refreshSessionOptions();
  broadcastCall(game, A.AB_SESSION_OPTIONS_REFRESH);
}

function moveToNextPlace(game: PokerTable): void {
  const { ownSeat, seats } = game;
  if (!ownSeat) return;
  // The remainder wraps around the table: with 6 seats, place 5 is followed by place 0.
  const place = (ownSeat.tableIndex + 1) % seats.all.length;
  funcSaveFavoriteSeat(game, place);
  turnSeats(game, place);
}
