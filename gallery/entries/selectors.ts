/*
 * Places six selector controls in one column, or in two when the scene is wider than high. All go
 * through put, which gives them common settings and moves a shared x and y on, so the order of the
 * calls decides the layout.
 */
import { SmartList } from '../../src/controls/lists/SmartList';
import { AvatarsSelector } from '../../src/controls/selectors/AvatarsSelector';
import { SettingsCardSelector } from '../../src/controls/selectors/SettingsCardSelector';
import { SettingsIconSelector } from '../../src/controls/selectors/SettingsIconSelector';
import { SimpleIconSelector } from '../../src/controls/selectors/SimpleIconSelector';
import { StepSelector } from '../../src/controls/selectors/StepSelector';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import type { ComplexQVComponent } from '../../src/framework/components/ComplexQVComponent';
import { AvatarData } from '../../src/net/vocabulary/players/AvatarData';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

const skin = 'settingsIconSelector';
const plates = ['Gold', 'Mint', 'Coral', 'Sky'].map(colour => ({ skin: `emblem${colour}` }));
const labelled = (...labels: string[]) => labels.map(label => ({ label }));
const cards = [
  ...['Classic', 'Solid'].map(cardType => ({ cards: 'ad', cardType, cardFourColored: 'true', size: 'Big' })),
  { back: 'true', state: 'navy', face: 'Classic', size: 'Big' },
];
/**
 * A function, so that each showing gets new AvatarData objects with the third one selected,
 * whatever was picked before.
 */
const avatars = () =>
  [0, 1, 2, 3, 4, 5, 6].map(id => new AvatarData({ id: `avatar${id}`, selected: id === 2 }));

/** Selectors for icons, cards and avatars, a selector that steps through values, and tiles. */
export default {
  group: 'controls',
  title: 'Selectors',
  async show({ root, width, height: bottom }) {
    await loadClient();
    const columns = width > bottom ? 2 : 1;
    // Leaves a margin of 24 on every side of a column. A scene of 800 by 600 gives 776 / 2 - 24 =
    // 364 per column, and the second column starts at 364 + 48 = 412 and ends at 776.
    const wide = Math.floor((width - 24) / columns) - 24;
    let [x, y] = [24, 24];
    const put = (control: ComplexQVComponent, settings: object, items: object[], height = 80) => {
      // With two columns, a SimpleIconSelector jumps to the top of the second one, and the
      // controls put after it continue below it. This must run before x and y are copied into the
      // control.
      if (columns > 1 && control instanceof SimpleIconSelector) [x, y] = [wide + 48, 24];
      // The settings come last, so they can replace a default, and selectedIndex is set when the
      // items are already there.
      Object.assign(control, { theme: 'com', dataProvider: new ArrayCollection(items), x, y }, settings);
      control.setSize(wide, height);
      // Uses the height that the control reports after sizing, which may differ from the height
      // asked for.
      y += root.addChild(control).height + 24;
    };
    put(new SettingsIconSelector(), { name: 'icons', skin }, [...plates, ...plates]);
    put(new SettingsCardSelector(), { name: 'cards', skin, selectedIndex: 1 }, cards);
    const look = { style: 'choice', skin: 'avatarSelector', defaultSkin: 'avatarChoice', scrollable: false };
    put(new AvatarsSelector(), { name: 'avatars', ...look }, avatars());
    // The item list is empty here; the four suits are named in skinMap.
    put(
      new SimpleIconSelector(),
      { name: 'suits', skin: 'suitSelector', skinMap: 'spade|heart|diamond|club', bgExist: true },
      [],
    );
    put(
      new StepSelector(),
      { name: 'steps', style: 'stepper', skin: 'stepper' },
      labelled('1 entry', '2 entries', '3 entries'),
    );
    put(
      new SmartList(),
      { name: 'tiles', style: 'tiles', skin: 'tiles' },
      labelled('$5', '$10', '$25', '$50', '$100', '$250'),
    );
  },
} satisfies GalleryEntry;
