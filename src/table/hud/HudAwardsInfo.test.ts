// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { useControls } from '../../controls/testControls';
import { Label } from '../../controls/labels/Label';
import { DataService } from '../../data/DataService';
import { Content } from '../../framework/components/Content';
import { NetworkServices } from '../../services/NetworkServices';
import { HudAwardsInfo } from './HudAwardsInfo';

const world = useControls(`<control class="HudAwardsInfo" style="own" iconGap="5">
  <padding top="10" bottom="20" left="30" right="10" gap="8" /><iconSize width="40" height="40" />
</control>`);

// Labels are 20 high here, so an award takes 40 + 5 + 20 = 65. The column is 10 + 65 + 8 + 65 + 20
// = 168 long: a height of 300 leaves (300 - 168) / 2 = 66 above it, a height of 100 leaves 0. The
// row is also 168 long and starts at (200 - 168) / 2 = 16.
it.each([
  // In a column, images are centred, and names are centred inside the padding.
  [true, 300, 0, 66, ['80 10', '80 83'], ['90 55', '70 128']],
  [true, 100, 0, 0, ['80 10', '80 83'], ['90 55', '70 128']],
  [false, 300, 16, 0, ['30 118', '98 118'], ['30 163', '78 163']],
])('arranges awards in a column: %s, with height %d', (vertical, height, x, y, pictures, names) => {
  const awards = [{ name: 'Gold' }, { name: 'Silver..' }];
  Object.assign(NetworkServices, {
    awards: Object.assign(new Content(), { formPlayerAwards: () => awards }),
  });
  // The stubbed service returns two awards whatever this entry holds.
  DataService.setData('awards.3', { playerInfo: { awards: [{}] } });
  const strip = Object.assign(new HudAwardsInfo(), {
    theme: 'com',
    style: 'own',
    format: 'own',
    seatIndex: 3,
    vertical,
  });
  strip.setDataRoot('awards');
  world.show(strip.setSize(200, height) ?? strip);
  const find = (node: { children: unknown[] }): Content[] =>
    (node.children as Content[]).flatMap(child => [child, ...find(child)]);
  // The content is private, so it is found as the first descendant with a label among its direct
  // children.
  const content = find(strip).find(({ children }) => children.some(child => child instanceof Label))!;
  // Children that aren't labels are the images.
  const places = (labels: boolean) =>
    content.children.filter(child => child instanceof Label === labels).map(child => `${child.x} ${child.y}`);
  expect([content.x, content.y, places(false), places(true)]).toEqual([x, y, pictures, names]);
});
