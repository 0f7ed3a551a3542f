/*
 * Turns the changes of an open-face table into lines of its chat log. The map of line makers is
 * laid over the inherited one, so a key that appears in both is served from here. A maker receives
 * the writer and one change, and gives back lines, or false or an empty list when there is nothing
 * to announce. The makers keep no state of their own: names, seats, money and table details come
 * through the writer at the moment of the call, so the result depends on what the table holds
 * then.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Screening } from '../../core/xml/Screening';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { CoreFormatIds } from '../../format/CoreFormatIds';
import { FormatService } from '../../format/FormatService';
import { Lang } from '../../format/locale/Lang';
import {
  ChatMessageLevel as Level,
  getCards,
  produceMessage,
  section,
  selected,
  setFormat,
  type NewLine,
} from '../table/chatlog/chatTexts';
import type { ChatWriter, LineMakers } from '../table/chatlog/ChatWriter';
import { TableChatMessages } from '../table/chatlog/TableChatMessages';
import type { Change, Turn } from '../table/state/records';
import { RoundResults } from './RoundResults';
import { FULL_HAND, pointScoreText } from './rows';

/**
 * The end anchor belongs to the second alternative only. "Th" must match as a whole, while
 * "Joker0" and "Joker1" pass by their beginning. A hidden card, "xx", fails.
 */
const KNOWN_CARD = /^(Joker|[AKQJT2-9][cdhs]$)/;

/** The chat log of an open-face table: finished hands, and the results of games and rounds. */
export class ChineseChatMessages extends TableChatMessages {
  /** True if all cards of a hand are known. */
  static checkCombo(cards: readonly string[]): boolean {
    return cards.filter(card => KNOWN_CARD.test(card)).length === FULL_HAND;
  }

  protected override createMainParsersMap(): LineMakers {
    return {
      ...super.createMainParsersMap(),
      NewHand: newHand,
      ActiveChange: activeChange,
      // One change can carry several turns. A turn without news yields an empty list and vanishes
      // in the flattening.
      SynchronousActions: (writer, turns: Turn[]) => turns.flatMap(turn => activeChange(writer, turn)),
      CombinationChange: combinationChange,
      Winners: winners,
      Showdown: showdown,
      PlayerStackAdjusted: (writer, { seat, adjustment }: Change<'getPlayerStackAdjusted'>) =>
        writer.say('STR_CHAT_NEW_PLAYER_STACK_ADJUSTMENT', writer.name(seat), writer.chips(adjustment)),
      PlayerActionSitIn: about('STR_CHAT_NEW_PLAYER_SITIN'),
      PlayerActionSitOut: about('STR_CHAT_NEW_PLAYER_SITOUT'),
      // The player's own return gives false, so only the other players' connections are announced.
      PlayerActionReconnected: (writer, { seat }: Change<'getPlayerAction'>) =>
        !writer.isMine(seat) && writer.say('STR_CHAT_ACTIVE_CONNECTION_RESTORED', writer.name(seat)),
    };
  }

  protected override getStackLevelChangeMessage(): string {
    const { tiCurrentLevel, playMode } = this._writer.table.details;
    return pointScoreText(tiCurrentLevel?.pointScore, playMode);
  }
}

/**
 * Binds a text key and returns the maker for it. Unlike the reconnection above, the player's own
 * seat is announced too.
 */
function about(key: string) {
  return (writer: ChatWriter, { seat }: Change<'getPlayerAction'>) => writer.say(key, writer.name(seat));
}

/**
 * The default time is evaluated at each call, so it is the server time of that moment. A caller
 * that passes undefined gets it as well.
 */
const summary = (writer: ChatWriter, text: string, time = writer.table.serverTime.time): NewLine => ({
  level: Level.SUMMARY,
  simpleText: produceMessage(text, Level.INFO, time),
});

function newHand(writer: ChatWriter, { number, gameNumber, startTime }: Change<'getNewHand'>): NewLine[] {
  const etch = [
    section('showServiceSmiles', '(etchLeft)'),
    setFormat(Lang.lang('STR_CHAT_HAND'), Level.ETCH),
    setFormat(`#${number}`, Level.ETCH),
    section('showServiceSmiles', '(etchRight)'),
  ];
  const lines: NewLine[] = [{ level: Level.ETCH, simpleText: etch.join(' ') }];
  // Only the first game of a cash round gets this second line. It carries the start time of the
  // hand instead of the current server time.
  if (gameNumber === 1 && !writer.table.details.isTournament)
    lines.push(summary(writer, Lang.lang('STR_CHAT_OFC_NEW_ROUND'), startTime));
  return lines;
}

function activeChange(writer: ChatWriter, { seat, absent, reconnecting }: Turn): NewLine[] {
  // Compares the change with the status stored for the seat: a seat already marked as absent is
  // not announced again.
  const gone = absent && writer.seat(seat)?.status !== 'absent' && !writer.isMine(seat);
  return [
    gone && 'STR_CHAT_ACTIVE_PLAYER_DISCONNECTED',
    reconnecting && 'STR_CHAT_ACTIVE_CONNECTION_LOST',
  ].flatMap(key => (key ? writer.say(key, writer.name(seat)) : []));
}

/**
 * Announces a complete or a dead hand and returns false for the rest. With strength "Pair", cards
 * Qh Qd 2c and royalty 7, the pieces grow to "[ Pair ]" and "Qh Qd 2c [ royalty 7 ]". Reversed,
 * they read "Qh Qd 2c [ royalty 7 ] [ Pair ]".
 */
function combinationChange(writer: ChatWriter, change: Change<'getCombinationChange'>): NewLine | false {
  const { seat, dead, hands = [] } = change;
  const values = hands.flatMap(({ cards }) => cards?.map(({ value }) => value) ?? []);
  if (!dead && !ChineseChatMessages.checkCombo(values)) return false;
  const pieces: string[] = [];
  for (const { strength, cards, royalty } of hands) {
    if (strength) pieces.push(`[ ${writer.combination(strength)} ]`);
    if (cards) pieces.push(getCards(cards));
    const bonus = royalty && writer.combination(`${Lang.lang('STR_ROYALTY_LOWERCASE')} ${royalty}`);
    // Takes the last piece back and joins the royalty to it, so that the reversal below cannot
    // separate the royalty from its cards.
    if (bonus) pieces.push(`${pieces.pop() ?? ''} [ ${bonus} ]`);
  }
  const parts = [
    Lang.lang('STR_CHAT_OFC_PLAYER').replaceAll(' ', ''),
    writer.name(seat),
    ...(dead ? [Lang.lang('STR_CHAT_OFC_MAKES_DEAD')] : []),
    ...pieces.toReversed(),
  ];
  return summary(writer, `${parts.join(' ')} `);
}

function winners(writer: ChatWriter, change: Change<'getWinners'>): NewLine[] {
  const { details, gameState } = writer.table;
  const cash = !details.isTournament;
  const results = new RoundResults(gameState?.gameResult, change);
  // A tournament never shows the rake; at a cash table the permission can hide it.
  const showsRake = cash && !ClientPermissions.checkPermission(Permissions.HIDE_RAKE_ON_TABLE);

  const title = (key: string, rake: number) => {
    const format = AppInfo.mobile ? 'resultLabel' : 'levelSummary';
    // Each word gets its own format mark.
    const words = Lang.lang(key)
      .split(' ')
      .map(word => `${setFormat(word, format)} `);
    if (showsRake && rake > 0)
      words.push(` ${Screening.SPECIAL_SYMBOL_SEP} ${Lang.lang('STR_CHAT_OFC_RAKE')} ${writer.money(rake)}`);
    return words.join('');
  };
  const figures = (seat: number, points: number, amount: number) => {
    // The word is chosen by the absolute value, so -1 reads "-1 point" like 1, while the figure
    // itself keeps its sign.
    const word = FormatService.format(CoreFormatIds.NUM_STRING, 'STR_POINTS', Math.abs(points));
    const score = `${selected(String(points))} ${Lang.lang(word)}`;
    return `\n${Lang.lang('STR_CHAT_OFC_PLAYER')} ${writer.name(seat)} [ ${score}, ${writer.money(amount)} ] `;
  };

  const hand = change.winners.map(
    ({ seat, score = 0, amount, fantasy }) =>
      figures(seat, score, amount || 0) + (fantasy ? Lang.lang('STR_CHAT_OFC_MAKES_FANTASY') : ''),
  );
  const lines = [summary(writer, title('STR_CHAT_OFC_HAND_RESULT', results.handRake) + hand.join(''))];
  // The totals of the round follow only after its last game, and only at a cash table.
  if (!change.endRound || !cash) return lines;
  const round = change.winners.map(({ seat }) =>
    figures(seat, results.totalScore(seat), results.totalAmount(seat)),
  );
  return [...lines, summary(writer, title('STR_CHAT_OFC_ROUND_RESULT', results.roundRake) + round.join(''))];
}

function showdown(writer: ChatWriter, change: Change<'getShowdown'>): NewLine | false {
  const { allIn, points, firstSeat, secondSeat } = change;
  if (!allIn || !points || !writer.isMine(firstSeat) || !writer.seat(firstSeat)?.layOut?.hands?.length)
    return false;
  // Positive points mean that the first seat won. With -6 for seats 0 and 1, seat 1 is the winner
  // and seat 0 the loser. Zero points have already returned false.
  const [winner, loser] = points > 0 ? [firstSeat, secondSeat] : [secondSeat, firstSeat];
  // A replacement function inserts the name literally. In a plain string, "$&" within a name would
  // be read as a pattern.
  const text = Lang.lang('STR_CHAT_OFC_PLAYER_ALLIN').replace('%1', () => writer.name(loser));
  return !!writer.seat(winner)?.activeInHand && summary(writer, text);
}
