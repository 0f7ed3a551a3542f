/*
 * Holds what one seat won or lost and the views that show it. Showdowns enter through addScore,
 * which turns each value to the seat's own view, passes it on to the row and total hints and adds
 * it to the running sums. Combination labels are set and cleared apart from the scores. The views
 * join the display tree in attach, so the owner calls that again when the layer, theme or sides
 * change.
 */
import type { Container } from 'pixi.js';
import { BigMath } from '../../core/math/BigMath';
import { HANDS_NAMES, ROWS } from '../../sessions/ofc/rows';
import { RoyaltyCombination } from './RoyaltyCombination';
import { ScoresDivHint } from './ScoresDivHint';

/** Comparison of two hands, from the view of the first seat. */
export interface Showdown {
  readonly firstSeat: number;
  readonly secondSeat: number;
  readonly points: number;
  readonly scoop: number;
  readonly cash: number;
  /** Sorted from the back row to the front row. */
  readonly hands?: readonly {
    readonly name: string | null;
    readonly points: number;
    readonly royalty: number;
  }[];
}

const hint = (name: string, look: string) =>
  Object.assign(new ScoresDivHint(), { name, style: look, skin: look });

/** Combinations and points of a seat. The server provides all values. This class only adds them up. */
export class SeatResults {
  readonly combinations = ['combHigh', 'combMid', 'combLow'].map(name =>
    Object.assign(new RoyaltyCombination(), { name, style: 'ballon', skin: 'groundLabel', visible: false }),
  );
  /**
   * Names count from 1, so row 0 becomes line1Score.
   */
  readonly rowScores = ROWS.map(row => hint(`line${row + 1}Score`, 'score'));
  readonly totalScore = hint('scoopScore', 'totalScore');

  points = 0;
  royalty = 0;
  amount = 0;

  /**
   * The views sit in a layer that belongs to the caller, so each one leaves it before it is
   * destroyed.
   */
  destructor(): void {
    for (const view of this.views) {
      view.removeFromParent();
      view.destructor();
    }
  }

  /** Adds the views to a layer. Call this after the layout has placed them. */
  attach(layer: Container, theme: string, rowSide = 'right', totalSide = 'right'): void {
    for (const score of this.rowScores) score.side = rowSide;
    this.totalScore.side = totalSide;
    for (const view of this.views) {
      view.theme = theme;
      // Adding a child again would lift it above its siblings, so a view that is already in the
      // layer keeps its place.
      if (view.parent !== layer) layer.addChild(view);
      view.invalidateSize();
    }
  }

  setCombination(text: string, row: number, royalty: number): void {
    const label = this.combinations[row];
    // A row without a label, such as -1 for an unknown hand name, is ignored.
    if (label)
      Object.assign(label, {
        label: text,
        labelRoyalty: royalty > 0 ? `+${royalty}` : undefined,
        visible: true,
      });
  }

  clearCombinations(): void {
    for (const label of this.combinations) label.visible = false;
  }

  addScore({ firstSeat, points, scoop, cash, hands = [] }: Showdown, seat: number, instantly: boolean): void {
    // Points count for the first seat, so the sign flips for the other one: 6 points are +6 for
    // firstSeat and -6 for its opponent. The final "|| 0" turns -0 into 0.
    const mine = (value: number | undefined) =>
      BigMath.multiply(value || 0, firstSeat === seat ? 1 : -1) || 0;
    for (const row of ROWS) {
      // Hands arrive from back to front, while rows count the other way. With three rows, row 0
      // reads hands[2].
      const hand = hands[ROWS.length - 1 - row];
      // A missing or unnamed hand does not match, so it leaves the row's hint unchanged.
      if (hand?.name === HANDS_NAMES[row])
        this.rowScores[row]!.addScore(mine(hand?.points), mine(hand?.royalty), instantly);
      this.royalty = BigMath.sum(this.royalty, mine(hand?.royalty));
    }
    this.totalScore.addScore(mine(points), mine(scoop), instantly);
    this.points = BigMath.sum(this.points, mine(points));
    this.amount = BigMath.sum(this.amount, mine(cash));
  }

  /**
   * Leaves the combination labels visible. They have their own clear method.
   */
  clearScores(): void {
    this.points = this.royalty = this.amount = 0;
    for (const score of [...this.rowScores, this.totalScore]) score.hide();
  }

  private get views(): (RoyaltyCombination | ScoresDivHint)[] {
    return [...this.combinations, ...this.rowScores, this.totalScore];
  }
}
