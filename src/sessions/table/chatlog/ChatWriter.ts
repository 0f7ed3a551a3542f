import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { Screening } from '../../../core/xml/Screening';
import { Lang } from '../../../format/locale/Lang';
import type { ITableSession } from '../ITableSession';
import { nameOf, type Seat } from '../state/records';
import {
  ChatMessageLevel,
  fill,
  produceMessage,
  screenPlayerName,
  selected,
  unit,
  type MessageLevel,
  type NewLine,
} from './chatTexts';

/**
 * Makes the chat lines for one kind of change. It gets the parsed record, or the element if no parser has read it.
 */
export type LineMaker = (writer: ChatWriter, change: never) => NewLine | NewLine[] | false | undefined;
export type LineMakers = Readonly<Record<string, LineMaker>>;

/** Formats names, amounts and combinations for the chat lines of one table, with the table's latest state. */
export class ChatWriter {
  constructor(readonly table: ITableSession) {}

  seat(id: number | undefined): Seat | undefined {
    return this.table.gameState?.seats.seat[id ?? -1];
  }

  isMine(id: number | undefined): boolean {
    return id !== undefined && id >= 0 && id === this.table.status.mySeat;
  }

  name(id: number | undefined): string {
    return screenPlayerName(nameOf(this.seat(id)?.playerInfo));
  }

  money(value: number | undefined): string {
    return this.formatNumber(value ?? 0, false);
  }

  chips(value: number): string {
    return this.formatNumber(value, true);
  }

  combination(text: string | undefined): string {
    const words = Screening.convertRawString(text).split(' ');
    return words.map(word => `${selected(word)} `).join('');
  }

  line(text: string, level: MessageLevel = ChatMessageLevel.DEALER): NewLine {
    return { level, simpleText: produceMessage(text, level, this.table.serverTime.time) };
  }

  /** Returns a line of the dealer. */
  say(key: string, ...items: readonly (string | number)[]): NewLine {
    return this.line(fill(key, ...items));
  }

  private formatNumber(value: number, asChips: boolean): string {
    const { isTournament, real, mode } = this.table.details;
    const number = unit('number', value);
    if (isTournament || (asChips && !real))
      return `${selected(number)} ${selected(Lang.lang(value === 1 ? 'STR_CHAT_CHIPS_1' : 'STR_CHAT_CHIPS'))}`;
    return selected(
      AppSettings.boolean(PokerSettings.CHAT_HIDE_WALLET) ? number : unit('currency', value, mode),
    );
  }
}
