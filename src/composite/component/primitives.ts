/*
 * Maps the names of the simple elements to functions that create them. An image keeps the owner
 * itself, because it asks for the theme and styles later; text and editor take the component and
 * theme once, and a shape needs nothing. Texts are also made not clickable.
 */
import { CompositeElement } from '../params/vocabulary';
import { CompositeEditor } from './CompositeEditor';
import { CompositeImage } from './CompositeImage';
import { CompositeShape } from './CompositeShape';
import { CompositeText } from './CompositeText';
import type { ElementOwner } from './ElementOwner';

type Maker = (owner: ElementOwner & { readonly component: string }) => object;

/** Functions that create the simple elements, by element name. */
export const PRIMITIVES: ReadonlyMap<string, Maker> = new Map<string, Maker>([
  [CompositeElement.IMAGE, owner => new CompositeImage(owner)],
  [CompositeElement.SHAPE, () => new CompositeShape()],
  [
    CompositeElement.TEXT,
    ({ component, theme }) => Object.assign(new CompositeText(component, theme), { clickable: false }),
  ],
  [CompositeElement.EDITOR, ({ component, theme }) => new CompositeEditor(component, theme)],
]);
