/*
 * Plays hands through the client against a practice server, one table per case, and compares both
 * sides. A case starts a server with that table alone, seats a player, and plays until the changes
 * expected from `SHOWS` have been heard. Then it checks faults, differences in state, logged
 * errors and the total of money. The server sits in a shared variable, so that the hook after each
 * test closes it even if the case failed.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { OPEN_FACE_TABLES, TABLES } from '../../practice/lobby/games';
import { startPractice, type Practice } from '../../practice/startPractice';
import { QVLog } from '../../src/core/log/QVLog';
import { SupportedGames } from '../../src/sessions/games/SupportedGames';
import { HeadlessPlayer } from './HeadlessPlayer';

let practice: Practice | undefined;

afterEach(async () => {
  await practice?.close();
  vi.unstubAllGlobals();
});

/** The special changes of each table. Changes by players are without "PlayerAction". */
const SHOWS: Record<string, string> = {
  Orion: 'DetermineDealer ActiveChangeComplete HudChange Muck',
  Hydra: 'PostAnte',
  Taurus: 'PostStraddle SkipStraddle PostRestraddle',
  Phoenix: 'ChooseMultiBoards AcceptMultiBoards MultiBoardsChosen BoardsNumberChanged',
  Triangulum: 'BoardsNumberChanged',
  Scutum: 'BuyInsurance',
  Fornax: 'BombPotChange PostBombPotAnte',
  Aquila: 'JackpotFeeChange JackpotPayout BadBeatJackpot',
  Ara: 'SynchronousActions Discard',
  Libra: 'LowCombinationChange',
  Pictor: 'ChangeCards ChangedCards',
  Corvus: 'PostOverBlind Parole',
  Grus: 'NewRound ChangedCards',
  Indus: 'Boot Blind SeeCards Chaal Pack SideShow SideShowAccept SideShowWinner',
  Lupus: 'PostBlind SkipBlind ShowCards Open AcceptSeka RejectSeka SekaRound DiscardAllCards',
};

/**
 * A table without tags needs only `lively`. One with tags must also have an entry in `SHOWS`.
 */
const kinds = TABLES.filter(({ lively, tags, name }) => lively && (!tags || name in SHOWS));

it('the practice server offers every game of the client', () => {
  const offered = new Set([...kinds, ...OPEN_FACE_TABLES].map(({ rules }) => rules.game));
  const missing = SupportedGames.instance.getSupportedGamesList().filter(game => !offered.has(game));
  expect(missing).toEqual([]);
});

it.each(kinds.map(table => [table.name, table.rules.game, table] as const))(
  "updates its state of %s (%s) from changes, and it stays equal to the server's",
  async (name, _, table) => {
    vi.stubGlobal('console', { ...console, log: () => undefined, error: () => undefined });
    QVLog.clearLogs();
    practice = await startPractice({ seed: 'games', instant: true, tables: [table] });
    const { url, player: login, world } = practice;
    const accounts = [...world.accounts.all];
    accounts[0]!.cash[table.wallet] = 100_000_00;
    // Counts accounts, table and house together, so a bet or a rake moves money without changing
    // the sum. The first balance must be set before `before` is taken.
    const money = () =>
      accounts.reduce(
        (sum, { cash }) => sum + cash[table.wallet]!,
        world.tables[0]!.total + world.house[table.wallet]!,
      );
    const before = money();
    const player = await HeadlessPlayer.sitDown(
      url.slice(0, -1),
      login.name,
      login.password,
      table.wallet,
      13,
    );
    // Without an entry in `SHOWS`, `trim` removes the last space. Otherwise `split` would add an
    // empty name to the wanted ones.
    const wanted = `Show Winners ${SHOWS[name] ?? ''}`.trim().split(' ');
    const missing = () =>
      wanted.filter(each => !player.heard.has(each) && !player.heard.has(`PlayerAction${each}`));
    try {
      // The first call passes 15. While a change is missing, 30, 45 and so on follow, up to 285.
      for (let hands = 15; hands === 15 || (hands < 300 && missing().length > 0); hands += 15)
        await player.play(hands);
    } finally {
      player.leave();
    }
    expect(player.count.faults).toEqual([]);
    expect(player.differences.slice(0, 2)).toEqual([]);
    expect(missing()).toEqual([]);
    expect(
      Object.values(QVLog.getLogs())
        .flat()
        .filter(line => /\b(ERROR|FATAL)\b/.test(line)),
    ).toEqual([]);
    // A true `flipOut` adds 1, so such a table passes without any decision by the player.
    expect(player.decisions + Number(table.flipOut ?? 0)).toBeGreaterThan(0);
    expect(money()).toBe(before);
  },
);
