// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { TButton } from '../../controls/buttons/TButton';
import { useControls } from '../../controls/testControls';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Dialog } from '../../dialogs/window/Dialog';
import { TargetBalance } from '../../sessions/balance/TargetBalance';
import type { GameDetails } from '../contracts/tableInfo';
import { DialogRebuy } from './DialogRebuy';
import type { RebuyOffer, RebuyOption } from './payments';

useControls();

/** Has only its two buttons, and takes the first way to pay that will do. */
class BareRebuy extends DialogRebuy {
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

it.each([
  ['enough money', 10, 'USD', ['BALANCE'], true, 'buttonAccept true'],
  ['too little', 9, 'USD', ['BALANCE'], true, 'buttonDeposit true'],
  ['too little, where nobody may pay in', 9, 'USD', ['BALANCE'], false, 'buttonAccept false'],
  ['too little play money', 9, 'PLAYMONEY', ['BALANCE'], true, 'buttonAccept false'],
  ['no way to pay', 9, 'USD', [], true, 'buttonAccept false'],
])('offers a rebuy or a deposit with %s', (_name, total, mode, types, permitted, expected) => {
  vi.spyOn(ClientPermissions, 'checkPermission').mockReturnValue(permitted);
  vi.spyOn(Dialog.prototype, 'prepareForOpen').mockReturnValue();
  const dialog = new BareRebuy();
  const details = { mode, tiRebuy: { cost: 10 }, tiStatus: { rebuy: { types } } } as unknown as GameDetails;
  const balance = Object.defineProperty(new TargetBalance(), 'total', { value: total });
  dialog.prepareForOpen({ details, balance });
  const shown = dialog.buttons.filter(({ visible }) => visible);
  expect(shown.map(({ name, enabled }) => `${name} ${enabled}`)).toEqual([expected]);
});
