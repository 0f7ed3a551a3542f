/*
 * Lets the user pick one or several rows from a list in the popout, and keeps the params and the
 * list in step. Before each opening, the params are written to the list. While it is open, a pick
 * travels back through the list's select event into the params, and a change of the params from
 * elsewhere is passed on to the list. The same list object serves every opening, so its listener
 * and its data are attached when it is prepared and detached when it hides.
 */
import type { Container } from 'pixi.js';
import { PopoutList } from '../../controls/popouts/PopoutList';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { IList } from '../../core/lists/IList';
import type { Pixel } from '../../core/geometry/Pixel';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Await } from '../../display/stage/Await';
import { Resolution } from '../../display/stage/Resolution';
import { CompositeContextBox } from './CompositeContextBox';
import { drawSelectedItem, itemAt } from './selection';

/** As a fraction of the stage's height. */
const MAX_LIST_HEIGHT = 0.9;

/** Properties of the list by param name, in the order in which they are set. */
const LIST_PROPERTIES = Object.entries({
  listSkin: 'skin',
  scrollerSkin: 'scrollerSkin',
  separatorSkin: 'separatorSkin',
  dataProvider: 'dataProvider',
  multiSelect: 'multiSelect',
  minSelected: 'minSelected',
  selectable: 'selectable',
  minSize: 'minSize',
  maxSize: 'maxSize',
} satisfies Record<string, keyof PopoutList>);

/**
 * Ignores the order and treats null as empty. The default sort compares as text, which is enough
 * here because both sides are sorted alike: [9, 10] and [10, 9] both become "10,9". The sorted
 * copies leave the given arrays unchanged.
 */
const sameIndices = (first: readonly number[] | null, second: readonly number[]) =>
  (first ?? []).toSorted().join() === second.toSorted().join();

/**
 * Context box with a list as popout. The param "dataProvider" contains the items. A selection raises
 * "select", then the action.
 */
export class CompositeComboBox extends CompositeContextBox {
  static readonly STYLE_LIST_SIZE = 'listSize';

  /** The description defines these as properties. */
  declare dataProvider: IList | null;
  declare selectedIndex: number;
  declare selectedItem: unknown;
  declare multiSelect: boolean;
  declare selectedIndices: number[];
  declare selectedItems: unknown[];
  declare minSelected: number;

  /** Created when the popout opens for the first time, and kept after that. */
  private _popoutEntity: PopoutList | undefined;

  /**
   * A closed list has no parent that could destroy it, so the box has to do this itself.
   */
  override destructor(): void {
    super.destructor();
    this._popoutEntity?.destructor();
    this._popoutEntity = undefined;
  }

  override configurate(): void {
    super.configurate();
    drawSelectedItem(this.params, {});
  }

  /**
   * Without a provider, the comparison is undefined > 0, which is false. So neither a missing nor
   * an empty provider opens a list.
   */
  override isPopoutAvailable(): boolean {
    return super.isPopoutAvailable() && this.params.dataProvider?.length > 0;
  }

  override async preparePopoutToShow(container: Container, refreshLabels: boolean): Promise<PopoutList> {
    if (refreshLabels) this._popoutEntity?.invalidateComplexLabel();
    const list = (this._popoutEntity ??= this.createPopout(container));
    const { conv } = Resolution;
    const padding = this.popoutStyle.padding;
    const size = this.getStyle<Pixel>(CompositeComboBox.STYLE_LIST_SIZE);
    list.visible = false;
    this.drawListProperties(list);
    // The size limits have to be set before redraw(), and scrolling to the selected row comes
    // after it, when the list has its new layout.
    list.maxHeight = Resolution.height * MAX_LIST_HEIGHT;
    // A "listSize" style wins. Otherwise the list is as wide as the box without the popout's side
    // paddings: a box of 200 with converted paddings of 5 and 5 gives 190.
    list.staticWidth = size ? conv(size) : this.width - conv(padding?.left) - conv(padding?.right);
    list.redraw();
    list.scrollToSelected();
    // Added only after the selection was copied to the list, so that copying it can't be taken for
    // a choice of the user.
    list.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    await Await.stop();
    return list;
  }

  /**
   * Does nothing if the list was never created. Dropping the provider detaches the closed list
   * from the rows; drawListProperties() sets it again before the next opening.
   */
  override preparePopoutToHide(): void {
    const list = this._popoutEntity;
    if (!list) return;
    list.removeEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    list.dataProvider = null;
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    const { params } = this;
    // A closed list is left alone, because it receives all values when it is prepared again.
    const list = this.opened ? this._popoutEntity : undefined;
    if (keys.has('selectedIndex')) {
      params.selectedItem = itemAt(params.dataProvider, params.selectedIndex) ?? {};
      // If the list itself caused the change, both indices are already equal, and the comparison
      // stops the value from being written back to it.
      if (list && list.selectedIndex !== params.selectedIndex) list.selectedIndex = params.selectedIndex;
    }
    if (keys.has('selectedIndices')) {
      const indices: number[] = params.selectedIndices ?? [];
      params.selectedItems = indices.map(index => itemAt(params.dataProvider, index));
      if (list && !sameIndices(list.selectedIndices, indices)) list.selectedIndices = [...indices];
    }
    // An open list would still show the old rows, so it is closed before the selected item is
    // drawn again from the new provider.
    if (!keys.has('dataProvider')) return;
    if (this.opened) this.hidePopout();
    drawSelectedItem(params, {});
  }

  /** Adds the list to the container for a moment, so that it is configured. */
  private createPopout(container: Container): PopoutList {
    const list = new PopoutList();
    const { cell } = this.params.ownerData;
    Object.assign(list, {
      selectable: true,
      visible: false,
      theme: this.theme,
      style: this.params.listStyle ?? '',
    });
    // A cell that isn't a node description is ignored, and the list keeps its own cell component.
    if (Interfaces.check(cell, '$INode')) list.cellComponent = cell;
    this.drawListProperties(list);
    container.addChild(list).removeFromParent();
    return list;
  }

  /**
   * Writes the provider before the selection, because the indices refer to its rows. The selected
   * items are then read back from the list, so that the params match what it really selected.
   */
  private drawListProperties(list: PopoutList): void {
    const { params } = this;
    for (const [param, property] of LIST_PROPERTIES) {
      // Only undefined keeps the list's current value. Null is written like any other value.
      if (params[param] !== undefined) Reflect.set(list, property, params[param]);
    }
    if (params.multiSelect) {
      list.selectedIndices = [...(params.selectedIndices ?? [])];
      params.selectedItems = [...(list.selectedItems ?? [])];
    } else {
      list.selectedIndex = params.selectedIndex;
      params.selectedItem = list.selectedItem ?? {};
    }
  }

  private eventListenerSelect(_type: string, list: PopoutList, payload: unknown): void {
    const { params } = this;
    // Has to be calculated before selectedIndex is overwritten below, or a single selection would
    // never count as changed.
    const changed = params.multiSelect || params.selectedIndex !== list.selectedIndex;
    const indices = [...(list.selectedIndices ?? [])];
    params.selectedIndex = list.selectedIndex;
    // With multiSelect the list stays open for further picks; a single pick closes it.
    if (params.multiSelect) params.selectedIndices = indices;
    else this.hidePopout();
    // Picking the selected row again in single mode only closes the list. If "selectable" is off,
    // the pick is reported even with the same index.
    if (!changed && params.selectable) return;
    this.callEvent(SimpleCall.SELECT, payload);
    // An item with its own action replaces the action of the box and sends its other fields along.
    // This needs a box that has an action, too: without one, the item's action isn't raised.
    const item: Partial<ActionData> | undefined = params.selectedItem;
    if (this.action)
      void this.generateActionEvent(item?.action ? { ...item, action: item.action } : this.action);
  }
}

Interfaces.mark(CompositeComboBox, 'IDataSelector', 'IMultiSelector');
