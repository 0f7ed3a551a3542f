import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { IList } from '../../core/lists/IList';
import { CompositeCollection, type CollectionElement } from '../component/CompositeCollection';
import { CompositeComponent } from '../component/CompositeComponent';
import { ActionMixin } from '../mixins/ActionMixin';

/** Stacks the collection "cells", each below its item of "separators". As wide as its minimum, as high as they are. */
export class CompositeList extends ActionMixin(CompositeComponent) {
  /** It keeps no selection itself: a description that is to serve as a selector declares these. */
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
