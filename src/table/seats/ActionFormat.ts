/*
 * Turns a player's last action into localized text for the seat. The name of the action selects a
 * wording from a table, fixed or computed from the situation, and the wording tells which amounts
 * follow the text. All-in and cap texts are decided before the table is read, so they replace the
 * wording of the action. The flashing text takes the same path with amounts switched off, and a
 * separate list of names gives its style.
 */
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { Lang } from '../../format/locale/Lang';
import type { TableAction } from '../../net/parsers/table/GameStateDataParser.actions';
import { moneyText } from './moneyText';

export type LastAction = Pick<TableAction, 'name'> & Partial<TableAction>;

interface Rules {
  readonly cap?: number | null | undefined;
  readonly burnCards?: boolean | null | undefined;
}

interface Situation {
  readonly action: LastAction;
  readonly rules: Rules;
  readonly raiseTo: boolean;
  /** True if there is an amount to show. */
  readonly paid: boolean;
}

/** The text key, or its end after `PREFIX`, and the amounts that follow the text. */
type Wording = readonly [key: string, amounts?: 'amount' | 'withDead'];

const PREFIX = 'STR_PLAYER_LAST_ACTION_';

/** A player who skips a straddle may still have to post the big blind. */
const skipped =
  (key: string) =>
  ({ paid }: Situation): Wording =>
    paid ? ['BIG_BLIND', 'withDead'] : [key];

/**
 * A function stands where the key depends on the rules, a setting or the amounts; the other
 * entries are used as they are. An action without an entry gets no wording.
 */
const WORDINGS: Record<string, Wording | ((situation: Situation) => Wording)> = {
  PostAnte: ['POST_ANTE', 'amount'],
  PostBombPotAnte: ['POST_ANTE', 'amount'],
  AllIn: ['ALL_IN'],
  SitOut: ['SIT_OUT'],
  PostSmallBlind: ['SMALL_BLIND', 'withDead'],
  PostBigBlind: ['BIG_BLIND', 'withDead'],
  PostStraddle: ['STRADDLE', 'withDead'],
  PostRestraddle: ['RESTRADDLE', 'withDead'],
  SkipStraddle: skipped('SKIP_STRADDLE'),
  SkipRestraddle: skipped('SKIP_RESTRADDLE'),
  PostOverBlind: ['OVER_BLIND', 'withDead'],
  PostBlind: ['BLIND', 'amount'],
  Call: ['CALL', 'amount'],
  Bet: ['BET', 'amount'],
  DoubleBet: ['DOUBLE_BET', 'amount'],
  BringIn: ['BRING_IN', 'amount'],
  Raise: ({ raiseTo }) => [raiseTo ? 'RAISE_TO' : 'RAISE', 'amount'],
  DoubleRaise: ({ raiseTo }) => [raiseTo ? 'DOUBLE_RAISE_TO' : 'DOUBLE_RAISE', 'amount'],
  Check: ['CHECK'],
  ChangeCards: ({ action }) => [action.cards?.length ? 'CHANGE_CARDS' : 'STAND_PAT'],
  Fold: ['FOLD'],
  Muck: ['MUCK'],
  Parole: ['PAROLE'],
  Pass: ['PASS'],
  Open: ['OPEN', 'amount'],
  // Has its own key, because other languages use another word than for posted blinds.
  Blind: ['STR_CTRL_GAMECONTROL_BLIND'],
  SkipBlind: ['SKIP_BLIND'],
  Show: ['SHOW'],
  Chaal: ['CHAAL'],
  SideShow: ['SIDE_SHOW'],
  Pack: ['PACK'],
  SideShowAccept: ['SIDE_SHOW_ACCEPT'],
  SideShowReject: ['SIDE_SHOW_REJECT'],
  SideShowWinner: ['SIDE_SHOW_WINNER'],
  // With `boards` 2 the key is ACCEPT_2_BOARDS; 0 or a missing count gives ACCEPT_MULTI_BOARDS.
  AcceptMultiBoards: ({ action: { boards = 0 } }) => [`ACCEPT_${boards > 0 ? boards : 'MULTI'}_BOARDS`],
  RejectMultiBoards: ['REJECT_MULTI_BOARDS'],
  AcceptBuyInsurance: ['STR_ACCEPTED'],
  RejectBuyInsurance: ['STR_REJECTED'],
  SeeCards: ['SEE_CARDS'],
  Reconnected: ['RECONNECTING'],
  Reconnecting: ['RECONNECTING'],
  Boot: ['STR_BOOT_AMOUNT'],
  UseTimeBank: ['TIME_BANK'],
  AcceptSeka: ['ACCEPT_SEKA'],
  RejectSeka: ['REJECT_SEKA'],
  Discard: ({ rules }) => [rules.burnCards ? 'DISCARD_BURN' : 'DISCARD'],
};

const TONES = {
  Positive:
    'Call BringIn DoubleBet Pack Blind Chaal Show SeeCards SideShow SideShowAccept AcceptMultiBoards BuyInsurance AcceptSeka',
  Negative: 'AllIn Bet Raise SideShowReject RejectMultiBoards RejectBuyInsurance RejectSeka',
  Neutral: 'SitOut Reconnecting Reconnected',
};

/**
 * A key that starts with STR_ is complete, others get the prefix: FOLD becomes
 * STR_PLAYER_LAST_ACTION_FOLD.
 */
const textOf = (key: string) => Lang.lang(key.startsWith('STR_') ? key : PREFIX + key);

/** Texts for the last action of a player. */
export class ActionFormat {
  static getLastAction(
    rules: Rules,
    mode: string,
    display: string,
    action: LastAction | null | undefined,
    balance: number | undefined,
    bet: number,
    showAmount = true,
    cap?: number,
  ): string {
    if (!action?.name) return '';
    const { name, amount = 0, dead = 0 } = action;
    // At a table with a cap, chips count as used up only when the player's cap is exactly 0, so an
    // undefined cap never does. With a rules cap of 100, an amount of 40 and a cap of 0, a balance
    // of 0 gives the all-in text and a balance of 60 the cap text.
    const spent = amount > 0 && ((rules.cap ?? 0) <= 0 || cap === 0);
    if (spent && balance === 0) return textOf('ALL_IN');
    if (spent && (rules.cap ?? 0) > 0) return textOf('STR_CAP');

    // Look only at own keys, so that a name such as `constructor` can't pick up an inherited
    // member.
    const wording = Object.hasOwn(WORDINGS, name) ? WORDINGS[name] : undefined;
    if (!wording) return '';
    const raiseTo = AppSettings.boolean(PokerSettings.TABLE_USE_RAISE_TO);
    const paid = showAmount && (amount !== 0 || dead > 0);
    const [key, amounts] =
      typeof wording === 'function' ? wording({ action, rules, raiseTo, paid }) : wording;
    if (!showAmount || !amounts) return textOf(key);
    // With an amount of 20 and a bet of 30, the "raise to" wording shows 30 and the plain one 20.
    const value = raiseTo && (name === 'Raise' || name === 'DoubleRaise') ? bet : amount;
    const deadPart = amounts === 'withDead' && dead > 0 ? `+${moneyText(dead, mode, display)}` : '';
    return `${textOf(key)} ${moneyText(value, mode, display)}${deadPart}`;
  }

  /** Returns the text that flashes at the seat. Has no amounts, and is empty for unknown actions. */
  static getAnimateLastAction(
    rules: Rules,
    mode: string,
    display: string,
    action: LastAction | null | undefined,
    balance: number | undefined,
    cap?: number,
  ): string {
    // Check the name here, because getLastAction returns the all-in or cap text before it looks
    // the name up.
    if (!action || !Object.hasOwn(WORDINGS, action.name)) return '';
    return ActionFormat.getLastAction(rules, mode, display, action, balance, 0, false, cap);
  }

  /** Returns the style of the flashing text, or an empty string. */
  static getTone(name: string): string {
    // Compare whole words, since a substring search would find Bet in DoubleBet.
    return Object.entries(TONES).find(([, names]) => names.split(' ').includes(name))?.[0] ?? '';
  }
}
