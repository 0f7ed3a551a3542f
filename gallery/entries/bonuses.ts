/*
 * Shows four bonus buttons in a line at the top right and a list of bonuses below them. BUTTONS
 * pairs the settings of a button with the data for playAnimation, which a tap passes to the same
 * button. The list gets ROWS as plain data and names bonusCell as the skin of its cells.
 */
import { BonusButton } from '../../src/controls/bonus/BonusButton';
import type { BonusRow } from '../../src/controls/bonus/bonusLines';
import type { BonusAnimation } from '../../src/controls/bonus/bonusMessage';
import { AutosizeList } from '../../src/controls/lists/AutosizeList';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

/**
 * Months count from 0 here, so 3 is April.
 */
const expirationDate = Date.UTC(2027, 3, 30, 12);

/**
 * The texts are ready for display, while percentage is a fraction: 1,280 of 2,000 points give
 * 0.64.
 */
const ROWS: BonusRow[] = [
  {
    name: 'Free Windfall entries',
    bonus: '3 × $5',
    description: '2 entries left',
    isGameBonus: true,
    isActive: true,
    expirationDate,
  },
  {
    name: 'Welcome bonus',
    bonus: '$200',
    description: '1,280 of 2,000 points',
    isActive: true,
    percentage: 0.64,
    unlocked: '$120',
    expirationDate,
  },
  { name: 'Loyalty bonus', bonus: '$25', description: 'Waits for its turn', expirationDate },
];

/** The state of each button, and the animation that a tap on it plays. */
const BUTTONS: Record<string, [Partial<BonusButton>, BonusAnimation]> = {
  off: [{ enabled: false }, {}],
  locked: [
    { globalState: 'locked', value: 0.4 },
    { globalState: 'locked', value: 1, maximum: 1 },
  ],
  random: [{ globalState: 'random', unseenCounter: 12 }, { globalState: 'random' }],
  common: [{ unseenCounter: 2 }, { globalState: 'common', type: 'CONTEST_FINAL' }],
};

export default {
  group: 'controls',
  title: 'Bonuses',
  async show({ root, width, height }) {
    await loadClient();
    Object.entries(BUTTONS).forEach(([name, [settings, animation]], index) => {
      const button = Object.assign(new BonusButton(), { theme: 'com', skin: 'buttonBonus', name }, settings);
      button.setSize(80, 80);
      // Counts from the right edge: the first button starts 416 before it and the last one 104,
      // which leaves a margin of 24 after its width of 80. The 4 is the number of entries in
      // BUTTONS and must change with it.
      button.setPosition(width - 104 * (4 - index), 24);
      button.addEvent(SimpleCall.ACTION, () => button.playAnimation(animation));
      root.addChild(button);
    });
    const list = Object.assign(new AutosizeList(), { theme: 'com', style: 'bonuses', cellSkin: 'bonusCell' });
    list.dataProvider = new ArrayCollection(ROWS);
    // 152 is the top offset of 128 plus a margin of 24 at the bottom.
    list.setSize(width - 48, height - 152);
    list.setPosition(24, 128);
    root.addChild(list);
  },
} satisfies GalleryEntry;
