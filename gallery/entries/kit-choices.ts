/*
 * Shows the KitChoices screen and adds a row of dots to it in code, as wide as the scene.
 */
import { ListButtonsPanel } from '../../src/controls/selectors/ListButtonsPanel';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import type { GalleryEntry } from '../GalleryEntry';
import { showKit } from '../showKit';

export default {
  group: 'controls',
  title: 'Choices',
  async show(scene) {
    const { screen, close } = await showKit(scene, 'KitChoices');
    // Dots can't be created in XML.
    const dots = Object.assign(new ListButtonsPanel(), { skin: 'dots', style: 'dots', y: 990 });
    // The items have no fields, so the collection gives the panel nothing but a count of four.
    dots.dataProvider = new ArrayCollection([{}, {}, {}, {}]);
    dots.setSize(scene.width, 24);
    screen.addElement(dots);
    return close;
  },
} satisfies GalleryEntry;
