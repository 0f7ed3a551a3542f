/*
 * Shows four combo boxes, five avatars and an open tooltip with data made on the spot. The
 * settings of each box are laid over shared defaults, and the avatars differ by their state. The
 * tooltip first gets its lines and is then shown by a PopoutController, with the second avatar as
 * its anchor. The returned function destroys the controller first, then the tooltip, the boxes and
 * the avatars.
 */
import { LobbyAvatarIcon } from '../../src/controls/images/LobbyAvatarIcon';
import { ComboBox } from '../../src/controls/popouts/ComboBox';
import { ToolTip } from '../../src/controls/popouts/ToolTip';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import { PopoutStyle } from '../../src/display/animation/PopoutStyle';
import { PopoutController } from '../../src/display/popout/PopoutController';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

const labelled = (...labels: string[]) => new ArrayCollection(labels.map(label => ({ label })));

/** Draws a picture that replaces a photo. */
function portrait(hue: number): string {
  // The canvas is not attached to the page; it serves to make a data URL, so no image file is
  // needed.
  const canvas = Object.assign(document.createElement('canvas'), { width: 208, height: 208 });
  const context = canvas.getContext('2d')!;
  context.fillStyle = `hsl(${hue} 55% 42%)`;
  context.fillRect(0, 0, 208, 208);
  context.fillStyle = `hsl(${hue} 80% 85%)`;
  // The angle 7 is more than a full turn of about 6.28, so both arcs are whole circles. The second
  // has its centre at 220, below the edge at 208, so just its upper part shows, from 136 down.
  context.arc(104, 84, 42, 0, 7);
  context.arc(104, 220, 84, 0, 7);
  context.fill();
  return canvas.toDataURL();
}

/** Combo boxes for single and multiple selection, avatars with every status, and a tooltip. */
export default {
  group: 'controls',
  title: 'Combo boxes, avatars, tooltip',
  async show({ root }) {
    await loadClient();
    // In the second box, the selected indices cover the whole list. The fourth is disabled, and
    // the third starts at index 17, which is Seat 18, far beyond the 5 of maxSize.
    const choices: Partial<ComboBox>[] = [
      { name: 'order', dataProvider: labelled('Start time', 'Buy-in', 'Prize pool') },
      {
        name: 'games',
        dataProvider: labelled("Hold'em", 'Omaha', 'Draw'),
        multiSelect: true,
        minSelected: 1,
        selectedIndices: [0, 1, 2],
        labelFormatAll: 'All games',
        labelFormatCustom: 'Several games',
      },
      {
        name: 'seats',
        maxSize: 5,
        dataProvider: labelled(...Array.from({ length: 30 }, (_, i) => `Seat ${i + 1}`)),
        selectedIndex: 17,
      },
      { name: 'off', dataProvider: labelled('Disabled', 'Never'), enabled: false },
    ];
    const boxes = choices.map((settings, index) => {
      // Object.assign sets the fields in the order written, so a box receives its dataProvider
      // before the selection that refers to it.
      const box = Object.assign(
        new ComboBox(),
        { theme: 'com', skin: 'comboBox', icon: 'comboBoxIcon' },
        settings,
      );
      box.setSize(328, 80);
      box.setPosition(24 + (index % 2) * 344, 24 + Math.floor(index / 2) * 96);
      return root.addChild(box);
    });

    const avatars = ['', 'AWAITING', 'APPROVED', 'REJECTED', 'CHANGED'].map((state, index) => {
      const avatar = Object.assign(new LobbyAvatarIcon(), {
        theme: 'com',
        style: 'choice',
        skin: 'avatarChoice',
      });
      // The first avatar has an empty state, so it gets no id, state or picture. The others get
      // the hues 75, 150, 225 and 300.
      if (state) Object.assign(avatar, { id: state, state, imageUrl: portrait(index * 75) });
      if (state === 'APPROVED') avatar.borderSkin = 'avatarChoiceChosen';
      avatar.setSize(128, 128);
      avatar.setPosition(24 + index * 136, 560);
      return root.addChild(avatar);
    });

    const tip = root.addChild(Object.assign(new ToolTip(), { theme: 'com', skin: 'toolTip' }));
    tip.prepare([
      { type: 'text', textStyle: 'title', label: 'Bounty' },
      { type: 'text', textStyle: 'text', label: 'Win a prize for each player you knock out.' },
      { type: 'separator' },
      {
        type: 'valueLabel',
        labelStyle: 'label',
        valueStyle: 'value',
        labelData: 'Knocked out',
        valueData: '3',
      },
      { type: 'valueLabel', labelStyle: 'label', valueStyle: 'value', labelData: 'Won', valueData: '1,250' },
    ]);
    // The anchor is the avatar with the state AWAITING, and the tooltip already has its content at
    // this point.
    const controller = new PopoutController(
      tip,
      new PopoutStyle({ direction: 'top|center|pointMiddle' }),
      avatars[1],
      root,
    );
    controller.show(undefined, true);
    return () => [controller, tip, ...boxes, ...avatars].forEach(part => part.destructor());
  },
} satisfies GalleryEntry;
