/*
 * Shows one list of tooltip rows in a view that several controllers may share, and takes that view
 * off the stage afterwards. The constructor leaves delay and placement to a PopoutController,
 * whose events drive the rest: SHOW fills and opens the view, HIDE starts closing it, and CLOSED
 * ends in the destructor. After that the view, the rows and the popout are dropped, so `opened` is
 * undefined.
 */
import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { isEqual } from '../../core/utils/isEqual';
import { PopoutStyle } from '../animation/PopoutStyle';
import { Resolution } from '../stage/Resolution';
import { PopoutController, type Popout } from './PopoutController';
import type { PopoutRect } from './PopoutLayouter';
import type { ToolTipItem } from './ToolTipItem';

export type ToolTipView = Popout & Container & { prepare(items: readonly ToolTipItem[]): void };

interface ToolTipRoot {
  addElement(element: Container): unknown;
}

/** Shows rows in the shared tooltip view. Can only be used once. */
export class ToolTipController {
  private _closed = false;
  private _popout: PopoutController | undefined;

  constructor(
    private _hint: ToolTipView | null | undefined,
    private _root: ToolTipRoot | null | undefined,
    private _items: readonly ToolTipItem[] | undefined,
    style: PopoutStyle = PopoutStyle.HINT,
    around?: PopoutRect | null,
    private readonly _direction?: string,
  ) {
    // Without rows or a view there is no popout, so close() does nothing and `opened` stays
    // undefined.
    if (!_items?.length || !_hint) return;
    const popout = (this._popout = new PopoutController(_hint, style, around, _root));
    popout.addEvent(SimpleCall.SHOW, this.show, this);
    popout.addEvent(SimpleCall.HIDE, () => popout.hide());
    popout.addEvent(SimpleCall.CLOSED, this.eventClosed, this);
    // False means that there is no delay to wait for, so the rows are shown at once.
    if (!popout.start()) this.show();
  }

  destructor(): void {
    const popout = this._popout;
    if (!popout) return;
    // Cleared first, so that a nested call, for example through eventClosed(), returns at the
    // check above.
    this._popout = undefined;
    if (popout.opened) this._hint?.removeFromParent();
    popout.destructor();
    this._hint = this._root = this._items = undefined;
  }

  get opened(): boolean | undefined {
    return this._popout?.opened;
  }

  hasSameContent(items: readonly ToolTipItem[]): boolean {
    return isEqual(this._items, items, true);
  }

  close(instantly = false): void {
    if (this._closed || !this._popout) return;
    this._closed = true;
    if (instantly) this.destructor();
    else this._popout.hide();
  }

  private show(): void {
    const hint = this._hint;
    if (!hint) return;
    // The tooltip must be on the stage before it can be filled and measured.
    Resolution.stage.addElement(hint);
    hint.prepare(this._items!);
    this._popout!.show(this._direction);
    // Add the tooltip again. If another controller was showing it, that one has removed it from the stage.
    this._root?.addElement(hint);
  }

  private eventClosed(): void {
    this._hint?.removeFromParent();
    this.destructor();
  }
}

Interfaces.mark(ToolTipController, 'IDestructor');
