// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { openSession } from '../../format/testSession';
import { Content } from '../../framework/components/Content';
import { useTestStage } from '../../framework/components/testStage';
import { HTMLTextField } from '../../text/field/HTMLTextField';
import { ClipboardAction } from './ClipboardBinding';
import { cutToLimit, wordAt } from './editorText';
import { InputClipboard } from './InputClipboard';
import { QVTextEditor } from './QVTextEditor';
import { TextInput } from './TextInput';

let stage: ReturnType<typeof useTestStage>;
let events: string[];

/**
 * Looked up on each use, because the focused page element changes with Tab, with another input and
 * when `password` is switched.
 */
const pageInput = () => document.activeElement as HTMLTextAreaElement;
const press = (code: string, repeat = false) =>
  pageInput().dispatchEvent(new KeyboardEvent('keydown', { code, key: code, repeat }));
const editorOf = (input: TextInput) => input.children.find(child => child instanceof QVTextEditor)!;

/**
 * Sends one input event per character, so the tests can count the reactions. The loop goes by code
 * points and doesn't split an emoji.
 */
function type(text: string): void {
  for (const character of text) {
    pageInput().value += character;
    pageInput().dispatchEvent(new Event('input'));
  }
}

function add(properties: Partial<TextInput>): TextInput {
  const input = stage.addChild(Object.assign(new TextInput(), properties));
  // Records only "action" events, so an input without `action` leaves the list empty.
  input.addEvent('action', (_type, _input, { action }: ActionData) => void events.push(action));
  // Takes the keyboard from an input that was added before.
  input.focus();
  return input;
}

beforeEach(() => {
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(QVLog, level).mockReturnValue();
  vi.spyOn(HTMLTextField.prototype, 'redrawContents').mockReturnValue();
  stage = useTestStage();
  Resolution.attach(Resolution.stage);
  events = [];
});

afterEach(() => {
  stage.destructor();
  vi.restoreAllMocks();
});

test('typing raises one action for each allowed character, and Enter keeps the focus', () => {
  const input = add({ action: 'login', restrict: 'a-z0-9' });
  // "A" and "!" are filtered out and leave the text as it was, so five keystrokes give three
  // changes. The repeated Enter below adds no second "login_complete".
  type('Ab1!c');
  press('Enter');
  press('Enter', true);
  expect([input.text, input.focused]).toEqual(['b1c', true]);
  expect(events.splice(0)).toEqual(['login_change', 'login_change', 'login_change', 'login_complete']);
  // Setting the text from code raises no event, so only the cancel from Escape is recorded.
  input.text = 'set';
  press('Escape');
  expect([events, input.focused, input.state]).toEqual([['login_cancel'], false, 'edit']);
});

test('Escape in an input only removes the focus', () => {
  const input = add({ text: 'as found' });
  const others = vi.fn();
  window.addEventListener('keydown', others, { once: true });
  // Unlike press(), this event bubbles. It would reach the listener on the window if the input let
  // it through.
  pageInput().dispatchEvent(new KeyboardEvent('keydown', { code: 'Escape', bubbles: true }));
  expect([input.focused, input.text, others.mock.calls.length]).toEqual([false, 'as found', 0]);
});

test('an input keeps the keyboard only while it is visible', () => {
  const table = stage.addChild(new Content());
  const input = table.addChild(add({}));
  input.focus();
  const typing = () => {
    QVTextEditor.leaveHidden();
    return input.focused;
  };
  type('fish');
  expect(typing()).toBe(true);
  // Hides the parent and not the input, whose own `visible` stays true.
  table.visible = false;
  expect([typing(), input.text]).toEqual([false, 'fish']);
});

test('text that is typed right after Tab goes into the next input', () => {
  const [name, password] = [add({}), add({})];
  // Adding the second input moved the focus there, so it is set back first.
  name!.focus();
  type('anna');
  press('Tab');
  type('secret');
  expect([name!.text, password!.text]).toEqual(['anna', 'secret']);
});

test('a comma is converted to a decimal point', () => {
  const input = add({ restrict: '0-9.' });
  type('12,5');
  expect(input.text).toBe('12.5');
});

test.each([
  ['S/.500', '500'],
  ['Rs. 1,000.50', '1,000.50'],
  ['R$ 1.000,50', '1.000,50'],
  ['.5', '.5'],
  ['anna.smith', 'anna.smith', '0-9a-z.'],
])('%s is pasted as %s', (copied, pasted, restrict = '0-9.,') => {
  const input = add({ restrict });
  // The whole text arrives in one event, as with a paste. For "S/.500" a plain filter would leave
  // ".500"; the expected "500" shows that the point of the currency sign goes too, while the point
  // in ".5" stays.
  pageInput().value = copied;
  pageInput().dispatchEvent(new Event('input'));
  expect(input.text).toBe(pasted);
});

test.each([
  ['', '1,234.5', '1,234.50'],
  ['0-9.', '1234.5', '1234.5'],
])(
  'a number restricted to "%s" is shown as %s during typing, and as %s afterwards',
  (restrict, typed, finished) => {
    openSession();
    const styles = '<styles><control class="TextInput" style="numeric" numeric="true"/></styles>';
    ControlsConfigurator.initialize('com', XPath.XMLStringToJSON(styles)!, {});
    const input = add({ theme: 'com', style: 'numeric', action: 'sum', restrict });
    type('1234.5');
    // Six characters give six changes. With "0-9." the comma isn't allowed, so the grouped number
    // is rejected and the typed text stays, both here and after Escape.
    expect([input.text, events.splice(0).length]).toEqual([typed, 6]);
    press('Escape');
    expect([input.text, events]).toEqual([finished, ['sum_cancel']]);
  },
);

test('a press outside removes the focus, unless the pressed element keeps it', () => {
  const input = add({ name: 'chat' });
  // The pressed element lists the input by its name, "chat", and so keeps its focus.
  stage.callEvent('mouseDown', { subTargets: [{ IInputFocusHolder: true, inputs: ['chat'] }] });
  expect(input.focused).toBe(true);
  stage.callEvent('mouseDown', { subTargets: [stage] });
  expect(input.focused).toBe(false);
});

test('only one editor has the keyboard, and a destroyed editor leaves no listeners', () => {
  const first = add({ action: 'first' });
  const second = add({ action: 'second' });
  // Adding the second input ended the focus of the first, hence the single cancel.
  expect([first.focused, second.focused, events]).toEqual([false, true, ['first_cancel']]);
  second.destructor();
  expect(document.querySelectorAll('textarea')).toHaveLength(1);
  expect(stage.hasEvents('mouseDown')).toBe(false);
  first.focus();
  type('a');
  expect(first.text).toBe('a');
});

test('a password is reported as stars, and is kept when it is made visible during typing', () => {
  const input = add({ password: true });
  const told = vi.fn<(type: string, editor: unknown, text: string) => void>();
  // Listens to the editor and not to the input, because the editor reports the drawn text, which
  // is stars for a password.
  editorOf(input).addEvent('change', told);
  type('ab');
  expect([pageInput().type, told.mock.lastCall?.[2]]).toEqual(['password', '**']);
  // This replaces the page's input, so the next character is typed into a new element that must
  // already hold "ab" and the focus.
  input.password = false;
  type('c');
  expect(input.text).toBe('abc');
});

test('the text stays if the clipboard refuses a cut', async () => {
  vi.spyOn(AppInfo, 'clipboardInputSupported').mockReturnValue(true);
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new Error('refused'));
  vi.spyOn(InputClipboard.prototype, 'configurate').mockReturnValue();
  const input = add({ text: 'keep me' });
  editorOf(input).select(0, 4);
  stage.children
    .find(child => child instanceof InputClipboard)!
    .callEvent('action', { action: ClipboardAction.CUT });
  // The cut removes the selected "keep" at once. The text returns only after the rejected promise
  // has been handled, so the next check has to poll.
  expect(input.text).toBe(' me');
  await expect.poll(() => input.text).toBe('keep me');
});

test.each([
  ['abcdef', 3, 'abc'],
  ['ab😀', 3, 'ab'],
  ['ab😀c', 4, 'ab😀'],
  ['a👨‍👩‍👧', 6, 'a'],
  ['abc', 0, 'abc'],
])('%s cut to %i code units is %s', (text, limit, cut) => {
  // The emoji in "ab😀" takes code units 2 and 3, so a limit of 3 would halve it and it is dropped
  // whole. The family counts as one symbol of 8 units. A limit of 0 cuts nothing.
  expect(cutToLimit(text, limit)).toBe(cut);
});

test.each([
  [1, 'one'],
  [4, '   '],
  [6, 'two'],
  [9, 'two'],
])('a double click at %i selects "%s"', (index, selected) => {
  // The words take indexes 0 to 2 and 6 to 8. Index 9 is the end of the text and still selects the
  // last word.
  expect('one   two'.slice(...wordAt('one   two', index))).toBe(selected);
});
