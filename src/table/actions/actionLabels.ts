/*
 * Tables that turn the name of an action into the key of its localized text. `BUTTON_LABELS` also
 * names the bet fields whose amounts belong to a button, while `RAISE_TO_KEYS` holds other keys
 * for two of its actions. `QUICK_LABELS` copies keys from `BUTTON_LABELS` while the module loads,
 * so it has to stay below it.
 */
import type { BetField } from '../../sessions/table/state/PokerBets';

/**
 * Holds names of fields and no amounts, so one constant entry serves every turn; the values have
 * to be read from the current bets. An entry with only a key, such as Fold, has no amount.
 */
interface ButtonLabel {
  /**
   * Need not be unique: LWL, LGWL and LAWL share one text although they are different actions.
   */
  readonly key: string;
  /** Fields of the bets with the amount of the button and its dead money. */
  readonly amount?: BetField;
  /**
   * Used only next to `amount`. PostBigBlind has both fields, PostSmallBlind only `amount`.
   */
  readonly dead?: BetField;
  /** Separator between the two amounts. */
  readonly plus?: string;
}

/**
 * The type argument of `Object.entries` makes the compiler check each entry, so a misspelt bet
 * field is an error here. The names of the actions are plain strings and are not checked: `get`
 * returns undefined for an unknown one. SkipStraddle and SkipRestraddle read their own pair of
 * fields, `skipStraddle` and `skipDead`, so their amounts can differ from those of PostStraddle,
 * which is offered with `straddle` and `dead`.
 */
export const BUTTON_LABELS: ReadonlyMap<string, ButtonLabel> = new Map(
  Object.entries<ButtonLabel>({
    SitIn: { key: 'STR_CTRL_GAMECONTROL_SIT_IN' },
    SitOut: { key: 'STR_CTRL_GAMECONTROL_SIT_OUT' },
    SitOutNextBlind: { key: 'STR_CTRL_GAMESETTINGS_SITOUT_NEXT_BB' },
    SWL: { key: 'STR_WND_GAME_BTN_WAITING_PLAYERS' },
    JWL: { key: 'STR_CTRL_GAMECONTROL_JOIN_WAITING_LIST' },
    LWL: { key: 'STR_CTRL_GAMECONTROL_UNJOIN_WAITING_LIST' },
    LGWL: { key: 'STR_CTRL_GAMECONTROL_UNJOIN_WAITING_LIST' },
    LAWL: { key: 'STR_CTRL_GAMECONTROL_UNJOIN_WAITING_LIST' },
    JoinGame: { key: 'STR_MAINSCREEN_BTN_JOIN_GAME' },
    Register: { key: 'STR_TLOBBY_BTN_REGISTER' },
    Unregister: { key: 'STR_TLOBBY_BTN_UNREGISTER' },
    Show: { key: 'STR_CTRL_GAMECONTROL_SHOW' },
    Muck: { key: 'STR_CTRL_GAMECONTROL_MUCK' },
    Bet: { key: 'STR_CTRL_GAMECONTROL_BET', amount: 'bet' },
    DoubleBet: { key: 'STR_CTRL_GAMECONTROL_BET_DOUBLE', amount: 'doubleBet' },
    BringIn: { key: 'STR_CTRL_GAMECONTROL_BRINGIN', amount: 'bringin' },
    Fold: { key: 'STR_CTRL_GAMECONTROL_FOLD' },
    FastFold: { key: 'STR_CTRL_GAMECONTROL_FAST_FOLD' },
    NewGame: { key: 'STR_CTRL_GAMECONTROL_NEW_GAME' },
    Hit: { key: 'STR_CTRL_GAMECONTROL_HIT' },
    Stand: { key: 'STR_CTRL_GAMECONTROL_STAND' },
    Parole: { key: 'STR_CTRL_GAMECONTROL_PAROLE' },
    Check: { key: 'STR_CTRL_GAMECONTROL_CHECK' },
    Call: { key: 'STR_CTRL_GAMECONTROL_CALL', amount: 'call' },
    Raise: { key: 'STR_CTRL_GAMECONTROL_RAISE', amount: 'raise' },
    DoubleRaise: { key: 'STR_CTRL_GAMECONTROL_RAISE_DOUBLE', amount: 'doubleRaise' },
    PostOverBlind: { key: 'STR_CTRL_GAMECONTROL_POST_OB', amount: 'post', dead: 'dead' },
    PostBigBlind: { key: 'STR_CTRL_GAMECONTROL_POST_BB', amount: 'post', dead: 'dead' },
    PostSmallBlind: { key: 'STR_CTRL_GAMECONTROL_POST_SB', amount: 'post' },
    PostStraddle: {
      key: 'STR_CTRL_GAMECONTROL_POST_STRADDLE',
      amount: 'straddle',
      dead: 'dead',
      plus: ' + ',
    },
    PostRestraddle: {
      key: 'STR_CTRL_GAMECONTROL_POST_RESTRADDLE',
      amount: 'straddle',
      dead: 'dead',
      plus: ' + ',
    },
    SkipStraddle: {
      key: 'STR_CTRL_GAMECONTROL_SKIP_STRADDLE',
      amount: 'skipStraddle',
      dead: 'skipDead',
      plus: ' + ',
    },
    SkipRestraddle: {
      key: 'STR_CTRL_GAMECONTROL_SKIP_RESTRADDLE',
      amount: 'skipStraddle',
      dead: 'skipDead',
      plus: ' + ',
    },
    PostBlind: { key: 'STR_CTRL_GAMECONTROL_POST_BLIND', amount: 'post' },
    SkipBlind: { key: 'STR_CTRL_GAMECONTROL_SKIP_BLIND' },
    PostAnte: { key: 'STR_CTRL_GAMECONTROL_ANTE', amount: 'post' },
    WaitForBigBlind: { key: 'STR_CTRL_GAMECONTROL_WAIT_FOR_BIG_BLIND' },
    Pass: { key: 'STR_CTRL_GAMECONTROL_PASS' },
    Open: { key: 'STR_CTRL_GAMECONTROL_OPEN', amount: 'open' },
    Pack: { key: 'STR_CTRL_GAMECONTROL_PACK' },
    Blind: { key: 'STR_CTRL_GAMECONTROL_BLIND', amount: 'blind' },
    Chaal: { key: 'STR_CTRL_GAMECONTROL_CHAAL', amount: 'chaal' },
    SideShow: { key: 'STR_CTRL_GAMECONTROL_SIDE_SHOW', amount: 'sideShow' },
    SideShowAccept: { key: 'STR_CTRL_GAMECONTROL_SIDE_SHOW_ACCEPT' },
    SideShowReject: { key: 'STR_CTRL_GAMECONTROL_SIDE_SHOW_REJECT' },
    RejectMultiBoards: { key: 'STR_REJECT' },
    AcceptMultiBoards: { key: 'STR_ACCEPT' },
    AcceptSeka: { key: 'STR_ACCEPT_SEKA', amount: 'seka' },
    RejectSeka: { key: 'STR_REJECT' },
    RejectBuyInsurance: { key: 'STR_CTRL_GAMECONTROL_AB_ALL_IN_CASHOUT_REJECT' },
    AcceptBuyInsurance: { key: 'STR_CTRL_GAMECONTROL_AB_ALL_IN_CASHOUT_ACCEPT', amount: 'buyInsurance' },
    Discard: { key: 'STR_CTRL_GAMECONTROL_DISCARD' },
  }),
);

/** Labels for players who prefer "raise to", which includes their current bet. */
export const RAISE_TO_KEYS: ReadonlyMap<string, string> = new Map([
  ['Raise', 'STR_CTRL_GAMECONTROL_RAISE_TO'],
  ['DoubleRaise', 'STR_CTRL_GAMECONTROL_RAISE_DOUBLE_TO'],
]);

/**
 * Names separated by single spaces, each spelt exactly as in `BUTTON_LABELS`. The compiler doesn't
 * notice a wrong name; it would end up in `QUICK_LABELS` with the value undefined.
 */
const LIKE_THEIR_BUTTONS =
  'Check Fold Hit Stand Bet Call Raise Pass Open Pack Blind Chaal SideShow SideShowAccept SideShowReject';

/**
 * Only the key is copied, so Bet, Call and Raise have no amount here. The value type includes
 * undefined because of the lookup by name. For a repeated name the last entry wins, so the
 * explicit ones go after the copied ones. AcceptMultiBoards is listed explicitly because its text
 * differs from the one on the button.
 */
export const QUICK_LABELS: ReadonlyMap<string, string | undefined> = new Map([
  ...LIKE_THEIR_BUTTONS.split(' ').map(name => [name, BUTTON_LABELS.get(name)?.key] as const),
  ['CheckFold', 'STR_CTRL_GAMECONTROL_CHECK_FOLD'],
  ['CallAny', 'STR_CTRL_GAMECONTROL_CHECK_CALL_ANY'],
  ['RaiseAny', 'STR_CTRL_GAMECONTROL_BET_RAISE_ANY'],
  ['AllIn', 'STR_PLAYER_LAST_ACTION_ALL_IN'],
  ['AcceptMultiBoards', 'STR_CTRL_GAMECONTROL_ACCEPT_MULTI_BOARDS'],
]);
