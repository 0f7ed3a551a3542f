import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { IList } from '../../core/lists/IList';
import { CompositeCollection, type CollectionElement } from '../component/CompositeCollection';
import { CompositeComponent } from '../component/CompositeComponent';
import { ActionMixin } from '../mixins/ActionMixin';

/**
 * List that stacks the elements of the collection "cells", with an element of "separators" above each one. It
 * has its minimum width and fits their height.
 */
export class CompositeList extends ActionMixin(CompositeComponent) {
  /**
   * The list doesn't manage a selection. A description that is used as selector must define these properties.
   */
  declare dataProvider: IList | null;
  declare selectedIndex: number;
  declare selectedItem: unknown;
  declare multiSelect: boolean;
  declare selectedIndices: number[];
  declare selectedItems: unknown[];
  declare minSelected: number;

  override configurate(): void {
    super.configurate();
    this.cells?.addEvent(SimpleCall.CHANGE, this.drawLayout, this);
    this.separators?.addEvent(SimpleCall.CHANGE, this.drawLayout, this);
  }

  override get isAutoSize(): boolean {
    return true;
  }

  override set isAutoSize(_value: boolean) {}

  get cells(): CompositeCollection | undefined {
    return this.element('cells', CompositeCollection);
  }

  get separators(): CompositeCollection | undefined {
    return this.element('separators', CompositeCollection);
  }

  override drawLayout(): void {
    const width = this.minWidth;
    let height = 0;
    const stack = (item: CollectionElement | undefined) => {
      if (!item) return;
      const sizing = Interfaces.cast(item, 'IAutoSize');
      if (sizing?.isAutoSize) {
        sizing.minWidth = sizing.maxWidth = width;
        Interfaces.cast(item, 'IQVRender')?.redraw();
      } else item.setSize(width, item.height);
      item.setPosition(item.x, height);
      height += item.height;
    };
    for (const [index, cell] of this.cells?.items.entries() ?? []) {
      stack(this.separators?.items[index]);
      stack(cell);
    }
    this.takeOwnSize(width, height);
  }
}

Interfaces.mark(CompositeList, 'IDataSelector', 'IMultiSelector');
