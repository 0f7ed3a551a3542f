/*
 * Lists composite controls as samples of id, data, height and optional width, which showDescribed
 * builds and places in lines. Several controls appear more than once to show different states,
 * such as disabled, selected or with an error. The components that come back are then searched for
 * timers, which get a delay.
 */
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import { Interfaces } from '../../src/core/events/Interfaces';
import { showDescribed } from '../described';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

const rows = (...labels: string[]) => new ArrayCollection(labels.map(label => ({ label })));

export default {
  group: 'controls',
  title: 'Composite controls',
  async show(scene) {
    await loadClient();
    // The order and the widths decide the layout, because a sample that would pass the right
    // margin starts a new line. On a page 720 wide the limit is 696: the three buttons end at 237,
    // 466 and 695, so the first icon button goes to x 24 and y 136.
    const shown = showDescribed(scene, [
      ['button', { skin: 'buttonPrimary', label: 'Register' }, 96, 213],
      ['button', { label: 'Cancel', permanentState: 'down' }, 96, 213],
      ['button', { skin: 'buttonDanger', label: 'Leave', enabled: false }, 96, 213],
      ['iconButton', { icon: 'iconFilter' }, 80, 80],
      ['iconButton', { icon: 'iconFilter', enabled: false }, 80, 80],
      ['refreshButton', { enabled: false }, 80, 80],
      ['chip', { label: 'All' }, 56, 120],
      ['chip', { label: 'Omaha', selected: true }, 56, 160],
      [
        'comboBox',
        { name: 'sort', dataProvider: rows('Start time', 'Buy-in', 'Prize pool'), selectedIndex: 7 },
        80,
      ],
      ['switch', { label: 'Show hand strength', selected: true }, 72],
      ['switch', { label: 'Sounds' }, 72, 328],
      ['switch', { label: 'Locked', selected: true, enabled: false }, 72, 328],
      ['input', { name: 'nick', placeholder: 'Nickname', clearable: true, action: 'login' }, 96, 328],
      ['input', { text: 'secret', password: true, error: true }, 96, 328],
      ['slider', { value: 30 }, 80],
      ['currencySlider', { name: 'amount', value: 120, minimum: 40, maximum: 200, mode: 'USD' }, 188],
      ['stepSelector', { dataProvider: rows('2 seats', '6 seats', '9 seats'), selectedIndex: 1 }, 80, 400],
      ['timer', {}, 80, 200],
      ['progress', { value: 32, maximum: 50 }, 16],
      ['progress', { value: 0.4, skin: 'railLine' }, 16],
      ['playerLevel', { data: { level: 3 } }, 56, 300],
      ['serverIcons', {}, 56, 300],
      ['tag', { label: '12' }, 36, 64],
      ['valueRow', { label: 'Clan balance', value: '86,000' }, 36, 592],
    ]);
    // The optional call skips the components for which cast gives no ITimer.
    for (const component of shown) Interfaces.cast(component, 'ITimer')?.setDelay(252_000, 0, 0);
  },
} satisfies GalleryEntry;
