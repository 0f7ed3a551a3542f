// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { useControls } from '../../controls/testControls';
import { Dialog } from '../../dialogs/window/Dialog';
import { Resolution } from '../../display/stage/Resolution';
import { Content } from '../../framework/components/Content';
import { DialogPassword } from './DialogPassword';

const scene = useControls();

/**
 * Opens a dialog on real controls and returns what a test needs to act as the player. The getter
 * opened is fixed to true, because update closes for another tableId only in an open dialog. As
 * close is replaced too, a test can count its calls without any effect on the dialog.
 */
function ask(record: object = {}) {
  Resolution.attach(Resolution.stage);
  for (const step of ['prepareForOpen', 'prepareForClose'] as const)
    vi.spyOn(Dialog.prototype, step).mockReturnValue();
  const dialog = new DialogPassword();
  const input = scene.show(new TextInput());
  const accept = scene.show(new TButton(), { skin: 'own' });
  const error = scene.show(new Content());
  dialog['_elements'].set('inputPass', input).set('buttonAccept', accept).set('errorMessage', error);
  vi.spyOn(dialog, 'opened', 'get').mockReturnValue(true);
  const close = vi.spyOn(dialog, 'close').mockReturnValue();
  dialog.prepareForOpen({ tableId: 'G', uiReferrer: 'list', observe: true, entries: 2, ...record });
  return {
    dialog,
    input,
    close,
    type(text: string): void {
      input.text = text;
      input.callEvent('change');
    },
    send: () => dialog.processActionData({ action: 'ok' }),
    // Describes the look in words: "input accept" means that both are enabled and no error shows.
    // The word "wrong" needs the message and the mark on the field together.
    look: () =>
      Object.entries({ input: input.enabled, accept: accept.enabled, wrong: error.visible && input.error })
        .flatMap(([name, on]) => (on ? name : []))
        .join(' '),
  };
}

it('waits after "ok", and asks again for the same group if the password was wrong', async () => {
  const { dialog, input, type, send, look } = ask();
  const request = { tableOrGroupId: 'G', uiReferrer: 'list', observe: true };
  expect(look()).toBe('input');
  type('a<"');
  expect(look()).toBe('input accept');
  expect(dialog.getActionData({ action: 'ok' })).toMatchObject({ ...request, entries: 2, password: 'a<"' });
  await send();
  expect(look()).toBe('');
  // Stands for the answer to a wrong password: the field is emptied, and the button waits for new
  // text.
  dialog.update('enabled');
  expect([look(), input.text]).toEqual(['input wrong', '']);
  type('b');
  expect(look()).toBe('input accept');
  // The number of entries isn't compared here, since an update without it sets it to -1.
  expect(dialog.getActionData({ action: 'ok' })).toMatchObject({ ...request, password: 'b' });

  dialog.prepareForClose();
  expect(dialog.getActionData({ action: 'ok' })).toMatchObject({ tableOrGroupId: '', password: '' });
});

// The columns are the update, closeOnAnyOpen, whether "ok" was sent before, and whether the dialog
// must close. Rows three and four differ only in the "ok": another table closes the dialog only
// while it waits for an answer.
it.each([
  [{ openedId: 'G' }, false, false, true],
  [{ openedId: 'other' }, false, true, false],
  [{ openedId: 'other' }, true, false, false],
  [{ openedId: 'other' }, true, true, true],
  [{ tableId: 'G' }, false, false, false],
  [{ tableId: 'other' }, false, false, true],
])(
  'after the update %j (closes on any: %s, answered: %s), the dialog closes: %s',
  async (news, closeOnAnyOpen, sent, closes) => {
    const { dialog, close, type, send } = ask({ closeOnAnyOpen });
    // Typing enables the accept button. With an empty field the button would be disabled, which
    // the dialog takes for waiting, and row three would close.
    type('a');
    if (sent) await send();
    dialog.update(news);
    expect(close).toHaveBeenCalledTimes(Number(closes));
  },
);
