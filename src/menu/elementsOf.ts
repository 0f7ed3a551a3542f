import type { Container } from 'pixi.js';
import { Interfaces } from '../core/events/Interfaces';

/**
 * Returns all elements of a content. Each container comes after its children. Skips the parts of controls.
 */
export function* elementsOf(container: Container): Generator<Container> {
  for (const child of container.children) {
    const locked = Interfaces.cast(child, 'IComplexElement')?.lockChildren;
    if (!locked && Interfaces.check(child, 'ICrossContainer')) yield* elementsOf(child);
    yield child;
  }
}
