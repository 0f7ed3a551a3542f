// Teen Patti: players may leave their cards unseen and ask a neighbour for a side show.
import { QVLog } from '../../../../core/log/QVLog';
import { MessageState } from '../../../../net/vocabulary/views/MessageState';
import { PokerActions as A } from '../../../../net/vocabulary/views/PokerActions';
import { TIME_HAND } from '../../../../net/vocabulary/views/toastTimes';
import { nameOf, type TableAction } from '../../../../sessions/table/state/records';
import type { Release } from '../../Pacing';
import { actions, atOnce, type Handlers } from '../changes';
import type { Requests } from '../dispatch';
import * as players from '../playerActions';
import type { PlayerAction, PokerTable } from '../PokerTable';
import { handName } from '../texts';

/**
 * Announces side shows to the asked player and to the watchers, and plays bets, side-show answers
 * and card views as they arrive. CHANGES picks the handler for an incoming change, while REQUESTS
 * turns a chosen action into a request. The three handlers written here get a release callback and
 * must call it or hand it on, in a replay as well. The question and the news to watchers have
 * separate message ids, so one can be hidden without the other.
 */
export const MESSAGE_SIDE_SHOW = 'sideshow';
export const MESSAGE_SIDE_SHOW_WATCHERS = 'sideshowwatchers';
export const SIDE_SHOW_ANSWERS: readonly string[] = [A.AB_SIDE_SHOW_ACCEPT, A.AB_SIDE_SHOW_REJECT];
const REPLAY_BET_PAUSE = 600;

const isActing = ({ session: { status } }: PokerTable) => status.activeSeats.includes(status.mySeat);

/**
 * A missing seat becomes index -1, which a seat list doesn't hold, so nameOf gets undefined
 * instead of the lookup throwing.
 */
const nickAt = ({ session }: PokerTable, seat = -1) => nameOf(session.details.seats?.[seat]?.playerInfo);

function tellWatchers(game: PokerTable, ...text: string[]): void {
  if (isActing(game)) return;
  // The first text is the locale key and the others fill it, so a key K with the name Ann gives
  // {locale|K|Ann}.
  const news = `{locale|${text.join('|')}}`;
  game.interaction.showSimpleMessage(MESSAGE_SIDE_SHOW_WATCHERS, MessageState.INFO, news, TIME_HAND);
}

/** Offers all players to see their cards after the deal. */
export function offerToSeeCards(game: PokerTable): void {
  // 0 marks a hand that may still be looked at and -1 a seat outside the hand.
  // changePlayerActionSeeCards later sets 1.
  for (const seat of game.seats.active) seat.setSeeCards(seat.inHand ? 0 : -1);
}

/** Shows which player asks for a side show. */
export function stateSideShow(game: PokerTable, offered: readonly TableAction[]): void {
  const { interaction } = game;
  // Hidden before any check, so an old question also goes away when the new offers contain no side
  // show.
  interaction.hideMessage(MESSAGE_SIDE_SHOW);
  // The order of SIDE_SHOW_ANSWERS decides which offer lands in accept and which in reject.
  const [accept, reject] = SIDE_SHOW_ANSWERS.map(answer => offered.find(({ name }) => name === answer));
  if (!isActing(game) || !accept || !reject) return;
  // Seat 0 is a valid asker, so only a missing seat may fall through to the other offer.
  const asker = accept.seat ?? reject.seat;
  if (asker === undefined) return QVLog.error("The proposed player's seat is not specified.", game);
  interaction.hideMessage(MESSAGE_SIDE_SHOW_WATCHERS);
  const text = `{locale|STR_TABLE_INFO_TEEN_PATTI|${nickAt(game, asker)}}`;
  interaction.showSimpleMessage(MESSAGE_SIDE_SHOW, MessageState.INFO, text);
}

export function changePlayerActionWithBet(game: PokerTable, change: PlayerAction, release: Release): void {
  const { name, amount, seat: asked } = change.action;
  const replay = players.isTeenPattiReplay(game);
  if (name === A.AB_SIDE_SHOW && !replay) {
    // The change belongs to the player who asks, while the seat inside its action is the player
    // being asked.
    const [asker, other] = [nickAt(game, change.seat), nickAt(game, asked)];
    const price = `{currency|${amount ?? 0}|${game.session.details.mode}}`;
    if (asker && other) tellWatchers(game, 'STR_TABLE_INFO_TEEN_PATTI_SIDESHOW', asker, price, other);
  }
  // The replay flag was read before the wait, so the pause and the skipped news agree. A live bet
  // waits 0, a replayed one 600, and release follows only after the bet was passed on.
  game.pacing.wait(replay ? REPLAY_BET_PAUSE : 0, () => {
    players.changePlayerActionWithBet(game, change);
    release();
  });
}

function changePlayerActionSideShowDialog(game: PokerTable, change: PlayerAction, release: Release): void {
  // A replay shows no question and no news here, just a pause before the next change.
  if (players.isTeenPattiReplay(game)) return game.pacing.wait(players.REPLAY_PAUSE, release);
  const { name, seat } = change.action;
  game.interaction.hideMessage(MESSAGE_SIDE_SHOW);
  const key = name === A.AB_SIDE_SHOW_ACCEPT ? 'STR_CHAT_SIDESHOW_ACCEPT' : 'STR_CHAT_SIDESHOW_REJECT';
  tellWatchers(game, key, nickAt(game, seat));
  players.changePlayerActionNoBet(game, change, release);
}

function changePlayerActionSeeCards(
  game: PokerTable,
  { seat: id, seeCards }: PlayerAction,
  release: Release,
): void {
  const seat = game.seatAt(id);
  seat.setSeeCards(1);
  // Only the player's own cards are opened, and openCards receives release. For another seat there
  // is nothing to open, so release is called at once.
  if (seat === game.ownSeat) seat.openCards(seeCards?.cards ?? [], handName(seeCards?.combination), release);
  else release();
}

/**
 * Each entry picks from the action's data only what its request needs, so a side show passes both
 * the seat and its own value, and a pack passes nothing.
 */
export const REQUESTS: Requests = {
  [A.AB_PACK]: requests => requests.actionPack(),
  [A.AB_BLIND]: (requests, { blind }) => requests.actionBlind(blind),
  [A.AB_CHAAL]: (requests, { chaal }) => requests.actionChaal(chaal),
  [A.AB_SIDE_SHOW]: (requests, { seat, sideShow }) => requests.actionSideShow(seat, sideShow),
  [A.AB_SIDE_SHOW_ACCEPT]: (requests, { seat }) => requests.actionSideShowAccept(seat),
  [A.AB_SIDE_SHOW_REJECT]: (requests, { seat }) => requests.actionSideShowReject(seat),
};

export const CHANGES: Handlers = {
  ...actions('Blind Chaal Boot SideShow', changePlayerActionWithBet),
  ...actions('SideShowAccept SideShowReject', changePlayerActionSideShowDialog),
  PlayerActionSideShowWinner: players.changePlayerActionNoBet,
  PlayerActionSeeCards: changePlayerActionSeeCards,
  PlayerActionPack: atOnce(players.changePlayerActionFold),
};
