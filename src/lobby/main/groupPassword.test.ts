// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import { openSession } from '../../format/testSession';
import { holdServices } from '../../services/NetworkServices';
import { parseXML } from '../../core/xml/parseXML';
import { PaidOrders } from '../../sessions/PaidOrders';
import { MainLobbyScreen } from './MainLobbyScreen';

useControls();
const GROUP = { id: '1', groupId: 'G', type: 'SINGLE_TABLE', isTableGroup: true, name: 'Oak', mode: 'USD' };

/**
 * Builds the lobby's screen on a fake page and fake networks. In the tests, choose taps the group,
 * answer plays the player's reply in the password dialog, and tell passes a server's message to
 * the screen's own handler.
 */
function browse() {
  openSession({});
  vi.spyOn(QVLog, 'info').mockReturnValue();
  // Open dialogs by their ids, so the size tells how many are open.
  const dialogs = new Map<string | undefined, OpenRecord>();
  const interaction = {
    showDialog: (record: OpenRecord) => dialogs.set(record.id, record),
    hideDialog: (id: string) => dialogs.delete(id),
    isDialogOpened: (id: string) => dialogs.has(id),
    updateDialog: vi.fn(),
    showSimpleMessage: vi.fn(),
  };
  const openGroup = vi.fn();
  // getTable returns this one object for any id, so its flag shows whether the table that was
  // opened last should seat the player.
  const table = { trySitInWhenTableOpened: false };
  const lobby = Object.assign(new EventCaller(), {
    connected: true,
    afterAnswers() {},
    openTablesGroup: openGroup,
    openTournamentLobby: async () => {},
  });
  const networks = {
    lobby,
    orders: new PaidOrders(),
    processDefaultActionMobile: () => ({ defaultActionNotWorked: true }),
    getTable: () => table,
  };
  holdServices({ networks } as never);
  const page = {
    interaction,
    locked: false,
    // Keeps just the lock of the latest call, whatever it waits for.
    setWaiting: (_id: string, lock: boolean) => (page.locked = lock),
  };
  const screen = new MainLobbyScreen(page as never);
  // Access with brackets lets the test reach private members, which TypeScript would refuse with a
  // dot.
  return {
    opener: screen['_opener'],
    page,
    lobby,
    dialogs,
    interaction,
    openGroup,
    table,
    look: () =>
      screen['_opener'].processDefaultAction({ ...GROUP, type: 'SITANDGO_TOURNAMENT', attrs: [] }, ''),
    choose: (...attrs: string[]) => screen['_opener'].processDefaultAction({ ...GROUP, attrs }, 'list'),
    answer: (action: string, password = '') =>
      screen['createActionsDialogsMap']()['DialogPassword']!({
        action,
        tableOrGroupId: 'G',
        uiReferrer: 'list',
        password,
      } as never),
    // The handler is taken out of a map, so it needs the screen passed as its "this".
    tell: (name: string, record: object) => screen['_responses'][name]!.call(screen, record),
  };
}

it.each(['047', '023'])(
  'a group asks for its password, again after the error %s, and then seats the player',
  code => {
    const { dialogs, interaction, openGroup, table, choose, answer, tell } = browse();
    choose('PASSWORD');
    expect(dialogs.get('DialogPassword')).toMatchObject({ tableId: 'G', uiReferrer: 'list' });
    answer('ok', 'wrong');
    tell('Error', { code, description: 'No' });
    // A wrong password makes the open dialog usable again instead of closing it, and no toast
    // covers it.
    expect(interaction.updateDialog.mock.calls).toEqual([['DialogPassword', 'enabled']]);
    expect(interaction.showSimpleMessage).not.toHaveBeenCalled();
    answer('ok', 'right');
    // Both tries order the same group with the same referrer, so the dialog's answer has to carry
    // them along with the password.
    expect(openGroup.mock.calls).toEqual(['wrong', 'right'].map(password => ['G', 'list', password]));
    tell('OpenTable', { id: '9' });
    expect([dialogs.size, table.trySitInWhenTableOpened]).toEqual([0, true]);
  },
);

it('an error after the dialog was closed is shown as a toast, and an open group needs no password', () => {
  const { dialogs, interaction, openGroup, choose, answer, tell } = browse();
  choose('PASSWORD');
  answer('close');
  // Without a dialog to correct the password in, the same code falls back to a toast.
  tell('Error', { code: '047', description: 'No' });
  expect(interaction.showSimpleMessage).toHaveBeenCalledWith('047', 'error', expect.any(String), 3000);
  // A group without the attribute is ordered at once and without a third argument. The cancelled
  // dialog before it has ordered nothing.
  choose();
  expect([dialogs.size, openGroup.mock.calls]).toEqual([0, [['G', 'list']]]);
});

it('after looking at a tournament, or without a password, the next table opens without a seat', () => {
  const { table, look, choose, answer, tell } = browse();
  const giveUp = () => {
    choose('PASSWORD');
    answer('ok', 'wrong');
    tell('Error', { code: '023', description: 'No' });
    answer('close');
  };
  // The four actions run one after another on the same screen, so an order that one of them leaves
  // behind would show up in the result of the next.
  const opened = [look, () => (choose('PASSWORD'), answer('close')), giveUp, choose].map(act => {
    act();
    // The tournament's table opens automatically.
    tell('OpenTable', { id: '8', tournamentId: '5' });
    // The tournament's table must not use up the order: after the plain tap at the end, this cash
    // table still gets its seat.
    tell('OpenTable', { id: '9' });
    return table.trySitInWhenTableOpened;
  });
  expect(opened).toEqual([false, false, false, true]);
});

it("a player who waits for a seat can't order a second one, and the order ends with the wait", () => {
  const { page, lobby, openGroup, table, choose, tell } = browse();
  // Orders a seat, ends the wait in the given way, and returns whether a table that opens
  // afterwards would still seat the player.
  const seatAfter = (end: () => unknown) => {
    choose();
    expect(page.locked).toBe(true);
    end();
    expect(page.locked).toBe(false);
    // This table was opened later, by a link.
    tell('OpenTable', { id: '9' });
    return table.trySitInWhenTableOpened;
  };
  expect(seatAfter(() => tell('Error', { code: '030', description: 'No' }))).toBe(false);
  // No answer within 15 seconds ends the wait just as a refusal does.
  expect(seatAfter(() => vi.advanceTimersByTime(15_000))).toBe(false);
  lobby.connected = false;
  choose();
  // The two calls come from the orders above. Without a connection, the tap sends nothing and
  // doesn't lock the page.
  expect([page.locked, openGroup.mock.calls.length]).toEqual([false, 2]);
});

it.each([
  ['is refused', true],
  ["can't be sent", false],
])('the password dialog closes when the order %s', (_how, connected) => {
  const { page, lobby, dialogs, choose, answer, tell } = browse();
  choose('PASSWORD');
  lobby.connected = connected;
  answer('ok', 'right');
  // A sent order keeps the dialog open until the answer, which gives 1. An order that can't be
  // sent closes it at once, which gives 0.
  expect(dialogs.size).toBe(Number(connected));
  // Code 030 isn't a password error, so another password wouldn't help, and the dialog closes.
  if (connected) tell('Error', { code: '030', description: 'No' });
  expect([dialogs.size, page.locked]).toEqual([0, false]);
});

it('seats are ordered once, and no other cash table can be opened until their table opens', () => {
  const { page, lobby, opener, interaction, choose, openGroup, look } = browse();
  const send = vi.fn();
  const closeOffer = vi.fn();
  const order = () => opener.orderSeats(lobby as never, send, closeOffer);
  order();
  expect(page.locked).toBe(true);
  // The connection is lost while the order waits for its answer.
  opener.lose();
  // The server may have accepted the order, so close the panel that would repeat it.
  expect([page.locked, closeOffer.mock.calls.length]).toEqual([false, 1]);
  order();
  choose();
  // The second order and the tap on the group are both held back, because the fate of the first
  // order is unknown.
  expect([send.mock.calls.length, openGroup.mock.calls.length]).toEqual([1, 0]);
  expect(interaction.showSimpleMessage.mock.lastCall).toContain('{locale|STR_TLOBBY_ORDER_UNKNOWN}');
  // Tournaments aren't held back by the unknown order, so this tap locks the page to wait.
  look();
  expect(page.locked).toBe(true);
  // This table arrives as an event of the lobby and not through tell. It settles the unknown
  // order, so the next tap orders the group again.
  lobby.callEvent('net_asynch_data', parseXML('<OpenTable id="9"/>'));
  choose();
  expect(openGroup).toHaveBeenCalledOnce();
});
