// Common parts of the texts for tables, tournaments and the lobby.
import { Screening } from '../core/xml/Screening';
import type { ServerTime } from '../net/connection/ServerTime';
import { GameTypes } from '../net/vocabulary/tables/GameTypes';
import { CoreFormatIds } from '../format/CoreFormatIds';
import { FormatService } from '../format/FormatService';

/** Wallet of a table or tournament, and the pocket for its money. */
export interface Cash {
  readonly mode?: string | null | undefined;
  readonly pocket?: string | null | undefined;
}

/** Server clock of a connection. */
export type Clock = Pick<ServerTime, 'getTime' | 'getInterval' | 'runtimeOffset'>;

export interface BombPotSettings {
  /** The number of hands from one bomb pot to the next. */
  readonly period: number;
  readonly rangeMin: number;
  readonly rangeMax?: number;
}

const { format } = FormatService;

export const locale = (key: string, ...params: unknown[]): string =>
  format(CoreFormatIds.LOCALE, key, ...params);

/** Returns the text of a key in the plural form for this count. */
export const plural = (key: string, count: unknown, ...params: unknown[]): string =>
  locale(format(CoreFormatIds.NUM_STRING, key, count), ...params);

export const number = (value: unknown): string => format(CoreFormatIds.NUMBER, value);

export const pocketModifier = (pocket: Cash['pocket']): string => `pocket=${pocket ?? ''}`;

export const money = (amount: unknown, { mode, pocket }: Cash): string =>
  format(CoreFormatIds.CURRENCY, amount, mode, pocketModifier(pocket));

export const largeMoney = (amount: unknown, { mode, pocket }: Cash): string =>
  format(CoreFormatIds.LARGE_CURRENCY, amount, mode, pocketModifier(pocket));

export const styled = (text: unknown, style: unknown): string => format(CoreFormatIds.FORMAT, text, style);

export const timeLeft = (stopTime: unknown, runtimeOffset: unknown, ...modifiers: unknown[]): string =>
  format(CoreFormatIds.TIME_LEFT, stopTime, runtimeOffset, ...modifiers);

/** Returns both stakes, or only one if the other is missing. */
export const stakes = (
  low: number | undefined,
  high: number | undefined,
  write: (stake: number | undefined) => string,
): string => (low && high ? `${write(low)}/${write(high)}` : write(low || high));

export const isOpenFace = (game: string | undefined): boolean => GameTypes.CHINESE_GAMES.includes(game!);

/** Returns the text of a key. There is a variant for bomb pots in every hand. */
export function bombPot(key: string, { period, rangeMin, rangeMax }: BombPotSettings): string {
  const pots = number(rangeMin) + (rangeMax ? `-${number(rangeMax)}` : '');
  return locale(period > 1 ? key : `${key}_EVERY_HAND`, `${pots} ${locale('STR_BB')}`, number(period));
}

/** Escapes a name for use in a template, so that its special characters and tags are shown as text. */
export const screen = (name: unknown): string =>
  Screening.convertRawString(
    String(name ?? '').replace(/[<>]/g, symbol => Screening.MAP[symbol]!),
    true,
  );
