import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';

/** Many components have a `label` of their own, a text, so what the renderer calls the name won't do. */
export const nameOf = (object: Container): string => Interfaces.cast(object, 'INamed')?.name ?? object.label;

export function childByName({ children }: Container, name: string): Container | null {
  return children.find(child => nameOf(child) === name) ?? null;
}
