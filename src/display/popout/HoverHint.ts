import { Interfaces } from '../../core/events/Interfaces';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { PopoutStyle } from '../animation/PopoutStyle';
import type { IDataRoot } from '../binding/SimpleDataRootMixin';
import { MouseCall } from '../objects/MouseCall';
import { Resolution } from '../stage/Resolution';
import { ToolTipController, type ToolTipView } from './ToolTipController';
import type { ToolTipItem } from './ToolTipItem';

/**
 * Shows a tooltip for a component at the pointer, in the tooltip view that all components share. The owner
 * shows and hides it. Any press hides it, too.
 */
export class HoverHint {
  private _controller: ToolTipController | undefined;
  private readonly _whileShown = new Subscriptions();

  constructor(private readonly _owner: IDataRoot) {}

  get shown(): boolean {
    return this._controller !== undefined;
  }

  /**
   * Does nothing if the tooltip is already visible, if there are no rows, or if the stage has no tooltip
   * view.
   */
  show(items: readonly ToolTipItem[] | undefined, style?: PopoutStyle): void {
    const view = Resolution.toolTip as ToolTipView | null;
    if (!view || this._controller || !items?.length) return;
    // The tooltip needs the data roots of its owner for data paths in the text.
    if (Interfaces.check(view, 'IDataRoot')) this._owner.applyDataRoots(view);
    this._controller = new ToolTipController(view, Resolution.stage, items, style);
    this._whileShown.on(Resolution.stage, { [MouseCall.DOWN]: () => this.hide(true) });
  }

  hide(instantly = false): void {
    this._whileShown.clear();
    this._controller?.close(instantly);
    this._controller = undefined;
  }
}
