import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';

/**
 * Returns the name of an object. Many components use `label` for their text, so the renderer's `label` isn't
 * always the name.
 */
export const nameOf = (object: Container): string => Interfaces.cast(object, 'INamed')?.name ?? object.label;

export function childByName({ children }: Container, name: string): Container | null {
  return children.find(child => nameOf(child) === name) ?? null;
}
