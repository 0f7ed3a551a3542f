/*
 * Plays whole tournaments of many kinds between a real client and a practice server, and does the
 * bookkeeping after each. The client's openTable is wrapped so that every new table gets an
 * automatic player, and the server's review is wrapped so that chips and seats are checked while
 * the tournament runs. When it ends, prizes, bounties and the player's cash must add up exactly.
 * The names of received changes are collected over all tournaments, to prove at the end that the
 * rare situations did occur.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { GAMES } from '../../practice/rules/GameRules';
import { type Practice, startPractice } from '../../practice/startPractice';
import { customTournament, DRAWS } from '../../practice/tournaments/kinds';
import { worthOf } from '../../practice/tournaments/prizes';
import type { TournamentKind } from '../../practice/tournaments/Tournament';
import { CHIP, ticketFor } from '../../practice/tournaments/TournamentSettings';
import { QVLog } from '../../src/core/log/QVLog';
import type { INode } from '../../src/core/xml/INode';
import { FormatService } from '../../src/format/FormatService';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { request } from '../../src/net/connection/request';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { Change, GameState } from '../../src/sessions/table/state/records';
import type { TableNetwork } from '../../src/sessions/table/TableNetwork';
import { FormatsPoker } from '../../src/wording/FormatsPoker';
import { enterLobby, startClient } from './client';
import { surplus } from './surplus';

/**
 * Defaults for each tournament. They are spread before the settings of a kind, so a kind can
 * override them.
 */
const QUICK = { seating: 0, arrival: 0, handsPerLevel: 3, breaks: { every: 4, length: 20 } };
/**
 * A kind with startsIn doesn't wait for its starting time here: the test calls begin() once the
 * player is registered. The 16 others and the player make 17 participants.
 */
const SCHEDULED = { startsIn: 60, players: { least: 4, most: 99 }, company: 16, lateLevels: 2 };
const REBUYS = {
  rebuy: { cost: 10_00, fee: 1_00, chips: 500, count: 3, levels: 3 },
  addon: { cost: 7_77, fee: 0, chips: 1000 },
};
/**
 * Amounts are in cents. Half of 3_33 isn't a whole cent, so the exact sums at the end also cover
 * rounding.
 */
const KNOCKOUT = { bounty: 3_33, percent: 50, jackpot: { fee: 50, percent: 30 } };

const KINDS: Partial<TournamentKind>[] = [
  { buyIn: 3_33 },
  { seats: 2 },
  { seats: 3, draws: DRAWS },
  { seats: 9, rules: GAMES.OMAHA_HIGH_LOW, knockout: KNOCKOUT },
  { satellite: ticketFor(customTournament({ id: '1', buyIn: 11_00 })) },
  { ...SCHEDULED, ...REBUYS },
  { ...SCHEDULED, ...REBUYS, knockout: KNOCKOUT, seats: 4 },
  { ...SCHEDULED, chips: 3000, dealMaking: true },
  { ...SCHEDULED, chips: 3000, entries: { type: 'MULTI_ENTRY', most: 3 } },
  { ...SCHEDULED, company: 47, seats: 9, buyIn: 1_01 },
];
/**
 * These are played once, the others twice. Where least and most are equal, company is one lower,
 * because the player takes the last place.
 */
const RARE_KINDS: Partial<TournamentKind>[] = [
  { ...SCHEDULED, guarantee: 500_00 },
  { ...SCHEDULED, finish: 3 },
  { seats: 3, players: { least: 9, most: 9 }, company: 8, shootout: true },
  { seats: 4, players: { least: 12, most: 12 }, company: 11, fastFold: true },
  { players: { least: 12, most: 12 }, company: 11, finalSeats: 9 },
];

let practice: Practice;
/** The names of all received changes. */
const heard = new Set<string>();
/**
 * Stored in the same set as the names of changes. It contains spaces, so it can't be equal to the
 * name of an XML element.
 */
const SEVERAL_OUT = 'several knocked out by one';

beforeEach(() => void vi.stubGlobal('console', { ...console, log: () => undefined }));
afterEach(async () => {
  NetworkServices.networks.stopAllNetworks();
  NetworkServices.session.pauseSessionTimer();
  await practice.close();
  vi.unstubAllGlobals();
});

/** Folds most hands and sometimes calls everything. Buys what is offered, and accepts every deal. */
function play(table: TableNetwork): void {
  const { requests, status, details } = table;
  let turns = 0;
  // A change of turn carries its own actions, while a whole game state has them beside the active
  // seat and passes them separately. Turns of other seats are ignored and don't count.
  const answer = (turn: Change<'getActiveChange'> | undefined, actions = turn?.actions) => {
    if (turn?.seat !== status.mySeat || !actions) return;
    // Of seven turns in a row, three call and four fold: turns 7 to 9 call, and 10 to 13 fold.
    // Check and Muck are in both patterns, for turns that offer neither Call nor Fold.
    const wish = ++turns % 7 < 3 ? /Call|Check|Muck/ : /Check|Fold|Muck/;
    const { name, amount } = actions.findLast(action => wish.test(action.name))!;
    table.send(request(name, { amount }));
  };
  table.addEvent(NetworkCall.SYNCH_DATA, (_type, _table, item: INode) => {
    const name = item['#name']!;
    const change = item.$ as never;
    heard.add(name);
    if (name === 'KnockoutPayouts') {
      // The client shows each entry with the total amount that its winner has won.
      const { knockouts } = change as Change<'getKnockoutPayouts'>;
      // One knockout lists all entries that it removed, separated by commas, so a comma means at
      // least two.
      if (knockouts.some(({ busted }) => busted.includes(','))) heard.add(SEVERAL_OUT);
    }
    if (name === 'ActiveChange') answer(change);
    if (name === 'GameState') answer((change as GameState).active, (change as GameState).actions);
    if (name === 'WaitingForRebuy') requests.actionReBuy('BALANCE', 1);
    if (name === 'GameAttributes') requests.actionMakeDealStatus(true);
    // A deal is first recounted, and accepted only when a later state contains an acceptance.
    // Accepting ends this branch, so the same state doesn't also ask for a recount.
    if (name === 'DealState' && (change as Change<'getDealState'>).acceptance) requests.actionAcceptDeal();
    else if (name === 'DealState') requests.actionRecountDeal(request('SubmitDeal', { dealType: 'ICM' }));
    // The add-on is bought only in a break and while one is still offered. The third argument
    // tells this purchase from the rebuy above.
    if (name === 'TournamentInfoChange' && details.tiBreak?.active && details.tiAddon?.count)
      requests.actionReBuy('BALANCE', 1, true);
  });
}

it(
  'plays 25 tournaments: no chip appears or disappears, and the prizes add up to the prize pool',
  { timeout: 150_000 },
  async () => {
    // Ids run from 100 to 124: the ten common kinds twice, then the five rare ones. Equal kinds
    // still differ by id.
    const tournaments = [...KINDS, ...KINDS, ...RARE_KINDS].map((more, at) =>
      customTournament({ id: String(100 + at), ...QUICK, ...more }),
    );
    practice = await startPractice({
      seed: 'tournaments',
      instant: true,
      tournaments,
      times: { turn: 200_000 },
    });
    const { world, url, player: login } = practice;
    const account = [...world.accounts.all][0]!;
    for (const formatter of FormatsPoker.links()) FormatService.register(formatter);
    // The lobby shows results with the styles of the screen.
    FormatService.register({ id: 'format', format: (text: string) => text });
    await startClient(url.slice(0, -1));
    const lobby = await enterLobby(login.name, login.password);
    const { networks } = NetworkServices;
    // The spy only records and still calls the real method. The calls are checked after the last
    // tournament.
    const errors = vi.spyOn(QVLog, 'error');
    const openTable = networks.openTable.bind(networks);
    const known = new WeakSet<object>();
    // Must be in place before the first registration, because the client opens tables by itself
    // when a tournament seats the player. The same table can be returned again, and a second
    // play() on it would answer each turn twice.
    networks.openTable = (...order) => {
      const table = openTable(...order);
      if (table && !known.has(table)) play(table as TableNetwork);
      if (table) known.add(table);
      return table;
    };

    // Loops over a copy, so a change to the server's list during play can't skip a tournament.
    for (const tournament of world.tournaments.slice()) {
      const { field, settings } = tournament;
      const { id, type, entries, knockout } = settings;
      // A set, because a fault that lasts would otherwise be reported at each review.
      const faults = new Set<string>();
      const review = tournament.review.bind(tournament);
      const ended = new Promise<void>(done => {
        // The executor of a promise runs at once, so the checks are active before the player
        // registers. The original review goes first, and the checks see its result. The promise
        // resolves only at a review that finds the tournament ended.
        tournament.review = () => {
          review();
          const counts = tournament.tables.map(table => table.playerCount);
          if (surplus(tournament) !== 0) faults.add(`${surplus(tournament)} too many`);
          if (field.entries.some(({ stack }) => stack % CHIP)) faults.add('a part of a chip');
          // At the end the seats are no longer compared. Before that, the players at all tables
          // must equal the entries that remain, so nobody is lost or seated twice when tables
          // change.
          if (tournament.end) done();
          else if (counts.reduce((sum, count) => sum + count, 0) !== field.remaining) faults.add('no seat');
        };
      });
      // Read before the registration, so that the difference below includes the buy-in.
      const cash = account.cash['USD']!;
      lobby.registerTournamentPlayer(id, 'BALANCE', type, undefined, entries?.most);
      // Registration goes through the socket, so the server learns of it later. A scheduled
      // tournament must not begin without the player.
      await vi.waitUntil(() => tournament.has(account), { timeout: 30_000, interval: 5 });
      if (settings.startsIn) tournament.begin();
      await ended;

      // Sums over all entries, or over a part of them such as the player's own, which can be
      // several with multiple entries.
      const sum = (of: (entry: (typeof field.entries)[number]) => number, all = field.entries) =>
        all.reduce((total, entry) => total + of(entry), 0);
      expect([...faults], id).toEqual([]);
      expect(
        sum(({ prize }) => (prize ? worthOf(prize) : 0)),
        id,
      ).toBe(field.pool);
      expect(new Set(field.out).size, id).toBe(field.entries.length);
      // Each entry and each rebuy puts up one bounty. With 17 entries and 5 rebuys, 22 bounties of
      // 333 cents must be won, 7326 in total; without a knockout the total is 0.
      const bounties = field.entries.length + field.total('rebuys');
      expect(field.total('bountiesWon'), id).toBe(bounties * (knockout?.bounty ?? 0));
      // Counts only cash. A prize without cash, such as a ticket, adds 0 here, although it has a
      // worth in the prize pool above.
      const gain = sum(
        each => (each.prize?.cash ?? 0) + each.bountiesWon + each.jackpotWon - each.spent,
        field.of(account),
      );
      expect(account.cash['USD']! - cash, id).toBe(gain);
      // Closing can change the list of tables, so the loop uses a copy. The next tournament starts
      // without old tables.
      for (const table of networks.tables.slice()) table.close();
    }
    expect(errors.mock.calls).toEqual([]);
    // Without these the run would pass although the rare paths were never taken. They depend on
    // the cards and the order of play, so a change of seed or kinds can make this fail.
    const rare = ['WaitingForRebuy', 'WaitingForOtherTables', 'TournamentPlayerRanked', SEVERAL_OUT];
    expect([...heard]).toEqual(expect.arrayContaining(rare));
  },
);
