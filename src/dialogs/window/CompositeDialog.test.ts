// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import {
  describeComponents,
  heard,
  make,
  part,
  pointer,
  settle,
  useScene,
} from '../../composite/testComposite';
import { AppSettings } from '../../core/settings/AppSettings';
import { XPath } from '../../core/xml/XPath';
import { DataService } from '../../data/DataService';
import { EventsUtils, type StoppableEvent } from '../../display/input/EventsUtils';
import { Resolution } from '../../display/stage/Resolution';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { InteractionNode } from '../layer/InteractionNode';
import { dialogClasses } from '../register';
import type { CompositeDialogMessage } from './CompositeDialogMessage';

// Each dialog layout needs a "size" node, because refreshLayout throws an error without one.
// "DialogMessage" has a fixed size, while the width of "Wide" follows the stage.
describeComponents(
  `<c id="button" class="CompositeButton"><params><action type="string" property="true"/></params><layout empty="true"/></c>
  <c id="Wide" class="CompositeDialog"><layout><data><size width="resolution" height="200"/></data></layout></c>
  <c id="DialogMessage" class="CompositeDialogMessage">
    <params>
      <id type="string" property="true"/><modal type="number" property="true"/><question type="string"/>
      <level type="string"/><title type="string"/>
      <message type="string"><modify method="prepareMessage()"/></message>
      <buttons type="object"><modify method="prepareButtons()"/></buttons>
    </params>
    <build><Collection name="buttons" source="$buttons"><button action="#action"/></Collection></build>
    <layout><data><size width="400" height="200"/></data></layout>
  </c>`,
  dialogClasses,
);
const SETTINGS =
  '<all><settings><interaction><dialog id="DialogMessage" component="DialogMessage"/></interaction></settings></all>';
// Runs before the tests because InteractionStock.shared reads the settings only once, on first
// use.
AppSettings.initConfig(XPath.XMLStringToJSON(SETTINGS, true), '1');

let scene: ReturnType<typeof useScene>;
let layer: InteractionNode;

beforeEach(() => {
  scene = useScene();
  vi.spyOn(AudioPlayer, 'play').mockReturnValue(undefined);
  layer = scene.stage.addChild(new InteractionNode());
  // The positions expected below follow from this size and the 400 x 200 of the dialog.
  layer.setSize(1000, 600);
});

function ask(question: string, text = 'Sure?'): CompositeDialogMessage {
  layer.showDialog({ ...PokerInteraction.question(question, text) });
  return layer.children.at(-1) as CompositeDialogMessage;
}

/** Waits until a dialog accepts taps. */
function passTime(): void {
  // The clock then stands still at this value, so a dialog opened later sees no time pass.
  const later = performance.now() + 400;
  vi.spyOn(performance, 'now').mockReturnValue(later);
}

/**
 * `open` waits two frames before it centres and shows the dialog. Settling afterwards lets the
 * code behind that wait run.
 */
async function frames(): Promise<void> {
  for (const _ of [1, 2]) scene.stage.callEvent('enterFrame', 16);
  await settle();
}

it('a question is centred, accepts Enter once, and closes with the back key', async () => {
  const actions = heard(layer, 'action');
  const dialog = ask('q1');
  await frames();
  // (1000 - 400) / 2 = 300 and (600 - 200) / 2 = 200.
  expect([dialog.x, dialog.y, dialog.visible]).toEqual([300, 200, true]);
  const pressEnter = async () => {
    const enter: StoppableEvent & { action: string } = { action: 'coreMainAction' };
    EventsUtils.addPropagationStopper(enter);
    Resolution.focus.propagateEvent('hotkey', enter);
    await settle();
    // Empties the list, so that each check sees only the actions of its own key press.
    return actions.splice(0);
  };
  // The key press was meant for something else.
  expect(await pressEnter()).toEqual([]);
  passTime();
  expect(await pressEnter()).toMatchObject([{ action: 'ok', question: 'q1', id: 'DialogMessage' }]);
  ask('q1');
  // Opening starts the waiting time again, and the clock has not moved since passTime.
  expect(await pressEnter()).toEqual([]);
  Resolution.back.back();
  await settle();
  // Without an animation the dialog closes at once, yet the layer must still hear the action
  // before the dialog is destroyed.
  expect(actions).toMatchObject([{ action: 'close', question: 'q1' }]);
  expect([dialog.destroyed, layer.children, scene.errors]).toEqual([true, [], []]);
});

it('accepts new texts while it is open, and never treats them as bindings', async () => {
  const dialog = ask('q1', '#m->destructor()');
  expect(dialog.params.message).toBe('#m->destructor()');
  // Listens only after the first opening, so an event recorded here would come from the second
  // call of `open`.
  const opens = heard(dialog, 'open');
  // Not awaited here, because the promise waits for the frames that the next line raises.
  void dialog.open({ ...PokerInteraction.error('q2', '#m->close() <A  href="x">') });
  await frames();
  // The text that looks like a binding stays as it is, while the link is normalised.
  expect(dialog.params.message).toBe('#m->close() <a href="event:x">');
  expect([
    dialog.opened,
    opens,
    part(dialog, 'buttons').items.length,
    part(dialog, 'buttons+0').action,
  ]).toEqual([true, [], 1, 'close']);
});

it('never appears if it is closed before it was shown', async () => {
  const dialog = ask('q1');
  const opened = heard(dialog, 'opened');
  // Closing raises the counter that `open` compares after its wait, so `open` returns before it
  // makes the dialog visible.
  layer.hideDialog('DialogMessage');
  await frames();
  expect([dialog.visible, opened, Resolution.back.size]).toEqual([false, [], 0]);
});

it('can be dragged by its background but not by a button, and not out of its layer', async () => {
  const dialog = ask('q1');
  await frames();
  const drag = (path: object[]) => {
    dialog.callEvent('mouseDown', pointer(path, { stageX: 350, stageY: 250 }));
    scene.stage.callEvent('mouseMove', pointer([], { stageX: 900, stageY: 200 }));
    scene.stage.callEvent('mouseUp', pointer([]));
    return [dialog.x, dialog.y];
  };
  // The button follows the dialog in the path, so no drag starts. The next drag relies on this
  // unchanged position.
  expect(drag([dialog, part(dialog, 'buttons+0')])).toEqual([300, 200]);
  // The pointer grips the dialog 50 pixels from its left and top edges. Moving to 900, 200 would
  // give x = 850 and y = 150, but x is limited to 1000 - 400 = 600.
  expect(drag([dialog])).toEqual([600, 150]);
});

it('leaves nothing on the stage or in the data tree', async () => {
  const dialog = ask('q1');
  await frames();
  // Read while the dialog still exists, to look the same roots up after it is gone.
  const roots = [dialog, part(dialog, 'buttons+0')].map(component => component.getDataRoot('~'));
  part(dialog, 'buttons+0').callEvent('mouseDown', pointer([]));
  // No release follows, so the drag is still active when the dialog is hidden and its listeners
  // must go with it.
  dialog.callEvent('mouseDown', pointer([dialog], { stageX: 0, stageY: 0 }));
  layer.hideDialog('DialogMessage');
  expect(roots.map(DataService.getData)).toEqual([undefined, undefined]);
  // No frame passes after hiding, so the clean-up has to be complete as soon as hideDialog
  // returns.
  expect(
    ['mouseUp', 'mouseLeave', 'mouseMove', 'enterFrame'].filter(type => scene.stage.hasEvents(type)),
  ).toEqual([]);
});

it('follows the size of the stage if the layout says so, until it is closed', async () => {
  const width = vi.spyOn(Resolution, 'width', 'get').mockReturnValue(800);
  // Built directly, since the settings above have no entry for "Wide".
  const dialog = layer.addChild(make<CompositeDialogMessage>('Wide'));
  void dialog.open({ id: 'Wide' });
  await frames();
  expect([dialog.width, dialog.height]).toEqual([800, 200]);
  width.mockReturnValue(900);
  scene.stage.callEvent('rResizeStop');
  // The new width applies only with this event. The dialog is centred again at (1000 - 900) / 2 =
  // 50, and the fixed height stays.
  expect([dialog.x, dialog.width, dialog.height]).toEqual([50, 900, 200]);
  dialog.close();
  width.mockReturnValue(700);
  scene.stage.callEvent('rResizeStop');
  // Closing removed the listener for the stage size, so the width of 700 never reaches the dialog.
  expect(dialog.width).toBe(900);
});
