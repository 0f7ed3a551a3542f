/*
 * Passes a call on to the direct children of a container that carry a given marker. The helpers
 * use it to hand down a theme, or to store and restore state. Deeper levels are reached only if a
 * marked child passes the call on itself.
 */
import type { Container } from 'pixi.js';
import { Interfaces, type Markers } from '../../core/events/Interfaces';
import '../../display/binding/ComponentsPool';
import '../../display/objects/markers';
import './componentMarkers';

/** Calls a function for each child with a marker. Returns true if there is one. */
export function passDown<K extends keyof Markers>(
  { children }: Container,
  marker: K,
  pass: (child: Markers[K]) => void,
): boolean {
  let found = false;
  // Loops over a copy, so a callback can add or remove children without making the loop skip one.
  for (const child of children.slice()) {
    if (!Interfaces.check(child, marker)) continue;
    found = true;
    pass(child);
  }
  return found;
}

export const passTheme = (parent: Container, theme: string) =>
  passDown(parent, 'IQVThemeComponent', child => void (child.theme = theme));

export const storeChildren = (parent: Container) =>
  passDown(parent, 'IStoreComponent', child => child.store());

export const restoreChildren = (parent: Container) =>
  passDown(parent, 'IStoreComponent', child => child.restore());
