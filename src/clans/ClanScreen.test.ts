// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../controls/testControls';
import { EventCaller } from '../core/events/EventCaller';
import { ArrayCollection } from '../core/lists/ArrayCollection';
import { QVLog } from '../core/log/QVLog';
import { XPath } from '../core/xml/XPath';
import { Dialog } from '../dialogs/window/Dialog';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import { FiltersController } from '../lobby/filters/FiltersController';
import { holdServices } from '../services/NetworkServices';
import { asTyped } from '../sessions/clan/records';
import { LineOrders } from '../sessions/LineOrders';
import { ClanScreen } from './ClanScreen';
import { ClansListScreen } from './list/ClansListScreen';
import { ClanLobbyScreen } from './lobby/ClanLobbyScreen';
import { ClanTables } from './lobby/ClanTables';
import { ClanTransfersScreen } from './transfers/ClanTransfersScreen';
import { DialogClanTransfers } from './transfers/DialogClanTransfers';

const scene = useControls();

class BareScreen extends ClanScreen {
  protected readonly _actions = {};

  get id(): string {
    return 'Bare';
  }

  protected connect(): void {}

  protected override drawClan(): void {}

  override askToQuit(): void {
    super.askToQuit();
  }

  override recreateLayout(): void {}
}

class BareList extends ClansListScreen {
  override recreateLayout(): void {}

  act(action: string): void {
    this.eventListenerAction('action', this, { action });
  }
}

function dialogLayer() {
  const opened = new Set<string>();
  const interaction = Object.assign(new EventCaller(), {
    showDialog: vi.fn(({ id }: { id: string }, variation = '') => opened.add(`${id} ${variation}`)),
    hideDialog: (id: string, variation = '') => opened.delete(`${id} ${variation}`),
    showSimpleMessage: vi.fn(),
  });
  return { opened, interaction };
}

/** The list of clans at a lobby that only takes notes. */
function openList() {
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(ObjectBuilder, 'build').mockReturnValue(undefined as never);
  const layer = dialogLayer();
  const state = { opened: true, active: true, inited: true, connected: true, dataRoot: 'lobby' };
  const lobby = Object.assign(new EventCaller(), state, { send: vi.fn(), afterAnswers: vi.fn() });
  Object.assign(lobby, { orders: new LineOrders(lobby) });
  holdServices({ networks: { lobby, openLobby: () => lobby }, connection: {} } as never);
  const showNotification = vi.fn();
  const application = { notification: { showNotification, hideNotification() {} } };
  const owner = { size: 1, setWaiting() {}, interaction: layer.interaction, application };
  const screen = scene.show(new BareList(owner as never), { theme: 'com' });
  screen.start();
  return { ...layer, lobby, screen, showNotification };
}

it('a refused list of clans still lets the player in', () => {
  const { lobby, screen } = openList();
  scene.wait(1000);
  expect(screen.created).toBe(false);
  lobby.callEvent('net_asynch_data', XPath.XMLStringToJSON('<Error code="030" description="Not now"/>'));
  expect(screen.created).toBe(true);
});

it('a clan that may have been founded is not offered again; one that is refused or only described stays', () => {
  const { opened, interaction, lobby } = openList();
  const id = 'DialogEditClan';
  const staysAfter = (sent: boolean, event: () => unknown) => {
    interaction.showDialog({ id });
    if (sent) interaction.callEvent('action', { id, action: 'addClan', subTargets: [{ id, IDialog: true }] });
    event();
    return opened.has(`${id} `);
  };
  const refuse = () =>
    lobby.callEvent('net_asynch_data', XPath.XMLStringToJSON('<Error code="061" description="Taken"/>'));
  const loseLine = () => lobby.callEvent('connection_lost');
  expect(staysAfter(true, refuse)).toBe(true);
  expect(staysAfter(true, () => scene.wait(15_000))).toBe(false);
  expect(staysAfter(true, loseLine)).toBe(false);
  expect(staysAfter(false, loseLine)).toBe(true);
});

it('a founding without an answer says so, asks for the clans, and keeps what was typed until the clan is there', () => {
  const { interaction, lobby, screen, showNotification } = openList();
  const id = 'DialogEditClan';
  const clans: unknown[] = [];
  vi.spyOn(screen, 'getServiceData').mockReturnValue({ clan: clans });
  const typed = { name: 'A & B', description: 'Friends' };
  interaction.callEvent('action', { id, action: 'addClan', ...typed, subTargets: [{ id, IDialog: true }] });
  lobby.send.mockClear();
  scene.wait(15_000);
  expect(showNotification.mock.lastCall).toContain('{locale|STR_LOBBY_ORDER_NO_ANSWER}');
  expect(lobby.send.mock.calls).toEqual([['<GetMyClans/>']]);
  const offered = () => {
    lobby.callEvent('net_asynch_data', XPath.XMLStringToJSON('<MyClans/>'));
    screen.act('clansAddClan');
    return interaction.showDialog.mock.lastCall![0];
  };
  expect(offered()).toEqual({ id, action: 'addClan', title: 'A & B', description: 'Friends' });
  clans.push({ name: asTyped('A & B') });
  expect(offered()).toEqual({ id, action: 'addClan' });
});

it("a clan's chips are sent once, whatever the clan tells before the transfer is confirmed", () => {
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(ObjectBuilder, 'build').mockReturnValue(undefined as never);
  vi.spyOn(ClanTransfersScreen.prototype as unknown as BareScreen, 'recreateLayout').mockReturnValue();
  const { interaction } = dialogLayer();
  const rows = (ids: string[]) => new ArrayCollection(ids.map(id => ({ id, balance: 5 })));
  const state = { opened: true, inited: true, connected: true, dataRoot: 'clan', role: 'DIRECTOR' };
  const lists = { membersList: rows(['1', '2']), clanTransferHistory: rows([]), balanceAllMembers: 10 };
  const queue = { addQueueHandler() {}, removeQueueHandler() {}, processQueue() {} };
  const requestTransferMoney = vi.fn();
  const afterAnswers = (then: () => void) => then();
  const requests = { updateInfo() {}, requestGetClanDetails() {}, afterAnswers, requestTransferMoney };
  const network = Object.assign(new EventCaller(), state, lists, queue, requests);
  Object.assign(network, { orders: new LineOrders(network) });
  holdServices({ networks: { openClan: () => network } } as never);
  const notification = { showNotification: vi.fn(), hideNotification: vi.fn() };
  const owner = { hasScreen: () => true, setWaiting() {}, interaction, application: { notification } };
  const screen = scene.show(new ClanTransfersScreen(owner as never), { theme: 'com', clanId: '7' });
  screen.start();
  const send = () => {
    const id = 'DialogClanTransfers';
    const selectedToTransfer = [{ id: '1' }, { id: '2' }];
    const record = { id, action: 'sendOut', amount: '5', selectedToTransfer };
    interaction.callEvent('action', { ...record, subTargets: [{ id, IDialog: true }] });
    return requestTransferMoney.mock.calls.length;
  };
  const tell = (name: string) => network.callEvent('net_synch_data', XPath.XMLStringToJSON(`<${name}/>`));
  const sent = [send(), (tell('ClanDetails'), send()), (tell('MoneyTransferred'), send())];
  expect(sent).toEqual([2, 2, 2]);
  tell('MoneyTransferred');
  expect(send()).toBe(4);
  // Called to a table, the player reads there that the chips are still his.
  screen.stop();
  tell('Error code="065" description="Too few"');
  expect(notification.showNotification.mock.calls).toEqual([
    ['order transfer', 'error', expect.anything(), 'Too few'],
  ]);
  // Back again, he reads it here, though nothing is locked any more. What was told of the last order goes with the next.
  screen.start();
  notification.hideNotification.mockClear();
  send();
  expect(notification.hideNotification).toHaveBeenCalledWith('order transfer');
  screen.stop();
  screen.start();
  tell('Error code="030" description="Denied"');
  expect(interaction.showSimpleMessage.mock.calls).toEqual([['030', 'error', 'Denied', 6000]]);
});

it("who orders a clan's table reads whether the answer was lost with the line", () => {
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(ObjectBuilder, 'build').mockReturnValue(undefined as never);
  const lobby = ClanLobbyScreen.prototype as unknown as BareScreen & { connect(): void };
  vi.spyOn(lobby, 'connect').mockReturnValue();
  vi.spyOn(lobby, 'recreateLayout').mockReturnValue();
  vi.spyOn(ClanTables.prototype, 'fill').mockReturnValue();
  vi.spyOn(FiltersController.prototype, 'initialize').mockReturnValue();
  const { interaction } = dialogLayer();
  const state = { opened: true, inited: true, connected: true, dataRoot: 'clan', role: 'DIRECTOR' };
  const queue = { addQueueHandler() {}, removeQueueHandler() {}, processQueue() {}, updateInfo() {} };
  const requestCreateTable = vi.fn();
  const network = Object.assign(new EventCaller(), state, queue, { requestCreateTable, serverTime: {} });
  Object.assign(network, { orders: new LineOrders(network as never) });
  holdServices({ networks: { openClan: () => network } } as never);
  const showNotification = vi.fn();
  const application = { notification: { showNotification, hideNotification() {} } };
  const owner = { hasScreen: () => true, setWaiting() {}, interaction, application };
  scene.show(new ClanLobbyScreen(owner as never), { theme: 'com', clanId: '7' }).start();
  const texts = ['<NewTables/>', ''].map(answer => {
    const id = 'DialogCreateTable';
    interaction.callEvent('action', { id, action: 'ok', subTargets: [{ id, IDialog: true }] });
    if (answer) network.callEvent('net_synch_data', XPath.XMLStringToJSON(answer));
    network.callEvent('connection_lost');
    return showNotification.mock.lastCall?.[3];
  });
  expect(requestCreateTable).toHaveBeenCalledTimes(2);
  expect(texts).toEqual([undefined, '{locale|STR_LOBBY_ORDER_NO_ANSWER}']);
});

it.each([
  ['1000', true],
  ['5000', false],
])('of 1,000 chips the clan sends out %s at once: %s', (text, takesEnter) => {
  // The base dialog's opening needs a layout, and has no part in this.
  vi.spyOn(Dialog.prototype, 'prepareForOpen').mockReturnValue();
  const dialog = new DialogClanTransfers();
  const amountInput = Object.assign(new EventCaller(), { text: '', unfocus() {} });
  vi.spyOn(dialog, 'element').mockImplementation(name => ({ amountInput })[name as 'amountInput'] as never);
  dialog.configurateDialog();
  const clanData = XPath.XMLStringToJSON('<ClanDetails balance="1000"/>', true);
  dialog.prepareForOpen({ memberForTransfer: [{ id: '1' }], clanData, typeTransfer: 'sendOut' } as never);
  dialog.clickable = true;
  amountInput.text = text;
  amountInput.callEvent('change');
  expect([amountInput.text, dialog.clickable]).toEqual(['1000', takesEnter]);
});

it.each([
  ['soon', 3990, false, '7', 0],
  ['late', 4010, false, '7', 1],
  ['from the pool', 10, true, '7', 1],
  ['for another clan', 10, false, '8', 1],
])("a screen that returns %s asks for the clan's data as needed", (_how, pause, clean, clanId, updates) => {
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(ObjectBuilder, 'build').mockReturnValue(undefined as never);
  const updateInfo = vi.fn();
  const queue = { addQueueHandler() {}, removeQueueHandler() {} };
  const network = Object.assign(new EventCaller(), { opened: true, dataRoot: 'clan', updateInfo, ...queue });
  holdServices({ networks: { openClan: () => network } } as never);
  const screen = scene.show(new BareScreen({ hasScreen: () => true } as never), {
    theme: 'com',
    clanId: '7',
  });
  screen.start();
  expect(updateInfo).toHaveBeenCalledOnce();
  // The pause counts from the stop, however long the visit was.
  scene.wait(5000);
  screen.stop(clean);
  scene.wait(pause);
  updateInfo.mockClear();
  screen.clanId = clanId;
  screen.start();
  expect(updateInfo).toHaveBeenCalledTimes(updates);
});

it("a lost line answers no question; a screen's dialogs end with it, and the next one tells of the line again", () => {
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
    const record = { id, action: 'ok', question: 'toDeleteClan|LEAVE', variation: 'Bare' };
    interaction.callEvent('action', { ...record, subTargets: [{ id, IDialog: true }] });
  };

  const screen = open();
  screen.askToQuit();
  network.connected = false;
  network.callEvent('connection_lost');
  answer();
  expect(requestLeaveClan).not.toHaveBeenCalled();
  expect([...opened]).toEqual(['DialogMessage Bare', 'DialogConnection Bare']);
  screen.stop();
  expect([...opened]).toEqual([]);
  open().askToQuit();
  expect([...opened]).toEqual(['DialogConnection Bare', 'DialogMessage Bare']);
  network.connected = true;
  network.callEvent('connection_established');
  // The question was about leaving, and so is the answer.
  network.role = 'DIRECTOR';
  answer();
  expect(requestLeaveClan).toHaveBeenCalledOnce();
  expect([...opened]).toEqual([]);
});
