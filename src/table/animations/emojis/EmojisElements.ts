import type { Container } from 'pixi.js';
import type { SimpleSoundPlayer } from '../../../assets/sound/SimpleSoundPlayer';
import type { LayoutNode } from '../../../framework/layout/LayoutNode';

/** Elements of the table that emoji animations use. They belong to the table. */
export interface EmojisElements {
  readonly seats: readonly (Container & { readonly emojiAroundArea: LayoutNode | undefined })[];
  readonly container: Container;
  readonly theme: string;
  readonly audioPlayer: SimpleSoundPlayer | undefined;
}
