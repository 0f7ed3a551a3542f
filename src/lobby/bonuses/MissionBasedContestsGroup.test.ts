// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { useControls } from '../../controls/testControls';
import { openSession } from '../../format/testSession';
import { MissionBasedContestsGroup } from './MissionBasedContestsGroup';

const scene = useControls();

// The two missions differ in their bar, so the height falls by the default bar height of 14 plus
// the offsets of 7 and 3 around it. An equal number of children shows that the old parts are gone.
it('a new list removes all old rows, and a mission without a goal has no bar', () => {
  openSession();
  const group = scene.show(new MissionBasedContestsGroup(), { theme: 'com', skin: 'own', width: 300 });
  group.config = [{ name: 'A', progressMax: 5 }];
  const [parts, height] = [group.children.length, group.height];
  group.config = [{ name: 'B' }];
  expect([group.children.length, height - group.height]).toEqual([parts, 7 + 14 + 3]);
});
