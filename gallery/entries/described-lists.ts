/*
 * Shows a stack of rows, a single selected cell and the empty, failed and loading states of a
 * list, placed by showDescribed.
 */
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import { showDescribed } from '../described';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

export default {
  group: 'controls',
  title: 'Composite rows and list states',
  expects: [/\{\{action/],
  async show(scene) {
    await loadClient();
    // The second row has texts that look like code, a locale key and placeholders; the pattern in
    // expects matches the one in double braces. The third row has no texts, just the waiting flag.
    const rows = new ArrayCollection([
      { title: 'Andromeda', note: "NL Hold'em", value: '$1 / $2' },
      { title: '#m->destructor()', note: '{locale|STR_OK} {{action}}', value: '$action' },
      { isWaitingForData: true },
    ]);
    const empty = {
      emblem: 'emblemFilter',
      title: 'No tables match',
      text: 'Loosen the filters.',
      button: 'Open filters',
    };
    showDescribed(scene, [
      ['stack', { rows, minWidth: 672 }, 360],
      ['cell', { data: { title: 'Cygnus', note: '64 players', value: '$0.10' }, selected: true }, 112],
      ['listEmpty', empty, 340, 328],
      ['listFailed', {}, 340, 328],
      ['listLoading', {}, 360],
    ]);
  },
} satisfies GalleryEntry;
