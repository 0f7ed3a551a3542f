/*
 * Fills a form from a stored note and turns the edited form back into action data. Opening
 * remembers the nickname and uuid and puts note and colour into the controls; an action reads the
 * controls again and joins them with the remembered player. A missing colour has two forms, an
 * empty string outside the dialog and an item of its own in the selector, and is converted in both
 * directions.
 */
import { TextInput } from '../../controls/inputs/TextInput';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { IList } from '../../core/lists/IList';
import { Screening } from '../../core/xml/Screening';
import { Dialog } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';

interface NoteRecord extends OpenRecord {
  /** Already escaped, like the note. */
  nickname?: string;
  uuid?: string;
  note?: string;
  icon?: string;
}

/** Edits the player's note about another player, and its colour. Raises "ok", "delete" and "close". */
export class DialogPlayerNote extends Dialog {
  /** Item of the selector for a note without a colour. */
  static readonly NONE_ICON = '8';

  private _player = { nickname: '', uuid: '' };

  /** Returns the value of an item, which is a string or a record with `index`. */
  static getItemValue(item: unknown): string {
    // The conversion to a string lets the record { index: 8 } and the item '8' compare equal. A
    // missing item gives ''.
    return String(item && typeof item === 'object' && 'index' in item ? item.index : (item ?? ''));
  }

  static getItemIndex(value: string, provider: IList | null): number {
    const items = Array.from({ length: provider?.length ?? 0 }, (_, index) => provider?.getItemAt(index));
    const index = items.findIndex(item => DialogPlayerNote.getItemValue(item) === value);
    // An unknown value gives -1 in a list of strings, but 0 in a list of records or an empty list.
    // With records 1 and 8, the value '9' leads to the first record.
    return typeof items[0] === 'string' ? index : Math.max(index, 0);
  }

  override get id(): string {
    return InteractionIds.DIALOG_PLAYER_NOTE;
  }

  override configurateDialog(): void {
    super.configurateDialog();
    this.input?.addEvent(SimpleCall.COMPLETE, () => void (Resolution.stage.focus = null), this);
  }

  override prepareForOpen(record: NoteRecord): void {
    super.prepareForOpen(record);
    const { nickname = '', uuid = '', note = '', icon } = record;
    const { input, marks } = this;
    const mark = icon || DialogPlayerNote.NONE_ICON;
    this._player = { nickname, uuid };
    const remove = Interfaces.cast(this._elements.get('buttonDelete'), 'IButton');
    if (remove) remove.enabled = !!(note || icon);
    // The input needs plain text, whereas the label and the title below take the escaped strings.
    if (input) input.text = Screening.decodeXMLSymbols(Screening.convertToRawString(note));
    if (marks) marks.selectedIndex = DialogPlayerNote.getItemIndex(mark, marks.dataProvider);
    const info = Interfaces.cast(this._elements.get('playerInfo'), 'IComplexLabel');
    if (info) info.labelParams = [nickname, uuid, note, mark];
    else this.title = `{locale|STR_PLAYER_NOTES_TITLE|${nickname}}`;
  }

  override getActionData(data: ActionData): ActionData {
    const mark = DialogPlayerNote.getItemValue(this.marks?.selectedItem);
    // Reverses the replacement made on opening: '8' goes out as ''. Without a selector the value
    // is '' already.
    const icon = mark === DialogPlayerNote.NONE_ICON ? '' : mark;
    return Object.assign(super.getActionData(data), this._player, { note: this.input?.text ?? '', icon });
  }

  private get input(): TextInput | undefined {
    return this.element('noteInput', TextInput);
  }

  private get marks() {
    return Interfaces.cast(this._elements.get('noteIcon'), 'IDataSelector');
  }
}
