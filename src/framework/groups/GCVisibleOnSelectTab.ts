/*
 * Keeps pages in step with a bar of tabs. One element joins as the bar, the others with the action
 * of the tab they belong to, and they are kept in lists by that action. When the bar raises an
 * action, the pages of the selected item's action are shown and the rest hidden. When a tab's
 * visibility changes, the first visible tab is selected and the pages follow.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { GroupController } from '../../display/objects/GroupController';
import type { RootContainer } from '../../display/objects/RootContainer';
import { isInstance } from './isInstance';

type Element = RootContainer;

interface Bar extends Element {
  selectedIndex: number;
  readonly selectedItem: { readonly action?: string } | null | undefined;
}

const MAIN_BUTTONS_BAR = 'main';

/** Creates tab pages: an element is visible only while the tab with its action is selected. */
export class GCVisibleOnSelectTab extends GroupController<Element> {
  private _bar: Bar | undefined;
  /** Elements by action. */
  private readonly _dependencies = new Map<string, Element[]>();

  override destructor(): void {
    super.destructor();
    this.setBar(undefined);
    this._dependencies.clear();
  }

  override setElement(element: Element, params: readonly string[] = []): void {
    super.setElement(element, params);
    // Only the first parameter is taken as the action. The bar's role can stand at any position.
    const [action] = params;
    if (params.includes(MAIN_BUTTONS_BAR)) {
      const fit = isInstance<Bar>(element, 'ButtonsBar');
      this.setBar(fit ? element : undefined);
      if (!fit) QVLog.error(`${(element as Element).name} is not ButtonsBar`, this);
    } else if (action !== undefined) {
      const elements = this._dependencies.get(action);
      if (elements) elements.push(element);
      else this._dependencies.set(action, [element]);
      this.refresh();
    }
  }

  override removeElement(element: Element | null | undefined): void {
    if (!element) return;
    super.removeElement(element);
    if (element === this._bar) {
      this.setBar(undefined);
      return;
    }
    for (const [action, elements] of this._dependencies) {
      // Replacing or deleting the current entry doesn't disturb the loop over a Map. An action
      // without elements is dropped.
      const others = elements.filter(other => other !== element);
      if (others.length) this._dependencies.set(action, others);
      else this._dependencies.delete(action);
    }
  }

  private setBar(bar: Bar | undefined): void {
    this._bar?.removeEvent(SimpleCall.ACTION, this.refresh, this);
    this._bar?.removeEvent(SimpleCall.ADDED, this.eventListenerAdded, this);
    // Tabs have their own listeners, so these must be removed while _bar still points to the old
    // bar.
    for (const child of this._bar?.children ?? []) {
      if (Interfaces.check(child, 'IEventCaller')) {
        child.removeEvent(SimpleCall.ENABLER, this.selectFirstVisible, this);
      }
    }
    this._bar = bar;
    bar?.addEvent(SimpleCall.ACTION, this.refresh, this);
    bar?.addEvent(SimpleCall.ADDED, this.eventListenerAdded, this);
  }

  private eventListenerAdded(): void {
    // Reaches the tabs that the bar has at this moment.
    for (const child of this._bar?.children ?? []) {
      if (Interfaces.check(child, 'IEventCaller')) {
        child.addEvent(SimpleCall.ENABLER, this.selectFirstVisible, this);
      }
    }
  }

  private selectFirstVisible(): void {
    // The thumb of an animated bar is a child, too, but not a tab.
    const tabs = this._bar?.children.filter(child => !isInstance<{ skin: string }>(child, 'Background'));
    // The index counts tabs without the thumb, because selectedIndex does too. If the children are
    // thumb, hidden tab, visible tab, the result is 1, not 2. Without a visible tab it is -1 and
    // the selection stays.
    const index = tabs?.findIndex(tab => tab.visible) ?? -1;
    if (index < 0) return;
    this._bar!.selectedIndex = index;
    // Updates the pages directly, so they don't depend on the bar raising an action for an index
    // set by code.
    this.refresh();
  }

  private refresh(): void {
    const item = this._bar?.selectedItem;
    // Without a selected item the pages keep their present visibility.
    if (!item) return;
    for (const [action, elements] of this._dependencies) {
      for (const element of elements) element.visible = action === item.action;
    }
  }
}
