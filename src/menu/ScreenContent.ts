import type { Container } from 'pixi.js';
import { nameOf } from '../display/objects/childByName';
import { Content } from '../framework/components/Content';
import { elementsOf } from './elementsOf';

/** What a sub-screen shows. Its layout and its sub-screen find the elements by name, however they are nested. */
export class ScreenContent extends Content {
  readonly elements = new Map<string, Container>();

  /** For when the build has filled it. */
  collectElements(): void {
    for (const element of elementsOf(this)) this.elements.set(nameOf(element), element);
  }
}
