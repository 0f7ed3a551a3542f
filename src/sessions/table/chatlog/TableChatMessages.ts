import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { Lang } from '../../../format/locale/Lang';
import type { ITableSession } from '../ITableSession';
import { recordOf } from '../state/records';
import { ChatMessageLevel, type ChatLine, type NewLine } from './chatTexts';
import { ChatWriter, type LineMakers } from './ChatWriter';
import { TABLE_LINES, tournamentInfoChange } from './tableLines';

/** A view of the chat. It may filter the lines that it gets. */
export interface ChatView {
  messagesFilterFunction?(line: ChatLine): boolean;
}

/** The chat log of a table. It turns changes into numbered lines, and raises "change" when there are new ones. */
export abstract class TableChatMessages extends EventCaller {
  protected readonly _writer: ChatWriter;
  private readonly _makers: LineMakers;
  /** A line's id is its index in this list. */
  private _lines: ChatLine[] = [];

  constructor(owner: ITableSession) {
    super();
    this._writer = new ChatWriter(owner);
    this._makers = this.createMainParsersMap();
    const { CHAT_SHOW_MUTE_CHAT_ATTANTION, CHAT_SHOW_PLAYER_MESSAGES, CHAT_DRAW_CHAT_BALLOONS } =
      PokerSettings;
    const heard =
      AppSettings.boolean(CHAT_SHOW_PLAYER_MESSAGES) && AppSettings.boolean(CHAT_DRAW_CHAT_BALLOONS);
    if (AppSettings.boolean(CHAT_SHOW_MUTE_CHAT_ATTANTION) && !heard) {
      this.store(this._writer.line(Lang.lang('STR_CHAT_MESSAGE_MUTE_CHAT'), ChatMessageLevel.SUMMARY));
    }
  }

  /** Returns the id of the next line. */
  get messageCount(): number {
    return this._lines.length;
  }

  /** Adds the lines of a change. The game state must already include the change. */
  addMessage(change: INode): void {
    const name = XPath.nodeName(change);
    if (this.destroyed || !Object.hasOwn(this._makers, name)) return;
    const lines = [this._makers[name]?.(this._writer, recordOf<never>(change)) || []].flat();
    for (const line of lines) this.store(line);
    if (lines.length) this.callEvent(SimpleCall.CHANGE);
  }

  /** Returns copies of the newest lines after `lastId`, oldest first. */
  getLastMessages(lastId: number, maximum: number, view?: ChatView): ChatLine[] {
    return this.walkBack(this._lines.length, lastId, maximum, view).toReversed();
  }

  /** Returns copies of the lines before `firstId`, newest first. -1 starts with the last line. */
  restoreMessages(firstId: number, maximum: number, view?: ChatView): ChatLine[] {
    return this.walkBack(firstId < 0 ? Infinity : firstId, -1, maximum, view);
  }

  clearHands(): void {
    this._lines = [];
    this.callEvent(SimpleCall.CHANGE);
  }

  override destructor(): void {
    this._lines = [];
    super.destructor();
  }

  /** Returns the label template for new stakes in a tournament. */
  protected abstract getStackLevelChangeMessage(): string;

  /** Called before the fields of a subclass are initialised. */
  protected createMainParsersMap(): LineMakers {
    return {
      ...TABLE_LINES,
      TournamentInfoChange: (writer, info) =>
        tournamentInfoChange(writer, info, () => this.getStackLevelChangeMessage()),
    };
  }

  private store(line: NewLine): void {
    this._lines.push({ ...line, id: this._lines.length });
  }

  private walkBack(before: number, after: number, maximum: number, view: ChatView | undefined): ChatLine[] {
    const found: ChatLine[] = [];
    for (
      let id = Math.min(before, this._lines.length) - 1;
      id > after && id >= 0 && found.length < maximum;
      id--
    ) {
      const line = this._lines[id]!;
      if (view?.messagesFilterFunction?.(line) ?? true) found.push({ ...line });
    }
    return found;
  }
}

Interfaces.mark(TableChatMessages, 'IComplexData');
