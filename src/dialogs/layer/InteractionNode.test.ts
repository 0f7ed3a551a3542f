// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Button } from '../../controls/buttons/Button';
import { TextInput } from '../../controls/inputs/TextInput';
import { FieldTimer } from '../../controls/labels/FieldTimer';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { XPath } from '../../core/xml/XPath';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { Background } from '../../framework/components/Background';
import { Content } from '../../framework/components/Content';
import { useTestStage } from '../../framework/components/testStage';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { HTMLTextField } from '../../text/field/HTMLTextField';
import { dialogClasses } from '../register';
import { Dialog } from '../window/Dialog';
import { InteractionNode } from './InteractionNode';
import { Message } from './Message';

/**
 * Tests the layer through its public calls and reads the result from its children, from the
 * actions it raises and from the log. Small XML texts supply builds, layouts, styles and dialog
 * entries, which are registered once for all tests. Every test then gets a new stage and a new
 * layer of 1000 by 600. Time stands still until `run` moves the fake timers, the frame event, the
 * animations and the stage pass forward together, so a test can stop a dialog in the middle of
 * opening or closing.
 */
class Plain extends Dialog {
  override get id(): string {
    return 'Plain';
  }
}

/**
 * Its layout takes the full width and is anchored at the bottom, so unlike `Plain` its size and
 * position both change when the layer gets another size.
 */
class Placed extends Dialog {
  override get id(): string {
    return 'Placed';
  }
}

const xml = (text: string) => XPath.XMLStringToJSON(text, true)!;

/**
 * The expected positions below follow from these numbers: dialogs of 400 by 200, a bottom margin
 * of 50, an offset of 10 and 20 for each further variation, and a gap of 10 between toasts.
 */
const CONFIG = xml(`<config>
  <build id="Plain"><set new="Button" name="buttonAccept" action="redirect|deposit" /></build>
  <build id="Placed" base="Plain"><set new="TextInput" name="amount" /></build>
  <build id="DialogCaptcha">
    <set new="Content" name="captchaContainer" />
    <set new="TextInput" name="input" />
    <set new="FieldTimer" name="timer" />
    <set new="Button" name="buttonAccept" action="captchaAnswer" />
  </build>
  <layout id="Plain"><data><size width="400" height="200" /></data></layout>
  <layout id="DialogCaptcha"><data><size width="400" height="200" /></data></layout>
  <layout id="Placed"><data><size width="resolution" height="200" /><position x="10" bottom="50" /></data></layout>
  <styles>
    <control class="InteractionNode"><dialogVariationOffset x="10" y="20" /><messagePadding gap="10" /></control>
  </styles>
</config>`);

/**
 * The names in "new" must be keys of the class list given to `ObjectBuilder` in `beforeAll`. The
 * captcha entry names no animation, while "Plain" and "Placed" use "grow".
 */
const INTERACTION = xml(`<interaction>
  <animation id="grow" new="DialogAnimation" />
  <modal id="modal" new="Background" />
  <message id="message" new="Message" />
  <dialog id="Plain" new="Plain" animation="grow" />
  <dialog id="Placed" new="Placed" animation="grow" />
  <dialog id="Unbuilt" new="Plain" permission="nobodyHasThis" />
  <dialog id="DialogCaptcha" new="DialogCaptcha" />
</interaction>`);

let stage: ReturnType<typeof useTestStage>;
let layer: InteractionNode;
let actions: ActionData[];
/**
 * In seconds, and shared by all tests: the root timeline of gsap lives as long as the module, so
 * its time must continue from test to test and not start again at 0.
 */
let clock = 0;

/** Advances the time by a number of frames of 20 ms. */
function run(frames = 40): void {
  for (let i = 0; i < frames; i++) {
    // Timers go first, so that what they change is seen by the frame event, the animations and the
    // stage pass of the same frame. The default of 40 frames is 800 ms.
    vi.advanceTimersByTime(20);
    stage.callEvent(ResolutionCall.ENTER_FRAME);
    gsap.updateRoot((clock += 0.02));
    stage.pass();
  }
}

const dialogs = () => layer.children.filter(child => child instanceof Dialog);
const toasts = () => layer.children.filter(child => child instanceof Message);
/** Returns the children from bottom to top: dialogs by their variation, the shade by its alpha. */
const stack = () => layer.children.map(child => (child instanceof Dialog ? child.variation : child.alpha));
/**
 * Rounds, because centring and animations can leave fractions of a pixel.
 */
const placeOf = ({ x, y }: { x: number; y: number }) => [Math.round(x), Math.round(y)];
const pressEnter = () =>
  Resolution.focus.propagateEvent('hotkey', { action: HotkeyCoreAction.MAIN_ACTION } as never);

beforeAll(() => {
  // Takes the animations off gsap's own ticker. Otherwise they would also advance with real time,
  // and the frame counts in the tests would mean nothing.
  gsap.ticker.remove(gsap.updateRoot);
  clock = gsap.globalTimeline.time();
  const classes = { ...dialogClasses, Background, Button, Content, FieldTimer, TextInput, Plain, Placed };
  ObjectBuilder.initComponents(classes, null);
  ObjectBuilder.initConfigs('com', XPath.list(CONFIG, 'build'));
  TreeLayout.init('com', XPath.list(CONFIG, 'layout'));
  ControlsConfigurator.initialize('com', XPath.node(CONFIG, 'styles')!, {});
});

beforeEach(() => {
  // `performance` must be faked with the timers, because the countdown test computes its stop time
  // from `performance.now()`.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'performance'] });
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(QVLog, level).mockReturnValue();
  // Must be in place before the layer is added to the stage, since that creates the shared stock,
  // which reads the settings.
  vi.spyOn(AppSettings, 'node').mockReturnValue(INTERACTION);
  vi.spyOn(AppInfo, 'clientType', 'get').mockReturnValue('html5mobile');
  vi.spyOn(HTMLTextField.prototype, 'redrawContents').mockReturnValue();
  vi.spyOn(SkinsManager, 'getSkin').mockReturnValue(undefined);
  vi.spyOn(Resolution, 'width', 'get').mockReturnValue(1000);
  stage = useTestStage();
  Resolution.attach(Resolution.stage);
  // The theme must be "com", the name under which the configuration is registered, and must be set
  // before `addChild`: the layer links its style once, when it first reaches the stage.
  layer = Object.assign(new InteractionNode(), { theme: 'com' });
  stage.addChild(layer).setSize(1000, 600);
  actions = [];
  layer.addEvent('action', (_type, _layer, data: ActionData) => void actions.push(data));
});

afterEach(() => {
  // The destructor parks the remaining dialogs and the shade in the shared stock, so the pool is
  // cleared after it. Otherwise the next test could get objects from this one.
  layer.destructor();
  InteractionNode.clearPool();
  // A plain assignment in a test, not a spy, so `restoreAllMocks` doesn't reset it.
  AppInfo.debugLaunch = false;
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test('the shade is directly below the topmost modal dialog until that has closed', () => {
  layer.showDialog({ id: 'Plain', modal: 0.7 }, 'A');
  layer.showDialog({ id: 'Plain', modal: 0 }, 'B');
  layer.showDialog({ id: 'Plain', modal: 0.5 }, 'C');
  run();
  expect(stack()).toEqual(['A', 'B', 0.5, 'C']);
  // The first dialog is centred: (1000 - 400) / 2 = 300 and (600 - 200) / 2 = 200. The second and
  // third move by one and two steps of 10 and 20.
  expect(dialogs().map(placeOf)).toEqual([
    [300, 200],
    [310, 220],
    [320, 240],
  ]);
  layer.hideDialog('Plain', 'C');
  // After 60 ms the dialog is still closing. It remains a child and keeps the shade, but no longer
  // counts as opened, so a second `hideDialog` returns false.
  run(3);
  expect(stack()).toEqual(['A', 'B', 0.5, 'C']);
  expect([layer.hideDialog('Plain', 'C'), layer.isDialogOpened('Plain', 'C')]).toEqual([false, false]);
  run();
  // With "C" gone, "A" is the topmost dialog with a modal value above 0. The one shade moves below
  // it and takes its alpha of 0.7, although "B" is in front.
  expect(stack()).toEqual([0.7, 'A', 'B']);
  layer.hideDialog('Plain', 'A');
  run();
  expect(stack()).toEqual(['B']);
  // Opening an open dialog again applies the new modal value at once, without a frame in between.
  // The value 0 takes the shade away.
  const again = [0.3, 0.6, 0].map(modal => {
    layer.showDialog({ id: 'Plain', modal }, 'B');
    return stack();
  });
  expect(again).toEqual([[0.3, 'B'], [0.6, 'B'], ['B']]);
  expect(dialogs()[0]).toMatchObject({ opened: true, focused: true });
});

test('a dialog without an entry or a permission is reported as missing', () => {
  expect(['Nothing', 'Unbuilt'].map(id => layer.showDialog(id))).toEqual([false, false]);
  // Without an id this asks whether any entry is stored, so it shows that a failed request leaves
  // none behind.
  expect(layer.isDialogOpened()).toBe(false);
});

test('Enter raises the action of the accept button; back closes the newest dialog', () => {
  layer.showDialog('Plain', 'A');
  run();
  pressEnter();
  expect(actions.splice(0)).toMatchObject([
    { action: 'redirect', url: 'deposit', id: 'Plain', variation: 'A' },
  ]);
  // With the accept button disabled, Enter must raise nothing: the list checked at the end holds
  // just the "close" of "B".
  dialogs()[0]!.buttonAccept!.enabled = false;
  pressEnter();
  layer.showDialog('Plain', 'B');
  Resolution.back.back();
  run();
  expect(actions).toMatchObject([{ action: 'close', variation: 'B' }]);
  expect(stack()).toEqual(['A']);
});

test('a dialog ignores input when it has just opened or opened again, and while it closes', () => {
  // Runs the press, then empties the list and returns how many actions it held, so every check
  // starts from zero.
  const answers = (press: () => void) => (press(), actions.splice(0).length);
  // The bracket access reaches a method that isn't public. It tests the dialog's own guard, apart
  // from the route that the hotkey takes.
  const press = () => dialogs()[0]!['pressMain']();
  layer.showDialog('Plain');
  run(5);
  expect([answers(pressEnter), answers(press), dialogs()[0]!.takesTouch]).toEqual([0, 0, false]);
  run();
  expect([answers(pressEnter), answers(press)]).toEqual([1, 1]);
  layer.showDialog('Plain');
  expect(answers(press)).toBe(0);
  run();
  expect(answers(press)).toBe(1);
  layer.hideDialog('Plain');
  expect(answers(press)).toBe(0);
});

test('back asks a dialog again if it has stayed open', () => {
  layer.showDialog('Plain');
  run();
  // The mocked `close` does nothing, so the dialog stays open. The second press must still reach
  // it, which fails if the first one uses up its place in the back list.
  const close = vi.spyOn(dialogs()[0]!, 'close').mockReturnValue();
  Resolution.back.back();
  Resolution.back.back();
  expect(close).toHaveBeenCalledTimes(2);
});

// The layer turns to 600 by 1000 after 160 ms of the animation. "Plain" must end at (600 - 400) /
// 2 = 100 and (1000 - 200) / 2 = 400, and "Placed" at 10 and 1000 - 50 - 200 = 750.
test.each([
  ['Plain', [100, 400]],
  ['Placed', [10, 750]],
])('the dialog "%s" that opens while the screen rotates ends at its position', (id, place) => {
  layer.showDialog(id);
  run(8);
  layer.setSize(600, 1000);
  run();
  expect(placeOf(dialogs()[0]!)).toEqual(place);
});

test.each([
  ['after its animation', 40],
  ['while it is drawn outside the screen', 3],
  ['in the middle of its animation', 8],
  ['before it is visible', 0],
])('a dialog closed %s returns from the pool at its position', (_when, frames) => {
  layer.showDialog('Placed');
  const [dialog] = dialogs();
  run(frames);
  layer.hideDialog('Placed');
  run();
  expect(layer.children).toEqual([]);
  layer.showDialog('Placed');
  run();
  // The same object must come back. The next check then proves that the interrupted animation left
  // no position, alpha or scale behind; y is 600 - 50 - 200 = 350.
  expect(dialogs()[0]).toBe(dialog);
  expect([...placeOf(dialog!), dialog!.width, dialog!.alpha, dialog!.scaleX]).toEqual([10, 350, 1000, 1, 1]);
  layer.setSize(600, 1000);
  expect([...placeOf(dialog!), dialog!.width]).toEqual([10, 750, 600]);
});

test('a closed dialog has no listeners, and listens to nothing', () => {
  vi.spyOn(AppInfo, 'mobile', 'get').mockReturnValue(true);
  layer.showDialog('Placed');
  const dialog = dialogs()[0]!;
  run();
  layer.hideDialogs();
  run();
  expect(['orientation', 'enterFrame'].filter(type => stage.hasEvents(type))).toEqual([]);
  expect(['action', 'close', 'focus', 'mouseDown'].filter(type => dialog.hasEvents(type))).toEqual([]);
  expect([layer.hasEvents('resize'), Resolution.back.size, Resolution.focus.has(dialog)]).toEqual([
    false,
    0,
    false,
  ]);
});

test('the last request to open or close a dialog wins', () => {
  layer.showDialog('Plain');
  run();
  const events: string[] = [];
  for (const type of ['open', 'opened', 'close']) dialogs()[0]!.addEvent(type, () => void events.push(type));
  layer.hideDialog('Plain');
  run(5);
  // The closing dialog still has its entry, so it is opened again and the result is false. That
  // cancels the closing: "close" is never raised, and two requests give one "open" and one
  // "opened".
  expect(layer.showDialog('Plain')).toBe(false);
  layer.showDialog('Plain');
  run();
  expect(events).toEqual(['open', 'opened']);
  expect(dialogs().map(placeOf)).toEqual([[300, 200]]);
});

test('a captcha is answered once, and the answer is not logged', () => {
  AppInfo.debugLaunch = true;
  layer.showDialog({ id: 'DialogCaptcha', captcha: { hash: 'h1' } });
  run();
  const input = dialogs()[0]!.element('input', TextInput)!;
  // The field is still empty here, so this must not send an answer. Of the two "complete" events
  // after the text is set, just one may.
  input.callEvent('complete');
  input.text = 'k7pxe';
  input.callEvent('change');
  input.callEvent('complete');
  input.callEvent('complete');
  expect(actions).toMatchObject([{ action: 'captchaAnswer', answer: 'k7pxe', hash: 'h1' }]);
  const log = vi.mocked(QVLog.info).mock.calls.map(([line]) => line);
  expect(log.join()).toContain('answer=***');
  expect(log.join()).not.toContain('k7pxe');
});

// The limit ends 500 ms after the start time. In the first case all 500 ms are left and pass
// during `run`; in the second, 8000 ms have already gone.
test.each([
  ['runs out', 1000],
  ['is over already', 9000],
])(
  'a time limit that %s raises "timeout" once, when the owner can close the dialog',
  (_what, currentTime) => {
    // `hideDialog` works only on a dialog that is stored and opened. A "timeout" raised too early
    // would find nothing to close, and the last check would fail.
    layer.addEvent('action', () => void layer.hideDialog('DialogCaptcha'));
    layer.showDialog({ id: 'DialogCaptcha', captcha: {}, time: 500, startTime: 1000, currentTime });
    run();
    expect(actions.map(({ action }) => action)).toEqual(['timeout']);
    expect(layer.isDialogOpened()).toBe(false);
  },
);

test('a captcha that is sent again keeps the typed text, and shows the time that is really left', () => {
  const captcha = { base64: 'data:image/png;base64,AAAA' };
  const times = { time: 20_000, startTime: 1000, currentTime: 1000 };
  layer.showDialog({ id: 'DialogCaptcha', captcha, ...times });
  run();
  const input = dialogs()[0]!.element('input', TextInput)!;
  input.text = 'k7p';
  // The picture is the same, so the typed text stays. Of the 20 000 ms, 19 500 have gone, which
  // leaves 500, less than the 800 ms of the next `run`. A different picture clears the text.
  layer.updateDialog('DialogCaptcha', { ...captcha, ...times, currentTime: 20_500 });
  expect([input.text, actions]).toEqual(['k7p', []]);
  run();
  expect(actions.map(({ action }) => action)).toEqual(['timeout']);
  layer.updateDialog('DialogCaptcha', { base64: 'data:image/png;base64,BBBB' });
  expect(input.text).toBe('');
});

test('toasts are stacked in the middle, and close by time or by id', () => {
  const heights: Record<string, number> = { a: 40, b: 60, c: 50 };
  // Gives each toast a fixed size by its id, so that the positions don't depend on measured text.
  vi.spyOn(Message.prototype, 'drawLayout').mockImplementation(function (this: Message) {
    this.renderSize(200, heights[this.id] ?? 0);
  });
  const places = () => Object.fromEntries(toasts().map(toast => [toast.id, toast.y]));
  layer.showSimpleMessage('a', 'info', 'A');
  layer.showSimpleMessage('b', 'info', 'B');
  run();
  // The stack is 40 + 10 + 60 = 110 high, so it starts at (600 - 110) / 2 = 245, and "b" follows
  // at 245 + 40 + 10 = 295.
  expect(places()).toEqual({ a: 245, b: 295 });
  expect(layer.showSimpleMessage('c', 'info', 'C', 1000)).toBe(true);
  // A new toast first appears below the others, at 295 + 60 + 10 = 365. During the next frames the
  // whole stack of 170 moves up to start at 215.
  expect(places()['c']).toBe(365);
  run();
  expect(places()).toEqual({ a: 215, b: 265, c: 335 });
  layer.hideMessages();
  // "a" is still closing, so it is reused and the result is false. It survives `hideMessages` and
  // ends alone at (600 - 40) / 2 = 280.
  expect(layer.showSimpleMessage('a', 'error', 'Still A')).toBe(false);
  expect(() => layer.showSimpleMessage('d', 'info', 'D', 200)).toThrow('Minimum timeout 500 ms!');
  run();
  expect(places()).toEqual({ a: 280 });
  layer.toastArea.setSize(400, 200);
  expect([toasts()[0]!.x, toasts()[0]!.y]).toEqual([100, 80]);
  layer.toastArea.setSize(400, 30);
  // An area lower than the toast would give (30 - 40) / 2 = -5. The position stops at 0, so the
  // top of the toast stays inside.
  expect(toasts()[0]!.y).toBe(0);
  layer.showSimpleMessage('a', 'info', 'A', 500);
  run();
  expect(places()).toEqual({});
});

test('a finished countdown keeps its last text', () => {
  // The server's clock is 5000 ms ahead of the local one, so 6500 - 5000 = 1500 ms are left. The
  // 110 frames below take 2200 ms and pass the end.
  layer.showTimeMessage('t', 'time', 'Wait %time% ms', 'Go', performance.now() + 6500, 5000, '', '%time%');
  const toast = toasts()[0]!;
  expect(toast.label).toBe('Wait 1500 ms');
  run(110);
  // Refreshing the labels must not bring the countdown text back after the end.
  layer.invalidateComplexLabel();
  run(1);
  expect(toast.label).toBe('Go');
});

test('a toast that was disabled with its layer can be closed with a tap when it is used again', () => {
  layer.showSimpleMessage('a', 'info', 'A');
  layer.enabled = false;
  // The toast leaves the layer while disabled, so enabling the layer no longer reaches it through
  // its children. It has to be usable again when the stock hands it out for "b".
  layer.hideMessage('a');
  run();
  layer.enabled = true;
  layer.showSimpleMessage('b', 'info', 'B', 0, 'close');
  run();
  toasts()[0]!.eventListenerActionClick();
  run();
  expect([toasts(), actions]).toEqual([[], []]);
});
