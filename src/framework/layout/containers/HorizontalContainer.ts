import { LineContainer } from './LineContainer';

/** A row. */
export class HorizontalContainer extends LineContainer {
  readonly type = 'h';
  protected readonly isRow = true;
  protected readonly minimumFault =
    "Элементам HorizontalContainer с align='maxHeight' и автосайзом нельзя регулировать параметр minHeight!";
  protected readonly flexibleFault =
    "HorizontalContainer-у необходимо наличие одного или более потомков с гибкой шириной, исключение для box='cs'!";
}
