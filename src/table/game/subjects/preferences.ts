// Where the player likes to sit, and whether they sit out.
import { AppInfo } from '../../../core/environment/AppInfo';
import { AppSettings } from '../../../core/settings/AppSettings';
import { InGameSettings } from '../../../core/settings/InGameSettings';
import { ActionsConstants as C } from '../../../sessions/table/state/ActionsConstants';
import type { TableCore } from '../TableCore';

/** The value of the sit-out setting after the player's time ran out. */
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

/** Turns the table so that the player's seat, if there is one, comes to a place. */
export function turnSeats(game: TableCore, place: number): void {
  const { ownSeat, seats } = game;
  if (ownSeat) seats.sitHere(place, ownSeat.tableIndex);
  game.session.status.seatDiv = seats.div;
  game.updateSeatPositionDependents();
}

export function funcMeToFavoriteSeat(game: TableCore, wanted: number): void {
  if (defaultSeat(game) > -1) turnSeats(game, wanted > -1 ? wanted : favoriteSeat(game));
}

/** Sets the switch, and the one for the next big blind, which is only offered to those who play. */
export function setSitOut(game: TableCore, out: boolean): void {
  const { actionsStates, details } = game.session;
  actionsStates.setGameSetting(C.GS_SIT_OUT, out ? 1 : 0);
  if (!details.isTournament && details.isBigBlindGame)
    actionsStates.setGameSetting(C.GS_SIT_OUT_NEXT_BLIND, out ? -1 : 0);
}

/** Who chooses to play here no longer wants to leave. */
export function sitIn({ session: { sessionOptions, requests } }: TableCore): void {
  sessionOptions.stopThisTable = false;
  requests.actionSitIn();
}

/** Who was sat out by the clock is back with the next thing they do. */
export function funcRemoveSitOut(game: TableCore): void {
  if (game.session.actionsStates.getGameSetting(C.GS_SIT_OUT) !== TIMED_OUT) return;
  setSitOut(game, false);
  game.session.requests.actionSitIn();
}
