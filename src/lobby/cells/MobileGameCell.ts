import { CompositeImage } from '../../composite/component/CompositeImage';
import { CompositeCell } from '../../composite/controls/CompositeCell';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import {
  TableBaseType,
  tableIconType,
  tagLabel,
  tagsIcons,
  tileColors,
  titleImage,
  titleLabel,
  type IconOf,
  type TileRow,
} from './gameTile';

const iconOf: IconOf = (tag, kind) => ClientAppearanceManager.getIconImageId(tag, kind);

/**
 * Tile of a table, a group of tables or a tournament. It calculates params, and its description draws them.
 */
export class MobileGameCell extends CompositeCell {
  /** Show the title as text until the operator's picture has loaded. */
  override configurate(): void {
    super.configurate();
    const picture = this.element('picture', CompositeImage);
    picture?.addEvent(SimpleCall.VALID, () => (this.params.titlePictured = picture.valid));
  }

  /** The layout of a tile depends on the orientation, not on its state. */
  override generateLayoutId(): string {
    return String(this.params.orientation);
  }

  override drawData(row: TileRow | null | undefined): void {
    super.drawData(row);
    const colors = tileColors(row ?? {}, this.getStyle<string>('cancel'));
    Object.assign(this.params, colors, {
      titleImage: titleImage(row ?? {}, iconOf),
      tagsIcons: row ? tagsIcons(row, iconOf) : undefined,
      tagLabel: tagLabel(row ?? {}),
    });
    if (!row) return;
    const type = tableIconType(row);
    Object.assign(this.params, {
      titleLabel: titleLabel(row.name ?? '', colors.textColor, colors.textBold),
      tableIconType: type,
      tableIconSingle: type === TableBaseType.TABLE_GROUP || type === TableBaseType.BOOST,
      tableIconFull: type === TableBaseType.SINGLE_FULL,
    });
  }
}
