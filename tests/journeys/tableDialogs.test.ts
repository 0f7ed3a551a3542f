/*
 * Opens the dialogs of a table from a gallery page, without a game, and checks the answer that
 * each choice produces. The gallery collects the answers in a queue on the window, and the helper
 * takes them out one at a time, in order. An answer that a dialog should not have given would
 * therefore turn up in the next check and fail it.
 */
import { expect } from 'vitest';
import type { Player } from './driver/Player';
import { journey } from './driver/journey';

/** Waits for the next answer of a dialog, and until the dialog is closed. */
async function answer(player: Player): Promise<unknown> {
  // An empty queue gives undefined, so the polling goes on until an answer arrives.
  const next = await player.until('an answer', () => player.page.evaluate('window.tableAnswers.shift()'));
  await player.gone('#header');
  return next;
}

journey(
  'a player can buy chips within the limits, and no other amount',
  async player => {
    await player.tap('Buy');
    await player.see('$200');
    await player.see(/^0:\d\d$/);
    await player.picture('buy chips');
    await player.tap('Max $400');
    await player.see('$400');
    // 5000 is above the maximum of $400. If it were accepted, it would be first in the queue,
    // before the 123.45 that is expected below.
    await player.type('#slider #input', '5000');
    await player.press('Enter');
    await player.tap('Min $80');
    await player.type('#slider #input', '123.45');
    await player.tap('#remember');
    await player.tap('#buttonAccept');
    expect(await answer(player)).toMatchObject({
      action: 'ok',
      value: 123.45,
      savePreferredBuyIn: true,
      entries: 1,
    });

    await player.tap('Group');
    for (let count = 0; count < 3; count++) await player.tap('#plus');
    await player.tap('#buttonAccept');
    // The quote and the angle bracket have a meaning in markup, and must come back unchanged.
    await player.type('#password', 'a"<b');
    await player.press('Enter');
    expect(await answer(player)).toMatchObject({
      action: 'ok',
      value: 200,
      entries: 3,
      password: 'a"<b',
      groupId: '3',
    });

    await player.tap('Limit');
    await player.see('STR_SPENDING_LIMIT_REACHED');
    await player.press('Enter');
    // This tap must not buy anything. An 'ok' would be in the queue before the 'close' of the
    // cancel button.
    await player.tap('#buttonAccept');
    await player.tap('#buttonCancel');
    expect(await answer(player)).toMatchObject({ action: 'close' });

    // Nothing is tapped here: the dialog has to close by itself when its time is over.
    await player.tap('Late');
    expect(await answer(player)).toMatchObject({ action: 'timeout' });
  },
  { gallery: 'table-dialogs' },
);

journey(
  "the small dialogs of a table return the player's choice",
  async player => {
    await player.tap('Secret');
    await player.type('#inputPass', 'sesame');
    await player.tap('#buttonAccept');
    expect(await answer(player)).toMatchObject({ action: 'ok', password: 'sesame', tableOrGroupId: '7' });

    await player.tap('Lists');
    await player.tap('#rememberChoice');
    await player.tap('#buttonAccept');
    expect(await answer(player)).toMatchObject({ action: 'joinGroupWaitingList', groupId: '3', numbers: 2 });

    // The second round leaves the box alone and still expects false, so the choice from the first
    // round has to be kept for the next dialog.
    for (const untick of [true, false]) {
      await player.tap('Quit');
      if (untick) await player.tap('#leaveWaitingList');
      await player.tap('#buttonAccept');
      expect(await answer(player)).toMatchObject({ action: 'ok', leaveWaitingList: false });
    }

    await player.tap('Note');
    await player.tap('#noteIcon', { x: 0.95 });
    await player.tap('#buttonAccept');
    expect(await answer(player)).toMatchObject({ uuid: '12', note: 'Three-bets light & gives up', icon: '' });

    await player.tap('Manage');
    // The first drag lasts longer than the dialog's opening animation.
    await player.drag('#header', { dx: 0, dy: 150 });
    const place = (await player.see('#header')).box;
    await player.drag('#header', { dx: 0, dy: -150 });
    // The precision of -1 allows a difference of less than 5. The dialog is pulled down and then
    // up, but has to rest at the same height after both drags.
    expect((await player.see('#header')).box.y).toBeCloseTo(place.y, -1);
    await player.tap('#buttonExtend');
    expect(await answer(player)).toMatchObject({ action: 'ok', value: 12 });

    await player.tap('Terms');
    const top = async () => (await player.see('#messageView #message')).box.y;
    const { box } = await player.see('#messageView');
    await player.drag('#messageView', { dx: 0, dy: -150 });
    // The view itself stays in place, so its box is a fixed mark. The message has to move more
    // than 50 above it.
    await player.until('a long message to scroll', async () => (await top()) < box.y - 50);
    await player.tap('OK');
    await answer(player);

    await player.tap('Rake');
    await player.see('3 - 4');
    await player.see('5 - 6');
  },
  { gallery: 'table-dialogs' },
);
