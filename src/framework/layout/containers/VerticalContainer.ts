import { LineContainer } from './LineContainer';

/** A column. */
export class VerticalContainer extends LineContainer {
  readonly type = 'v';
  protected readonly isRow = false;
  protected readonly minimumFault =
    "Элементам VerticalContainer с align='maxWidth' и автосайзом нельзя регулировать параметр minWidth!";
  protected readonly flexibleFault =
    "VerticalContainer-у необходимо наличие одного или более потомков с гибкой высотой, исключение для box='cs'!";
}
