// Optional features of a table. The module that provides a feature fills its slot.
import type { Rectangle } from 'pixi.js';
import { Slot } from '../../core/Slot';
import type { TableElements } from '../contracts/markers';
import type { GameDetails } from '../contracts/tableInfo';

/** Chooses the felt and the carpet of a table. */
export const tableSkins = new Slot<
  (theme: string, details: GameDetails, elements: TableElements, suffix: string) => void
>('table skins');

/** Returns the id of the emoji if the text is a single emoji of a player. */
export const checkEmoji = new Slot<(text: string) => string | null | undefined>('emojis of players');

export const ShareResult = { FAILED: 0, SHARED: 1, COPIED: 2, CANCELLED: 3 } as const;

/** Shares a part of the screen as a file. Returns a `ShareResult`. */
export const shareScreenshot = new Slot<(area: Rectangle, name: string) => Promise<number>>('screenshots');
