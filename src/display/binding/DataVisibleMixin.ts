/*
 * Ties the visibility of a component to a condition on the data tree. A pooled DataCondition
 * evaluates the expression, and its result is passed on under the key Visibility.DATA, so other
 * reasons to hide the component stay in force. The condition lives from the first non-empty
 * expression until it is emptied or the component is destroyed.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Visibility } from '../objects/Visibility';
import type { VisibilityController } from '../objects/VisibilityController';
import { ComponentsPool } from './ComponentsPool';
import { DataCondition } from './DataCondition';
import type { Constructor, IDataRoot } from './SimpleDataRootMixin';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IDataVisible: { dataVisible: string };
  }
}

/** Requirements of the mixins for values from the data tree. */
export interface DataOwner extends IDataRoot {
  destructor(): void;
  drawDataRoot(value: string, identifier: string): void;
}

/** Mixin that shows a component only while a condition on the data tree is true. */
export function DataVisibleMixin<
  T extends Constructor<DataOwner & { readonly visibility: VisibilityController }>,
>(Base: T) {
  class DataVisibleMixin extends Base {
    private _dataVisible: DataCondition | undefined;

    override destructor(): void {
      super.destructor();
      // The setter still calls the visibility controller if a condition is set, so the controller
      // must remain usable after the destructor of the base class.
      this.dataVisible = '';
    }

    override drawDataRoot(value: string, identifier: string): void {
      super.drawDataRoot(value, identifier);
      // The condition resolves its paths with its own copy of the roots, so each change must be
      // handed on.
      this._dataVisible?.setDataRoot(value, identifier);
    }

    get dataVisible(): string {
      return this._dataVisible?.source ?? '';
    }

    set dataVisible(value: string | null | undefined) {
      const condition = this._dataVisible;
      if (value && condition) condition.source = value;
      else if (value) {
        const created = (this._dataVisible = ComponentsPool.get(DataCondition));
        this.applyDataRoots(created);
        created.source = value;
        // The roots are applied before the expression is read, and the listener is added after it.
        // The first result is passed on directly below, because it can't arrive as an event.
        created.addEvent(SimpleCall.CHANGE, this.eventListenerDataVisible, this);
        this.visibility.process(Visibility.DATA, created.value);
      } else if (condition) {
        this._dataVisible = undefined;
        ComponentsPool.store(condition);
        // Withdraws the influence of the data instead of setting it to true. The component becomes
        // visible only if nothing else hides it.
        this.visibility.disable(Visibility.DATA);
      }
    }

    eventListenerDataVisible(_type: string, _target: unknown, value: boolean): void {
      this.visibility.process(Visibility.DATA, value);
    }
  }

  Interfaces.mark(DataVisibleMixin, 'IDataVisible');
  return DataVisibleMixin;
}
