/*
 * Plays whole journeys through tournament lobbies: registering, paying, unregistering, searching
 * the player list, following notices and rebuying. Each journey pairs a script of taps and
 * expectations with options from inTournament, which describe the tournament the practice world
 * holds. The script works on two sides at once: it acts on the page through the player, and it
 * reads or changes the practice world directly, for example to begin a tournament or remove one.
 * The three small helpers rely on the registration dialog opening together with the lobby, so a
 * journey has to confirm or close that dialog before it uses the page behind it.
 */
import { expect } from 'vitest';
import { customTable } from '../../practice/lobby/games';
import { customTournament, DRAWS } from '../../practice/tournaments/kinds';
import { ticketFor } from '../../practice/tournaments/TournamentSettings';
import { comeTo, playTurn } from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { HELD_CLOCK, inTournament, start, STEP, watch } from './inTournament';
import { accountOf, shadeGone } from './logIn';

/**
 * Height of one row in the player list, in pixels. The scroll journey turns a number of rows into
 * a drag distance with it, so it has to match the height on the page.
 */
const ROW_HEIGHT = 64;
/**
 * Shared by the four journeys that need a tournament which hasn't started yet. Those that need the
 * start call begin() themselves.
 */
const SCHEDULED = { startsIn: 60, company: 5, players: { least: 2, most: 12 } };

/**
 * Returns once the registration dialog is open, not just the lobby. It therefore doesn't suit a
 * lobby that opens without the dialog.
 */
async function openLobby(player: Player, tile = '#homeTournaments'): Promise<void> {
  await player.tap(tile);
  await player.tap('Test');
  await player.see('#registerList');
}

/**
 * Waits for the list first and the shade second, so that the next tap isn't made while either is
 * still on the page.
 */
async function dialogGone(player: Player): Promise<void> {
  await player.gone('#registerList');
  await shadeGone(player);
}

/**
 * The selector names #interaction because the bar in the lobby has a #buttonRegister too.
 */
async function confirm(player: Player): Promise<void> {
  await player.tap('#interaction #buttonRegister');
  await dialogGone(player);
}

journey(
  'a player registers, unregisters, registers again, and gets to the table',
  async player => {
    const { cash } = accountOf(player);
    // Copies the number before anything is paid. The later checks read the same cash object again,
    // so they see each change to the balance.
    const before = cash['USD']!;
    await openLobby(player);
    await player.see('#registerList $5.50');
    await player.picture('registration');
    await confirm(player);
    await player.see('1 of 1');
    // Money is counted in cents here: 5_50 is the $5.50 that the dialog showed.
    expect(cash['USD']).toBe(before - 5_50);
    await player.picture('tournament lobby');

    await player.tap('#buttonUnregister');
    await player.see('0 of 1');
    expect(cash['USD']).toBe(before);
    // The player could register again, but the dialog only opens once automatically.
    await player.see('#tournamentRegistrationBar #buttonRegister');
    // This check doesn't wait, so it comes after the register button is back. Earlier, it could
    // pass simply because the page hadn't changed yet.
    expect(await player.sees('#registerList')).toBe(false);
    await player.tap('#btnLevels');
    await player.see('25/50');

    await player.tap('#buttonRegister');
    await player.see('#registerList');
    await confirm(player);
    await player.see('#buttonUnregister');
    // Begins the tournament from the test, so the journey doesn't depend on startsIn running out.
    player.practice.world.tournaments[0]!.begin();
    await player.see('#tournamentStatus');
    await player.gone('#mainInfo');
  },
  inTournament(SCHEDULED),
);

journey(
  'after a tap on a satellite that was removed, the page still shows the right tournament',
  async player => {
    const { tournaments } = player.practice.world;
    await openLobby(player);
    await player.tap('#header #buttonClose');
    await dialogGone(player);
    await player.tap('#btnSatellites');
    await player.see('Way in');
    // Removes the satellite, which the options below put at index 1, while the page still lists
    // it. The tap that follows asks for something that no longer exists.
    tournaments.splice(1, 1);
    await player.tap('Way in');
    await player.see('STR_DLG_MESSAGEBOX_ERROR_029');
    await shadeGone(player);
    // $5.50 belongs to the first tournament, while the satellite costs $1.00. The price thus tells
    // which of the two the page and its dialog show after the error.
    await player.see('#mainInfo $5.50');
    await player.tap('#tournamentRegistrationBar #buttonRegister');
    await player.see('#registerList $5.50');
  },
  (({ practice, ...options }) => {
    // The target stays first in the new list and the satellite comes second. The removal by index
    // in the journey depends on this order.
    const [target] = practice!.tournaments!;
    const satellite = { id: '9102', name: 'Way in', buyIn: 1_00, satellite: ticketFor(target!) };
    return {
      ...options,
      practice: { ...practice, tournaments: [target!, customTournament(satellite)] },
    };
  })(inTournament(SCHEDULED)),
);

journey(
  'a result that arrives while a tournament lobby opens appears below the registration dialog',
  async player => {
    const { switches } = player.practice;
    await player.tap('#homeTournaments');
    // Set after the list is open and before the tap on the tournament, so the delay of 3000 falls
    // into the opening of the lobby. The result frame then arrives before the registration dialog
    // does.
    switches.slow = { GetSchedule: 3000 };
    await player.tap('Test');
    const result =
      '<TournamentPlayerRanked placeFrom="3" placeTo="3" players="9" cashPayout="12" walletType="USD"/>';
    switches.sendFrame(result, { place: 'lobby' });
    await player.see('#totalWinValue');
    await player.see('#registerList');
    // Confirming closes the dialog but must leave the result open, which is why the result is
    // looked for once more afterwards.
    await confirm(player);
    await player.see('#buttonUnregister');
    await player.see('#totalWinValue');
    // Going back in the history has to close the result alone. The unregister button shows that
    // the lobby is still there.
    await player.page.evaluate(() => history.back());
    await player.gone('#totalWinValue');
    expect(await player.sees('#buttonUnregister')).toBe(true);
  },
  inTournament(SCHEDULED),
);

journey(
  'a player at another table gets a notice about the start, and the notice leads there',
  async player => {
    const tournament = player.practice.world.tournaments[0]!;
    await comeTo(player, 'Cash');
    // Registers in the practice world and not through the page, so the client stays at the cash
    // table and has no tournament lobby open when the tournament begins.
    tournament.register(accountOf(player));
    tournament.begin();
    await player.see('Test has started. Tap to go to your table.');
    // The notice alone must not move the player. The tournament's status may appear after the tap,
    // not before.
    expect(await player.sees('#tournamentStatus')).toBe(false);
    await player.tap('Test has started. Tap to go to your table.');
    await player.see('#tournamentStatus');
  },
  (({ practice, ...options }) => ({
    ...options,
    practice: { ...practice, tables: [customTable({ name: 'Cash' })] },
  }))(inTournament(SCHEDULED)),
);

journey(
  'a fast scroll through 500 players only loads the last rows, half a second later, and a table can be watched',
  async player => {
    const { wire } = player;
    await openLobby(player);
    // The dialog is closed without registering, so the field stays at the 500 players of the
    // company.
    await player.tap('#header #buttonClose');
    await dialogGone(player);
    await player.tap('#btnPlayers');
    await player.see('#rank 1');
    const { field } = player.practice.world.tournaments[0]!;
    field.closed = true;
    // The first player to be ranked out of 500 gets the last place, so the search result has to
    // show 500.
    field.rank(field.entries.find(({ profile }) => profile.nickname === 'elio2')!);
    await player.type('#inputSearch', 'elio2');
    await player.sent('search="elio2"');
    await player.see('#gridPlayers elio2');
    await player.see('#place 500');
    // Drops the messages of the search, so the log starts afresh before the full list is requested
    // again.
    wire.clear();
    await player.type('#inputSearch', '');
    await player.received('<Players total="500"');
    await player.see('#rank 1');

    // Counts requests for rows beyond the start of the list. The first digit of the offset can't
    // be 0, so a reload from offset 0 doesn't count.
    const asks = () => wire.sent(/<GetPlayers offset="[1-9]/);
    const sweep = async () => {
      // The client waits for an open answer before it requests other rows.
      await player.until(
        'the open answer',
        () => wire.messages.findLast(({ text }) => /<(Get)?Players /.test(text))?.way === 'received',
      );
      // Comes after the wait, because the wait looks for the last answer in this same log. From
      // here on, asks() counts what the sweep itself causes.
      wire.clear();
      // The finger rests on the page's clock before it lifts. Otherwise, the list would roll on.
      const rest = () => player.page.evaluate(() => new Promise(resolve => setTimeout(resolve, 300)));
      // A drag has twelve steps, and the first one doesn't scroll.
      await player.drag('#gridPlayers', { dy: (-(200 * ROW_HEIGHT + 24) * 12) / 11 }, rest);
    };
    // Records the positions of the waiting rows and the number of requests over 3000 ms. A moving
    // row and a new request both show up as a change with its time.
    const changes = await watch(player, sweep, 3000, async () => ({
      rows: (await player.all('#waiting')).map(({ box }) => box.y),
      asked: asks().length,
    }));
    const asked = changes.findIndex(({ seen }) => seen.asked);
    // The index is -1 if no request was made and 0 if one was there from the first look. Both
    // fail, since the next line needs an earlier change to measure from.
    expect(asked, JSON.stringify(changes)).toBeGreaterThan(0);
    // The change before the request is taken as the end of the scroll. Between the two there must
    // be 500 ms, give or take one step of the clock.
    expect(Math.abs(changes[asked]!.at - changes[asked - 1]!.at - 500)).toBeLessThanOrEqual(STEP);
    // One request for offset 200 means that no rows were loaded for the stretch in between.
    // Offsets count from 0, so the first row of the answer has rank 201.
    expect(asks()).toEqual([expect.stringContaining('<GetPlayers offset="200"')]);
    await player.see('#rank 201');
    expect(Math.min(...(await player.texts('#rank')).map(Number))).toBe(201);
    await player.picture('players');

    await player.tap('#btnTables');
    await player.tap('Test #2');
    await player.see('#seatsBuilder');
  },
  {
    ...inTournament({
      startsIn: 0,
      company: 500,
      seats: 9,
      lateLevels: 6,
      players: { least: 100, most: 600 },
    }),
    ...HELD_CLOCK,
  },
);

journey(
  'a sit-and-go asks for its password until it is correct',
  async player => {
    await openLobby(player, '#homeSitAndGo');
    await player.type('#inputPass', 'wrong');
    await player.press('Enter');
    await player.see('#errorMessage');
    // The wrong password does go out as a request, so the error comes after an attempt to register
    // and not from a check before sending.
    expect(player.wire.sent('<RegisterTournamentPlayer')).toHaveLength(1);
    await player.picture('password');
    // The quote and the angle bracket have a meaning in the XML messages, so this password gets
    // through only if it is escaped on the way.
    await player.type('#inputPass', 'a"<b');
    await confirm(player);
    await player.see('#buttonUnregister');
  },
  inTournament({ password: 'a"<b' }),
);

journey(
  'a player pays for two windfalls with tournament money, and leaves one',
  async player => {
    await player.tap('#homeTournaments');
    await player.tap('#filterTabsBar Windfall');
    await player.tap('Test');
    await player.tap('#entriesSelector #next');
    // Two entries at $5.50 make T$11, so the amount also proves that the selector went up to two.
    await player.tap('#registerList T$11');
    await confirm(player);
    await player.sent('type="TOURNAMENT_MONEY" entries="2"');
    // A player waits for a windfall at its table.
    await player.tap('#gameSettings #buttonOpen');
    await player.tap('#gameSettings Lobby');
    // Counts the unregister buttons, one for each game still listed.
    const games = async (count: number) => (await player.all('#myWindfalls Unregister')).length === count;
    await player.until('two games', () => games(2));
    await player.picture('windfall lobby');
    await player.tap('#myWindfalls Unregister');
    await player.until('one game', () => games(1));
    // Two entries took 11.00 from 60.00 and one came back: 60.00 - 11.00 + 5.50 = 54.50, the same
    // as paying for one.
    expect(accountOf(player).tournamentMoney['USD']).toBe(60_00 - 5_50);
    // The toast covers the button. A long wait on a silent connection would end the connection.
    await player.gone('STR_TLOBBY_MESSAGE_UNREGISTERING_SUCCESSFULLY');
    // The connection breaks before the answer arrives.
    const { switches } = player.practice;
    player.expectFault('Token re-request');
    // The first unregistration sent the same message. Without clearing it, the wait below could be
    // satisfied before the second request goes out.
    player.wire.clear();
    switches.silent = true;
    await player.tap('#myWindfalls Unregister');
    await player.sent('<UnRegisterTournamentPlayer');
    switches.drop();
    // Switched off again right after the drop, so that the client gets answers when it connects
    // anew. The last game has to leave the list without another tap.
    switches.silent = false;
    await player.until('no game', () => games(0));
    await player.tap('#btnPrizes');
    await player.see('×100');
    await player.tap('#btnWinners');
    await player.see('STR_JACKPOT_NO_WINNERS');
  },
  inTournament({ seats: 3, draws: DRAWS, payments: ['BALANCE', 'TOURNAMENT_MONEY'] }),
);

journey(
  'a player without chips also pays for a new bounty with the rebuy, single or double',
  async player => {
    await start(player);
    await playTurn(player, 'call');
    // The player loses with kings against aces first, so the wait is long enough for the hand to
    // play out. The price is 10.00 for the rebuy, 5.00 for the bounty and 0.50 for the jackpot
    // fee.
    await player.see('#rebuyList $15.50', 60_000);
    await player.see(/(rebuys left|recompras restantes): 3/);
    await player.picture('rebuy');
    await player.tap('#rebuy2xTab');
    // A double rebuy doubles the chips' price but not the bounty: 2 * 10.00 + 5.00 + 0.50 = 25.50.
    // Tapping this amount also picks tournament money as the payment.
    await player.tap('#rebuyList T$25.50');
    await player.tap('#buttonAccept');
    await player.sent('<ReBuy type="TOURNAMENT_MONEY" number="2"');
    await player.gone('#rebuyList');
  },
  inTournament(
    {
      seats: 3,
      company: 2,
      startsIn: 60,
      payments: ['BALANCE', 'TOURNAMENT_MONEY', 'COMP_POINTS'],
      rebuy: { cost: 10_00, fee: 0, chips: 500, count: 3, levels: 3 },
      knockout: { bounty: 5_00, percent: 50, jackpot: { fee: 50, percent: 40 } },
      scripts: [
        {
          button: 1,
          cards: { 0: 'kh kd', 1: 'ah ad' },
          board: '2c 7d 9s 3h 4c',
          moves: { 1: 'all-in', 2: 'fold' },
        },
      ],
    },
    true,
  ),
);
