// Chat lines that every table has: hands, seats, players' messages, and the progress of a tournament.
import { QVLog } from '../../../core/log/QVLog';
import { BigMath } from '../../../core/math/BigMath';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import type { INode } from '../../../core/xml/INode';
import { Screening } from '../../../core/xml/Screening';
import { XPath } from '../../../core/xml/XPath';
import { FormatService } from '../../../format/FormatService';
import { Lang } from '../../../format/locale/Lang';
import { FormatIds } from '../../../net/vocabulary/keys/FormatIds';
import { TournamentStatus as Status } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { canAffordRematch } from '../canAffordRematch';
import { nameOf, type Change, type Turn } from '../state/records';
import type { TournamentInfo } from '../state/tournamentRecords';
import {
  authorOf,
  ChatMessageLevel as Level,
  fill,
  LEVEL_FORMATS,
  screenPlayerName,
  section,
  setFormat,
  typed,
  unit,
  type NewLine,
} from './chatTexts';
import type { ChatWriter, LineMakers } from './ChatWriter';

const CANCELLED: readonly unknown[] = [Status.CANCELLING, Status.CANCELED, Status.CANCELED_NOT_PAID];
/**
 * The statuses in which a new level is announced. In any other status, tournamentInfoChange
 * ignores a change of level.
 */
const GOING: readonly unknown[] = [Status.RUNNING, Status.LATE_REG, Status.DEALING];

/**
 * Escapes a text in the same way as typed, but without the surrounding text element, because the
 * result goes into locale templates.
 */
const literal = (text: string | undefined) => Screening.convertRawString(Screening.encodeXMLSymbols(text));

function chatMessage(writer: ChatWriter, message: Change<'getChatMessage'>): NewLine | undefined {
  const { seat, level } = message;
  // This check comes before the level is looked at, so a muted player's message is dropped
  // whatever its level is.
  if (writer.seat(seat)?.playerInfo?.muted) return undefined;
  const text = typed(message.messageValue);
  if (level === Level.ADMIN) return writer.line(`${screenPlayerName(message.sender)}: ${text}`, level);
  if (level === Level.PLAYER) {
    const mine = writer.isMine(seat);
    // At an anonymous table, the player's own line uses the name from the table instead of the
    // sender in the message.
    const author =
      mine && writer.table.details.anonymous ? writer.name(seat) : screenPlayerName(message.sender);
    const line = writer.line(authorOf(author) + text, level);
    return mine ? { ...line, me: true } : line;
  }
  // Checks own keys only, so that a level such as "toString" isn't found on the prototype. The
  // level of a hand's first line, "handEtch", has no format either and ends in the warning.
  if (Object.hasOwn(LEVEL_FORMATS, level)) return writer.line(text);
  QVLog.warn(`Unknown chat message level ${level}`, writer.table);
  return undefined;
}

/**
 * Builds the line directly, because its level has no entry in LEVEL_FORMATS and so can't go
 * through produceMessage. The decorations are in sections, so the view's flag decides whether they
 * appear.
 */
function newHand(_writer: ChatWriter, { number }: Change<'getNewHand'>): NewLine {
  const title = `${setFormat(Lang.lang('STR_CHAT_HAND'), Level.ETCH)} ${setFormat(`#${number}`, Level.ETCH)}`;
  const smile = (text: string) => section('showServiceSmiles', text);
  return { level: Level.ETCH, simpleText: smile('(etchLeft) ') + title + smile(' (etchRight)') };
}

function paused(writer: ChatWriter): NewLine {
  const why = literal(writer.table.details.tiStatus.description?.trim());
  // The text stays a locale template that the view expands. The line break is added only together
  // with a reason, so an empty reason leaves no blank line.
  return writer.line(unit('locale', 'STR_TABLE_INFO_TOURNAMENT_PAUSED', why && `\n${why}`), Level.INFO);
}

/**
 * The same change reports joining and leaving. A seat with a player after the change means that
 * someone joined; an empty seat means that someone left, and the name then comes from the previous
 * player of the seat.
 */
function newPlayer(writer: ChatWriter, change: Change<'getNewPlayer'>): NewLine {
  const seat = writer.seat(change.seat);
  if (seat?.playerInfo) return writer.say('STR_CHAT_NEW_PLAYER_JOIN', writer.name(seat.id));
  return writer.say('STR_CHAT_NEW_PLAYER_LEAVE', screenPlayerName(seat?.prevPlayerInfo?.nickname));
}

function chipReBuy(writer: ChatWriter, { seat, amount, reason }: Change<'getChipsReBuy'>): NewLine {
  const { isTournament, tiBreak } = writer.table.details;
  // Outside tournaments this is a plain purchase of chips. In a tournament, an add-on break makes
  // it an add-on whatever the reason says; otherwise the reason decides, and everything else is a
  // rebuy.
  const kind = !isTournament ? 'BUY_CHIPS' : tiBreak?.isAddon || reason === 'ADDON' ? 'ADDON' : 'REBUY';
  return writer.say(`STR_CHAT_NEW_PLAYER_${kind}`, writer.name(seat), writer.money(amount));
}

function merged(writer: ChatWriter, change: Change<'getTournamentPlayerMerged'>): NewLine {
  const { seat, sourceEntry, sourceStack, targetEntry, targetStack } = change;
  // The order must fit the placeholders of the text: name, source entry and stack, target entry
  // and stack, then the sum. Stacks of 1500 and 2500 end with 4000.
  const stacks = [sourceEntry, writer.chips(sourceStack), targetEntry, writer.chips(targetStack)];
  const sum = writer.chips(BigMath.sum(sourceStack, targetStack));
  return writer.say('STR_CHAT_NEW_PLAYER_STACK_MERGED', writer.name(seat), ...stacks, sum);
}

/**
 * Shared by the ranking message and the rematch offer. The caller says whether the ranking is the
 * player's own.
 */
function ranking(writer: ChatWriter, ranked: Change<'getTournamentPlayerRanked'>, mine: boolean): NewLine {
  const { mode, pocket } = writer.table.details;
  const id = FormatIds.TOURNAMENT_PLAYER_RANKED;
  return writer.line(
    FormatService.format(id, ranked, 'STR_MESSAGE_PLAYER_TAKES', true, mine, mode, pocket),
    Level.INFO,
  );
}

function dealAccepted(writer: ChatWriter): NewLine | false {
  const { details } = writer.table;
  const accepted = writer.table.getDealInfo()?.currentGameInfo.filter(share => share.accepted).length;
  // The deal is made when the number of accepted shares equals the number of engaged players. With
  // 3 engaged players, 2 accepted shares give no line and the third gives it.
  const made = details.tiStatus.current === Status.DEALING && accepted === details.dealEngagedPlayers;
  return made && writer.line(Lang.lang('STR_DEALMAKING_MADE'), Level.INFO);
}

/**
 * Gives one line for each winner, however many payouts they have. Payouts to seats 5, 2 and 5 give
 * a line for seat 2 and then one for seat 5, with both amounts added and both busted players
 * named.
 */
function knockoutPayouts(writer: ChatWriter, change: Change<'getKnockoutPayouts'>): NewLine[] {
  const { mode, pocket } = writer.table.details;
  const nameAt = (seat: number) => nameOf(writer.seat(seat)?.playerInfo);
  // The comparison function is needed because the default order compares numbers as text and would
  // put seat 10 before seat 2.
  const winners = [...new Set(change.knockoutPayouts.map(({ seat }) => seat))].toSorted((a, b) => a - b);
  return winners.map(winner => {
    const payouts = change.knockoutPayouts.filter(({ seat }) => seat === winner);
    const sum = payouts.reduce((total, { amount }) => BigMath.sum(total, amount), 0);
    const money = unit('currency', sum, mode, `pocket=${pocket}`);
    const busted = payouts.map(payout => nameAt(payout.busted)).join(', ');
    return writer.line(
      unit('locale', 'STR_KNOCKOUT_MESSAGE_CHAT', nameAt(winner), money, busted),
      Level.INFO,
    );
  });
}

function statusLine(writer: ChatWriter, { status, statusDescription }: TournamentInfo): NewLine | false {
  // During a hand the pause isn't announced yet. The EndHand entry of TABLE_LINES gives the line
  // when the hand is over.
  if (status === Status.PAUSED) return !writer.table.status.isHandInAction && paused(writer);
  if (status === Status.DEALING)
    return writer.line(unit('locale', 'STR_DEALMAKING_OBSERVER_CAPTION'), Level.INFO);
  const why = statusDescription && `\n${literal(statusDescription)}`;
  const text = unit('locale', 'STR_TABLE_INFO_TOURNAMENT_CANCELLED') + why;
  // A status outside CANCELLED gives false, so the text built above isn't used.
  return CANCELLED.includes(status) && writer.line(text, Level.INFO);
}

function timeLimitText({ table: { details, serverTime } }: ChatWriter): string {
  const { finishing } = details.tiStatus;
  if (!finishing) return '';
  const left = serverTime.getInterval(finishing.periodTo);
  // The current level counts as remaining: if the finishing level is 10 and the current one is 8,
  // the result is 3.
  const levels = finishing.number - (details.tiCurrentLevel?.number ?? 0) + 1;
  // With a minute or more left, the text names the number of levels. From 1 to 59,999 ms it says
  // that less than a minute is left, and from 0 down that the time is out.
  if (left >= 60_000) return unit('locale', 'STR_TABLE_INFO_TOURNAMENT_LEVEL_REMAINING', levels);
  return unit(
    'locale',
    `STR_TABLE_INFO_TOURNAMENT_FINAL_LEVEL_${left > 0 ? 'LESS_THAN_MINUTE' : 'TIME_OUT'}`,
  );
}

/** Returns the lines for a new status and a new level. Each family of games has its own text for the stakes. */
export function tournamentInfoChange(
  writer: ChatWriter,
  info: TournamentInfo,
  stakes: () => string,
): NewLine[] {
  // This compares the previous tournament info with the new one, so the details must already hold
  // both the previous info and the current level.
  const { prevTournamentInfo: before, tiCurrentLevel } = writer.table.details;
  const status = before?.status !== info.status && statusLine(writer, info);
  const level = tiCurrentLevel?.number ?? 0;
  // Level 1 isn't announced. Without a previous info, a level above 1 counts as new, so a player
  // who arrives at level 4 gets the line for it.
  const raised = GOING.includes(info.status) && level > 1 && level !== before?.currentLevel?.number;
  // The stakes are only worked out if the level is announced. Empty parts are removed, so a
  // missing time limit adds no line break.
  const text = raised && [stakes(), timeLimitText(writer)].filter(Boolean).join('\n');
  return [...(status ? [status] : []), ...(text ? [writer.line(text)] : [])];
}

/**
 * For changes that are read as raw items: the seat comes from the attribute of the element and not
 * from a parsed record.
 */
const aboutSeat = (key: string) => (writer: ChatWriter, element: INode) =>
  writer.say(key, writer.name(XPath.number(element, '@seat')));

/**
 * Maps the name of a change to the maker of its lines. A maker may return one line, several lines,
 * or false or undefined if there is nothing to say.
 */
export const TABLE_LINES: LineMakers = {
  NewHand: newHand,
  EndHand: writer => !!writer.table.details.tiStatus.paused && paused(writer),
  NewPlayer: newPlayer,
  ChatMessage: chatMessage,
  ChipsRebuy: chipReBuy,
  // An ordinary turn gives no line; only the turn of a player who is reconnecting does.
  ActiveChange: (writer, { seat, reconnecting }: Turn) =>
    !!reconnecting && writer.say('STR_CHAT_ACTIVE_CONNECTION_LOST', writer.name(seat)),
  PlayerActionUseTimeBank: (writer, { seat }: { seat: number }) =>
    writer.say('STR_CHAT_USE_TIME_BANK', writer.name(seat)),
  PlayerBanned: aboutSeat('STR_CHAT_PLAYER_BAN'),
  PlayerUnbanned: aboutSeat('STR_CHAT_PLAYER_UNBAN'),
  PlayerKicked: aboutSeat('STR_CHAT_PLAYER_KICK'),
  TournamentPlayerMerged: merged,
  TournamentPlayerRanked: (writer, ranked: Change<'getTournamentPlayerRanked'>) =>
    ranking(writer, ranked, writer.isMine(ranked.seat)),
  // Only a refusal gives a line here. Acceptance is reported once, by dealAccepted, when all
  // engaged players have agreed.
  MakeDeal: (writer, { seat, value }: Change<'getMakeDeal'>) =>
    !value && writer.line(fill('STR_DEALMAKING_PLAYER_REJECT', writer.name(seat)), Level.INFO),
  DealAccepted: dealAccepted,
  KnockoutPayouts: knockoutPayouts,
  // An offer that the settings reject, or that the player can't afford, gives no line. The offer
  // carries the player's own ranking, hence the fixed true.
  Rematch: (writer, offer: Change<'getRematch'>) =>
    !AppSettings.boolean(PokerSettings.SNG_ALWAYS_REJECT) &&
    canAffordRematch(writer.table, offer) &&
    ranking(writer, offer.tournamentPlayerRanked, true),
};
