// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { provider, useScene } from '../../controls/lists/testLists';
import { PopoutList } from '../../controls/popouts/PopoutList';
import { SimpleShape } from '../../display/objects/SimpleShape';
import { describeComponents, heard, make, pointer } from '../testComposite';

/**
 * The defaults matter to the first test: selectedIndices starts with row 1, and at least one row
 * has to stay selected.
 */
const box = (id: string, styles: string) => `<c id="${id}" class="CompositeComboBox">
  <styles>${styles}</styles>
  <params>
    <dataProvider type="list" property="true"/><selectedIndex type="number" property="true" default="0"/>
    <selectedIndices type="array.number" property="true" default="1"/><selectedItems type="array" optional="true"/>
    <multiSelect type="boolean" default="false"/><minSelected type="number" default="1"/>
    <selectable type="boolean" default="true"/><popoutState type="string" default="NONE"/>
  </params><layout empty="true"/></c>`;
describeComponents(
  box('masked', '<Popout id="popout" direction="bottom|left"/><Shape id="popoutClickMask" alpha="0.5"/>') +
    box(
      'hovered',
      '<Popout id="popout" direction="bottom|left" delay="400"/><Value id="showOnOver" type="boolean" value="true"/>',
    ),
);

const scene = useScene('<control class="PopoutList" cellHeight="20"/>');
const put = (id: string, data = {}) =>
  scene.put(make(id, { width: 200, height: 30, dataProvider: provider(3), ...data }));
/**
 * Looks only at direct children of the stage and takes the first one of the given class. The cast
 * hides that the result is undefined while no such child is shown.
 */
const shown = <T>(type: new () => T) => scene.stage.children.find(child => child instanceof type) as T;

/** The list appears only when the frame rate is stable. */
async function prepare(): Promise<void> {
  // Each turn raises "await" and then lets pending promise callbacks run, so a chain of several
  // awaits can get through within the 20 turns.
  for (let turn = 0; turn < 20; turn++) {
    scene.stage.callEvent('await');
    await Promise.resolve();
  }
}

test('several rows can be selected, but not fewer than the minimum, and the mask fades in and closes the list', async () => {
  const combo = put('masked', { multiSelect: true });
  const picks = heard(combo, 'select');
  void combo.showPopout();
  await prepare();
  const [list, mask] = [shown(PopoutList), shown(SimpleShape)];
  expect(mask.alpha).toBe(0);
  scene.wait(300);
  // Row 1 is selected at the start. The first click would leave no row, so it changes nothing. The
  // second gives rows 1 and 2, and the third removes row 1. That leaves [2] after two "select"
  // events.
  for (const row of [1, 2, 1]) list.getCellByDataIndex(row)!.callEvent('mouseClick');
  expect([combo.selectedIndices, combo.params.selectedItems]).toEqual([[2], [{ label: 'row 2' }]]);
  expect([picks.length, combo.params.popoutState, mask.alpha]).toEqual([2, 'OPENED', 1]);
  mask.emit('pointerdown', {} as never);
  scene.wait(300);
  expect([combo.params.popoutState, list.parent, mask.parent]).toEqual(['NONE', null, null]);
});

test('a box that opens on hover waits for its delay, and stays closed if the pointer has left', async () => {
  const combo = put('hovered');
  const states: string[] = [];
  // The delay is 400. After 300 the box is still DELAYED, and leaving it cancels the opening.
  // Waiting 450 exceeds the delay, so the list opens, and the last step closes it again.
  for (const [type, time] of [
    ['mouseOver', 300],
    ['mouseOut', 300],
    ['mouseOver', 450],
    ['mouseOut', 300],
  ] as const) {
    combo.callEvent(type, pointer([combo]));
    scene.wait(time);
    await prepare();
    states.push(combo.params.popoutState);
  }
  expect(states).toEqual(['DELAYED', 'NONE', 'OPENED', 'NONE']);
});
