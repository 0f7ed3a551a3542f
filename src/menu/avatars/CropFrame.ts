interface Extent {
  readonly width: number;
  readonly height: number;
}

/** Size of the window, as a share of the view's shorter side. */
const MASK_SIZE = 0.9;
const MOST_ZOOM = 8;

const within = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most);

/**
 * Position of a picture under the square window in the middle of a view. The picture always covers the
 * window.
 */
export class CropFrame {
  readonly window = { x: 0, y: 0, size: 0 };
  /** Position of the picture's corner in the view. */
  left = 0;
  top = 0;
  zoom = 1;

  constructor(readonly source: Extent) {}

  /** Size of one pixel of the picture in the view. */
  get scale(): number {
    return (this.zoom * this.window.size) / Math.min(this.source.width, this.source.height);
  }

  /** The part of the picture under the window, in pixels. */
  get region(): { x: number; y: number; size: number } {
    const { window, scale, source } = this;
    const size = Math.max(1, Math.round(window.size / scale));
    return {
      x: within(Math.round((window.x - this.left) / scale), 0, source.width - size),
      y: within(Math.round((window.y - this.top) / scale), 0, source.height - size),
      size,
    };
  }

  /** Centres the picture without changing its zoom. */
  setView({ width, height }: Extent): void {
    const size = Math.round(MASK_SIZE * Math.min(width, height));
    Object.assign(this.window, { x: (width - size) / 2, y: (height - size) / 2, size });
    this.left = (width - this.source.width * this.scale) / 2;
    this.top = (height - this.source.height * this.scale) / 2;
  }

  moveBy(dx: number, dy: number): void {
    const { window, scale, source } = this;
    this.left = within(this.left + dx, window.x + window.size - source.width * scale, window.x);
    this.top = within(this.top + dy, window.y + window.size - source.height * scale, window.y);
  }

  /** Zooms the picture. The given point of the view, or the nearest one on the picture, doesn't move. */
  zoomTo(zoom: number, x: number, y: number): void {
    const { scale, source } = this;
    const before = this.zoom;
    this.zoom = within(zoom, 1, MOST_ZOOM);
    const shrink = 1 - this.zoom / before;
    this.moveBy(
      within(x - this.left, 0, source.width * scale) * shrink,
      within(y - this.top, 0, source.height * scale) * shrink,
    );
  }
}
