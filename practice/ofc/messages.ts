// Messages of open-face tables about cards and scores. `open` is true if the viewer may see the cards.
import { toAmount } from '../money';
import { BACK } from '../rules/cards';
import { xml } from '../xml';
import type { SeatResult, Showdown } from './Round';
import { nameOf, ROW_NAMES, royaltyOf } from './scoring';
import type { Held, Sheet } from './Sheet';

/**
 * An open card gets its first letter in upper case, so `ah` becomes `Ah` and `joker0` becomes
 * `Joker0`.
 */
const faceOf = ({ card }: Held, open: boolean) => (open ? card[0]!.toUpperCase() + card.slice(1) : BACK);

/**
 * The ids are written even when the faces are replaced by `BACK`, so a viewer can follow a card
 * without knowing what it is.
 */
const cardList = (held: readonly Held[], open: boolean) =>
  held.map(each => xml('Card', { id: each.id }, faceOf(each, open)));

/**
 * The text depends on the viewer: it has faces only if `me` is the seat of the sheet, so one
 * string must not be shared by all seats.
 */
export const dealing = ({ seat, hand }: Sheet, street: number, me: number): string =>
  xml('DealingCards', { street }, xml('Seat', { id: seat }, xml('Cards', {}, cardList(hand, me === seat))));

/**
 * `mine` opens the faces and also guards the foul warning, which would otherwise tell other
 * players about hidden cards. `wouldDie` is true only once the tried layout fills every row
 * exactly. A card without a row looks up index -1, which gives `undefined` as its `hand`.
 */
export const moves = (sheet: Sheet, held: readonly Held[], mine: boolean): string =>
  xml(
    'Moves',
    { deadHands: mine && sheet.wouldDie ? 'FRONT,MIDDLE' : undefined },
    held.map(each =>
      xml('Move', {
        id: each.id,
        name: faceOf(each, mine),
        hand: ROW_NAMES[each.row ?? -1],
        place: each.place,
      }),
    ),
  );

function rowXml(sheet: Sheet, row: number, held: readonly Held[], open: boolean, scored: boolean): string {
  // This is `false` for an unscored or hidden row and 0 for a row that is not full. Spreading
  // either one below adds no attributes. A full row of a dead sheet still gets its name, but its
  // royalty is 0.
  const score = scored && !sheet.hidden && sheet.scoreOf(row);
  const worth = score && {
    strength: nameOf(score),
    royalty: sheet.isDead ? 0 : royaltyOf(row, score, sheet.royalty),
  };
  return xml('Hand', { name: ROW_NAMES[row], ...worth }, xml('Cards', {}, cardList(held, open)));
}

/**
 * Returns a layout. `parts` are the three rows and the discards. A full state has all cards and is `scored`;
 * a change has only the new cards.
 */
export function layOut(
  sheet: Sheet,
  parts: readonly (readonly Held[])[],
  mine: boolean,
  scored = false,
): string {
  // The index in `ROW_NAMES` is also the index in `parts`, so the rows must come front first. An
  // empty row gives `false` instead of an element.
  const rows = ROW_NAMES.map(
    (_, row) => parts[row]!.length > 0 && rowXml(sheet, row, parts[row]!, mine || !sheet.hidden, scored),
  );
  // Discards depend on `mine` alone, so they stay face down for others even after the rows are
  // revealed.
  return xml(
    'LayOut',
    { dead: (scored && !sheet.hidden && sheet.isDead) || undefined },
    xml('Discarded', {}, cardList(parts[3] ?? [], mine)),
    xml('Hands', {}, rows),
  );
}

/**
 * The faces are open here whatever `hidden` says; only the scores wait for it. Rows given as 0, 1,
 * 2 are written from back to front, and the caller's array keeps its order.
 */
export const combinationChange = (sheet: Sheet, rows: readonly number[]): string =>
  xml(
    'CombinationChange',
    { seat: sheet.seat, dead: sheet.isDead || undefined },
    xml(
      'Hands',
      {},
      rows.toReversed().map(row => rowXml(sheet, row, sheet.rows[row]!, true, true)),
    ),
  );

/** Returns a comparison of two hands, from the back row to the front. */
export const showdown = ({ rows, cash, ...figures }: Showdown): string =>
  xml(
    'Showdown',
    { ...figures, cash: toAmount(cash) },
    xml('Hands', {}, rows.map((row, at) => xml('Hand', { name: ROW_NAMES[at], ...row })).toReversed()),
  );

/**
 * `cash` already has the rake taken off by `Round.settle`, so a winner's gross gain is `amount`
 * plus `rake`.
 */
export const winners = (
  results: readonly SeatResult[],
  toFantasy: (seat: number) => boolean,
  endRound: boolean,
): string =>
  xml(
    'Winners',
    { endRound },
    results.map(({ seat, points, cash, rake }) =>
      xml('Winner', {
        seat,
        score: points,
        amount: toAmount(cash),
        rake: toAmount(rake),
        fantasy: toFantasy(seat) || undefined,
      }),
    ),
  );

/**
 * Games are numbered by their position from 1, so `games` must be in playing order, as
 * `Round.results` is.
 */
export const gameResult = (
  games: readonly (readonly SeatResult[])[],
  gameNumber: number,
  gamesCount: number,
): string =>
  xml(
    'GameResult',
    { gameNumber, gamesCount },
    games.map((results, at) =>
      xml(
        'Game',
        { number: at + 1 },
        results.map(({ seat, points, cash, rake }) =>
          xml('Seat', { id: seat, points, cash: toAmount(cash), rake: toAmount(rake) }),
        ),
      ),
    ),
  );
