import { gsap } from 'gsap';
import type { BoundsRect } from '../../../controls/content/BoundsRect';
import { QVLog } from '../../../core/log/QVLog';
import type { InteractiveContainer } from '../../../display/objects/InteractiveContainer';
import { Resolution } from '../../../display/stage/Resolution';
import type { TreeLayout } from '../../../framework/layout/TreeLayout';
import { SeatLabel } from '../SeatLabel';
import { shortHand } from './shortHand';

export const SKIN_COMBO = 'groundLabelCombination';
export const SKIN_WINNER = 'groundLabelWinner';

/** The parts of a seat that its labels use. */
export interface LabelsPlace {
  readonly theme: string;
  readonly style: string;
  readonly sameLevel: InteractiveContainer | undefined;
  readonly tableBounds: BoundsRect | undefined;
  readonly layout: TreeLayout | undefined;
}

const FADE_TIME = 0.35;
const ROW_GAP = 8;

/** Unused labels. */
const pool: SeatLabel[] = [];

/** Sets the skin of a label. With a limited height, the text may have two lines. */
function dress(label: SeatLabel, skin: string): void {
  label.skin = skin;
  label.format = `${skin}Text.${label.maxHeight ? 'lines' : 'text'}`;
}

/** Places labels side by side. */
function spread(row: readonly SeatLabel[]): void {
  // Redraw first, because the new texts have no size yet.
  for (const label of row) label.redraw();
  const whole = row.reduce((sum, { width }) => sum + width + ROW_GAP, -ROW_GAP);
  let left = row[0]!.x - whole / 2;
  for (const label of row) {
    label.x = left + label.width / 2;
    left += label.width + ROW_GAP;
  }
}

/** Names of a seat's hands, with one label for each board. */
export class CombinationLabels {
  private readonly labels = new Map<number, SeatLabel>();
  private texts: readonly (string | undefined)[] = [];

  constructor(private readonly seat: LabelsPlace) {}

  /** Shows label templates, by board. */
  show(texts: readonly (string | undefined)[]): void {
    this.texts = texts;
    for (const board of this.labels.keys()) if (!texts[board]) this.giveBack(board);
    texts.forEach((text, board) => text && !this.labels.has(board) && this.take(board));
    this.place();
  }

  markWinner(board: number, won: boolean): void {
    const label = this.labels.get(board);
    if (label) dress(label, won ? SKIN_WINNER : SKIN_COMBO);
  }

  place(): void {
    const lines = new Set<number>();
    const boards = [...this.labels].toSorted(([a], [b]) => a - b);
    // In some layouts, a later board has a higher position. Sort them to keep the order of the boards.
    const nodes = boards
      .map(([, { name }]) => this.seat.layout?.getLayoutNode(name))
      .toSorted((a, b) => (a?.bounds.y ?? 0) - (b?.bounds.y ?? 0));
    for (const [index, [, label]] of boards.entries()) {
      const node = nodes[index];
      if (node) {
        label.maxWidth = node.bounds.width;
        // The labels of other boards are directly below.
        label.maxHeight = this.labels.size > 1 ? 0 : node.bounds.height;
        dress(label, label.skin);
        node.bounds.setPosition(label);
      } else QVLog.error('There is no node layout for several combinations.', this.seat);
      lines.add(label.y);
    }
    const shareLine = this.labels.size > 1 && lines.size === 1;
    for (const [board, label] of this.labels) {
      const text = this.texts[board] ?? '';
      // Without bounds, labels in the same row can cross the middle of the table.
      label.setTableBounds(shareLine ? undefined : this.seat.tableBounds);
      const isShort = label.maxWidth || this.labels.size > 1;
      label.labelFormat = isShort ? shortHand(text, label.maxHeight ? 0 : label.maxWidth) : text;
    }
    if (shareLine) spread(boards.map(([, label]) => label));
  }

  private take(board: number): void {
    const { theme, style, sameLevel } = this.seat;
    const label = pool.pop() ?? new SeatLabel();
    label.restore();
    Object.assign(label, { theme, style: `${style}Combo`, name: `combination_${board}` });
    Object.assign(label, { isAutoSize: true, clickable: false, alpha: 0 });
    dress(label, SKIN_COMBO);
    this.labels.set(board, label);
    sameLevel?.addElement(label);
    Resolution.registerAnimation(gsap.to(label, { alpha: 1, duration: FADE_TIME }));
  }

  private giveBack(board: number): void {
    const label = this.labels.get(board)!;
    this.labels.delete(board);
    if (label.destroyed) return;
    gsap.killTweensOf(label);
    label.setTableBounds(undefined);
    label.store();
    label.removeFromParent();
    label.removeEvents();
    pool.push(label);
  }
}
