/*
 * Opens a warning, a question and an error as composite dialogs, one below the other.
 * PokerInteraction makes the records; the id of a record names the component to build, and the
 * builder and open each get a copy of its fields. The entry waits until the three dialogs have
 * opened.
 */
import type { CompositeDialog } from '../../src/dialogs/window/CompositeDialog';
import { RootContainer } from '../../src/display/objects/RootContainer';
import { ObjectBuilder } from '../../src/framework/builder/ObjectBuilder';
import { PokerInteraction } from '../../src/net/dialogs/PokerInteraction';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import { openLinks } from '../openLinks';

const LONG = 'The server said no. '.repeat(5) + 'Read <a  href="https://example.org">the rules</a>.';

export default {
  group: 'controls',
  title: 'Message dialogs',
  async show({ root, width }) {
    await loadClient();
    openLinks();
    const leave = [
      { labelFormat: 'Leave', action: 'leave', negative: true },
      { labelFormat: 'Cancel', action: 'close' },
    ];
    const records = [
      PokerInteraction.warning('Do you really want to leave the clan?', 'Leave clan', '', leave),
      PokerInteraction.question('q1', '#m->destructor()'),
      PokerInteraction.error(undefined, LONG),
    ];
    // Each dialog gets a container of its own, where the returned function finds it again as the
    // first child.
    const places = records.map(() => root.addChild(new RootContainer()));
    await Promise.all(
      records.map((record, index) => {
        const dialog: CompositeDialog = ObjectBuilder.createComponent(record.id, { ...record });
        const place = places[index]!;
        place.setSize(width, 400);
        // The step of 390 is less than the height of 400, so neighbouring containers overlap by
        // 10.
        place.setPosition(0, index * 390);
        return place.addChild(dialog).open({ ...record });
      }),
    );
    return () => places.forEach(place => (place.children[0] as CompositeDialog).destructor());
  },
} satisfies GalleryEntry;
