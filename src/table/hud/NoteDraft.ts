import { Screening } from '../../core/xml/Screening';
import { NoneNoteColorsId, NoteColors } from '../../net/vocabulary/tables/NoteColors';

export const NOTE_MAX_CHARS = 500;

/** Note as stored on the server. */
export interface StoredNote {
  readonly cdate?: string | undefined;
  readonly mark?: string | undefined;
}

export interface Note {
  readonly text: string;
  readonly color: number;
}

const NOTHING: Note = { text: '', color: NoneNoteColorsId };

/** Compares the player's changes of a note with the version on the server. */
export class NoteDraft {
  private _stored = NOTHING;
  /** The last note that was received or sent. The server's confirmation must not replace newer input. */
  private _agreed = NOTHING;

  /** Stores a note from the server. Returns the parts that the editor must update. */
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

  /**
   * Returns the note to send, or undefined without changes. If the text was only shortened for the editor,
   * keeps the long one.
   */
  send({ text: shown, color }: Note): StoredNote | undefined {
    const text = shown === this._stored.text.slice(0, NOTE_MAX_CHARS) ? this._stored.text : shown;
    const isSame = (note: Note) => note.text === text && note.color === color;
    if (isSame(this._stored) && isSame(this._agreed)) return undefined;
    this._agreed = { text, color };
    return { mark: String(color), cdate: text };
  }
}
