// Preferred seat and sitting out.
import { AppInfo } from '../../../core/environment/AppInfo';
import { AppSettings } from '../../../core/settings/AppSettings';
import { InGameSettings } from '../../../core/settings/InGameSettings';
import { ActionsConstants as C } from '../../../sessions/table/state/ActionsConstants';
import type { TableCore } from '../TableCore';

/** Value of the sit-out setting after the player ran out of time. */
const TIMED_OUT = 2;

const defaultSeat = (game: TableCore) => game.tableLayout?.positions.defaultSeat ?? -1;

function favoriteSeatKey(game: TableCore): string {
  const { boostPoker, isTournament, seatsTotal } = game.session.details;
  const boost = boostPoker && !isTournament ? 'boost_' : '';
  return `${InGameSettings.FAVORITE_SEAT}_${boost}${isTournament}${game.getThemeExtraId()}_${seatsTotal}`;
}

function favoriteSeat(game: TableCore): number {
  const { isWindfall, tiParticipants } = game.session.details;
  const chosen = !AppInfo.mobile && (!isWindfall || (tiParticipants?.total ?? 0) > 3);
  return chosen ? AppSettings.number(favoriteSeatKey(game), defaultSeat(game)) : defaultSeat(game);
}

export function funcSaveFavoriteSeat(game: TableCore, place: number): void {
  if (defaultSeat(game) > -1) AppSettings.setRecord(favoriteSeatKey(game), String(place));
}

/** Rotates the seats so that the player's seat is at the given position. */
export function turnSeats(game: TableCore, place: number): void {
  const { ownSeat, seats } = game;
  if (ownSeat) seats.sitHere(place, ownSeat.tableIndex);
  game.session.status.seatDiv = seats.div;
  game.updateSeatPositionDependents();
}

export function funcMeToFavoriteSeat(game: TableCore, wanted: number): void {
  if (defaultSeat(game) > -1) turnSeats(game, wanted > -1 ? wanted : favoriteSeat(game));
}

/** Sets "Sit out" and "Sit out next big blind". The second one is only available to active players. */
export function setSitOut(game: TableCore, out: boolean): void {
  const { actionsStates, details } = game.session;
  actionsStates.setGameSetting(C.GS_SIT_OUT, out ? 1 : 0);
  if (!details.isTournament && details.isBigBlindGame)
    actionsStates.setGameSetting(C.GS_SIT_OUT_NEXT_BLIND, out ? -1 : 0);
}

/** Sits in, and cancels "Leave this table". */
export function sitIn({ session: { sessionOptions, requests } }: TableCore): void {
  sessionOptions.stopThisTable = false;
  requests.actionSitIn();
}

/** Sits in a player who acts again after running out of time. */
export function funcRemoveSitOut(game: TableCore): void {
  if (game.session.actionsStates.getGameSetting(C.GS_SIT_OUT) !== TIMED_OUT) return;
  setSitOut(game, false);
  game.session.requests.actionSitIn();
}
