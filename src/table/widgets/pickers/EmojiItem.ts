/*
 * Supplies the skin and the image slot that emojis use in PickerItem.
 */
import { PickerItem, type PickerEntry } from './PickerItem';

/** Emoji in the picker. */
export class EmojiItem extends PickerItem {
  constructor(entry: PickerEntry, theme: string, hitSize: number) {
    super(entry, theme, 'emoji_item', 'Smiles', hitSize);
  }
}
