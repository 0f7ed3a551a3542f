// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../controls/testControls';
import { EventCaller } from '../core/events/EventCaller';
import { ArrayCollection } from '../core/lists/ArrayCollection';
import { QVLog } from '../core/log/QVLog';
import { XPath } from '../core/xml/XPath';
import { Dialog } from '../dialogs/window/Dialog';
import { letsTapPass } from '../display/input/letTapPass';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import { holdServices } from '../services/NetworkServices';
import { PaidOrders } from '../sessions/PaidOrders';
import { ClanScreen } from './ClanScreen';
import { ClansListScreen } from './list/ClansListScreen';
import { ClanTransfersScreen } from './transfers/ClanTransfersScreen';
import { DialogClanTransfers } from './transfers/DialogClanTransfers';

/**
 * Drives real clan screens and one dialog against fake connections, which are plain event callers
 * carrying just the fields and methods that a test needs. A test first installs the fake through
 * `holdServices`, then shows and starts a screen, because the screen looks up its connection in
 * `start`. After that, server answers arrive as `net_asynch_data` or `net_synch_data` events on
 * the connection, and dialog answers as `action` events on the interaction. Results are read from
 * the call counts of mocks and from the set of open dialogs.
 */
const scene = useControls();

/**
 * Smallest concrete `ClanScreen`. It draws nothing and handles no actions, so what the tests see
 * comes from the base classes.
 */
class BareScreen extends ClanScreen {
  protected readonly _actions = {};

  /**
   * The base classes pass this id as the variation of their dialogs, hence keys such as
   * `DialogMessage Bare`.
   */
  get id(): string {
    return 'Bare';
  }

  protected connect(): void {}

  protected override drawClan(): void {}

  /**
   * Protected in the base class. The override makes it public, so that a test can ask the question
   * directly.
   */
  override askToQuit(): void {
    super.askToQuit();
  }

  override recreateLayout(): void {}
}

class BareList extends ClansListScreen {
  override recreateLayout(): void {}
}

/**
 * Records open dialogs by id and variation, so hiding one needs the same pair that showed it. A
 * set keeps insertion order, so tests can also check which dialog opened first.
 */
function dialogLayer() {
  const opened = new Set<string>();
  const interaction = Object.assign(new EventCaller(), {
    showDialog: vi.fn(({ id }: { id: string }, variation = '') => opened.add(`${id} ${variation}`)),
    hideDialog: (id: string, variation = '') => opened.delete(`${id} ${variation}`),
    showSimpleMessage: vi.fn(),
  });
  return { opened, interaction };
}

/** Opens the list of clans with a lobby that only records requests. */
function openList(inited: boolean) {
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(ObjectBuilder, 'build').mockReturnValue(undefined as never);
  const layer = dialogLayer();
  // With `connected` true, the start doesn't report a lost connection, and answers of dialogs
  // aren't ignored.
  const state = { opened: true, active: true, inited, connected: true, dataRoot: 'lobby' };
  const lobby = Object.assign(new EventCaller(), state, { send: vi.fn() });
  holdServices({ networks: { lobby, openLobby: () => lobby }, connection: {} } as never);
  const owner = { size: 1, setWaiting() {}, interaction: layer.interaction };
  const screen = scene.show(new BareList(owner as never), { theme: 'com' });
  screen.start();
  const tell = (text: string) => lobby.callEvent('net_asynch_data', XPath.XMLStringToJSON(text));
  return { ...layer, lobby, screen, tell };
}

it('the list of clans waits only for the first connection, and also opens if the server refuses the list', () => {
  expect(openList(true).screen.created).toBe(true);
  const { screen, tell } = openList(false);
  scene.wait(1000);
  expect(screen.created).toBe(false);
  tell('<Error code="030" description="Not now"/>');
  expect(screen.created).toBe(true);
});

it('a clan is created only once while the answer is pending, also with the Enter key', () => {
  const { interaction, lobby, tell } = openList(true);
  const found = () => {
    // Clears the count, so that each call of `found` returns just the requests that it caused
    // itself.
    lobby.send.mockClear();
    const id = 'DialogEditClan';
    interaction.callEvent('action', { id, action: 'addClan', subTargets: [{ id, IDialog: true }] });
    return lobby.send.mock.calls.length;
  };
  expect([found(), found()]).toEqual([1, 0]);
  // The error releases the lock on the request, so the next attempt is sent again.
  tell('<Error code="061" description="Taken"/>');
  expect([found(), found()]).toEqual([1, 0]);
});

it("a clan's chips are sent once, even if other answers arrive before the transfer is confirmed", () => {
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(ObjectBuilder, 'build').mockReturnValue(undefined as never);
  vi.spyOn(ClanTransfersScreen.prototype as unknown as BareScreen, 'recreateLayout').mockReturnValue();
  const { interaction } = dialogLayer();
  const rows = (ids: string[]) => new ArrayCollection(ids.map(id => ({ id, balance: 5 })));
  const state = { opened: true, inited: true, connected: true, dataRoot: 'clan', role: 'DIRECTOR' };
  const lists = { membersList: rows(['1', '2']), clanTransferHistory: rows([]), balanceAllMembers: 10 };
  const queue = { addQueueHandler() {}, removeQueueHandler() {}, processQueue() {} };
  const requestTransferMoney = vi.fn();
  // Runs the callback at once, so the transfers can be counted right after the action.
  const afterAnswers = (then: () => void) => then();
  const requests = { updateInfo() {}, requestGetClanDetails() {}, afterAnswers, requestTransferMoney };
  const network = Object.assign(new EventCaller(), state, lists, queue, requests);
  // The services hold the `PaidOrders`, not the screen, so the same object is still there after
  // the screen stops and starts again.
  holdServices({ networks: { openClan: () => network, orders: new PaidOrders() } } as never);
  const owner = { hasScreen: () => true, setWaiting() {}, interaction };
  const screen = scene.show(new ClanTransfersScreen(owner as never), { theme: 'com', clanId: '7' });
  screen.start();
  const send = () => {
    const id = 'DialogClanTransfers';
    const selectedToTransfer = [{ id: '1' }, { id: '2' }];
    const record = { id, action: 'sendOut', amount: '5', selectedToTransfer };
    interaction.callEvent('action', { ...record, subTargets: [{ id, IDialog: true }] });
    // The count is never cleared. With two recipients, each accepted order adds 2.
    return requestTransferMoney.mock.calls.length;
  };
  // The text goes between the angle brackets as it is, so it may also contain attributes, as in
  // the error below.
  const tell = (name: string) => network.callEvent('net_synch_data', XPath.XMLStringToJSON(`<${name}/>`));
  // The comma operator delivers the answer before the next attempt. Neither the clan's details nor
  // the first of two confirmations may allow a new order, so the count stays at 2.
  const sent = [send(), (tell('ClanDetails'), send()), (tell('MoneyTransferred'), send())];
  expect(sent).toEqual([2, 2, 2]);
  // This is the second confirmation, one for each recipient. Now a new order is accepted and the
  // count rises from 2 to 4.
  tell('MoneyTransferred');
  expect(send()).toBe(4);
  // The player must see that the clan still has the chips.
  tell('Error code="030" description="Denied"');
  expect(interaction.showSimpleMessage.mock.lastCall).toEqual(['030', 'error', 'Denied', 6000]);
  send();
  interaction.showSimpleMessage.mockClear();
  // A screen that is closed and opened again doesn't send the chips twice either.
  screen.stop();
  screen.start();
  // The order before the stop has raised the count from 4 to 6 and has no answer yet. The attempt
  // after the restart must leave it at 6 and show a message instead.
  expect(send()).toBe(6);
  expect(interaction.showSimpleMessage.mock.lastCall).toContain('{locale|STR_TLOBBY_ORDER_UNKNOWN}');
});

it.each([
  ['1000', true],
  ['5000', false],
])('with 1,000 chips, a clan can send %s in one transfer: %s', (text, takesEnter) => {
  // The opening of the base dialog needs a layout, which this test doesn't have.
  vi.spyOn(Dialog.prototype, 'prepareForOpen').mockReturnValue();
  const dialog = new DialogClanTransfers();
  const amountInput = Object.assign(new EventCaller(), { text: '', unfocus: vi.fn() });
  // Returns the fake input for its own name and undefined for any other element.
  vi.spyOn(dialog, 'element').mockImplementation(name => ({ amountInput })[name as 'amountInput'] as never);
  dialog.configurateDialog();
  const clanData = XPath.XMLStringToJSON('<ClanDetails balance="1000"/>', true);
  dialog.prepareForOpen({ memberForTransfer: [{ id: '1' }], clanData, typeTransfer: 'sendOut' } as never);
  amountInput.text = text;
  amountInput.callEvent('change');
  // 1000 equals the balance, so it stays and the dialog takes Enter. 5000 is reduced to 1000, and
  // the dialog must then let Enter pass.
  expect([amountInput.text, !letsTapPass(dialog)]).toEqual(['1000', takesEnter]);
  // Otherwise, the correction that the player types next would be lost, but Enter would still send the chips.
  expect(amountInput.unfocus).not.toHaveBeenCalled();
});

// The limit is 4000 ms: 3990 is within it, 4010 is not. A clean stop and a different clan id both
// reset the stop time to 0, which forces a request even after 10 ms.
it.each([
  ['soon', 3990, false, '7', 0],
  ['late', 4010, false, '7', 1],
  ['from the pool', 10, true, '7', 1],
  ['for another clan', 10, false, '8', 1],
])(
  "a screen that returns %s requests the clan's data only if necessary",
  (_how, pause, clean, clanId, updates) => {
    vi.spyOn(QVLog, 'info').mockReturnValue();
    vi.spyOn(ObjectBuilder, 'build').mockReturnValue(undefined as never);
    const updateInfo = vi.fn();
    const queue = { addQueueHandler() {}, removeQueueHandler() {} };
    const network = Object.assign(new EventCaller(), {
      opened: true,
      dataRoot: 'clan',
      updateInfo,
      ...queue,
    });
    holdServices({ networks: { openClan: () => network } } as never);
    // `hasScreen` returns true, so the stop doesn't call `stopClan`, which this fake doesn't have.
    const screen = scene.show(new BareScreen({ hasScreen: () => true } as never), {
      theme: 'com',
      clanId: '7',
    });
    screen.start();
    expect(updateInfo).toHaveBeenCalledOnce();
    // The pause starts at the stop. The length of the visit doesn't matter.
    scene.wait(5000);
    screen.stop(clean);
    scene.wait(pause);
    updateInfo.mockClear();
    // Must come before the start, which opens the connection for this id. Setting the same id
    // again keeps the stop time.
    screen.clanId = clanId;
    screen.start();
    expect(updateInfo).toHaveBeenCalledTimes(updates);
  },
);

it('without a connection, questions stay open; a screen closes its dialogs, and the next screen shows the lost connection again', () => {
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(ObjectBuilder, 'build').mockReturnValue(undefined as never);
  const { opened, interaction } = dialogLayer();
  const requestLeaveClan = vi.fn();
  const queue = { addQueueHandler() {}, removeQueueHandler() {}, updateInfo() {} };
  const state = { opened: true, inited: true, connected: true, dataRoot: 'clan', role: 'MEMBER' };
  const network = Object.assign(new EventCaller(), state, queue, { requestLeaveClan });
  holdServices({ networks: { openClan: () => network } } as never);
  const owner = { hasScreen: () => true, setWaiting() {}, interaction };
  const open = () => {
    const screen = scene.show(new BareScreen(owner as never), { theme: 'com', clanId: '7' });
    screen.start();
    return screen;
  };
  const answer = () => {
    const id = 'DialogMessage';
    // Same format as the question built by `askToQuit`: the part after the bar tells what the
    // player was asked.
    const record = { id, action: 'ok', question: 'toDeleteClan|LEAVE', variation: 'Bare' };
    interaction.callEvent('action', { ...record, subTargets: [{ id, IDialog: true }] });
  };

  const screen = open();
  screen.askToQuit();
  // The flag must change before the event, because the screen reads it to decide whether an answer
  // counts.
  network.connected = false;
  network.callEvent('connection_lost');
  answer();
  expect(requestLeaveClan).not.toHaveBeenCalled();
  expect([...opened]).toEqual(['DialogMessage Bare', 'DialogConnection Bare']);
  screen.stop();
  expect([...opened]).toEqual([]);
  // The new screen finds an initialized but unconnected network in `start`, so the connection
  // dialog now opens before the question.
  open().askToQuit();
  expect([...opened]).toEqual(['DialogConnection Bare', 'DialogMessage Bare']);
  network.connected = true;
  network.callEvent('connection_established');
  // The question was about leaving the clan, so the answer is, too.
  network.role = 'DIRECTOR';
  // The fake has no `requestDeleteClan`, so choosing by the new role would fail here.
  answer();
  expect(requestLeaveClan).toHaveBeenCalledOnce();
  expect([...opened]).toEqual([]);
});
