import { Graphics } from 'pixi.js';
import { SmartList } from '../../controls/lists/SmartList';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Resolution } from '../../display/stage/Resolution';
import { QuickSeatTile } from './QuickSeatTile';

const FEWEST_COLUMNS = 3;
/** Four tiles stand beside each other from this width on. */
const WIDE = 808;
/** A little less round than the tiles' rims, and a little within, so that they hide the rough edge of the cut. */
const CORNER = 17;
const WITHIN = 0.5;

/** The tiles of the quick-seat blocks. Its "action" names the tile, out of which the panel grows. */
export class QuickSeatTiles extends SmartList {
  /** Rounds the pictures of all tiles at once: a mask for each would take the renderer four draws more. */
  private readonly _clip = new Graphics();
  private _roomy = false;

  /** On a lower screen the tiles are lower, so that the games below them are in sight. */
  set roomy(value: boolean) {
    if (value === this._roomy) return;
    this._roomy = value;
    this.invalidateSize();
  }

  override destructor(): void {
    if (this.destroyed) return;
    this.mask = null;
    this._clip.destroy();
    super.destructor();
  }

  override drawLayout(): void {
    const narrow = this._roomy ? 'quickSeats' : 'quickSeatsLow';
    this.style = Resolution.isPortrait() && this.width < WIDE ? narrow : 'quickSeatsWide';
    this.drawStyles();
    super.drawLayout();
    const [before, last] = this._cells.slice(-2);
    // One that is left over takes the whole row.
    if (last && last.y > before!.y) last.setSize(this.width, last.height);
    this._clip.clear();
    for (const { x, y, width, height } of this._cells)
      this._clip.roundRect(x + WITHIN, y + WITHIN, width - 2 * WITHIN, height - 2 * WITHIN, CORNER);
    this.mask = this._cells.length ? this.addChild(this._clip.fill(0)) : null;
  }

  /** A short row is widened rather than left with a gap at its end; several rows are equally long where they can be. */
  protected override columnsOf(fitting: number): number {
    const count = Math.max(this.dataProvider?.length ?? 0, FEWEST_COLUMNS);
    const rows = Math.ceil(count / fitting);
    return count % rows ? Math.min(fitting, count) : count / rows;
  }

  override callEvent(type: string, data?: unknown): void {
    const block: unknown = type === SimpleCall.ACTION && Object(data).data;
    const currentTarget =
      block && this.children.find(tile => tile instanceof QuickSeatTile && tile.data === block);
    super.callEvent(
      type,
      currentTarget ? { ...Object(data), currentTarget, subTargets: [currentTarget] } : data,
    );
  }
}
