import { Interfaces } from '../../core/events/Interfaces';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { PopoutStyle } from '../animation/PopoutStyle';
import type { IDataRoot } from '../binding/SimpleDataRootMixin';
import { MouseCall } from '../objects/MouseCall';
import { Resolution } from '../stage/Resolution';
import { ToolTipController, type ToolTipView } from './ToolTipController';
import type { ToolTipItem } from './ToolTipItem';

/** One component's use of the stage's shared tooltip, which opens at the pointer. The owner says when; any press ends it. */
export class HoverHint {
  private _controller: ToolTipController | undefined;
  private readonly _whileShown = new Subscriptions();

  constructor(private readonly _owner: IDataRoot) {}

  get shown(): boolean {
    return this._controller !== undefined;
  }

  /** Does nothing while it is shown, without rows, or on a stage that has no tooltip. */
  show(items: readonly ToolTipItem[] | undefined, style?: PopoutStyle): void {
    const view = Resolution.toolTip as ToolTipView | null;
    if (!view || this._controller || !items?.length) return;
    // Data paths in the hint mean what they mean to the owner.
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
