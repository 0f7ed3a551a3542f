// What a table can do without: whoever provides one of these fills its slot.
import type { Rectangle } from 'pixi.js';
import { Slot } from '../../core/Slot';
import type { TableElements } from '../contracts/markers';
import type { GameDetails } from '../contracts/tableInfo';

/** Chooses the cloth and the carpet of a table. */
export const tableSkins = new Slot<
  (theme: string, details: GameDetails, elements: TableElements, suffix: string) => void
>('table skins');

/** The id of the players' emoji that a text consists of. */
export const checkEmoji = new Slot<(text: string) => string | null | undefined>('emojis of players');

export const ShareResult = { FAILED: 0, SHARED: 1, COPIED: 2, CANCELLED: 3 } as const;

/** Shares a part of the screen as a file, and answers with a `ShareResult`. */
export const shareScreenshot = new Slot<(area: Rectangle, name: string) => Promise<number>>('screenshots');
