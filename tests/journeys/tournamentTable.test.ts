/*
 * Plays tournaments at the table, from the first hand to a prize, a rematch, a re-entry or a deal.
 * Scripts fix the button, the cards and the moves of the house players, so the player's own call
 * or fold decides how a hand ends. Between hands, the journeys steer the practice tournament
 * directly: they raise the level, empty stacks or close tables, and then check what the client
 * shows. Most waits are there to keep the two sides in step, because a move made too early would
 * land in the wrong hand. One journey sends its own knockout message instead and measures when
 * each effect appears.
 */
import { expect } from 'vitest';
import type { Script } from '../../practice/table/Script';
import { awaitTurn, playTurn, tell } from './atTable';
import { journey } from './driver/journey';
import { FOR_EVER, HELD_CLOCK, inTournament, start, STEP, watch } from './inTournament';
import { accountOf, atRest } from './logIn';

/** The house player on the button goes all-in with kings, and the player has aces. */
const shove = (seat: number, moves: Script['moves'] = {}): Script => ({
  button: seat,
  cards: { 0: 'ah ad', [seat]: 'kh kd' },
  board: '2c 7d 9s 3h 4c',
  moves: { [seat]: 'all-in', ...moves },
});

// In the first hand seat 1 goes all-in and seat 2 folds; in the second, seat 2 goes all-in. The
// player calls both times with aces, which removes one opponent per hand.
journey(
  'a sit-and-go is played through a new level and two knockouts until the prize',
  async player => {
    const { cash } = accountOf(player);
    const tournament = await start(player);
    // Read after start, so the difference at the end holds the winnings and nothing that was paid
    // to enter.
    const before = cash['USD']!;
    await awaitTurn(player);
    await player.see(/\(time\) 1 .* 1 \| \$15/);
    // Raised while the player's turn is open, so the display has to change from level 1 to level 2
    // in the middle of a hand.
    tournament.nextLevel();
    await player.see(/\(time\) 2 /);
    await player.picture('sit-and-go');

    await playTurn(player, 'call');
    await player.received('<KnockoutPayouts');
    // Waits until the first opponent is out. Otherwise, the second call could be meant for the
    // hand that is still finishing.
    await player.until('the second hand', () => tournament.field.remaining === 2);
    await playTurn(player, 'call');
    await player.see('STR_ALERT_TOOK_WINNER', 60_000);
    // Three buy-ins of 5, and three bounties of 4.
    await player.see('#cashPrizeValue $15');
    // There are two knockouts but three bounties, so the winner's own bounty is part of the sum.
    await player.see('#koPrizeValue $12');
    await player.see('#totalWinValue $27');
    await player.picture('result');
    expect(cash['USD']! - before).toBe(27_00);

    // Starts listening before the tap, as the download could otherwise begin unnoticed. The
    // promise is awaited after the tap, because awaiting it here would block the tap that causes
    // the download.
    const saved = player.page.waitForEvent('download');
    await player.tap('#buttonShare');
    expect((await saved).suggestedFilename()).toMatch(/\.png$/);
    await player.tap('#buttonPlayNext');
    await player.sent('<GetTournamentsBySettings');
  },
  inTournament(
    { seats: 3, knockout: { bounty: 4_00, percent: 50 }, scripts: [shove(1, { 2: 'fold' }), shove(2)] },
    true,
  ),
);

journey(
  'a heads-up game ends in a rematch at a new table',
  async player => {
    const { world } = player.practice;
    await start(player);
    await playTurn(player, 'call');
    await player.see('#rematchQuestion', 60_000);
    await player.see('player finishes #1 and wins $10.');
    // The tags must come back as plain text in the chat line, not as bold type.
    await player.type('#interaction #chat #input', 'once <b>more</b>?');
    await player.tap('#interaction #chat #buttonSend');
    await player.see('player: once <b>more</b>?');
    await player.picture('rematch');
    // With a rematch on offer, the question replaces the usual result window.
    expect(await player.sees('#totalWinValue')).toBe(false);

    await player.tap('#buttonAccept');
    await player.sent('<AcceptRematch type="BALANCE"');
    // Searches from the end for a tournament that is seating, so the finished one isn't taken. The
    // journey keeps the match to steer the new tournament.
    const again = await player.until('the rematch', () =>
      world.tournaments.findLast(each => each.status === 'SEATING'),
    );
    await player.gone('#rematchQuestion');
    // The new table is in front before the first hand, so there is no notice about it.
    await player.see(/\(person\) 2\/2/);
    await player.gone('Test has started. Tap to go to your table.');
    // Comes after the checks on the new table, which need the time before the first hand.
    again.nextLevel();
    await awaitTurn(player);
    // The old table has closed automatically.
    await player.until('one table', async () => (await player.all('#miniTable')).length === 1);
  },
  inTournament({ seats: 2, rematch: true, scripts: [shove(1)] }, true),
);

journey(
  'a player who wants no rematch leaves through the menu, and sees the tournament',
  async player => {
    await start(player);
    await playTurn(player, 'call');
    await player.see('#rematchQuestion', 60_000);
    await player.tap('No, thanks');
    // Until then, the client asks a player who leaves.
    await player.received('<RematchRejected/>');
    await player.tap('#buttonMenu');
    await player.tap('#btnLeaveTable');
    // The prize pool of two buy-ins of 5 identifies the tournament, and the absence of a small
    // table shows that the player has really left.
    await player.see('#mainInfo $10');
    expect(await player.sees('#miniTable')).toBe(false);
  },
  inTournament({ seats: 2, rematch: true, scripts: [shove(1)] }, true),
);

journey(
  'the lobby shows a prize that the player wins while they are there, even if the table closes',
  async player => {
    const tournament = await start(player, ({ clock }) => clock.advance());
    await player.tap('#buttonMenu');
    await player.tap('Lobby');
    // The player has to be in the lobby before the tournament ends, since the journey is about a
    // result that arrives there.
    await atRest(player, '#homeCash');
    // Three of the four players lose their chips at the same moment, without a hand. None of them
    // is ahead of the others, so they share places 2 to 4 and the prizes for them.
    for (const entry of tournament.field.entries.slice(0, 3)) entry.stack = 0;
    tournament.review();
    // Closes the tables after the review has settled the places. The result must stay visible
    // although its table is gone.
    for (const table of tournament.tables) table.close();
    await player.see('#totalWinValue $2.3');
    await player.see(/2-4 (of|de) 4$/);
  },
  inTournament({ seats: 4, breaks: { every: 1, length: FOR_EVER } }),
);

journey(
  'a player who is out during late registration enters again, and leaves the old table',
  async player => {
    // The script swaps the cards of shove: the player holds kings and seat 1 has aces, so calling
    // the all-in puts the player out.
    const tournament = await start(player);
    await awaitTurn(player);
    // During the break, no new hand closes the result.
    tournament.nextLevel();
    await playTurn(player, 'call');
    await player.see('STR_RESULT_LATE', 60_000);
    await player.tap('Re-enter for $5.50');
    await player.tap('#interaction #buttonRegister');
    // The first entry stays in the field, so a re-entry makes two for the same account. That is
    // also the most the options allow.
    await player.until('the second entry', () => tournament.field.of(accountOf(player)).length === 2);
    await player.see('#tournamentStatus');
    // The break is set to last for ever, so the test has to move the tournament on before a new
    // hand can come.
    tournament.nextLevel();
    await awaitTurn(player);
    // The player sat down twice, but the table of the first entry must not remain open beside the
    // new one.
    expect(await player.all('#miniTable')).toHaveLength(1);
  },
  inTournament(
    {
      seats: 3,
      startsIn: 60,
      company: 2,
      lateLevels: 2,
      breaks: { every: 1, length: FOR_EVER },
      entries: { type: 'RE_ENTRY', most: 2 },
      players: { least: 3, most: 9 },
      scripts: [{ ...shove(1, { 2: 'fold' }), cards: { 0: 'kh kd', 1: 'ah ad' } }],
    },
    true,
  ),
);

// The three timeouts in the message follow one another: the bounty comes after 2000 ms, the
// jackpot after 2000 + 1500 = 3500 ms, and play goes on after 3500 + 1000 = 4500 ms.
journey(
  'a knockout shows its cross, after 2 s the bounty, after 3.5 s the jackpot, and 1 s later the game continues',
  async player => {
    await start(player);
    await awaitTurn(player);
    const payout = '<KnockoutPayout busted="4" seat="0" amount="5" selfBountyChange="5"/>';
    const jackpot = '<BountyJpWin busted="4"><Winner seat="0" prize="1250"/></BountyJpWin>';
    const times =
      'bustedPlayerAnimationTimeout="2000" koAnimationTimeout="1500" bountyJpAnimationTimeout="1000"';
    const knockout = `<KnockoutPayouts ${times}><Knockout busted="4" winners="0"/>${payout}
      <KnockoutBounty seat="0" amount="10"/>${jackpot}</KnockoutPayouts>`;
    // The dealer message is sent right behind the knockout. The chip should stay where it is until
    // the animations are over, so its move marks the moment when the game continues.
    const change = () => tell(player, knockout, '<Dealer number="1"/>');
    // Watches for 5000 ms, which leaves room after the last effect at 4500 ms.
    const changes = await watch(player, change, 5000, async () => {
      const seen = await player.page.evaluate(() => globalThis.probe.look());
      return {
        cross: seen.some(({ name }) => name.includes('busted-cross')),
        bounty: seen.some(({ text }) => text === '+$5'),
        jackpot: seen.some(({ skin }) => skin === 'jackpotBountyMain'),
        dealer: seen.find(({ name }) => name === 'dealerChipControl')!.box.y,
      };
    });
    // Gives the time of the first change that fits. If there is none, NaN makes the comparison
    // below fail, so a missing effect can't pass as punctual.
    const when = (shows: (seen: (typeof changes)[number]['seen']) => boolean) =>
      changes.find(({ seen }) => shows(seen))?.at ?? NaN;
    const crossed = when(({ cross }) => cross);
    // Compares with the chip's height at the first look, so any move counts, wherever the new
    // dealer sits.
    const dealer = when(seen => seen.dealer !== changes[0]!.seen.dealer);
    // Times are measured from the cross and not from sending, so the delay before the knockout
    // appears doesn't matter.
    expect(Math.abs(when(({ bounty }) => bounty) - crossed - 2000)).toBeLessThanOrEqual(STEP);
    expect(Math.abs(when(({ jackpot }) => jackpot) - crossed - 3500)).toBeLessThanOrEqual(STEP);
    expect(Math.abs(dealer - crossed - 4500)).toBeLessThanOrEqual(STEP);
  },
  { ...inTournament({ seats: 6, knockout: { bounty: 5_00, percent: 50 } }, true), ...HELD_CLOCK },
);

const ALL_FOLD = { 1: 'fold', 2: 'fold' };

// Eight house players and the player make the nine that are required, which fills three tables of
// three seats. The first script costs the player all chips, and in the second everyone folds.
journey(
  'three tables: a rebuy, a break with an add-on, a move, and a deal at the final table',
  async player => {
    const tournament = await start(player, ({ tables }) => {
      // The other tables wait, so that the test knows who sits there.
      for (const table of tables.slice(1)) table.question = { toXml: () => '' };
    });
    const { field } = tournament;
    const others = tournament.tables.slice(1);
    const [next] = others;
    // The same entry is followed to the end: its rebuys, add-ons, table and deal are all read from
    // this object.
    const entry = field.of(accountOf(player))[0]!;

    await playTurn(player, 'call');
    await player.see('#rebuyList', 60_000);
    await player.tap('#buttonAccept');
    await player.until('the rebuy', () => entry.rebuys === 1);

    await awaitTurn(player);
    // Raised during the hand, so the break can begin once the player has folded and the hand is
    // over.
    tournament.nextLevel();
    await playTurn(player, 'fold');
    await player.see('Play resumes in', 60_000);
    await player.picture('break');
    await player.tap('Tap to buy them.');
    await player.see('#rebuyList');
    await player.tap('#buttonAccept');
    await player.until('the add-on', () => entry.addons === 1);

    // Only two players at the next table keep their chips.
    const rivals = next!.entries.slice(1);
    // Six of the nine players lose their chips, which leaves the player and two rivals. Three
    // players fit at one table, so the player has to move. This happens before the other tables
    // are released, so they don't play on with the old stacks.
    for (const other of field.alive) if (other !== entry && !rivals.includes(other)) other.stack = 0;
    for (const table of others) table.question = undefined;
    // The two scripts from the options have been used by now. This one fixes the button for the
    // next hand and leaves the moves open.
    tournament.scripts.push({ button: 0, moves: {} });
    tournament.nextLevel();
    await player.received('code="034"');
    await player.see(rivals[0]!.profile.nickname);
    await awaitTurn(player);
    // The player must have changed tables and still be in the tournament. The table number alone
    // wouldn't show that.
    expect([entry.tableId, entry.out]).toEqual([next!.id, false]);

    await player.tap('#gameSettings #buttonOpen');
    // Accepts plain and shortened numbers, such as 25/50 or 1.5K/3K, and waits because the text
    // may not be filled in when the menu opens.
    await player.until('the blinds in the menu', async () =>
      /^[\d,.K]+\/[\d,.K]+/.test((await player.texts('#level')).join('')),
    );
    await player.tap('#gameSettingMakeDeal');
    await player.sent('<MakeDeal');
    await player.tap('#gameSettings #buttonOpen');
    // Folding ends the player's part in the hand, and the window for the deal is expected after
    // it.
    await playTurn(player, 'fold');

    await player.see('STR_DEALMAKING_LEADER_CAPTION', 60_000);
    await player.type('#interaction #chat #input', 'equal shares?');
    await player.press('Enter');
    await player.see('Fine by me.');
    await player.tap('STR_EQUAL');
    // Waits until the server has confirmed the equal split. Accepting earlier could submit another
    // type of deal.
    await player.received('<DealState dealType="EQUAL"');
    await player.picture('deal');
    await player.tap('#buttonAccept');
    await player.sent('<SubmitDeal dealType="EQUAL"');
    await player.see('#totalWinValue');
    expect(entry.dealt).toBe(true);
  },
  inTournament(
    {
      seats: 3,
      startsIn: 60,
      company: 8,
      players: { least: 9, most: 9 },
      rebuy: { cost: 5_00, fee: 0, chips: 500, count: 3, levels: 1 },
      addon: { cost: 5_00, fee: 0, chips: 1000 },
      breaks: { every: 9, length: FOR_EVER },
      dealMaking: true,
      scripts: [
        { ...shove(1, { 2: 'fold' }), cards: { 0: 'kh kd', 1: 'ah ad' } },
        { button: 0, moves: ALL_FOLD },
      ],
    },
    true,
  ),
);
