import type { Container } from 'pixi.js';
import { Interfaces } from '../core/events/Interfaces';

/** All elements of a content, each container after what it holds; the insides of controls are left out. */
export function* elementsOf(container: Container): Generator<Container> {
  for (const child of container.children) {
    const locked = Interfaces.cast(child, 'IComplexElement')?.lockChildren;
    if (!locked && Interfaces.check(child, 'ICrossContainer')) yield* elementsOf(child);
    yield child;
  }
}
