/*
 * Helpers for tests that play open-face poker without screens. One reduces a state to plain values
 * that can be compared, and the other answers a street with the client's own placement classes.
 */
import { BigMath } from '../../src/core/math/BigMath';
import { Arrangement } from '../../src/ofc/placement/Arrangement';
import { CardGrid, type GridCard } from '../../src/ofc/placement/CardGrid';
import { layOutRequest } from '../../src/ofc/placement/requests';
import { HANDS_NAMES } from '../../src/sessions/ofc/rows';
import type { GameState } from '../../src/sessions/table/state/records';
import type { TableNetwork } from '../../src/sessions/table/TableNetwork';

/** Returns the values that must be equal in the updated state and a new one. */
export const summary = ({ seats, gameResult }: GameState, tournament: boolean) => ({
  game: gameResult?.gameNumber,
  seats: seats.seat.map(({ playerInfo, hud, layOut, moves }) => {
    const { stackSize = 0, bet = 0 } = playerInfo?.chips ?? {};
    const row = (name: string) => layOut?.hands?.find(hand => hand.name === name);
    // In a tournament only the sum counts: a stack of 180 with a bet of 20 equals a stack of 200
    // without a bet. A row that doesn't exist becomes the text "undefined undefined", so it must
    // be absent in both states.
    return {
      chips: tournament ? BigMath.sum(stackSize, bet) : [stackSize, bet],
      rows: HANDS_NAMES.map(name => `${row(name)?.strength} ${row(name)?.cards?.map(({ value }) => value)}`),
      dead: !!layOut?.dead,
      played: [hud?.stats?.HANDS ?? 0, hud?.stats?.WON ?? 0],
      hand: moves?.move.map(({ id, name }) => id + name),
    };
  }),
});

/** Places the cards of a street with the automatic move. Returns true if it is a fantasy. */
export function layOut(table: TableNetwork, { seats, street = 0 }: GameState): boolean {
  const { layOut: laid, moves } = seats.seat[table.status.mySeat]!;
  const grid = new CardGrid<GridCard>();
  for (const { name, cards } of laid?.hands ?? []) grid.fill(HANDS_NAMES.indexOf(name), cards ?? []);
  // The cards of earlier streets are locked before the new ones are dealt, while the grid holds
  // nothing else.
  for (const card of grid.all) grid.locked.add(card);
  grid.street = street;
  grid.deal(
    moves!.move.map(({ id, name }) => ({ id, value: name.toLowerCase() })),
    true,
  );
  new Arrangement(grid).autoMove(true);
  // The request is made from the grid, so the automatic move must come first.
  table.send(layOutRequest(grid));
  return grid.isFantasy;
}
