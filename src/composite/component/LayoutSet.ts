import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { CompositeKeys } from '../params/vocabulary';

/** Id of the layout for all ids that have none of their own. */
const LAYOUT_ANY = '(any)';

export interface LayoutOwner {
  readonly theme: string;
  eventListenerResize(): void;
}

/** Layouts of a component. If there are several, only one of them is current. */
export class LayoutSet {
  current: TreeLayout | undefined;
  /** The param that selects the layout. */
  switcher = '';
  private readonly _byId = new Map<string, TreeLayout>();
  private readonly _all: TreeLayout[] = [];
  private _followed = false;

  constructor(private readonly _owner: LayoutOwner) {}

  destructor(): void {
    for (const layout of this._all.splice(0)) layout.destructor();
    this._byId.clear();
    this.current = undefined;
  }

  get several(): boolean {
    return this._all.length > 1;
  }

  build(section: INode | null): void {
    if (XPath.boolean(section, CompositeKeys.EMPTY)) return;
    const owner = this._owner;
    this.switcher = XPath.string(section, CompositeKeys.SWITCHER);
    const configs = XPath.string(section, CompositeKeys.REQUIRED) ? XPath.getChildren(section) : [section];
    if (configs.length <= 1) {
      this._all.push((this.current = new TreeLayout(configs[0], owner, owner.theme)));
      return;
    }
    for (const config of configs) {
      const layout = new TreeLayout(config, owner, owner.theme, false);
      this._all.push(layout);
      const ids = [
        XPath.string(config, CompositeKeys.ID),
        ...XPath.string(config, CompositeKeys.REDIRECT).split(','),
      ];
      for (const id of ids) if (id.trim()) this._byId.set(id.trim(), layout);
    }
  }

  /** `follows` is true if the owner wants to know when the current layout has a new size. */
  follow(follows: boolean): void {
    this._followed = follows;
    this.listen(follows);
  }

  /** Selects a layout. The owner must set its size and then enable it. */
  select(id: string): void {
    const chosen = this._byId.get(id) ?? this._byId.get(LAYOUT_ANY);
    if (!chosen) QVLog.error(`[composite] Trying switch to undefined layout '${id}'`, this._owner);
    if (!chosen || chosen === this.current) return;
    this.listen(false);
    for (const layout of this._all) if (layout !== chosen) layout.enabled = false;
    this.current = chosen;
    this.listen(this._followed);
  }

  private listen(on: boolean): void {
    const owner = this._owner;
    if (on) this.current?.addEvent(SimpleCall.RESIZE, owner.eventListenerResize, owner);
    else this.current?.removeEvent(SimpleCall.RESIZE, owner.eventListenerResize, owner);
  }
}
