/*
 * Plays open-face poker through the client's own network code against a practice server, without
 * screens, and checks that both sides agree. `visit` starts the server and enters the lobby, and
 * `play` adds handlers to a table that answer for the player and collect figures until the test
 * has enough or an error is logged. A turn isn't answered directly: the client first requests a
 * new GameState, compares the state it has kept with it, and then lays out its cards from the new
 * one. The networks and the server are shared module state, so they are stopped after each test.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { OPEN_FACE_TABLES } from '../../practice/lobby/games';
import { pineapple } from '../../practice/ofc/games';
import { startPractice, type Practice, type PracticeOptions } from '../../practice/startPractice';
import { customTournament } from '../../practice/tournaments/kinds';
import { QVLog } from '../../src/core/log/QVLog';
import { BigMath } from '../../src/core/math/BigMath';
import type { INode } from '../../src/core/xml/INode';
import { FormatService } from '../../src/format/FormatService';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { TableTypes } from '../../src/net/vocabulary/tables/TableTypes';
import { NetworkServices } from '../../src/services/NetworkServices';
import { ChineseProtocolHandler } from '../../src/sessions/ofc/ChineseProtocolHandler';
import type { Change, GameState, Turn } from '../../src/sessions/table/state/records';
import { TableNetwork } from '../../src/sessions/table/TableNetwork';
import { FormatsPoker } from '../../src/wording/FormatsPoker';
import { enterLobby, startClient } from './client';
import { layOut, summary } from './openFacePlayer';

let practice: Practice | undefined;

// The client's networks stop before the server closes, so that they don't react to the closing as
// a lost connection.
afterEach(async () => {
  NetworkServices.networks.stopAllNetworks();
  NetworkServices.session.pauseSessionTimer();
  await practice?.close();
  vi.unstubAllGlobals();
});

async function visit(options: PracticeOptions) {
  // Only the console is quiet. The errors are still found, because `errors` reads QVLog, which is
  // emptied so that an earlier test can't fail this one.
  vi.stubGlobal('console', { ...console, log: () => undefined, error: () => undefined });
  QVLog.clearLogs();
  for (const formatter of FormatsPoker.links()) FormatService.register(formatter);
  TableNetwork.openFaceHandler.fill(ChineseProtocolHandler);
  practice = await startPractice({ seed: 'open-face', instant: true, times: { turn: 120_000 }, ...options });
  await startClient(practice.url.slice(0, -1));
  return { world: practice.world, lobby: await enterLobby(practice.player.name, practice.player.password) };
}

const errors = () =>
  Object.values(QVLog.getLogs())
    .flat()
    .filter(line => /\b(ERROR|FATAL)\b/.test(line));

/** Plays every street with the automatic move. It uses a new state that it requests in each turn. */
function play(table: TableNetwork) {
  // `kept` and `fresh` grow in pairs, so equal positions describe the same moment. `sums` is a
  // set: if every game adds up to zero, it holds a single 0.
  const seen = {
    games: 0,
    fantasies: 0,
    kept: [] as unknown[],
    fresh: [] as unknown[],
    sums: new Set<number>(),
  };
  let kept: GameState | undefined;

  const isMine = (turns: readonly (Turn | undefined)[] = []) =>
    turns.some(turn => turn?.seat === table.status.mySeat);
  const handlers: Record<string, (change: any) => unknown> = {
    BalanceInfo: ({ max }: Change<'getBalanceInfo'>) => table.requests.actionBuyChips(max),
    MutualActions: () => table.requests.actionPostCap(table.details.cap),
    // Joining again makes the server send a full GameState, and the handler of that state makes
    // the move.
    ActiveChange: (turn: Turn) => isMine([turn]) && table.joinTable(),
    SynchronousActions: (turns: Turn[]) => isMine(turns) && table.joinTable(),
    GameState: (state: GameState) => {
      const { isTournament } = table.details;
      const myTurn = isMine([state.active]) || isMine(state.synchronousActions);
      // The first state has no predecessor to compare. Later, both summaries must be taken before
      // `kept` is replaced, and at once, while the two objects describe the same moment.
      if (kept) {
        seen.kept.push(summary(kept, isTournament));
        seen.fresh.push(summary(state, isTournament));
      }
      // The session continues to change this object.
      kept = state;
      if (myTurn) seen.fantasies += Number(layOut(table, state));
    },
    Winners: ({ winners }: Change<'getWinners'>) => {
      seen.games++;
      // Rake counts as a part of the sum: a winner with 95 and a rake of 5 and a loser with -100
      // give 95 + 5 - 100 = 0.
      for (const figures of [
        winners.map(({ score }) => score),
        winners.flatMap(({ amount, rake }) => [amount, rake]),
      ])
        seen.sums.add(figures.reduce<number>((sum, figure) => BigMath.sum(sum, figure), 0) || 0);
    },
  };
  for (const type of [NetworkCall.SYNCH_DATA, NetworkCall.ASYNCH_DATA])
    table.addEvent(type, (_type, _table, item: INode) => void handlers[item['#name']!]?.(item.$));
  return seen;
}

/**
 * Ten seconds less than the limit of a test, so a game that stalls fails at its wait.
 */
const PATIENCE = { timeout: 50_000 };

it.each(OPEN_FACE_TABLES.map(table => [table.name, table] as const))(
  "updates its state of %s from changes, and it stays equal to the server's; the scores add up to zero",
  async (name, settings) => {
    const { world, lobby } = await visit({ tables: [settings], tournaments: [] });
    const accounts = [...world.accounts.all];
    // Money may only move between the accounts, the table and the house, so the total must not
    // change.
    const money = () =>
      accounts.reduce((sum, { cash }) => sum + cash.USD!, world.tables[0]!.total + world.house.USD!);
    const before = money();
    await lobby.requests.openTable(settings.id, TableTypes.SINGLE_TABLE);
    const table = NetworkServices.networks.tables.at(-1)!;
    const seen = play(table);
    table.addEvent(NetworkCall.OPEN, () => table.requests.actionJoinGame());

    await vi.waitUntil(() => seen.fresh.length > 30 || errors().length, PATIENCE);
    expect(errors()).toEqual([]);
    expect(seen.kept).toEqual(seen.fresh);
    // This also fails if no game has ended, because the set is then empty.
    expect([...seen.sums]).toEqual([0]);
    expect(seen.fantasies > 0 || !name.includes('Fantasy')).toBe(true);
    expect(money()).toBe(before);
  },
  60_000,
);

it('plays a sit-and-go until it ends', async () => {
  const rules = pineapple('OFC_PINEAPPLE_OH');
  const { world } = await visit({
    tournaments: [customTournament({ rules, seats: 3, company: 2, chips: 200, arrival: 0, seating: 0 })],
  });
  world.tournaments[0]!.register([...world.accounts.all][0]!);
  const table = await vi.waitUntil(() => NetworkServices.networks.selectedTable, PATIENCE);
  const seen = play(table);
  // The connection may have opened before the handler was added, so the table is also joined
  // directly.
  table.addEvent(NetworkCall.OPEN, () => table.joinTable());
  table.joinTable();

  await vi.waitUntil(() => table.status.meRanked || errors().length, PATIENCE);
  expect(errors()).toEqual([]);
  expect(table.details).toMatchObject({ isOpenFace: true, isTournament: true });
  expect(seen.kept).toEqual(seen.fresh);
  expect([...seen.sums]).toEqual([0]);
}, 60_000);
