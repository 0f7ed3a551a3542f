import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

/**
 * Arrangement for a number of seats. A position is where a seat is drawn. The server only knows seat numbers.
 */
export class LayoutPositions {
  /** The number of positions. */
  tableSeats = 0;
  /** The position of each seat before the seats are rotated. */
  tableSeatsPositions = [''];
  /** The positions in drawing order. */
  tableSeatsIndexes = [''];
  /** For each position, the side of the chips where the amount is shown. */
  tableSeatsChipsDirection = [''];
  tableSeatsScoresDirection = [''];
  tableSeatsScoopDirection = [''];
  /** The position of the player's own seat. -1 means that the seats are not rotated. */
  defaultSeat = -1;

  parse(source: INode | null): void {
    const node = source ?? {};
    const list = (name: string) => XPath.string(node, `@${name}`).split(',');
    this.tableSeats = XPath.number(node, '@layoutSeats', 0);
    this.tableSeatsPositions = list('seatPlaces');
    this.tableSeatsIndexes = list('childIndexes');
    this.tableSeatsChipsDirection = list('chipsDirection');
    this.tableSeatsScoresDirection = list('scoresDirection');
    this.tableSeatsScoopDirection = list('scoopDirection');
    this.defaultSeat = Number(XPath.string(node, '@defaultSeat') || -1);
  }
}
