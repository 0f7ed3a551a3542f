/*
 * Follows a director through the clan's lobby and counts the requests that the client sends on the
 * way. The central question is when the lobby loads its tables again: not after a quick return,
 * but after a long absence and after a lost connection. To avoid real waiting, the journey keeps
 * the client's lobby object on the window and moves its `stopTime`. The wire is cleared before
 * such a check, so that older requests don't count.
 */
import { expect } from 'vitest';
import { journey } from './driver/journey';
import { backToLobby, clanOf, enterClan, go, openClans } from './inClan';
import { APPLICATION, atRest } from './logIn';

const LOBBY = `(function find(node) {
  return node.id === 'ClanLobby' ? node : node.children.map(find).find(Boolean);
})(${APPLICATION})`;

journey(
  "a director accepts everybody, prepares a table, and finds the clan's lobby again after a lost connection",
  async player => {
    const clan = clanOf(player, 'Night Owls');
    await openClans(player);
    // The list of tables arrives while the player looks at the description.
    player.practice.switches.slow.GetSingleTables = 4000;
    await enterClan(player, clan.name);
    await go(player, '#buttonEdit', '#btnOk');
    await player.received('<SingleTables');
    player.practice.switches.slow = {};
    await backToLobby(player);
    await player.see('Owlets', 15_000);
    // `void` discards the result, because `evaluate` would otherwise have to pass the lobby object
    // out of the page.
    await player.page.evaluate(`void (window.clanLobby = ${LOBBY})`);

    /** Returns to the lobby after a simulated time, and counts the requests for tables. */
    const returnAfter = async (milliseconds: number) => {
      // For 18,000, the lobby believes that it stopped 18 seconds ago.
      await player.page.evaluate(`clanLobby.stopTime = performance.now() - ${milliseconds}`);
      player.wire.clear();
      await backToLobby(player);
      return player.wire.sent('<GetSingleTables').length;
    };
    // Kept before the approval, which empties the list of applicants.
    const waiting = clan.applicants.map(({ id }) => id);
    await go(player, '#buttonMembers', '#buttonRequests');
    await player.tap('#buttonRequests');
    await player.tap('#buttonAcceptAll');
    await player.see('STR_CLANS_NO_REQUESTS');
    // One request per applicant, and the last applicant comes first. The greedy pattern works
    // because the frame has a single quoted value.
    expect(player.wire.sent('<ApproveRequest').map(text => /"(.*)"/.exec(text)![1])).toEqual(
      waiting.toReversed(),
    );
    // A negative time, because the return must count as quick even on a slow computer.
    expect(await returnAfter(-3_600_000)).toBe(0);
    await go(player, '#buttonEdit', '#btnOk');
    // The returned count is ignored, because the request may go out after the lobby is visible.
    // The next line waits for it.
    await returnAfter(18_000);
    await player.sent('<GetSingleTables');

    const choose = async (selector: string, item: string) => {
      await player.tap(selector);
      await player.tap(item);
      await player.see(`${selector} ${item}`);
    };
    await player.tap('#buttonAddTable');
    await choose('#selectorStakes', '25/50');
    await choose('#selectorGame', 'Omaha');
    // Omaha falls back to its own stakes, and the 25/50 chosen for Hold'em return with that game.
    await player.see('#selectorStakes 1/2');
    await choose('#selectorGame', "Hold'em");
    await player.see('#selectorStakes 25/50');
    await player.type('#inputName', 'Perch');
    await player.tap('#buttonAccept');
    expect(await player.sent('<CreateTable')).toMatch(/"TEXAS_HOLDEM".* lowStake="25" highStake="50"/);
    await player.see('#tablesList Perch');

    await player.tap('#tablesList Owlets');
    await atRest(player, '#seatsBuilder');
    await player.page.goBack();
    await atRest(player, '#tablesList Perch');

    await go(player, '#buttonFilters', '#buttonReset');
    await player.tap('#hideEmpty');
    // Nobody sits at the new table, so the filter must hide it.
    await backToLobby(player);
    await player.gone('#tablesList Perch');

    // Both frames below must come from the reconnection, not from earlier visits.
    player.wire.clear();
    player.practice.switches.drop({ place: 'clan' });
    await player.sent('<EnterClanLobby');
    await player.sent('<GetSingleTables');
    await go(player, '#buttonMembers', '#buttonRequests');
  },
  { loggedIn: true },
);
