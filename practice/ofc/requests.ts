// Requests that only open-face tables answer.
import type { Account } from '../accounts/Account';
import type { Cents } from '../money';
import type { BaseTable } from '../table/BaseTable';
import { child, type Element } from '../xml';
import { OpenFaceDealer } from './OpenFaceDealer';
import { ROW_NAMES } from './scoring';

/**
 * `buyChips` is optional, and `PostCap` simply skips the purchase at a table without it.
 */
interface Asker {
  readonly table: BaseTable & { buyChips?(account: Account, amount: Cents): void };
  readonly account: Account;
}

/**
 * Wraps an answer so that it runs only when the table has an open-face dealer; at other tables the
 * request is ignored. The seat comes from the account, not from the request.
 */
const ofDealer =
  (answer: (dealer: OpenFaceDealer, seat: number, request: Element, asker: Asker) => void) =>
  (asker: Asker, request: Element): void => {
    const { table, account } = asker;
    if (table.dealer instanceof OpenFaceDealer) answer(table.dealer, table.seatOf(account), request, asker);
  };

const inside = (element: Element, name: string) => child(element, name)?.children ?? [];

export const OPEN_FACE_ANSWERS = {
  PostCap: ofDealer((dealer, seat, _request, { table, account }) =>
    dealer.postCap(seat, missing => table.buyChips?.(account, missing)),
  ),
  MoveCards: ofDealer((dealer, seat, request) => {
    const tried = inside(request, 'Moves').map(({ attributes: { id, hand = '', place } }) => {
      // A name that is not in `ROW_NAMES` gives -1. The card then has neither row nor place, which
      // means it is back among the unplaced cards.
      const row = ROW_NAMES.indexOf(hand);
      return { id: Number(id), row: row < 0 ? undefined : row, place: row < 0 ? undefined : Number(place) };
    });
    dealer.move(seat, tried);
  }),
  LayOut: ofDealer((dealer, seat, request) => {
    // Pairs each card id with its row number. If an id appears twice, the later row wins when the
    // map is built.
    const rows = inside(request, 'Hands').flatMap(hand =>
      inside(hand, 'Cards').map(
        card => [Number(card.attributes.id), ROW_NAMES.indexOf(hand.attributes.name ?? '')] as const,
      ),
    );
    dealer.layOut(seat, new Map(rows));
  }),
};
