/*
 * Loads the client, publishes the orientation and then builds the launcher by its component name,
 * held in a loading state at 0.4. The launcher fills the scene.
 */
import type { PokerLauncher } from '../../src/app/startup/PokerLauncher';
import { DataService } from '../../src/data/DataService';
import { ObjectBuilder } from '../../src/framework/builder/ObjectBuilder';
import { DataKeyCore } from '../../src/net/vocabulary/keys/DataKeyCore';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

/** The screen that players see while the client loads. */
export default {
  group: 'screens',
  title: 'The launcher',
  async show({ root, width, height }) {
    await loadClient();
    // The comparison is strict, so a square scene counts as portrait.
    DataService.setData(DataKeyCore.ORIENTATION, width > height ? 'Landscape' : 'Portrait');
    const launcher: PokerLauncher = ObjectBuilder.createComponent('PokerLauncher', {
      state: 'LOADING',
      loaded: 0.4,
    });
    root.addChild(launcher);
    launcher.setSize(width, height);
  },
} satisfies GalleryEntry;
