import type { Container } from 'pixi.js';

/** What an entry is given to draw on: a scene 720 wide, as on a phone, or 1200 as on a tablet. */
export interface GalleryScene {
  readonly root: Container;
  readonly width: number;
  readonly height: number;
}

/**
 * One page of the gallery. Each file in `gallery/entries` exports one as its default; the file name is the
 * address (`/gallery/#name`). `show` may answer a function that tears the entry down.
 */
export interface GalleryEntry {
  readonly group: 'shapes' | 'skins' | 'texts' | 'clips' | 'controls' | 'screens' | 'stage';
  readonly title: string;
  /** Log lines and texts that the entry brings about on purpose; any other complaint fails its tests. */
  readonly expects?: readonly RegExp[];
  show(scene: GalleryScene): void | (() => void) | Promise<void | (() => void)>;
  /** Follows a new size of the scene, as when a phone is turned; entries without it are shown anew. */
  resize?(scene: GalleryScene): void;
}
