import { Screening } from '../../core/xml/Screening';
import { NoneNoteColorsId, NoteColors } from '../../net/vocabulary/tables/NoteColors';

export const NOTE_MAX_CHARS = 500;

/** A note as the server holds it. */
export interface StoredNote {
  readonly cdate?: string | undefined;
  readonly mark?: string | undefined;
}

export interface Note {
  readonly text: string;
  readonly color: number;
}

const NOTHING: Note = { text: '', color: NoneNoteColorsId };

/** Tells what the player has changed of a note from what the server says of it. */
export class NoteDraft {
  private _stored = NOTHING;
  /** What the server holds or was last sent: its echo must not replace what was typed since. */
  private _agreed = NOTHING;

  /** Takes the server's note, and answers what of it is news to the editor. */
  receive({ cdate = '', mark }: StoredNote = {}): Partial<Note> {
    const before = this._agreed;
    const text = Screening.decodeXMLSymbols(Screening.convertToRawString(cdate));
    const color = mark && NoteColors[Number(mark)] ? Number(mark) : NoneNoteColorsId;
    this._stored = this._agreed = { text, color };
    return {
      ...(text !== before.text && { text: text.slice(0, NOTE_MAX_CHARS) }),
      ...(color !== before.color && { color }),
    };
  }

  /** What has to be sent for the editor's note, if anything. A long text that was only cut for showing stays whole. */
  send({ text: shown, color }: Note): StoredNote | undefined {
    const text = shown === this._stored.text.slice(0, NOTE_MAX_CHARS) ? this._stored.text : shown;
    const isSame = (note: Note) => note.text === text && note.color === color;
    if (isSame(this._stored) && isSame(this._agreed)) return undefined;
    this._agreed = { text, color };
    return { mark: String(color), cdate: text };
  }
}
