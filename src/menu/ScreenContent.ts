import type { Container } from 'pixi.js';
import { nameOf } from '../display/objects/childByName';
import { Content } from '../framework/components/Content';
import { elementsOf } from './elementsOf';

/** Content of a sub-screen. Its layout and its sub-screen find all nested elements by name. */
export class ScreenContent extends Content {
  readonly elements = new Map<string, Container>();

  /** Call this after the build has filled the content. */
  collectElements(): void {
    for (const element of elementsOf(this)) this.elements.set(nameOf(element), element);
  }
}
