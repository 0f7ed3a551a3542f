/*
 * Sizes a background from the original dimensions of its skin, kept within the minimum and
 * maximum, and raises a resize event when that changes its size. With automatic sizing off, it is
 * laid out like a normal background.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { autoSizing } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';

/**
 * A `most` of 0 means no upper limit. If the limits conflict, the lower one wins: within(50, 80,
 * 60) is 80.
 */
const within = (size: number, least: number, most: number) => Math.max(least, Math.min(size, most || size));

/** Image with the original size of its skin. */
export class AutosizableBackground extends autoSizing(Background) {
  constructor() {
    super();
    this.isAutoSize = true;
  }

  override drawLayout(): void {
    if (!this.isAutoSize) return super.drawLayout();
    if (!this._skinEntity) return;
    const size = this._skinEntity.getCoreSize();
    if (!size) return QVLog.error("Couldn't get the original skin dimensions!", this);
    const width = within(size.width, this.minWidth, this.maxWidth);
    const height = within(size.height, this.minHeight, this.maxHeight);
    if (width !== this.width || height !== this.height) {
      this.setSize(width, height);
      this.callEvent(SimpleCall.RESIZE);
    }
    super.drawLayout();
  }
}

Interfaces.mark(AutosizableBackground, 'IAutoSize');
