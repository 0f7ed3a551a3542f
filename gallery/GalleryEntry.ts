import type { Container } from 'pixi.js';

/** The scene that an entry draws on. It is 720 units wide as on a phone, or 1200 as on a tablet. */
export interface GalleryScene {
  readonly root: Container;
  readonly width: number;
  readonly height: number;
}

/**
 * A page of the gallery. Each file in `gallery/entries` exports one by default, and the file name is its
 * address (`/gallery/#name`). `show` may return a function that removes the entry.
 */
export interface GalleryEntry {
  readonly group: 'shapes' | 'skins' | 'texts' | 'clips' | 'controls' | 'screens' | 'stage';
  readonly title: string;
  /**
   * Patterns of errors and log messages that the entry causes on purpose. All other errors fail its tests.
   */
  readonly expects?: readonly RegExp[];
  show(scene: GalleryScene): void | (() => void) | Promise<void | (() => void)>;
  /**
   * Adapts to a new size of the scene, for example after a phone is turned. Without it, the entry is shown
   * again.
   */
  resize?(scene: GalleryScene): void;
}
