// Actions of the player on a seat or on its statistics panel.
import { UrlNavigator } from '../../../core/addresses/UrlNavigator';
import { Interfaces } from '../../../core/events/Interfaces';
import { QVLog } from '../../../core/log/QVLog';
import { Delay } from '../../../core/time/Delay';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import { PokerAction } from '../../../net/vocabulary/views/PokerAction';
import { PokerWebLinks } from '../../../net/vocabulary/web/PokerWebLinks';
import { SeatConstants as S } from '../../contracts/SeatConstants';
import type { TableSeatMobile } from '../../seats/TableSeatMobile';
import type { ActionRecord, TableCore } from '../TableCore';
import { tryTakeSeat } from './joining';
import { funcSaveFavoriteSeat, turnSeats } from './preferences';

/** The server accepts one mute request in this time. */
const MUTE_PAUSE_MS = 1500;

export function redirect({ url, params, sourceReferrer, target }: ActionRecord): void {
  if (url)
    void UrlNavigator.open(url, { params, sourceReferrer, ...(typeof target === 'string' && { target }) });
}

export function handleSeatAction(game: TableCore, target: unknown, record: ActionRecord): void {
  const seat = Interfaces.cast(target, 'ITableSeat') ?? game.seats.active[record.seatIndex];
  if (!seat) return;
  const { action } = record;
  const { requests } = game.session;
  const uuid = seat.uuid ?? '';
  QVLog.info(
    `[action][table] Seat action call « ${action} [si:${seat.seatIndex} ,ti:${seat.tableIndex} ] »`,
    game,
  );
  switch (action) {
    case S.ACTION_OPEN_HUD_PANEL:
      return toggleHud(game, seat.seatIndex);
    case S.ACTION_HIDE_HUD_PANEL:
      return game.hudPanel?.hide(!!record.instantly);
    case S.ACTION_SEAT_IN:
      return tryTakeSeat(game, P.REQ_TAKE_SEAT, seat.seatIndex);
    case PokerAction.AB_JOIN_WAITING_LIST:
      tryTakeSeat(game, P.REQ_JOIN_WAITING_LIST);
      return game.refreshWaitingListButtons(false);
    case S.ACTION_ADD_BUDDIES:
      return void requests.actionAddBuddy(uuid);
    case S.ACTION_REMOVE_BUDDIES:
      return void requests.actionRemoveBuddy(uuid);
    case S.ACTION_MUTE_PLAYER:
    case S.ACTION_UNMUTE_PLAYER:
      return mute(game, seat, action === S.ACTION_MUTE_PLAYER);
    case S.ACTION_SIT_HERE:
      if (!game.ownSeat) return;
      funcSaveFavoriteSeat(game, seat.tableIndex);
      return turnSeats(game, seat.tableIndex);
    case S.ACTION_EDIT_PLAYER_NOTE:
      // The player may have left the seat. Then the record has the id.
      return void requests.actionEditNote(record.uuid ?? uuid, record.note?.mark, record.note?.cdate);
    case S.ACTION_DEPOSIT:
      return void UrlNavigator.open(PokerWebLinks.DEPOSIT);
    case 'redirect':
      return redirect(record);
    default:
      game.parseAction(action, false);
  }
}

function toggleHud({ hudPanel: panel, interaction }: TableCore, seatIndex: number): void {
  if (!panel) return;
  if (panel.seatIndex === seatIndex) return panel.hide();
  if (panel.parent !== interaction) interaction.addChild(panel);
  panel.seatIndex = seatIndex;
  panel.open();
}

/**
 * Mutes a player. For named players, the answer of the server updates the seat. Anonymous players are only
 * muted in the client.
 */
function mute(game: TableCore, seat: TableSeatMobile, muted: boolean): void {
  const { details, requests } = game.session;
  const uuid = seat.uuid ?? '';
  const named = !details.anonymous && !seat.anonymous;
  const tell = () => void (muted ? requests.actionMutePlayer : requests.actionUnmutePlayer)(uuid);
  if (named && !game.mutes) return tellMute(game, tell);
  muteSeat(game, seat, muted);
  if (named) game.mutes?.set(uuid, tell);
}

/** Sends a request and waits. Then sends the last choice for the next player in the list. */
function tellMute(game: TableCore, tell: () => void): void {
  const wishes = (game.mutes ??= new Map());
  tell();
  Delay.wait(MUTE_PAUSE_MS, () => {
    const [next] = wishes;
    if (!next) game.mutes = undefined;
    else if (wishes.delete(next[0])) tellMute(game, next[1]);
  });
}

/** Also stores it in the session, for the chat log and for redrawing the table. */
export function muteSeat({ session }: TableCore, seat: TableSeatMobile, muted: boolean): void {
  seat.muted = muted;
  const player = session.details.seats?.[seat.seatIndex]?.playerInfo;
  if (player) player.muted = muted;
}
