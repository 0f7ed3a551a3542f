/*
 * Leads a logged-in player through the home screen in one long journey: past the jackpots and the
 * list of tables, through the quick-seat wizard to a seat, and back home through the browser's
 * history. Taps alternate with frames that the test makes the practice server send, such as a
 * jackpot or a tournament result. Each part begins on the screen where the one before it ended, so
 * the order of the steps matters.
 */
import { expect } from 'vitest';
import { customTable } from '../../practice/lobby/games';
import { informationXml } from '../../practice/promotions/jackpots';
import { tableOf } from './atTable';
import { journey } from './driver/journey';
import { accountOf, atRest } from './logIn';

journey(
  'a tile leads past the jackpots to a seat with chips',
  async player => {
    await atRest(player, '#quickSeat_holdem');
    await player.see('#jackpotBadBeat $');
    await player.picture('home');

    const answer = informationXml('j3', { amount: 1500, chancePercent: 0.29 });
    player.practice.switches.sendFrame(answer, { place: 'lobby' });
    // A chance of 0.29 percent is 0.0029, which is shown as 29 in 10K.
    await player.see(/29 .*10K/i);
    await player.until('the reels at rest', async () => {
      // Each reel shows a single character, so the pattern accepts just one. Sorted from left to
      // right, the cells spell `$1,500` only when all six have stopped.
      const cells = (await player.all(/^[\d$,]$/)).filter(({ within }) => within.includes('jackpot'));
      return (
        cells
          .toSorted((a, b) => a.box.x - b.box.x)
          .map(({ text }) => text)
          .join('') === '$1,500'
      );
    });
    await player.see('#bigWin $412.50');
    await player.picture('jackpot');
    const pools = async () => (await player.all(/^\$(100|250|495)$/)).toSorted((a, b) => a.box.y - b.box.y);
    expect((await pools())[0]!.text).toBe('$100');
    await player.tap('#gridJackpotPool STR_JACKPOT_POOL');
    await player.until('the largest pool first', async () => (await pools())[0]!.text === '$495');
    // The point is read once, so each drag starts at the same place even after the content has
    // moved.
    const { x, y } = (await player.see('#poolTitle')).box;
    await player.until('the wins', async () => {
      if (await player.sees('#jackpotWinsList $16.90')) return true;
      // `void` turns the result into undefined, so `until` looks again after each drag.
      return void (await player.drag({ x, y }, { dy: -250 }));
    });
    await player.picture('wins');
    await player.tap('#interaction #buttonClose');
    await player.gone('#jackpotChance');

    await player.tap('#quickSeat_tables');
    await atRest(player, '#quickSeatTablesGrid Test');
    await player.picture('list');
    await player.page.evaluate(() => history.back());
    await player.gone('#btnBack');

    await player.tap('#quickSeat_holdem');
    await atRest(player, '#buttonFind $20');
    await player.see('#stakesValueLabel $0.10 / $0.20');
    player.practice.switches.notify('Come and play');
    await atRest(player, 'Come and play');
    await player.picture('wizard');
    // The notice doesn't cover the button.
    await player.tap('#buttonFind');
    expect(await player.sent('<SubmitQuickSeatWizardValues')).toContain(
      'id="holdem" stakes="0.2" seats="6" maxGames="1"',
    );
    await player.see('#seatsBuilder player');
    await player.see('#jackpot $12,480');
    // Chips are counted in cents: the $20 on the button are 2000, or 100 big blinds of 20.
    expect(tableOf(player).chipsOf(accountOf(player))).toBe(20_00);
    await player.picture('seated');

    // "Back" leads from the table to the panel and then home. It also leads home from a list. A result that has
    // arrived in the meantime is closed first.
    const back = () => player.page.evaluate(() => history.back());
    await atRest(player, '#seatsBuilder player');
    const result =
      '<TournamentPlayerRanked placeFrom="3" placeTo="3" players="9" cashPayout="12" walletType="USD"/>';
    player.practice.switches.sendFrame(result, { place: 'lobby' });
    await player.received('<TournamentPlayerRanked');
    await back();
    await atRest(player, '#totalWinValue');
    await back();
    // Each step back waits for its effect before the next one, because a second step that comes
    // too early could act on the wrong screen.
    await player.gone('#totalWinValue');
    await atRest(player, '#btnBack');
    await back();
    await player.gone('#btnBack');
    // The tabs don't cover the tile, even if a table is open.
    const top = async () => (await player.see('#jackpotBadBeat')).box.y;
    // The position of the tile stands for the scroll position of the home, and must be exactly the
    // same after the visit to the tournaments.
    const start = await top();
    await player.tap('#homeTournaments');
    await player.see('#tournamentsGrid #prize');
    await back();
    await player.see('#listTabsBar');
    await player.until('the beginning of the home', async () => (await top()) === start);
  },
  {
    loggedIn: true,
    practice: { tables: [customTable({ seats: 6, small: 10, big: 20, house: {}, jackpotFee: 1 })] },
  },
);
