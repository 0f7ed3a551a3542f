/*
 * Journeys through the side menu, in the lobby and at a table: its entries, a report with logs,
 * contests, the exchange of points, the cashier and a promotional code. They act on the screen and
 * compare the result with three sources: what the screen shows, what went over the wire, and the
 * account in the practice server, which a journey also changes directly to prepare a case. A
 * journey is one long session, so its amounts build on each other, and the wire is cleared before
 * a step whose own messages matter. Steps also wait for a screen to vanish, so that old text can't
 * pass for new.
 */
import { BlobReader, ZipReader } from '@zip.js/zip.js';
import { expect } from 'vitest';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { atTable, awaitTurn, sitDown } from './atTable';
import { accountOf, atRest, backOutOfMenu, inMenu, openMenu, scrollTo, tapEntry } from './logIn';

/** Each menu entry, with a text that only its sub-screen shows. */
const ENTRIES = {
  '#btnCashier': '#myRealWallets $1,284.50',
  '#btnMyTables': '#labelTablesEmpty',
  '#btnPrivateTables': '#comboStakes $0.10/$0.20',
  '#btnContests': '#contestsList Spring Race',
  '#btnBonuses': '#formTitleBonusesLabel',
  '#btnCPExchange': '#labelToExchangePoints 250',
  '#btnPromoCode': '#promoCodeInput',
  '#btnGameSettings': '#setting_tableHandsStrength',
  '#btnBuyIn': '#setting_autoBuyInInput_NO_LIMIT 100',
  '#btnThemeSettings': '#themeSelector',
  '#btnReport': '#inputSendLogs',
};

/**
 * The same entry opens and closes its sub-screen. The wait for the text to disappear keeps one
 * sub-screen from being mistaken for the next, so a text must be unique to its entry.
 */
async function openEach(player: Player, entries: Record<string, string>): Promise<void> {
  for (const [entry, shown] of Object.entries(entries)) {
    await tapEntry(player, entry);
    await player.see(shown);
    await tapEntry(player, entry);
    await player.gone(shown);
  }
}

journey(
  'every entry of the menu opens and closes, in the lobby and at a table, and "back" closes them all',
  async player => {
    await atRest(player, '#homeCash');
    await openMenu(player);
    await player.tap('#buttonLevel', { x: 0.08 });
    await player.see(`#levelValue Level ${accountOf(player).level}`);
    await player.see('#prizesList');
    await player.picture('level');
    await openEach(player, ENTRIES);
    // An entry stays open here, so that "back" has a sub-screen to close as well as the menu.
    await tapEntry(player, '#btnReport');
    await player.see('#inputSendLogs');
    await backOutOfMenu(player);

    await sitDown(player, 'Test', 20);
    await awaitTurn(player);
    await player.tap('#buttonMenu');
    await player.see('#labelNick');
    // The later keys replace the texts that differ at a table: $20 of the $1,284.50 are now in the
    // stack, which leaves $1,264.50, and the list of tables is no longer empty.
    await openEach(player, {
      ...ENTRIES,
      '#btnCashier': '#myRealWallets $1,264.50',
      '#btnMyTables': '#myTables Test',
    });
    // On a computer, Escape does the same, but never leaves the table.
    await player.press('Escape');
    await player.gone('#userAvatar');
    // The menu is already closed, so this Escape has nothing left to close. The call sent by the
    // shortcut below shows that the table is still there and takes keys.
    await player.press('Escape');
    await player.press('Alt+2');
    await player.sent('<Call');
    // The next "back" leads to the lobby, and never leaves the client.
    await player.page.evaluate(() => history.back());
    await atRest(player, '#filterTabsBar');
  },
  atTable({ seats: 2, house: { 1: 20_00 }, scripts: [{ button: 0 }] }, 900_000),
);

journey(
  'a report reaches the server with its logs, even after a failure; "my tables" leads to a tournament',
  async player => {
    await atRest(player, '#homeCash');
    await openMenu(player);
    await tapEntry(player, '#btnReport');
    // An empty report would make the real one wait.
    await player.tap('#buttonSendLogs');
    await player.type('#inputSendLogs', 'The river was wet');
    const { practice } = player;
    player.expectFault('[web][logs] Fail to send', '/client/report-issue');
    // The next three requests to this path get the status 500, after which the server answers
    // normally. A later attempt can therefore succeed without another change here.
    practice.switches.faults['/client/report-issue'] = { status: 500, times: 3 };
    await player.tap('#buttonSendLogs');
    await player.see('STR_LOGS_SENDING_ERROR');
    await player.picture('failed');
    // A failure must not cost the player the text, because the second attempt sends it without
    // typing it again.
    await player.see('The river was wet');
    await player.tap('#buttonSendLogs');
    await player.see('STR_LOGS_SENDING_COMPLETE');
    // Exactly one report may arrive, although there were an empty attempt and a failed one before.
    const [archive, ...more] = accountOf(player).reports;
    expect(more).toEqual([]);
    // Reading the entries shows that the upload is a real zip archive with something in it, and
    // not just some bytes.
    expect(
      await new ZipReader(new BlobReader(new Blob([new Uint8Array(archive!)]))).getEntries(),
    ).not.toEqual([]);
    // After success, the field is emptied, unlike after the failure.
    expect(await player.sees('The river was wet')).toBe(false);

    const tournament = practice.world.tournaments.find(({ settings }) => settings.name === 'Evening Star')!;
    // The registration happens at the server and not through the client, so the list of
    // tournaments has to get it from there.
    tournament.register(accountOf(player));
    await tapEntry(player, '#btnMyTables');
    await player.tap('#myTournaments Evening Star');
    await player.gone('#userAvatar');
    await player.see('STR_TLOBBY_TAB_INFO');
    await player.picture('tournament');
  },
  { loggedIn: true },
);

journey(
  'the footer leads to contests and the cashier; the player joins a contest and exchanges points',
  async player => {
    await atRest(player, '#homeCash');
    await player.tap('STR_LOBBY_NAV_CONTESTS');
    await player.tap('Spring Race');
    await player.tap('#tabMissions');
    await player.see('Pocket rockets');
    await player.tap('#tabWinners');
    await player.see('#winnersContent $1,500');
    await player.picture('leaderboard');
    await player.tap('#buttonPrevious');

    // The button of a row only registers the player, and doesn't open the contest.
    player.wire.clear();
    await player.tap('#contestsList #register');
    await player.gone('#contestsList #register');
    // The pattern would also match a request for the details of a contest, so the single match
    // proves that the row did not open.
    expect(player.wire.sent(/ContestDetails|InContest/)).toEqual(['<RegisterInContest id="hands"/>']);
    await player.tap('Hand of the Week');
    await player.tap('#tabWinners');
    await player.see('#myCombination');
    await player.picture('hands');
    await player.tap('#buttonPrevious');

    await player.tap('Lucky Draw');
    await player.see('#ticketsList LD-1467');
    // The filter looks for the digits within the number: LD-1204 contains 12 and stays, LD-1467
    // doesn't and goes.
    await player.type('#ticketInput', '12');
    await player.gone('#ticketsList LD-1467');
    await player.see('#ticketsList LD-1204');

    // On a phone, an offer appears under the entry. The second tap must not exchange it.
    await backOutOfMenu(player);
    await openMenu(player);
    await scrollTo(player, '#btnCPExchange', '#entries');
    await player.tapTwice('#btnCPExchange');
    await player.see('#labelToExchangePoints 250');
    // $2 cost 100 points, so 250 become 150, and $23 remain of the limit. A second exchange would
    // leave 50 points, and there would be two messages.
    await player.tapTwice('#listExchange $2');
    await player.see(/\$2\D+100/);
    await player.see('#labelLimit $23');
    await player.see('#labelToExchangePoints 150');
    await player.picture('exchange');
    expect(player.wire.sent('<ExchangeCp')).toHaveLength(1);

    // If the server refuses an exchange, the screen works again and shows the remaining points.
    accountOf(player).exchanged = 25_00;
    // The whole limit of $25 counts as used at the server, while the client still shows $23 and
    // therefore sends the request, which is refused.
    await player.tap('#listExchange $1');
    await player.received('code="053"');
    await player.see('#labelLimit $0');
    // The server has its limit back, but the client still shows $0. Leaving the screen and opening
    // it again makes it ask anew; the wire is cleared in between, so the old answer doesn't count.
    accountOf(player).exchanged = 0;
    await tapEntry(player, '#btnBonuses');
    player.wire.clear();
    await tapEntry(player, '#btnCPExchange');
    // All offers are disabled until the new limit arrives.
    await player.received('<CpExchangeInfo');
    await player.tap('#listExchange $1');
    // $1 costs 50 points, so 150 become 100. The refused exchange has taken nothing.
    await player.see('#labelToExchangePoints 100');

    await backOutOfMenu(player);
    await player.tap('STR_LOBBY_NAV_CASHIER');
    // Both successful exchanges have reached the wallet: 1,284.50 + 2 + 1 = 1,287.50.
    await player.see('#myRealWallets $1,287.50');
    // The balance is lowered first, so that the reset to 10,000 is a visible change.
    accountOf(player).cash.PLAYMONEY = 5_00;
    await player.tap('#myPlayWallet #reset');
    await player.until('the play money', () => accountOf(player).cash.PLAYMONEY === 10_000_00);
    await player.picture('cashier');
  },
  { loggedIn: true },
);

journey(
  'a link brings a promotional code; after an error, the player can send another one and gets the bonus',
  async player => {
    // The inner link has its own "?" and "=", so it is encoded to stay one value in the address.
    await player.open(`#open-link=${encodeURIComponent('/go/promocode?code=abc')}`);
    await player.see('#promoCodeInput abc');
    // Taken before the tap, so the measured time is at least as long as the button was really
    // disabled.
    const start = Date.now();
    await player.tap('#promoCodeSubmit');
    await player.see('The code ABC is no longer available.');
    await player.picture('refused');
    await player.until(
      'the button to come back',
      () => inMenu(player, '#promoCodeSubmit', 'enabled'),
      40_000,
    );
    // A refused code must block the button for ten seconds or more. The wait above allows up to
    // 40, so both a missing and an endless block fail.
    expect(Date.now() - start).toBeGreaterThanOrEqual(10_000);

    await player.type('#promoCodeInput', 'welcome');
    await player.press('Enter');
    await player.see('The code WELCOME was accepted.');
    await player.see('#bonusesList $10');
    await player.picture('accepted');
  },
  { loggedIn: true },
);
