/*
 * Extends a container so that data roots travel down the display tree. A child gets the roots of
 * its parent when it is added, and later each root that is set on the parent, through
 * passDataRoot. Both ways are open only while containDataElements returns true, and children
 * without the IDataRoot marker are skipped.
 */
import type { RootContainer } from '../objects/RootContainer';
import type { BaseContainer } from '../renderer/base';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleDataRootMixin, type Constructor, type IDataRoot } from './SimpleDataRootMixin';

/** Mixin that passes data roots on to children that support them. */
export function DataRootMixin<T extends Constructor<RootContainer>>(Base: T) {
  return class DataRootMixin extends SimpleDataRootMixin(Base) {
    override destructor(): void {
      super.destructor();
      this.clearDataRoots();
      this.clearDataWatchers();
    }

    /** True if the children get the data roots of this object. */
    containDataElements(): boolean {
      return false;
    }

    isDataRootComponent(object: unknown): object is IDataRoot {
      return Interfaces.check(object, 'IDataRoot');
    }

    override addChild<U extends BaseContainer[]>(...children: U): U[0] {
      // Roots are applied before the child is attached. They replace those the child had, even if
      // this object has none.
      if (this.containDataElements()) for (const child of children) this.applyToChild(child);
      return super.addChild(...children);
    }

    override addChildAt<U extends BaseContainer>(child: U, index: number): U {
      if (this.containDataElements()) this.applyToChild(child);
      return super.addChildAt(child, index);
    }

    protected override passDataRoot(value: string, identifier: string): void {
      if (!this.containDataElements()) return;
      // Works on a copy, because a child that reacts to the new root may add or remove siblings.
      for (const child of this.children.slice()) {
        if (this.isDataRootComponent(child)) child.setDataRoot(value, identifier);
      }
    }

    private applyToChild(child: unknown): void {
      if (this.isDataRootComponent(child)) this.applyDataRoots(child);
    }
  };
}
