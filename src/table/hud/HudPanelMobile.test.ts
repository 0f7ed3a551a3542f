// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { tap, useControls } from '../../controls/testControls';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { DataService } from '../../data/DataService';
import { BackList } from '../../display/input/BackList';
import { Resolution } from '../../display/stage/Resolution';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { FormatService } from '../../format/FormatService';
import { Content } from '../../framework/components/Content';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { NetworkServices } from '../../services/NetworkServices';
import { HudPanelMobile } from './HudPanelMobile';
import type { StoredNote } from './NoteDraft';

/**
 * The id has no orientation, so the panel has to fall back to the common layout.
 */
const LAYOUT = '<layout id="HudPanel"><node target="playerNote" width="400" height="200" /></layout>';
const world = useControls();

let panel: HudPanelMobile;
let sent: unknown[][];
/**
 * Each test gets its own data root, such as "hud1" and then "hud2", so it doesn't read seats left
 * by an earlier one.
 */
let roots = 0;

function seat(index: number, playerInfo: object = {}): void {
  DataService.setData(`hud${roots}.${index}`, {
    playerInfo: { uuid: `u${index}`, nickname: `Player ${index}`, ...playerInfo },
  });
  world.stage.pass();
}

/** Opens the panel in the same way as the table does. */
function open(index: number): void {
  // The panel removes itself from its parent when it is hidden. The seat must be set before
  // opening, because open watches the data of the current seat.
  if (!panel.parent) world.stage.addChild(panel);
  panel.seatIndex = index;
  panel.open();
}

const field = () => panel.playerNote.getElementByName('noteArea') as unknown as { text: string };

beforeEach(() => {
  // Grants each permission except those whose name contains HIDE.
  vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => !name.includes('HIDE'));
  vi.spyOn(FormatService, 'format').mockReturnValue('');
  vi.spyOn(QVStyleSheet, 'getFormat').mockReturnValue(undefined as never);
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
  vi.spyOn(Resolution, 'focus', 'get').mockReturnValue({ remove() {} } as never);
  vi.spyOn(ObjectBuilder, 'createComponent').mockImplementation(() => new Content());
  const awards = Object.assign(new Content(), { formPlayerAwards: () => [] });
  Object.assign(NetworkServices, { avatars: { systems: {} }, awards });
  TreeLayout.init('com', [XPath.XMLStringToJSON(LAYOUT)!]);
  roots++;
  // Seat 1 starts with a stored note, whose text is in "cdate", and seat 2 has none.
  seat(1, { playerNotes: { cdate: 'old', mark: '2' } });
  seat(2);
  panel = Object.assign(new HudPanelMobile(), { theme: 'com', skin: 'hud', format: 'hud' });
  panel.setSize(800, 600);
  panel.setDataRoot(`hud${roots}`);
  sent = [];
  // Records the seat with the text of the note, or with the action if there is no note: [1, 'new']
  // or [1, 'mutePlayer'].
  panel.addEvent('action', (_type, _panel, { action, seatIndex, note }) =>
    sent.push([seatIndex, (note as StoredNote | undefined)?.cdate ?? action]),
  );
  open(1);
  // Vitest runs the returned function after the test.
  return () => panel.destructor();
});

it('saves a changed note every seven seconds until the server has it, even if other data of the seat changes', () => {
  // Longer than one save interval, to show that an unchanged note is not sent.
  world.wait(7500);
  expect([field().text, sent]).toEqual(['old', []]);
  field().text = 'new';
  world.wait(7000);
  // Typed before the server confirms "new". The confirmation must not replace the newer text.
  field().text = 'new and more';
  seat(1, { playerNotes: { cdate: 'old', mark: '2' }, chips: { stackSize: 5 } });
  seat(1, { playerNotes: { cdate: 'new', mark: '2' } });
  expect([field().text, sent.splice(0)]).toEqual(['new and more', [[1, 'new']]]);
  // Two intervals without an answer give two messages. After the confirmation, the same time adds
  // none.
  world.wait(14_000);
  seat(1, { playerNotes: { cdate: 'new and more', mark: '2' } });
  world.wait(14_000);
  expect(sent).toEqual([
    [1, 'new and more'],
    [1, 'new and more'],
  ]);
});

it.each([
  ['open', () => {}],
  ['fading out', () => panel.hide()],
])('switches to a second seat while it is %s, and saves the note for the first one', (_phase, act) => {
  // The opening animation takes 200 ms. Before its end the panel doesn't save a note.
  world.wait(250);
  field().text = 'bluffs';
  act();
  // Less than the 150 ms of the fade, so in the second case the panel is still partly visible.
  world.wait(50);
  open(2);
  world.wait(8000);
  expect([panel.nickname.label, panel.content.alpha, field().text]).toEqual(['Player 2', 1, '']);
  // The untouched note of seat 2 must not be sent, so only the message for seat 1 remains.
  panel.hide(true);
  expect(sent).toEqual([[1, 'bluffs']]);
});

it.each([{ uuid: 'other' }, { uuid: 'other', playerNotes: { cdate: 'theirs', mark: '3' } }])(
  'saves the unfinished note about a player who leaves, if the next data is %o',
  next => {
    const notes: unknown[] = [];
    panel.addEvent('action', (_type, _panel, { uuid, note }) => notes.push([uuid, note]));
    world.wait(250);
    field().text = 'bluffs';
    seat(1, next);
    // The note goes to the player who left, with that player's mark, even if the new player has a
    // note with another mark.
    expect([!!panel.parent, notes]).toEqual([false, [['u1', { mark: '2', cdate: 'bluffs' }]]]);
  },
);

// 50 ms is inside the opening animation and 250 ms is after it. New data hides a panel that is
// still being animated, but a change of seat doesn't.
it.each([
  ['data of its seat changes during the animation', 50, () => seat(1), false],
  ['data of its seat changes later', 250, () => seat(1), true],
  ['the player taps another seat during the animation', 50, () => open(2), true],
  ['another player takes the seat', 250, () => seat(1, { uuid: 'other' }), false],
])('if %s', (_what, time, act, stays) => {
  world.wait(time);
  act();
  world.wait(250);
  expect([!!panel.parent, sent]).toEqual([stays, []]);
});

it('disables a pressed button for 1.5 seconds, or until the panel shows another seat', () => {
  const { buttonMute, buttonBuddy } = panel;
  world.wait(250);
  tap(buttonMute);
  // The second tap on the mute button comes 10 ms too early and is ignored. The other button is
  // pressed now, so its own lock still runs when the first one ends.
  world.wait(1490);
  tap(buttonMute);
  tap(buttonBuddy);
  world.wait(20);
  expect([buttonMute.enabled, buttonBuddy.enabled]).toEqual([true, false]);
  open(2);
  expect([buttonBuddy.enabled, sent]).toEqual([
    true,
    [
      [1, 'mutePlayer'],
      [1, 'addBuddies'],
    ],
  ]);
});
