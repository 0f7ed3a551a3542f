/*
 * Runs the line layout from top to bottom, so lengths are heights, and supplies the texts for the
 * two configuration errors.
 */
import { LineContainer } from './LineContainer';

/** Places children in a column. */
export class VerticalContainer extends LineContainer {
  readonly type = 'v';
  protected readonly isRow = false;
  protected readonly minimumFault =
    "Elements of VerticalContainer with align='maxWidth' that size themselves cannot have a minWidth!";
  protected readonly flexibleFault =
    "VerticalContainer needs a child of flexible height, except with box='cs'!";
}
