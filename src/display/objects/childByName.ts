import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';

/** The child of that name. Many components have a `label` of their own, a text, so the renderer's search won't do. */
export function childByName({ children }: Container, name: string): Container | null {
  return children.find(child => (Interfaces.cast(child, 'INamed')?.name ?? child.label) === name) ?? null;
}
