import { ListButtonsPanel } from '../../src/controls/selectors/ListButtonsPanel';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import type { GalleryEntry } from '../GalleryEntry';
import { showKit } from '../showKit';

/** Check boxes, radio buttons and switches; tabs, segments, chips and dots. */
export default {
  group: 'controls',
  title: 'Choices',
  async show(scene) {
    const { screen, close } = await showKit(scene, 'KitChoices');
    // Only code makes dots.
    const dots = Object.assign(new ListButtonsPanel(), { skin: 'dots', style: 'dots', y: 990 });
    dots.dataProvider = new ArrayCollection([{}, {}, {}, {}]);
    dots.setSize(scene.width, 24);
    screen.addElement(dots);
    return close;
  },
} satisfies GalleryEntry;
