// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { filesById, readConfig } from '../../../tools/packs/config.mjs';
import { compositeClasses } from '../../composite/register';
import { heard, make, part, pointer, useScene } from '../../composite/testComposite';
import { useControls } from '../../controls/testControls';
import { XPath } from '../../core/xml/XPath';
import { dialogClasses } from '../../dialogs/register';
import { CompositeDialog } from '../../dialogs/window/CompositeDialog';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { TargetBalance } from '../../sessions/balance/TargetBalance';
import { withTables } from '../../sessions/table/testTable';
import { CompositeDialogBuyChips } from './CompositeDialogBuyChips';

/**
 * The dialog is built from the real component configuration, so the elements that the tests look
 * up must exist there.
 */
const { components } = filesById(`${import.meta.dirname}/../../../resources/configs/com`, '.xml');
ObjectBuilder.initComponents(
  { ...compositeClasses, ...dialogClasses, CompositeDialogBuyChips },
  XPath.firstChildNode(readConfig(components!)),
);

withTables();
useControls();

/**
 * The dialog of the previous offer. It is kept here so that the next offer can close it.
 */
let open: CompositeDialogBuyChips | undefined;

function offer(available: number, maxBuyIn: number, terms: object) {
  const { stage } = useScene();
  // Only the base class is silenced. The dialog's own opening and closing code still runs,
  // including its subscriptions.
  for (const step of ['prepareForOpen', 'prepareForClose'] as const)
    vi.spyOn(CompositeDialog.prototype, step).mockReturnValue();
  const balance = new TargetBalance('USD');
  balance.parseBalanceInfo({ available });
  const details = { mode: 'USD', stacksHigh: 2, maxBuyIn };
  const dialog = make<CompositeDialogBuyChips>('DialogBuyChips', { details, balance, min: 100, ...terms });
  Object.assign(dialog, { theme: 'com' });
  stage.addChild(dialog);
  stage.pass();
  // Ends the subscriptions and the timer of the previous dialog before another one opens.
  open?.prepareForClose();
  dialog.prepareForOpen();
  open = dialog;
  /** Returns the range, the amount and the number of tables, or "nothing" if the player can't buy chips. */
  const shown = () => {
    const { acceptAvailable, errorShown, availableMin, availableMax, sliderValue } = dialog.params;
    // Holds for these offers because none has a message or needs a password. With either of them,
    // the two values could differ from this rule.
    expect(errorShown).toBe(!acceptAvailable);
    const tables = part(dialog, 'joinCount')['dataProvider'].length;
    return acceptAvailable ? `${availableMin}-${availableMax} ${sliderValue} x${tables}` : 'nothing';
  };
  // `pay` changes the same balance object that the dialog listens to, so the dialog has to update
  // without being reopened.
  return { dialog, shown, pay: (amount: number) => balance.parseBalanceInfo({ available: amount }) };
}

// Columns: balance, maximum of the table (0 for none), terms, later balance, and the expected
// offer before and after. A balance of 700 covers an amount of 200 three times, hence "x3". The
// top-up stays at 250 although the table allows 400, because its own maximum was already above the
// minimum.
it.each([
  ['a deposit makes the buy-in possible', 50, 400, { max: 50 }, 1000, 'nothing', '100-400 100 x4'],
  [
    'the amount does not change with a higher balance',
    300,
    0,
    { max: 300 },
    700,
    '100-300 200 x1',
    '100-700 200 x3',
  ],
  [
    'the amount is reduced with a lower balance',
    900,
    400,
    { max: 400 },
    150,
    '100-400 200 x4',
    '100-150 150 x1',
  ],
  ['the balance becomes too low', 900, 400, { max: 400 }, 99, '100-400 200 x4', 'nothing'],
  ['a top-up keeps its maximum', 900, 400, { max: 250 }, 2000, '100-250 200 x4', '100-250 200 x4'],
  ['the spending limit applies', 120, 0, { lossAmountLeft: 150 }, 400, '100-120 120 x1', '100-150 120 x3'],
])('%s', (_name, balance, tableMax, terms, later, before, after) => {
  const { shown, pay } = offer(balance, tableMax, terms);
  expect(shown()).toBe(before);
  pay(later);
  expect(shown()).toBe(after);
});

// The preferred 150 only counts when the player enters a table. A top-up ignores it and starts
// with 2 x 100 = 200.
it.each([
  ['a first buy-in', { time: 9000 }, 150],
  ['a fast-fold entry', { entries: 4 }, 150],
  ['a table of the group', { groupId: 'G' }, 150],
  ['a top-up', {}, 200],
])('%s starts with the correct amount', (_name, terms, amount) => {
  const { dialog } = offer(900, 400, { max: 400, preferredValue: 150, ...terms });
  expect(dialog.params['sliderValue']).toBe(amount);
});

it.each([
  ['stays open for a player without chips', 20, 1],
  ['closes and gives up a new seat', 0, 0],
])('after the back key, the offer %s', (_case, firstBuyIn, waiting) => {
  const { dialog } = offer(900, 400, { max: 400, time: 9000, status: { firstBuyIn } });
  // The base class's opening is mocked, so the test sets the state of an open dialog itself.
  Object.assign(dialog, { _opened: true, clickable: true });
  dialog.back();
  expect(Resolution.back.size).toBe(waiting);
});

it('a new balance does not allow a second purchase, and does not update a closed dialog', async () => {
  const { dialog, pay } = offer(300, 0, {});
  // The first "ok" locks the dialog. The higher balance then recalculates the offer, which must
  // not release that lock.
  expect(await dialog.processActionData({ action: 'ok' })).toBe('global');
  pay(500);
  expect(await dialog.processActionData({ action: 'ok' })).toBe('internal');
  dialog.prepareForClose();
  pay(700);
  // 500 was the last balance before closing, so the 700 must not arrive.
  expect(dialog.params['availableMax']).toBe(500);
});

// A comma before three digits groups thousands, while the last separator before one or two digits
// starts the decimals.
it.each([
  ['1,500', 1500],
  ['1.284,50', 1284.5],
  ['150,5', 150.5],
])('the input %s is the amount %d', (text, amount) => {
  const slider = part(offer(2000, 0, { max: 2000 }).dialog, 'slider');
  vi.spyOn(slider['input'], 'focused', 'get').mockReturnValue(true);
  slider['input'].text = text;
  slider['input'].callEvent('change');
  expect([slider['value'], slider['input'].error]).toEqual([amount, false]);
});

// The rail reports a fraction of a cent, and the amount that the dialog takes over must not
// contain it.
it('a slider without steps uses whole cents', () => {
  const { dialog } = offer(2000, 0, { max: 2000 });
  const rail = part(part(dialog, 'slider'), 'rail');
  Object.assign(rail, { value: 183.4146 }).callEvent('change');
  expect(dialog.params['sliderValue']).toBe(183.41);
});

// With a range of 100 to 400, the inputs are too low, too high and empty.
it.each(['50', '999', ''])(
  'after the input "%s", the first tap corrects the amount and the second one buys',
  async text => {
    const { dialog } = offer(900, 400, { max: 400 });
    const [input, buy] = [part(dialog, 'slider')['input'], part(dialog, 'buttonAccept')];
    const raised = heard(dialog, 'action');
    const touch = (type: string) => buy.callEvent(type, pointer([dialog, buy]));
    const focused = vi.spyOn(input, 'focused', 'get').mockReturnValue(true);
    input.text = text;
    input.callEvent('change');
    // While the input has the focus, its wrong text blocks the button, although the slider may
    // still hold a valid amount.
    expect(buy.enabled).toBe(false);
    const bought: number[] = [];
    for (const _tap of [1, 2]) {
      touch('mouseDown');
      // The press removes the focus before the click event.
      focused.mockReturnValue(false);
      input.callEvent('cancel');
      touch('mouseUp');
      touch('mouseClick');
      // Lets the asynchronous handling of the click finish before the actions are counted.
      await vi.advanceTimersByTimeAsync(0);
      bought.push(raised.length);
    }
    // The counts are cumulative: nothing after the first tap, one purchase after the second.
    expect(bought).toEqual([0, 1]);
  },
);
