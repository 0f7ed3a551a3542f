/*
 * Plays two clients against one practice world: one founds a clan and the other joins it by its
 * id. Chips move from the clan to the members, over a table, and back, and each step checks a
 * balance that follows from the previous one. The clan starts with 100,000 and must end with
 * 100,000, whoever wins the hand. The steps depend on each other, so their order can't change.
 */
import { expect } from 'vitest';
import { buyChips, holdHands, playTurn, takeSeat } from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { actOn, backToLobby, clanOf, go, openClans, transfer } from './inClan';
import { atRest } from './logIn';

/**
 * Ends when the clan's list of tables rests on the screen, so the next step can use the lobby at
 * once.
 */
async function leaveToClan(player: Player): Promise<void> {
  await player.tap('#buttonMenu');
  await player.tap('#btnLeaveTable');
  await player.tap('#interaction Leave');
  await atRest(player, '#tablesSort');
}

journey(
  'two friends create a clan, distribute its chips, play with them and get them back',
  async player => {
    const anna = await player.second('anna');
    await openClans(player);
    await player.tap('#buttonCreate');
    await player.tap('#buttonAccept');
    await player.type('#inputName', 'Card Sharks');
    await player.picture('create');
    await go(player, '#buttonAccept', '#buttonAddTable');
    await player.see('100,000');
    // Without a name, the client sent no request.
    expect(player.wire.sent('<CreateClan')).toHaveLength(1);
    const clan = clanOf(player, 'Card Sharks');

    await openClans(anna);
    await anna.see('STR_CLANS_NONE');
    await anna.tap('#buttonFind');
    await anna.type('#interaction #input', clan.id);
    await anna.press('Enter');
    await anna.tap('STR_CLANS_ACTION_JOIN');
    await anna.received('<ClanJoinRequestSent');

    await go(player, '#buttonMembers', '#buttonRequests');
    await player.tap('#buttonRequests');
    await actOn(player, 'anna', 'Accept');
    await player.see('STR_CLANS_NO_REQUESTS');
    await backToLobby(player);
    await go(player, '#buttonTransfer', '#totalBalance');
    // Sends 500 to each of the two, 1,000 together, which leaves the clan 99,000 of its 100,000.
    await transfer(player, '#buttonSendOut', ['player', 'anna'], '1,000', 500);
    await player.see('#totalBalance 1,000');
    await backToLobby(player);
    await player.see('#balance 99,000');

    await player.tap('#buttonAddTable');
    await player.type('#inputName', 'Reef');
    await player.tap('#selectorStakes');
    await player.tap('5/10');
    await player.picture('new table');
    await player.tap('#buttonAccept');
    await player.tap('#tablesList Reef');
    await player.see('#seatsBuilder');
    await takeSeat(player, 400);

    // Anna is a member now, so the search opens the clan's lobby directly.
    await anna.tap('#buttonFind');
    await anna.type('#interaction #input', clan.id);
    await go(anna, '#buttonAccept', '#tablesList Reef');
    await anna.see('#balance 500');
    await anna.tap('#tablesList Reef');
    await anna.tap('#buttonGameSit');
    await buyChips(anna, 400);

    // The journey has just created this table, so it is the last in the world's list.
    const table = player.practice.world.tables.at(-1)!;
    // The seat becomes a string because `until` waits for a truthy value: seat 0 would look like
    // no turn, but "0" passes.
    const seat = await player.until(
      'a turn',
      () => table.dealer.hand && [...table.dealer.turns.keys()].map(String)[0],
    );
    const loser = table.seats[Number(seat)]!.profile.nickname === 'anna' ? anna : player;
    // Called after the hand has begun, to hold back the next one. Another hand would take new
    // blinds and change the balances.
    holdHands(player, 'Reef');
    await playTurn(loser, 'fold');
    await player.until('the hand to end', () => !table.dealer.hand);
    for (const each of [anna, player]) await leaveToClan(each);
    // At 5/10 with two players, the small blind acts first. Folding costs it 5 of its 500 chips,
    // so the loser keeps 495 and the other has 505.
    const annasChips = loser === anna ? 495 : 505;
    await anna.see(`#balance ${annasChips}`);

    await go(player, '#buttonTransfer', '#totalBalance');
    await player.see(`#membersList ${annasChips}`);
    // Claims back 495 + 505 = 1,000, the same sum whoever folded.
    await transfer(player, '#buttonClaimBack', ['player', 'anna'], '1,000');
    await player.tap('#buttonTransfersHistory');
    await player.see(`#transferHistoryList -${annasChips}`);
    await player.see(`#transferHistoryList -${1000 - annasChips}`);
    await player.picture('history');
    await backToLobby(player);
    await player.see('#balance 100,000');
    // Checks the world as well, since the screens show just what the client was told.
    expect(clan.members.map(member => clan.chipsOf(member))).toEqual([0, 0]);

    // A plain member finds their own transfers behind the edit page, and not through the transfer
    // button.
    await go(anna, '#buttonEdit', '#btnOk');
    await go(anna, '#btnOk', '#transfersHistory');
    await anna.see(`#transfersHistory -${annasChips}`);
    await anna.see('#transfersHistory STR_CLANS_HISTORY_SENT');
    await go(anna, '#buttonBack', '#btnOk');
    await backToLobby(anna);

    await go(player, '#buttonMembers', '#buttonRequests');
    // The second player is in the clan's lobby at this moment and must be taken out of it without
    // a tap.
    await actOn(player, 'anna', 'Remove');
    await anna.see('STR_CLANS_NONE');
    await anna.gone('#tablesSort');
  },
  { loggedIn: true, practice: { times: { turn: 120_000, buyIn: 120_000 } } },
);
