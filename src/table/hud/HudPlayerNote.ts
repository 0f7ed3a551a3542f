/*
 * Joins a text area, a row of colour buttons and a coloured frame into one editor for the note
 * entry of a seat. Data comes in through drawProperties(), where a NoteDraft picks out the parts
 * that differ from what was last received or sent. Input goes out through changePlayerNote(),
 * which the timer and commit() both use. Changing the seat or storing the block runs forget(),
 * which resets the draft, the text, the colour and the player's id together.
 */
import { Button } from '../../controls/buttons/Button';
import { AutosizeTextArea } from '../../controls/inputs/AutosizeTextArea';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { autoSizing } from '../../framework/components/autoSizing';
import { NoneNoteColorsId, NoteColors } from '../../net/vocabulary/tables/NoteColors';
import { SeatConstants } from '../contracts/SeatConstants';
import { NOTE_MAX_CHARS, NoteDraft, type StoredNote } from './NoteDraft';
import { NoteFrame } from './NoteFrame';
import { SeatBlock } from './SeatBlock';

const DELAY_NOTE_CHANGE = 7000;
const AREA_NAME = 'noteArea';

/**
 * The player's private note about another player, with a colour. Raises "resize", and "action" to save the
 * note.
 */
export class HudPlayerNote extends autoSizing(SeatBlock<StoredNote>) {
  /** Pressing a colour doesn't remove the focus from the text. */
  readonly inputs = AREA_NAME;

  protected readonly path = 'playerInfo.playerNotes';
  private readonly _noteArea = new AutosizeTextArea();
  /**
   * The index of a button is the id of its colour. NoteFrame finds the buttons by the same index.
   */
  private readonly _buttonsColor = NoteColors.map(() => new Button());
  private readonly _frame = new NoteFrame(this, this._noteArea, this._buttonsColor);
  private readonly _noteUpdater = new UpdateTimer(DELAY_NOTE_CHANGE, 0, this.changePlayerNote, this);
  private _draft = new NoteDraft();
  /** Id of the player whom the note describes. It stays the same if another player takes the seat. */
  private _uuid: string | undefined;
  private _noteColor: number = NoneNoteColorsId;

  override destructor(): void {
    if (this.destroyed) return;
    this._noteUpdater.destructor();
    this._frame.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { skin, format, style, _noteArea: area } = this;
    // The limit must equal the one that NoteDraft cuts with. A stored text of 600 characters is
    // shown with 500, and send() recognises it as unchanged by comparing these 500.
    Object.assign(area, {
      name: AREA_NAME,
      style,
      skin: `${skin}TextArea`,
      format,
      maxChars: NOTE_MAX_CHARS,
    });
    area.emptyLabel = '{locale|STR_DLG_NOTE_PLACEHOLDER}';
    this.addChild(area);
    this._buttonsColor.forEach((button, color) => {
      const name = NoteColors[color];
      Object.assign(button, {
        name: `note${name}`,
        style,
        action: 'colorChange',
        skin: `${skin}Icon${name}`,
      });
      this.addChild(button).addEvent(SimpleCall.ACTION, () => this.chooseColor(color), this);
    });
    // A seat that was set before configuration isn't watched yet, so this catches up.
    this.follow();
  }

  override store(): void {
    this.active = false;
    this.forget();
    super.store();
  }

  get active(): boolean {
    return this._noteUpdater.running;
  }

  /** If true, saves changes at regular intervals. */
  set active(value: boolean) {
    if (value === this.active) return;
    if (value) this._noteUpdater.start();
    else this._noteUpdater.stop();
  }

  get noteColor(): number {
    return this._noteColor;
  }

  set lineCount(value: number) {
    if (value === this._noteArea.minLineCount) return;
    Object.assign(this._noteArea, { minLineCount: value, maxLineCount: value });
    this.invalidateSize();
  }

  /** Removes the focus from the text and saves changes. */
  commit(): void {
    this._noteArea.unfocus();
    this.changePlayerNote();
  }

  /**
   * Forgets first. With the old id still set, drawProperties() would reject the note of the next
   * player.
   */
  protected override follow(): void {
    this.forget();
    super.follow();
  }

  override drawProperties(): void {
    const uuid: string | undefined = this.getServiceData(`${this.seatIndex}.playerInfo.uuid`);
    // Keeps the first known id. If that is "a" and the seat later reports "b", the method stops
    // here and the editor still belongs to "a".
    if (uuid !== (this._uuid ??= uuid)) return;
    const { text, color } = this._draft.receive(this.entry);
    if (text !== undefined) this._noteArea.text = text;
    if (color !== undefined) this._noteColor = color;
  }

  override drawLayout(): void {
    const {
      _configurator: style,
      _noteArea: area,
      _buttonsColor: buttons,
      width: oldWidth,
      height: oldHeight,
    } = this;
    const width = this.minWidth || this.width;
    if (!style || !width) return;
    const [size] = this.sizeOf('buttonSize');
    // Distribute the buttons over the whole width.
    const step = Math.max(size + this.paddingOf('buttonPadding').gap, (width - size) / (buttons.length - 1));
    area.width = width;
    // Lays out the area at once, because the buttons are placed below its new height.
    area.invalidateSize();
    area.redraw();
    const top = area.height + this.paddingOf().gap;
    // Counts from the right edge. With 9 buttons of 20, a width of 260 and a small gap, the step
    // is 240 / 8 = 30, so the last button starts at 240 and the first at 0.
    buttons.forEach((button, index) => {
      button.setSize(size, size);
      button.setPosition(Math.round(width - size - step * (buttons.length - 1 - index)), top);
    });
    // Must follow the placing of the buttons, because the pointer aims at their centres. It also
    // ends a running colour change.
    this._frame.show(this._noteColor);
    this.renderSize(width, top + size);
    if (width !== oldWidth || this.height !== oldHeight) this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * The draft must go together with the text. Compared with the old draft, an emptied text would
   * count as an edit and be sent.
   */
  private forget(): void {
    this._draft = new NoteDraft();
    this._uuid = undefined;
    this._noteArea.text = '';
    this._noteColor = NoneNoteColorsId;
    this._frame.show(NoneNoteColorsId);
  }

  private chooseColor(color: number): void {
    if (color === this._noteColor) return;
    this._frame.change(this._noteColor, color, this.conv(this._configurator!.pixel('animationReserve')));
    this._noteColor = color;
  }

  /**
   * Until the server confirms a change, each call sends it again. The id is the remembered one,
   * not that of whoever sits there now.
   */
  private changePlayerNote(): void {
    const note = this._draft.send({ text: this._noteArea.text, color: this._noteColor });
    const action = SeatConstants.ACTION_EDIT_PLAYER_NOTE;
    if (note) this.callEvent(SimpleCall.ACTION, { action, note, uuid: this._uuid });
  }
}

Interfaces.mark(HudPlayerNote, 'IInputFocusHolder');
