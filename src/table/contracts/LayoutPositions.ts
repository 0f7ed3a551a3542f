import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

/** How a number of seats is arranged. A place is where a seat is drawn; the server knows seat numbers only. */
export class LayoutPositions {
  /** How many places there are. */
  tableSeats = 0;
  /** The place of each seat, before the seats are turned round the table. */
  tableSeatsPositions = [''];
  /** The places in drawing order. */
  tableSeatsIndexes = [''];
  /** For each place, the side of the chips on which their amount stands. */
  tableSeatsChipsDirection = [''];
  tableSeatsScoresDirection = [''];
  tableSeatsScoopDirection = [''];
  /** Where the player's own seat is shown; -1 for where the server has it. */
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
