/*
 * Shows two data grids from a sample screen, one with 5000 rows and one with two. The client and
 * the emoticons are prepared first, then the layout is picked by the shape of the scene, and the
 * grids are looked up by name and filled.
 */
import { SkinsResources } from '../../src/assets/atlas/SkinsResources';
import { DataGrid } from '../../src/controls/grid/DataGrid';
import { bindEmoticons } from '../../src/controls/symbols/bindEmoticons';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import { XPath } from '../../src/core/xml/XPath';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import sample from '../samples/grid.xml?raw';
import { showScreen } from '../showScreen';

const NICKS = ['mara_k', 'you_there', 'tomsen', 'rosalind', 'a_player_whose_name_is_far_too_long'];

/**
 * Chips fall from 75,000 in the first row to 15 in the last. Prizes run from $900 down to $140 in
 * the first nine rows, and later rows have an empty one.
 */
const players = () =>
  Array.from({ length: 5000 }, (_, i) => ({
    id: i + 1,
    rank: i + 1,
    nick: i < NICKS.length ? NICKS[i] : `player_${i}`,
    chips: (5000 - i) * 15,
    prize: i < 9 ? `$${900 - i * 95}` : '',
    ...(i === 1 && { skin: 'Own', textFormat: 'own' }),
  }));

const tables = () => [6, 5].map((seats, i) => ({ id: i + 1, name: `Table ${i + 1}`, seats }));

let ready: Promise<void> | undefined;

/** Does the same as the client's start-up. */
async function loadEmoticons(): Promise<void> {
  await loadClient();
  SkinsResources.registerBitmapFonts([XPath.packData('item', { id: 'emoticons' })]);
  bindEmoticons();
}

/** Grids with sorting, with selection and without rows. Also cards and icons in texts. */
export default {
  group: 'controls',
  title: 'Grids and symbols',
  async show(scene) {
    // The promise is kept for the whole module, so opening the entry again doesn't register the
    // fonts twice.
    await (ready ??= loadEmoticons());
    const layout = scene.width > scene.height ? 'GridsLandscape' : 'GridsPortrait';
    const { screen, close } = await showScreen(scene, sample, 'Grids', {}, layout);
    // The keys serve as element names too, so renaming a function here breaks the lookup.
    for (const [name, rows] of Object.entries({ players, tables })) {
      const grid = screen.elements.get(name);
      if (!(grid instanceof DataGrid)) continue;
      grid.setStoreId('t1', true);
      grid.dataProvider = new ArrayCollection<object>(rows());
    }
    return close;
  },
} satisfies GalleryEntry;
