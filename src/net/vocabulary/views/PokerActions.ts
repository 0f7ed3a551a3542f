import { PokerAction } from './PokerAction';
import { ids } from './PokerActions.ids';

/** The player's actions at a table, except those for waiting lists. */
const SP_HIDE_ACTIONS: readonly string[] = [
  ids.AB_SIT_IN,
  ids.AB_SIT_OUT,
  ids.AB_CHANGE_CARDS,
  ids.AB_FOLD,
  ids.AB_FAST_FOLD,
  ids.AB_NEW_GAME,
  ids.AB_CTRL_FOLD,
  ids.AB_PAROLE,
  ids.AB_CHECK,
  ids.AB_CHECK_FOLD,
  ids.AB_CALL,
  ids.AB_CALL_ANY,
  ids.AB_RAISE,
  ids.AB_RAISE_ANY,
  ids.AB_DOUBLE_RAISE,
  ids.AB_BET,
  ids.AB_DOUBLE_BET,
  ids.AB_BRING_IN,
  ids.AB_MUCK,
  ids.AB_SHOW,
  ids.AB_HIT,
  ids.AB_STAND,
  ids.AB_POST_SB,
  ids.AB_POST_BB,
  ids.AB_POST_OB,
  ids.AB_POST_BLIND,
  ids.AB_SKIP_BLIND,
  ids.AB_POST_ANTE,
  ids.AB_POST_STRADDLE,
  ids.AB_POST_RESTRADDLE,
  ids.AB_SKIP_STRADDLE,
  ids.AB_SKIP_RESTRADDLE,
  ids.AB_WAIT_BB,
  PokerAction.AB_JOIN_GAME,
  PokerAction.AB_REGISTER,
  PokerAction.AB_UNREGISTER,
  PokerAction.AB_LEAVE_GROUP_WAITING_LIST,
  ids.AB_PASS,
  ids.AB_OPEN,
  ids.AB_PACK,
  ids.AB_BLIND,
  ids.AB_CHAAL,
  ids.AB_SEE_CARDS,
  ids.AB_SIDE_SHOW,
  ids.AB_SIDE_SHOW_ACCEPT,
  ids.AB_SIDE_SHOW_REJECT,
  ids.AB_ACCEPT_MULTI_BOARDS,
  ids.AB_REJECT_MULTI_BOARDS,
  ids.AB_ACCEPT_ALL_IN_CASHOUT,
  ids.AB_REJECT_ALL_IN_CASHOUT,
];

/** The actions of the client. An action string is an id, which parameters may follow after "|". */
export const PokerActions = {
  ...ids,

  /** Actions that end the player's turn at an open-face table. */
  CP_HIDE_ACTIONS: [
    `${ids.AB_SEAT_ACTION}|${ids.SAB_LAY_OUT}`,
    ids.AB_SIT_IN,
    PokerAction.AB_JOIN_GAME,
    PokerAction.AB_REGISTER,
    PokerAction.AB_UNREGISTER,
    PokerAction.AB_JOIN_WAITING_LIST,
    PokerAction.AB_LEAVE_WAITING_LIST,
    PokerAction.AB_LEAVE_GROUP_WAITING_LIST,
  ] as readonly string[],

  SP_HIDE_ACTIONS,

  /** The player's actions at a table. Each of them ends an automatic sit-out. */
  SP_ACTIONS: [
    ...SP_HIDE_ACTIONS,
    PokerAction.AB_JOIN_WAITING_LIST,
    PokerAction.AB_LEAVE_WAITING_LIST,
  ] as readonly string[],

  SP_POSTS: [ids.AB_POST_SB, ids.AB_POST_BB, ids.AB_POST_OB] as readonly string[],

  /** Actions that a table passes on to its page. */
  EXTERNAL_ACTIONS: [
    ids.HA_SHOW_LAST_HAND,
    ids.MB_TO_TLOBBY,
    ids.MB_LOBBY,
    ids.CLIENT_MENU,
  ] as readonly string[],

  /** Actions that a table passes on while it shows a recorded hand. */
  HISTORY_ACTIONS: [ids.HA_BACK_TO_GAME] as readonly string[],
} as const;
