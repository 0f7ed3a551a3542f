import { Interfaces } from '../../core/events/Interfaces';
import type { LineOfSymbols } from '../layout/LineOfSymbols';
import type { HTMLTextField } from './HTMLTextField';

/**
 * Hit area with only the lines of a text. Between and beside the lines, the pointer reaches the objects
 * below.
 */
export class TextHitArea {
  constructor(
    private _root: HTMLTextField | undefined,
    private _lines: readonly LineOfSymbols[] | undefined,
    public interactive = false,
  ) {}

  destructor(): void {
    this._root = undefined;
    this._lines = undefined;
  }

  contains(x: number, y: number): boolean {
    if (!this.interactive || !this._root?.visible || !this._lines?.length) return false;
    this._root.forceRedraw(true);
    const line = this._lines.find(({ y: top, lineHeight }) => top <= y && y < top + lineHeight);
    return !!line && line.x <= x && x < line.x + line.overallWidth;
  }
}

Interfaces.mark(TextHitArea, 'IDestructor');
