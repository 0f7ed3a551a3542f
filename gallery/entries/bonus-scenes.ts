/*
 * Plays two bonus scenes in an animation layer above a list of two rows. A tap on the list reads
 * the selected row and starts its scene with sample data. The random scene takes two steps:
 * playAnimation first receives the options, and when the layer reports RBA_CHOOSE, it receives the
 * result for the same bonus.
 */
import { AutosizeList } from '../../src/controls/lists/AutosizeList';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import type { ActionData } from '../../src/display/objects/ActionSupport';
import { AnimationLayer } from '../../src/lobby/bonuses/AnimationLayer';
import { PokerActions } from '../../src/net/vocabulary/views/PokerActions';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

/**
 * Wraps the amount in a money field, so that the result can be spread into a bonus or stand as an
 * option by itself.
 */
const money = (amount: number) => ({ money: [{ amount, wallet: 'USD', type: 'CASH' }] });
const [REVEAL, PICK] = ['A bonus that is revealed', 'A random bonus'];

/**
 * Full-screen bonus scenes. A tap on a row starts one. With "?client=desktop", they appear as in a desktop
 * window.
 */
export default {
  group: 'controls',
  title: 'Bonus scenes',
  async show({ root, width, height }) {
    await loadClient();
    const layer = Object.assign(new AnimationLayer(), { theme: 'com', name: 'scenes' });
    const { bonusesAnimation, randomBonusesAnimation } = layer;
    const list = Object.assign(new AutosizeList(), { theme: 'com', name: 'rows' });
    Object.assign(list, { style: 'randomBonuses', cellSkin: 'randomBonus', action: 'open' });
    list.dataProvider = new ArrayCollection([REVEAL, PICK].map(name => ({ id: name, name })));
    list.setSize(width - 48, height - 48);
    list.setPosition(24, 24);
    list.addEvent(SimpleCall.ACTION, () => {
      // The index follows the order of REVEAL and PICK in the data provider.
      if (list.selectedIndex === 0)
        bonusesAnimation.playAnimation({
          unseenPromoUsages: {
            bonuses: [
              {
                id: 'b1',
                name: 'Reward',
                ...money(20),
                randomPrize: [{ name: 'Welcome cards' }],
                offlinePrize: [{ comment: 'A chip case' }],
              },
            ],
          },
        });
      else
        randomBonusesAnimation.playAnimation({
          randomBonusOptions: { id: 'b2', bonusSetting: [2, 5, 10, 20, 50, 100, 200, 500, 1000].map(money) },
        });
    });
    // The result is fixed, whichever option was tapped. Counted from 0, option 4 of the list above
    // is 50, the same amount as in this bonus, and both steps carry the id b2.
    layer.addEvent(SimpleCall.ACTION, (_type, _layer, { action }: ActionData) => {
      if (action === PokerActions.RBA_CHOOSE)
        randomBonusesAnimation.playAnimation({
          unsealedRandomBonus: { chosenOption: 4, bonus: { id: 'b2', status: 'RELEASED', ...money(50) } },
        });
    });
    layer.setSize(width, height);
    root.addChild(list);
    // Added after the list, so that the scenes are drawn over it.
    root.addChild(layer);
  },
} satisfies GalleryEntry;
