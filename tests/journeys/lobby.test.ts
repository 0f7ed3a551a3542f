/*
 * Walks through the lobby: browsing, filters, list updates, unanswered taps and table groups. The
 * tests act on the screen and then compare it with the wire, where `player.sent` waits for a
 * request and `player.wire.sent` returns what has been sent so far. `wire.clear` therefore has to
 * come before the action whose requests are counted. Where a test needs control over an answer, it
 * holds back the server's own with `switches.slow` and sends a frame by hand.
 */
import { expect } from 'vitest';
import { FEATURES } from '../../practice/features';
import { customTable } from '../../practice/lobby/games';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { shadeGone } from './logIn';

const LOBBY = { place: 'lobby' } as const;
const LIST = '<GetSingleTables';
const loggedIn = { loggedIn: true };

/**
 * A fixed pause, because some checks are about something that must not happen, such as a request
 * that isn't sent. There is no event to wait for in that case.
 */
const settle = (player: Player) => player.page.waitForTimeout(800);

async function tapAndSettle(player: Player, ...targets: string[]): Promise<void> {
  for (const target of targets) {
    await player.tap(target);
    await settle(player);
  }
}

const row = (name: string, id = 7) =>
  `<Table id="${id}" name="${name}" type="SINGLE_TABLE" game="TEXAS_HOLDEM_NO_LIMIT" mode="USD" players-seats="5/6" stakes="1/2"/>`;

/**
 * An answer has to carry the id of the request it belongs to, so frames sent by hand copy it from
 * there: a request with `id="12"` gives "12". A request without an id makes this throw.
 */
const idOf = (request: string) => /\bid="(\d+)"/.exec(request)![1];

journey(
  'a player browses the lobby',
  async player => {
    await player.see('#homeCash');
    await player.picture('home');
    expect(player.wire.sent(LIST)).toEqual([]);

    await player.drag('#homeGames', { dy: -200 });
    await settle(player);
    await tapAndSettle(player, '#homeHoldem');
    expect(await player.sent(LIST)).toContain('games="TEXAS_HOLDEM"');
    await player.see('#mainGrid #stakes');
    await player.picture('cash');
    await tapAndSettle(player, '#selectorGridSort', 'STR_SORT_NAME');
    // The titles are put in order by their position on the screen, so the check doesn't depend on
    // the order in which `all` finds them.
    const names = (await player.all('#mainGrid #title'))
      .toSorted((a, b) => a.box.y - b.box.y)
      .map(({ text }) => text);
    expect(names.slice(-3)).toEqual(names.slice(-3).toSorted());

    await tapAndSettle(player, '#filterTabsBar Tournaments');
    await player.see('#tournamentsGrid #prize');
    await player.picture('tournaments');

    await player.tap('#balanceInfo');
    await player.see('#balanceInfo •');
    await tapAndSettle(player, '#scrollHintButton');
    await player.see('#listTabsBar');
    // Scrolls from the start to the end, and a little further.
    await player.drag('#homeGames', { dy: -200 });
    await settle(player);
    await player.drag('#homeGames', { dy: -60 });
    await settle(player);
    await player.see('#listTabsBar');
    await player.drag('#homeHint', { dy: -480 });
    await player.gone('#listTabsBar');
  },
  loggedIn,
);

journey(
  'a filter is requested once, and stays after a reload',
  async player => {
    await tapAndSettle(player, '#homeCash', '#buttonFilters');
    await player.picture('filters');
    player.wire.clear();
    await tapAndSettle(player, '#buttonBack', '#buttonFilters');
    expect(player.wire.sent(LIST)).toEqual([]);

    // In landscape, the filters have two columns. In portrait, they have one.
    for (let turns = 0; turns < 2; turns++) {
      await player.turn();
      const { width, height } = player.page.viewportSize()!;
      await player.until('the filters to follow the turn', async () => {
        const [games] = await player.all('#games');
        // Both comparisons bind tighter than `===`, so this asks whether "narrower than half"
        // agrees with "landscape". At 800 x 400, a width of 390 gives true and true. At 400 x 800,
        // a width of 380 gives false and false. While the element is missing, the result is falsy
        // and the wait goes on.
        return games && games.box.width < width / 2 === width > height;
      });
    }
    await tapAndSettle(player, '#limits', 'STR_FILTER_NO_LIMIT', 'STR_FILTER_POT_LIMIT');
    await player.picture('values');
    await tapAndSettle(player, '#buttonBack', '#buttonBack');
    // The array must have exactly one element: two values were ticked and two screens closed, but
    // the list is requested once, with both limits.
    expect(player.wire.sent(LIST)).toEqual([expect.stringContaining('limits="NO_LIMIT|POT_LIMIT"')]);

    player.wire.clear();
    await player.open();
    await tapAndSettle(player, '#homeCash');
    expect(await player.sent(LIST)).toContain('limits="NO_LIMIT|POT_LIMIT"');
    // The tile of a game shows all of its tables, even if the player has filters for another game.
    await tapAndSettle(player, '#scrollHintButton');
    await player.drag('#homeGames', { dy: -200 });
    await settle(player);
    player.wire.clear();
    await tapAndSettle(player, '#homeDraw');
    expect(await player.sent(LIST)).toContain('limits="NO_LIMIT|POT_LIMIT|LIMIT"');
    await player.see('#mainGrid #stakes');

    // Two ranges with a common limit.
    await tapAndSettle(
      player,
      '#buttonFilters',
      '#stakes',
      'STR_FILTER_STAKES_MICRO',
      'STR_FILTER_STAKES_LOW',
      '#buttonBack',
      '#buttonBack',
    );
    await player.see('#mainGrid #stakes');
    await tapAndSettle(player, '#buttonFilters');
    await player.type('#search', 'no such name');
    await player.press('Enter');
    await player.see('STR_LOBBY_NARROWED');
    await player.picture('narrowed');
    await tapAndSettle(player, '#listNarrowed #button', '#buttonReset', '#buttonBack');
    // The search and the reset may each have caused a request, so only the latest one tells which
    // filters are in force now.
    const all = player.wire.sent(LIST).at(-1);
    expect(all).toContain('TEXAS_HOLDEM');
    expect(all).toContain('limits="NO_LIMIT|POT_LIMIT|LIMIT"');
    await player.see('#mainGrid #stakes');

    await tapAndSettle(player, '#buttonFilters', '#filterTabsBar Tournaments', '#buttonBack');
    await player.see('#tournamentsGrid #prize');
  },
  loggedIn,
);

journey(
  'the lobby only shows the list that it waits for, and the next list keeps the scroll position',
  async player => {
    const { switches } = player.practice;
    // Keeps the server's own list away, so that the frames below are the only answers the client
    // gets.
    switches.slow['GetSingleTables'] = 100_000;
    await player.tap('#homeCash');
    await player.sent(LIST);
    // This id isn't the one the client waits for, so the row must not appear and the loading sign
    // must stay.
    switches.sendFrame(`<SingleTables id="1">${row('Stale')}</SingleTables>`, LOBBY);
    await settle(player);
    expect([await player.sees('Stale'), await player.sees('#listLoading')]).toEqual([false, true]);

    // After the player has looked at the filters, the lobby requests the list again.
    await tapAndSettle(player, '#buttonFilters');
    player.wire.clear();
    // Taken before the tap, and so before the first request. The next request must come more than
    // 30 seconds after this moment, and the wait for it ends after 35.
    const since = Date.now();
    await player.tap('#buttonBack');
    const first = await player.sent(LIST);

    // The names run from T1000 to T2999. They all have the same length, so a search for one of
    // them can't match part of another.
    const rows = Array.from({ length: 2000 }, (_, index) => row(`T${1000 + index}`, index)).join('');
    switches.sendFrame(`<SingleTables id="${idOf(first)}">${rows}</SingleTables>`, LOBBY);
    await player.see('T1000');
    await player.drag('T1003', { dy: -300 });
    // Proves that the list has really scrolled. Without this, an update that jumps back to the top
    // could go unnoticed.
    await player.gone('T1000');

    player.wire.clear();
    const next = await player.sent(LIST, 35_000);
    expect(Date.now() - since).toBeGreaterThan(30_000);
    // The position is measured before the new list is sent. That list differs in one name, so the
    // sight of T1004b proves that it has been drawn.
    const before = (await player.see('T1004')).box.y;
    switches.sendFrame(
      `<SingleTables id="${idOf(next)}">${rows.replace('T1004', 'T1004b')}</SingleTables>`,
      LOBBY,
    );
    // A precision of -1 allows a difference of less than 5 pixels.
    expect((await player.see('T1004b')).box.y).toBeCloseTo(before, -1);
  },
  loggedIn,
);

journey(
  'the lobby can still be used after a tap that opens nothing',
  async player => {
    const { switches } = player.practice;
    await tapAndSettle(player, '#homeCash');
    // The request goes out but gets no answer, so the client has to give up by itself and tell the
    // player.
    switches.slow['OpenTable'] = 100_000;
    await player.tap('#mainGrid Hydra');
    await player.sent('<OpenTable');
    await player.see('STR_LOBBY_NO_ANSWER', 20_000);

    await tapAndSettle(player, '#filterTabsBar Tournaments');
    player.wire.clear();
    await player.tap('#tournamentsGrid #title');
    await settle(player);
    // Here the server does answer, but with a refusal. The tap on the other tab then shows that
    // the lobby isn't stuck waiting for the table: it must request a list again.
    switches.sendFrame('<Error code="030" description="Not for you"/>', LOBBY);
    await settle(player);
    await player.tap('#filterTabsBar Cash');
    await player.sent(LIST);

    // The player can go back even if the server refuses the list.
    switches.slow['GetTournaments'] = 100_000;
    await tapAndSettle(player, '#buttonFilters', '#filterTabsBar Tournaments');
    player.wire.clear();
    await player.tap('#buttonBack');
    await player.sent('<GetTournaments');
    switches.sendFrame('<Error code="030" description="Not now"/>', LOBBY);
    await player.see('#listLoading');
  },
  loggedIn,
);

/**
 * The house takes both seats, so nobody can sit down and the group leads to its waiting list. Each
 * stack of 2000 is 100 big blinds of 20.
 */
const fullTable = (id: string) =>
  customTable({ id, name: 'Twins', seats: 2, small: 10, big: 20, house: { 0: 20_00, 1: 20_00 } });

journey(
  'tables of one kind form a group with one waiting list',
  async player => {
    await tapAndSettle(player, '#homeCash', '#buttonFilters', '#listing', 'STR_FILTER_LISTING_GROUPS');
    await tapAndSettle(player, '#buttonBack', '#buttonBack');
    await player.sent('<GetTableGroups');
    await player.see('#mainGrid Twins');
    // Two tables with this name exist, so a single title proves that they are shown as one group.
    expect((await player.all('#mainGrid #title')).map(({ text }) => text)).toEqual(['Twins']);
    await player.picture('groups');
    await player.tap('#mainGrid #title');
    await player.sent('<OpenTablesGroup');
    await player.tap('#buttonAccept');
    await player.see('STR_DLG_GROUP_WAITING_TITLE');
    await player.picture('waiting list');
    await player.tap('Yes');
    // The sign of `change` tells the direction: 1 when the player joins the waiting list, and -1
    // below when they leave it.
    await player.received(/<TableGroupWaitingListUpdate [^>]*change="1"/);

    // The player waits at a table of the group, and leaves the waiting list there.
    await shadeGone(player);
    await player.picture('waiting at a table of the group');
    await player.tap('#buttonGameGroup');
    await player.sent('<LeaveTableGroupWaitingList');
    await player.received(/<TableGroupWaitingListUpdate [^>]*change="-1"/);
    await player.see('#buttonGameSit');
  },
  {
    ...loggedIn,
    practice: {
      tables: ['1', '2'].map(fullTable),
      features: { orvaneFeatures: [...FEATURES.orvaneFeatures, 'CLIENT_TABLE_GROUP_VIEW'] },
    },
  },
);
