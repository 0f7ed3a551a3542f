import { PickerItem, type PickerEntry } from './PickerItem';

/** One smile of the picker. */
export class EmojiItem extends PickerItem {
  constructor(entry: PickerEntry, theme: string, hitSize: number) {
    super(entry, theme, 'emoji_item', 'Smiles', hitSize);
  }
}
