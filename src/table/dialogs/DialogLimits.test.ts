// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { ButtonsBar } from '../../controls/selectors/ButtonsBar';
import { useControls } from '../../controls/testControls';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Dialog } from '../../dialogs/window/Dialog';
import { DialogLimits } from './DialogLimits';

const scene = useControls();

// Uses real controls, put into _elements by hand, and replaces the opening and closing steps of
// the base class.
it('reads the duration of a session and of the break from selectors', () => {
  for (const step of ['prepareForOpen', 'prepareForClose'] as const)
    vi.spyOn(Dialog.prototype, step).mockReturnValue();
  const dialog = new DialogLimits();
  const choices = (...minutes: number[]) =>
    scene.show(new ButtonsBar(), {
      selectable: true,
      dataProvider: new ArrayCollection(minutes.map(value => ({ value, label: `${value}` }))),
    });
  const [duration, pause] = [choices(30, 60), choices(0, 1440)];
  const amount = scene.show(new TextInput());
  const go = scene.show(new TButton(), { skin: 'own' });
  dialog['_elements']
    .set('durationSetting', duration)
    .set('futureSessionConfiguration', pause)
    .set('limitAmount', amount)
    .set('continue', go);
  dialog.prepareForOpen({ id: 'DialogLimits', limitRequest: 'TakeSeat', seatIndex: 2 });
  // Imitates typing: the text is set first, then the event lets the dialog correct it. The result
  // is the corrected text and the state of the button.
  const type = (text: string) => {
    amount.text = text;
    amount.callEvent('change');
    return [amount.text, go.enabled];
  };
  // No duration is selected yet, so even a valid 50 leaves the button disabled. 05 is emptied
  // because of its leading zero, 12.505 stays because it is unclear, and 12.5051 is cut to 12.50.
  expect([type('05'), type('12.505'), type('12.5051'), type('50')]).toEqual([
    ['', false],
    ['12.505', false],
    ['12.50', false],
    ['50', false],
  ]);
  // The event makes the dialog check the button again, with the 50 still in the field.
  duration.selectedIndex = 1;
  duration.callEvent('action');
  pause.selectedIndex = 1;
  expect(go.enabled).toBe(true);
  // These may be typing errors or thousands. Only another key makes them clear.
  expect(['100.000', '1500.000', '1.500.', '1.500.000', '50'].map(type)).toEqual([
    ['100.000', false],
    ['1500.000', false],
    ['1.500.', false],
    ['1500000', true],
    ['50', true],
  ]);
  // This update names neither request nor seat, yet both must still be in the action below.
  dialog.update({ lossAmountLeft: 20 } as never);
  expect(dialog.getActionData({ action: 'ok' })).toMatchObject({
    lossPeriodMinutes: '60',
    lossAmount: '50',
    cooldownPeriodMinutes: '1440',
    limitRequest: 'TakeSeat',
    seatIndex: 2,
  });
});
