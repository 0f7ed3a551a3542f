// Chat lines for the players' actions at a poker table.
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import { liveBet, type Change } from '../state/records';
import { fill, getCards, type NewLine } from './chatTexts';
import type { ChatWriter, LineMaker, LineMakers } from './ChatWriter';

type Action = Change<'getPlayerAction'>;
type CardsAction = Change<'getPlayerActionChangeCards'>;

/** Key endings of the texts that only contain the player's name. */
const SIMPLE = {
  SitIn: 'NEW_PLAYER_SITIN',
  SitOut: 'NEW_PLAYER_SITOUT',
  Check: 'CHECK',
  Fold: 'FOLD',
  Hit: 'HITS',
  Stand: 'STANDS',
  Parole: 'PAROLE',
  Muck: 'MUCK',
  Pass: 'PASS',
  Pack: 'PACK',
  SeeCards: 'SEE_CARDS',
  SideShowAccept: 'SIDESHOW_ACCEPT',
  SideShowReject: 'SIDESHOW_REJECT',
  AcceptSeka: 'ACCEPT_SEKA',
  RejectSeka: 'REJECT_SEKA',
  RejectMultiBoards: 'RIT_VOTING_REJECT',
  AllIn: 'ALL_IN_DISCONNECTED',
};

/** Key endings of the texts that contain the player's name and an amount. */
const MONEY = {
  Bet: 'BET',
  UncalledBet: 'UNCALLED_BET',
  DoubleBet: 'DOUBLE_BET',
  BringIn: 'BRING_IN',
  Call: 'CALL',
  PostAnte: 'POST_ANTE',
  PostBombPotAnte: 'POST_ANTE',
  Open: 'OPEN',
  Boot: 'BOOT',
  Blind: 'BLIND',
  Chaal: 'CHAAL',
};

/** Marks a line that shows the player's own cards, so that they can hide it. */
export const secret = (line: NewLine): NewLine => ({
  ...line,
  hideIf: PokerSettings.TABLE_HIDE_POCKET_CARDS,
});

/**
 * Builds the text under STR_CHAT_ plus the key. The name takes the first placeholder and the
 * amounts take the next ones in the given order; fill ignores amounts for which the text has no
 * placeholder.
 */
const text = (writer: ChatWriter, change: Action, key: string, ...amounts: (number | undefined)[]) =>
  fill(`STR_CHAT_${key}`, writer.name(change.seat), ...amounts.map(amount => writer.money(amount)));

/** Returns the line, with a remark if the player is all-in. */
function staked(
  writer: ChatWriter,
  change: Action,
  key: string,
  ...amounts: (number | undefined)[]
): NewLine {
  const { tableWithCap, cap } = writer.table.details;
  // The seat is looked up while the line is made. parseChanges runs the handler of a change before
  // it adds the chat line, so this reads the chips after that step.
  const chips = writer.seat(change.seat)?.playerInfo?.chips;
  let remark = '';
  // A stack of zero, or a missing one, counts as all-in and wins over the cap remark. The cap
  // remark needs a table with a cap and no cap left in the player's chips. Without chips there is
  // no remark.
  if (chips && !chips.stackSize) remark = ` ${fill('STR_CHAT_IS_ALL_IN')}`;
  else if (chips && tableWithCap && !chips.cap) remark = ` ${fill('STR_CHAT_IS_CAP_IN', writer.money(cap))}`;
  return writer.line(text(writer, change, key, ...amounts) + remark);
}

/**
 * Makes the line for a raise in one of two forms. With the setting on, RAISE becomes
 * STR_CHAT_RAISE_TO and names the live bet of the seat; with it off, STR_CHAT_RAISE names the
 * amount of this action.
 */
const raise = (key: string) => (writer: ChatWriter, change: Action) => {
  if (!AppSettings.boolean(PokerSettings.TABLE_USE_RAISE_TO))
    return staked(writer, change, key, change.action.amount);
  const seat = writer.seat(change.seat);
  // liveBet needs a seat with chips. If the player has none, the amount of the action is used,
  // still with the "_TO" text.
  return staked(writer, change, `${key}_TO`, seat?.playerInfo?.chips ? liveBet(seat) : change.action.amount);
};

/**
 * A dead amount selects the "_DEAD" text unless withDead is false. With amount 10 and dead 5, the
 * big blind uses STR_CHAT_POST_BIG_BLIND_DEAD, but the small blind stays with
 * STR_CHAT_POST_SMALL_BLIND.
 */
const post =
  (key: string, withDead = true) =>
  (writer: ChatWriter, change: Action) => {
    const { amount, dead } = change.action;
    return staked(writer, change, `POST_${key}${withDead && dead ? '_DEAD' : ''}`, amount, dead);
  };

/**
 * Chooses between three texts. For BLIND, no amounts give SKIP_BLIND, an amount alone gives
 * SKIP_BLIND_BB, and a dead amount gives SKIP_BLIND_BB_DEAD.
 */
const skip = (key: string) => (writer: ChatWriter, change: Action) => {
  const { amount, dead } = change.action;
  if (!amount && !dead) return writer.line(text(writer, change, `SKIP_${key}`));
  return staked(writer, change, `SKIP_${key}_BB${dead ? '_DEAD' : ''}`, amount, dead);
};

/**
 * Wraps a maker so that an ante sent with the same action gets its own line before the maker's
 * line. A missing or zero ante adds nothing. The ante line has no all-in remark.
 */
const afterAnte =
  (make: (writer: ChatWriter, change: Action) => NewLine) => (writer: ChatWriter, change: Action) => {
    const { ante = 0 } = change.action;
    return [
      ...(ante > 0 ? [writer.line(text(writer, change, 'POST_ANTE', ante))] : []),
      make(writer, change),
    ];
  };

function show(writer: ChatWriter, change: Action): NewLine[] {
  const { amount } = change.action;
  // In this game a show can carry an amount, and then the line names the amount instead of cards.
  // A show without an amount goes on to the lines below.
  if (amount && writer.table.details.gameType === GameTypes.TEEN_PATTI) {
    return [writer.line(text(writer, change, 'SHOWDOWN', amount))];
  }
  const name = writer.name(change.seat);
  const { combination, lowCombination, cards } = change.show ?? {};
  // getCards starts with a line break, so the cards stand below the combination. If there are no
  // cards, it adds an empty text.
  const shown = (combination ? writer.combination(combination) : '') + getCards(cards);
  const lines = [writer.say('STR_CHAT_SHOW_COMBINATION', name, shown)];
  // The low combination gets a second line only if there is no high one; the first line then has
  // just the cards.
  if (!combination && lowCombination) {
    lines.push(writer.say('STR_CHAT_SHOW_LOW_COMBINATION', name, writer.combination(lowCombination)));
  }
  return lines;
}

/**
 * Keeps other players' cards private: they appear only as a number, such as 3, while the player's
 * own cards are shown. A missing or empty list means that the player kept all cards.
 */
function changeCards(writer: ChatWriter, { seat, cards }: CardsAction): NewLine {
  if (!cards?.length) return writer.say('STR_CHAT_STAND_PAT', writer.name(seat));
  if (writer.isMine(seat)) return writer.say('STR_CHAT_CHANGE_CARDS_ME', getCards(cards));
  return writer.say('STR_CHAT_CHANGE_CARDS', writer.name(seat), cards.length);
}

/**
 * Turns a table of key endings into line makers. The entry Fold: 'FOLD' becomes a maker named Fold
 * that was built with the key FOLD.
 */
const fromKeys = (keys: Record<string, string>, make: (key: string) => LineMaker): LineMakers =>
  Object.fromEntries(Object.entries(keys).map(([name, key]) => [name, make(key)]));

/**
 * The names here have no "PlayerAction" prefix yet. Later entries replace earlier ones, so a name
 * in a key table and again below would use the maker below.
 */
const BY_ACTION: LineMakers = {
  ...fromKeys(SIMPLE, key => (writer, change: Action) => writer.line(text(writer, change, key))),
  ...fromKeys(MONEY, key => (writer, change: Action) => staked(writer, change, key, change.action.amount)),
  Raise: raise('RAISE'),
  DoubleRaise: raise('DOUBLE_RAISE'),
  PostSmallBlind: afterAnte(post('SMALL_BLIND', false)),
  PostBigBlind: afterAnte(post('BIG_BLIND')),
  PostBlind: afterAnte(post('BLIND')),
  PostOverBlind: post('OVER_BLIND'),
  PostStraddle: post('STRADDLE'),
  PostRestraddle: post('RESTRADDLE'),
  SkipBlind: afterAnte(skip('BLIND')),
  SkipStraddle: skip('STRADDLE'),
  SkipRestraddle: skip('RESTRADDLE'),
  Show: show,
  // A player who isn't active in the hand gets no line. The double negation turns a missing seat
  // into false, which stands for "no line".
  Reconnected: (writer, change: Action) =>
    !!writer.seat(change.seat)?.activeInHand &&
    writer.line(text(writer, change, 'ACTIVE_CONNECTION_RESTORED')),
  BuyInsurance: (writer, change: Action) =>
    writer.line(
      text(writer, change, `${change.action.accept ? 'ACCEPT' : 'REJECT'}_INSURANCE`, change.action.amount),
    ),
  SideShow: (writer, change: Action) => writer.line(text(writer, change, 'SIDESHOW', change.action.amount)),
  ChangeCards: (writer, change: CardsAction) => secret(changeCards(writer, change)),
  // Everybody sees that a card was discarded, but the cards are added only for the player's own
  // seat.
  Discard: (writer, { seat, cards }: CardsAction) =>
    writer.line(
      fill('STR_CHAT_DISCARD_BURN_CARD', writer.name(seat)) +
        (writer.isMine(seat) ? ` ${getCards(cards)}` : ''),
    ),
  // The number of boards is part of the key: 2 gives STR_CHAT_RIT_CHOOSING_2_BOARDS, so each
  // possible number needs its own text in the locale. Without a number, the line only tells that
  // the player accepted.
  AcceptMultiBoards: (writer, change: Action) => {
    const { boards } = change.action;
    return writer.line(text(writer, change, boards ? `RIT_CHOOSING_${boards}_BOARDS` : 'RIT_VOTING_ACCEPT'));
  },
};

/**
 * Adds the prefix under which the makers are looked up, so Fold becomes PlayerActionFold. The time
 * bank action isn't in this map; its maker is in TABLE_LINES under its full name.
 */
export const ACTION_LINES: LineMakers = Object.fromEntries(
  Object.entries(BY_ACTION).map(([name, make]) => [`PlayerAction${name}`, make]),
);
