// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { TButton } from '../../controls/buttons/TButton';
import { List } from '../../controls/lists/List';
import { ContentSwitcher } from '../../controls/selectors/ContentSwitcher';
import { useControls } from '../../controls/testControls';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Dialog } from '../../dialogs/window/Dialog';
import { TargetBalance } from '../../sessions/balance/TargetBalance';
import type { GameDetails } from '../contracts/tableInfo';
import { DialogRebuy } from './DialogRebuy';
import { DialogRebuyMobile } from './DialogRebuyMobile';
import type { RebuyOffer, RebuyOption } from './payments';

useControls();

/** A dialog with only two buttons. Selects the first possible payment method. */
class BareRebuy extends DialogRebuy {
  /**
   * These initialisers run after the constructor of the base class, so `_elements` is ready to
   * take the buttons under the names that `drawButtons` looks up.
   */
  readonly buttons = ['buttonAccept', 'buttonDeposit'].map(name => {
    const button = Object.assign(new TButton(), { name });
    this._elements.set(name, button);
    return button;
  });
  private options: readonly RebuyOption[] = [];

  protected get shownOptions() {
    return this.options;
  }

  protected get selectedOption() {
    return this.options.find(({ enabled }) => enabled);
  }

  protected showOffer({ single }: RebuyOffer): void {
    this.options = single;
  }
}

// The price is 10, so a total of 10 is just enough and 9 is one short. The last column holds the
// name and the enabled state of the one button that must be visible.
it.each([
  ['enough money', 10, 'USD', ['BALANCE'], true, 'buttonAccept true'],
  ['too little money', 9, 'USD', ['BALANCE'], true, 'buttonDeposit true'],
  ['too little money and no permission for deposits', 9, 'USD', ['BALANCE'], false, 'buttonAccept false'],
  ['too little play money', 9, 'PLAYMONEY', ['BALANCE'], true, 'buttonAccept false'],
  ['no payment method', 9, 'USD', ['TICKET'], true, 'buttonAccept false'],
])('offers a rebuy or a deposit with %s', (_name, total, mode, types, permitted, expected) => {
  vi.spyOn(ClientPermissions, 'checkPermission').mockReturnValue(permitted);
  // Skips only the opening steps of the base dialog. `TableDialog` still stores the details before
  // it makes this call.
  vi.spyOn(Dialog.prototype, 'prepareForOpen').mockReturnValue();
  const dialog = new BareRebuy();
  const details = { mode, tiRebuy: { cost: 10 }, tiStatus: { rebuy: { types } } } as unknown as GameDetails;
  // An own property of the instance hides whatever the class would return for `total`.
  const balance = Object.defineProperty(new TargetBalance(), 'total', { value: total });
  dialog.prepareForOpen({ details, balance });
  const shown = dialog.buttons.filter(({ visible }) => visible);
  expect(shown.map(({ name, enabled }) => `${name} ${enabled}`)).toEqual([expected]);
});

it('keeps the selected payment method after a new offer or balance, if it is still possible', () => {
  vi.spyOn(ClientPermissions, 'checkPermission').mockReturnValue(true);
  vi.spyOn(Dialog.prototype, 'prepareForOpen').mockReturnValue();
  const dialog = new DialogRebuyMobile();
  const [list, tabs] = [new List(), new ContentSwitcher()];
  // Access with brackets lets the test reach protected members without a cast.
  dialog['_elements']
    .set('rebuyList', list)
    .set('tabsContentSwitcher', tabs)
    .set('rebuy2xTab', new TButton());
  const details = {
    mode: 'USD',
    real: true,
    tiRebuy: { cost: 10, costX2: 20, count: 5 },
    tiStatus: { rebuy: { types: ['BALANCE', 'TOURNAMENT_MONEY'] } },
  } as unknown as GameDetails;
  const balance = new TargetBalance();
  const pay = (cash: number, tm: number) =>
    balance.parseTargetBalance(XPath.XMLStringToJSON(`<TargetBalance cash="${cash}" tm="${tm}"/>`)!);
  pay(50, 50);
  // There is no timer element, so no countdown runs, but the stop time is still 60001.
  const ask = () => dialog.prepareForOpen({ details, balance, time: 60_000, startTime: 1, currentTime: 1 });
  ask();
  tabs.selectedIndex = 1;
  // Raises the event by hand, as a tap on the tab would, so that the list gets the double options
  // before the second one is selected.
  tabs.callEvent('select');
  list.selectedIndex = 1;
  const chosen = () => dialog['selectedOption']?.action;
  // The dialog is never really opened here, so the getter is replaced to make the next call count
  // as a repeated opening.
  const opened = vi.spyOn(dialog, 'opened', 'get').mockReturnValue(true);
  ask();
  expect(chosen()).toBe('rebuy2xTM');
  // A double rebuy costs 20 and a single one 10. With 30 the selection stays, with 15 only the
  // single rebuy can be paid by the same method, and with 5 the method changes to the cash
  // balance.
  const after = [30, 15, 5].map(tm => (pay(50, tm), chosen()));
  expect(after).toEqual(['rebuy2xTM', 'rebuyTM', 'rebuy']);
  pay(50, 50);
  list.selectedIndex = 1;
  // There are no more rebuys, but the server still waits for this player.
  const { tiRebuy } = details;
  details.tiRebuy = undefined;
  // Without terms an open dialog isn't filled again, so the option selected before, with its old
  // price of 10, must survive.
  ask();
  expect(dialog['selectedOption']).toMatchObject({ action: 'rebuyTM', value: 10 });
  Object.assign(details, { tiRebuy });
  opened.mockReturnValue(false);
  ask();
  // A new opening forgets the earlier selection and starts with the first method that can pay.
  expect(chosen()).toBe('rebuy');
});
