import { Graphics } from 'pixi.js';
import { SmartList } from '../../controls/lists/SmartList';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Resolution } from '../../display/stage/Resolution';
import { QuickSeatTile } from './QuickSeatTile';

const FEWEST_COLUMNS = 3;
/** From this width, four tiles fit beside each other. */
const WIDE = 808;
/**
 * The mask has slightly smaller corners than the tiles' borders, and is slightly smaller, so that the borders
 * hide its rough edge.
 */
const CORNER = 17;
const WITHIN = 0.5;

/** Tiles of the quick-seat blocks. Its "action" contains the tapped tile, from which the panel opens. */
export class QuickSeatTiles extends SmartList {
  /** One mask for the pictures of all tiles. A mask for each tile would need four more draw calls. */
  private readonly _clip = new Graphics();
  private _roomy = false;

  /** On small screens, the tiles are lower, so that the games below them are visible. */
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
    // A single tile in the last row gets the full width.
    if (last && last.y > before!.y) last.setSize(this.width, last.height);
    this._clip.clear();
    for (const { x, y, width, height } of this._cells)
      this._clip.roundRect(x + WITHIN, y + WITHIN, width - 2 * WITHIN, height - 2 * WITHIN, CORNER);
    this.mask = this._cells.length ? this.addChild(this._clip.fill(0)) : null;
  }

  /**
   * Chooses the number of columns, so that all rows have the same length if possible. A single short row uses
   * the full width.
   */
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
