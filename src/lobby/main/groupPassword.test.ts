// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { EventCaller } from '../../core/events/EventCaller';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import { openSession } from '../../format/testSession';
import { holdServices } from '../../services/NetworkServices';
import { LineOrders } from '../../sessions/LineOrders';
import { MainLobbyScreen } from './MainLobbyScreen';

useControls();
const GROUP = { id: '1', groupId: 'G', type: 'SINGLE_TABLE', isTableGroup: true, name: 'Oak', mode: 'USD' };

function browse() {
  openSession({});
  vi.spyOn(QVLog, 'info').mockReturnValue();
  const dialogs = new Map<string | undefined, OpenRecord>();
  const interaction = {
    showDialog: (record: OpenRecord) => dialogs.set(record.id, record),
    hideDialog: (id: string) => dialogs.delete(id),
    isDialogOpened: (id: string) => dialogs.has(id),
    updateDialog: vi.fn(),
    showSimpleMessage: vi.fn(),
  };
  const openGroup = vi.fn();
  const table = { trySitInWhenTableOpened: false };
  const line = Object.assign(new EventCaller(), { connected: true, afterAnswers() {} });
  const orders = new LineOrders(line);
  const lobby = Object.assign(line, {
    orders,
    openTablesGroup: openGroup,
    openTournamentLobby: async () => {},
  });
  const networks = {
    lobby,
    processDefaultActionMobile: () => ({ defaultActionNotWorked: true }),
    getTable: () => table,
  };
  holdServices({ networks } as never);
  const page = {
    interaction,
    locked: false,
    setWaiting: (_id: string, lock: boolean) => (page.locked = lock),
  };
  const screen = new MainLobbyScreen(page as never);
  return {
    networks,
    opener: screen['_opener'],
    goToTables: vi.spyOn(screen, 'goToTables').mockReturnValue(),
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
    tell: (name: string, record: object) => screen['_responses'][name]!.call(screen, record),
  };
}

it.each(['047', '023'])('a group asks for its password, again after %s, and then seats the player', code => {
  const { dialogs, interaction, openGroup, table, choose, answer, tell } = browse();
  choose('PASSWORD');
  expect(dialogs.get('DialogPassword')).toMatchObject({ tableId: 'G', uiReferrer: 'list' });
  answer('ok', 'wrong');
  tell('Error', { code, description: 'No' });
  expect(interaction.updateDialog.mock.calls).toEqual([['DialogPassword', 'enabled']]);
  expect(interaction.showSimpleMessage).not.toHaveBeenCalled();
  answer('ok', 'right');
  expect(openGroup.mock.calls).toEqual(['wrong', 'right'].map(password => ['G', 'list', password]));
  tell('OpenTable', { id: '9' });
  expect([dialogs.size, table.trySitInWhenTableOpened]).toEqual([0, true]);
});

it('a refusal after the dialog was closed is a toast; an open group asks for nothing', () => {
  const { dialogs, interaction, openGroup, choose, answer, tell } = browse();
  choose('PASSWORD');
  answer('close');
  tell('Error', { code: '047', description: 'No' });
  expect(interaction.showSimpleMessage).toHaveBeenCalledWith('047', 'error', expect.any(String), 3000);
  choose();
  expect([dialogs.size, openGroup.mock.calls]).toEqual([0, [['G', 'list']]]);
});

it('a table that opens after a look at a tournament, or a password left out, is only watched', () => {
  const { table, look, choose, answer, tell } = browse();
  const giveUp = () => {
    choose('PASSWORD');
    answer('ok', 'wrong');
    tell('Error', { code: '023', description: 'No' });
    answer('close');
  };
  const opened = [look, () => (choose('PASSWORD'), answer('close')), giveUp, choose].map(act => {
    act();
    // That of a tournament comes by itself.
    tell('OpenTable', { id: '8', tournamentId: '5' });
    tell('OpenTable', { id: '9' });
    return table.trySitInWhenTableOpened;
  });
  expect(opened).toEqual([false, false, false, true]);
});

it('who waits for a seat can ask for no second one, and the wish ends with the wait', () => {
  const { page, lobby, openGroup, table, choose, tell } = browse();
  const seatAfter = (end: () => unknown) => {
    choose();
    expect(page.locked).toBe(true);
    end();
    expect(page.locked).toBe(false);
    // One that a link opens later.
    tell('OpenTable', { id: '9' });
    return table.trySitInWhenTableOpened;
  };
  expect(seatAfter(() => tell('Error', { code: '030', description: 'No' }))).toBe(false);
  expect(seatAfter(() => vi.advanceTimersByTime(15_000))).toBe(false);
  lobby.connected = false;
  choose();
  expect([page.locked, openGroup.mock.calls.length]).toEqual([false, 2]);
});

it.each([
  ['is asked for on the next one', () => {}, 2],
  [
    'is asked for on the next one, also if the line was gone by then',
    ({ lobby, opener, choose }) => {
      opener.handOver();
      lobby.connected = false;
      choose();
    },
    2,
  ],
  ['is forgotten when he has tapped something else since', ({ choose }) => choose(), 2],
  ['is forgotten when he has gone elsewhere since', ({ opener }) => opener.handOver(), 1],
] satisfies [string, (lobby: ReturnType<typeof browse>) => void, number][])(
  'what the player has tapped as the line died %s',
  (_what, act, times) => {
    const scene = browse();
    const { opener, openGroup, choose, page, table, tell } = scene;
    choose();
    opener.loseLine();
    expect(page.locked).toBe(false);
    act(scene);
    opener.askAgain();
    tell('OpenTable', { id: '9' });
    expect([openGroup.mock.calls.length, table.trySitInWhenTableOpened]).toEqual([times, times > 1]);
  },
);

it.each([
  ['is refused', true],
  ['can not be sent', false],
])('the dialog for a password closes when the order %s', (_how, connected) => {
  const { page, lobby, dialogs, choose, answer, tell } = browse();
  choose('PASSWORD');
  lobby.connected = connected;
  answer('ok', 'right');
  expect(dialogs.size).toBe(Number(connected));
  if (connected) tell('Error', { code: '030', description: 'No' });
  expect([dialogs.size, page.locked]).toEqual([0, false]);
});

it.each([
  ['was lost', ['sat before'], ['find', 'warning', '{locale|STR_TLOBBY_ORDER_LOST}', 6000], 0],
  ['has brought a seat', ['sat before', 'new'], undefined, 1],
])('an order for seats whose answer went with the line %s', (_how, tables, word, switches) => {
  const { page, networks, interaction, opener, goToTables, ...rest } = browse();
  const userTables = new ArrayCollection<{ id: string }>();
  const lobby = Object.assign(rest.lobby, { userTables, refreshMyGames() {} });
  const list = (ids: string[]) => {
    userTables.source = ids.map(id => ({ id }));
    lobby.orders.takeList('MyTables');
  };
  Object.assign(page, { application: { currentPageId: 'Lobby' } });
  Object.assign(networks, {
    tables: [{ tableId: 'sat before@1', status: { mySeat: 2 } }],
    processDefaultActionMobile: () => ({ switchToTables: true }),
  });
  const send = vi.fn();
  opener.orderSeats(lobby as never, send, () => {});
  // One that was asked for before the order.
  list([]);
  lobby.callEvent('connection_lost');
  opener.orderSeats(lobby as never, send, () => {});
  // Another table that opens would pass for the answer.
  opener.ask(lobby as never, send);
  expect(send).toHaveBeenCalledOnce();
  interaction.showSimpleMessage.mockClear();
  // The line may break again before it has brought anything.
  lobby.callEvent('connection_lost');
  list(tables);
  list(tables);
  expect(interaction.showSimpleMessage.mock.calls).toEqual(word ? [word] : []);
  expect(goToTables).toHaveBeenCalledTimes(switches);
});
