import type { GalleryEntry } from '../GalleryEntry';
import table from '../samples/table.xml?raw';
import { showScreen } from '../showScreen';

const DATA = {
  mara: { picture: 0, nick: 'mara_k', balance: 212 },
  tomsen: { picture: 1, nick: 'tomsen', balance: 96.5, acts: true },
  elio: { picture: 2, nick: 'elio', balance: 140 },
  rosalind: { picture: 3, nick: 'rosalind', balance: 310 },
};

/** A hand at a table, made of the parts that the packs hold for it. */
export default {
  group: 'screens',
  title: 'The table',
  async show(scene) {
    return (await showScreen(scene, table, 'TableScreen', DATA)).close;
  },
} satisfies GalleryEntry;
