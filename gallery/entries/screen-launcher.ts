import { LauncherScreen } from '../../src/app/LauncherScreen';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

/** What players see while the client loads. */
export default {
  group: 'screens',
  title: 'The launcher',
  async show({ root, width, height }) {
    await loadClient();
    const launcher = new LauncherScreen();
    root.addChild(launcher);
    launcher.setSize(width, height);
    launcher.status = 'STR_LOADING_PLEASE_WAIT';
    launcher.progress = 0.4;
  },
} satisfies GalleryEntry;
