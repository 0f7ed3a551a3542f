import { Interfaces } from '../../core/events/Interfaces';
import { RootContainer } from '../../display/objects/RootContainer';

/** Holds the elements of a component that name it, and takes them along when it is destroyed. */
export class CompositeContainer extends RootContainer {
  override destructor(): void {
    super.destructor();
    for (const child of this.children.slice()) {
      if (Interfaces.check(child, 'IDestructor')) child.destructor();
    }
    this.removeChildren();
  }
}
