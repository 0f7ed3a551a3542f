/*
 * Runs the line layout from left to right, so lengths are widths, and supplies the texts for the
 * two configuration errors.
 */
import { LineContainer } from './LineContainer';

/** Places children in a row. */
export class HorizontalContainer extends LineContainer {
  readonly type = 'h';
  protected readonly isRow = true;
  protected readonly minimumFault =
    "Elements of HorizontalContainer with align='maxHeight' that size themselves cannot have a minHeight!";
  protected readonly flexibleFault =
    "HorizontalContainer needs a child of flexible width, except with box='cs'!";
}
