import { Interfaces } from '../../core/events/Interfaces';
import type { Padding } from '../../core/geometry/Padding';
import type { RootContainer } from '../../display/objects/RootContainer';
import { ValueLabelH } from '../labels/ValueLabelH';
import { ToolTipEmpty } from './ToolTipEmpty';
import { ToolTipSeparator } from './ToolTipSeparator';

/** Visible row of a tooltip, with its lengths in stage pixels. */
export interface ColumnRow {
  readonly component: RootContainer;
  /** 0 means no minimum. */
  readonly minWidth: number;
  readonly align: string;
  readonly stretchToFullLength: boolean;
}

/** Returns the component if it fits its content, otherwise null. */
export const selfSizing = (component: unknown) =>
  Interfaces.check(component, 'IAutoSize') && component.isAutoSize ? component : null;

function redraw(component: unknown): void {
  if (Interfaces.check(component, 'IQVRender')) component.redraw();
}

const widest = (widths: number[]) => Math.max(0, ...widths);

/** Returns the rows with a label and a value, and the largest width of each part. */
function valueLabels(rows: readonly ColumnRow[]) {
  const pairs = rows.map(row => row.component).filter(component => component instanceof ValueLabelH);
  const label = widest(pairs.map(pair => pair.labelRealWidth));
  return { pairs, label, value: widest(pairs.map(pair => pair.valueRealWidth)) };
}

/** Fits the rows into a column of the given width. */
export function fitToColumn(rows: readonly ColumnRow[], column: number): number {
  for (const { component, minWidth } of rows) {
    const sizing = selfSizing(component);
    if (!sizing) component.width = column;
    else {
      if (minWidth) sizing.minWidth = minWidth;
      sizing.maxWidth = column;
    }
    redraw(component);
  }
  const { pairs, label, value } = valueLabels(rows);
  const half = Math.ceil(column / 2);
  for (const pair of value > 0 ? pairs : []) {
    pair.valueMinWidth = value < half ? column - Math.max(half, label) : value;
    pair.redraw();
  }
  return column;
}

/** Fits the column to its rows within the limits, and aligns the values. Returns the width. */
export function followRows(rows: readonly ColumnRow[], least: number, most: number): number {
  for (const { component } of rows) {
    const sizing = selfSizing(component);
    if (sizing) Object.assign(sizing, { minWidth: 0, maxWidth: most });
    else component.width = least;
    redraw(component);
  }
  const widths = () => rows.map(row => row.component.width);
  const { pairs, label, value } = valueLabels(rows);
  const half = Math.floor(widest(widths()) / 2);
  for (const pair of pairs) {
    pair.labelMinWidth = half > value && half > label ? half : label;
    pair.valueMinWidth = value;
    pair.redraw();
  }
  const column = Math.max(least, Math.round(widest(widths())));
  for (const { component, minWidth, stretchToFullLength } of rows) {
    const sizing = selfSizing(component);
    if (!sizing) component.width = column;
    else if (stretchToFullLength || minWidth) sizing.minWidth = stretchToFullLength ? column : minWidth;
    redraw(component);
  }
  return column;
}

/** Places the rows below each other. Returns the total height. */
export function stackRows(
  rows: readonly ColumnRow[],
  column: number,
  gap: number,
  separators?: Padding,
): number {
  let y = 0;
  let spaced = true;
  for (const { component, align } of rows) {
    const spacer = component instanceof ToolTipEmpty;
    if (!spaced && !spacer) y += gap;
    spaced = spacer;
    const free = column - component.width;
    component.setPosition(
      align === 'right' ? free : align === 'center' ? Math.floor(free / 2) : 0,
      Math.round(y),
    );
    y += component.height;
    if (!separators || !(component instanceof ToolTipSeparator)) continue;
    component.setPosition(separators.left, component.y + separators.top);
    component.width = column - separators.left - separators.right;
    y += separators.top + separators.bottom;
  }
  return Math.round(y);
}
