import { Interfaces } from '../../core/events/Interfaces';
import { RootContainer } from '../../display/objects/RootContainer';

/** Container for the elements that refer to it by name. Destroys them when it is destroyed. */
export class CompositeContainer extends RootContainer {
  override destructor(): void {
    super.destructor();
    for (const child of this.children.slice()) {
      if (Interfaces.check(child, 'IDestructor')) child.destructor();
    }
    this.removeChildren();
  }
}
