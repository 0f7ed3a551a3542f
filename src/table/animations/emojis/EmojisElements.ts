import type { Container } from 'pixi.js';
import type { SimpleSoundPlayer } from '../../../assets/sound/SimpleSoundPlayer';
import type { LayoutNode } from '../../../framework/layout/LayoutNode';

/** What the animations of smiles work on. They own none of it. */
export interface EmojisElements {
  /** By seat number. */
  readonly seats: readonly (Container & { readonly emojiAroundArea: LayoutNode | undefined })[];
  readonly container: Container;
  readonly theme: string;
  readonly audioPlayer: SimpleSoundPlayer | undefined;
}
