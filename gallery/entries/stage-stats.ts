import { Resolution } from '../../src/display/stage/Resolution';
import type { GalleryEntry } from '../GalleryEntry';

/** The frame-rate panel. Its graph is updated twice a second. */
export default {
  group: 'stage',
  title: 'Frame rate',
  show() {
    Resolution.stage.showStats = true;
    return () => void (Resolution.stage.showStats = false);
  },
} satisfies GalleryEntry;
