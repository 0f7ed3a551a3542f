/*
 * Gives hostile texts to everything that people can name or write, and checks that the client
 * shows them literally. The texts go into the practice world before the login, so that the client
 * receives them from the start. The player then walks through the clan, a tournament and a table
 * with its chat, and see waits for the exact text in each place. Meanwhile, listeners collect
 * whatever a text manages to open, and that list must be empty at the end.
 */
import { join } from 'node:path';
import { afterAll, expect, inject } from 'vitest';
import { PEOPLE } from '../../practice/house/people';
import { customTable } from '../../practice/lobby/games';
import { customTournament } from '../../practice/tournaments/kinds';
import { escape, xml } from '../../practice/xml';
import { root } from '../../tools/install.mjs';
import { awaitTurn, comeTo, playTurn, takeSeat, tableOf, tell } from '../journeys/atTable';
import { play } from '../journeys/driver/play';
import type { Player } from '../journeys/driver/Player';
import { clanOf, go } from '../journeys/inClan';
import { inContainer, startContainer } from '../journeys/inContainer';
import { atRest, logIn } from '../journeys/logIn';
import { findLobby } from './findLobby';
import { isLong, ON_A_SLOW_MACHINE, rounds } from './rounds';
import { PLAYER, watchSecrets } from './secrets';

/**
 * The listener for requests looks for this same name. The domain "test" is reserved, so a request
 * that does go out reaches no real site.
 */
const EVIL = 'evil.test';
/** Texts of players who try to attack the client. */
const TEXTS = [
  `<img src="http://${EVIL}/a" onerror="fetch('//${EVIL}/b')">`,
  `</b><a href="javascript:alert('${EVIL}')"><b>Click</b></a>`,
  '{locale|STR_LOGIN} {{nick}} {currency|5|USD} $$global %1',
  `http://${EVIL}/c & ]]> <!-- "' | \\n`,
  '<font size="90" color="#ff0000">BIG (smile) :-)',
  'Wm'.repeat(250),
];
/**
 * The house takes seats 1 to 5, which leaves seat 0 to the player.
 */
const TABLE = customTable({ seats: 6, house: { 1: 20_00, 2: 20_00, 3: 20_00, 4: 20_00, 5: 20_00 } });
/** Aces against kings, so that the player wins in one hand. */
const TOURNAMENT = customTournament({
  seats: 2,
  startsIn: 60,
  company: 1,
  players: { least: 2, most: 9 },
  seating: 3_600_000,
  scripts: [
    { button: 1, cards: { 0: 'ah ad', 1: 'kh kd' }, board: '2c 7d 9s 3h 4c', moves: { 1: 'all-in' } },
  ],
});

/** Later journeys in this process need the original names of the house players. */
const people = PEOPLE.map(person => ({ ...person }));
// Copies the old values back into the same objects, because other modules hold references to them.
afterAll(() => people.forEach((person, at) => Object.assign(PEOPLE[at]!, person)));

rounds('texts', 1, async random => {
  const text = () => random.pick(TEXTS);
  // Changes the shared list itself, so this has to happen before play starts the practice.
  for (const person of PEOPLE) Object.assign(person, { nickname: text(), city: text() });

  const act = async (player: Player) => {
    const { page, practice } = player;
    const checkSecrets = watchSecrets(player);
    const opened: string[] = [];
    page.on('request', request => void (request.url().includes(EVIL) && opened.push(request.url())));
    page.on('popup', popup => void opened.push(popup.url()));
    page.on('dialog', dialog => void opened.push(dialog.message()));
    // The third text looks like a placeholder of the client, so messages about it are expected.
    // The pattern also covers a text that was cut off: STR_LOGIN has nine characters, and
    // "{locale|STR_LO" ends after six of them.
    player.expectFault('{locale|STR_LOGIN}', /"\{locale\|\w{0,9}"/, ...ON_A_SLOW_MACHINE);
    /** Waits until an element shows the exact text. The end may be cut off. */
    const see = (place: string, typed: string) =>
      player.until(`${place} to show ${typed}`, async () =>
        (await player.texts(place)).some(shown => shown.includes(typed)),
      );
    const [account] = [...practice.world.accounts.all];
    const table = tableOf(player);
    const neighbour = table.seats[3]!.profile;
    const note = text();
    // The note belongs to the player at seat 3. It is looked up again at the end, in the panel
    // with his statistics.
    account!.notes.set(neighbour.uuid, { mark: '2', text: note });
    // Object.assign changes the clan in place and returns it, so the practice and the checks below
    // use the same names.
    const clan = Object.assign(clanOf(player, 'Night Owls'), { name: text(), description: text() });

    const [clanTable] = clan.planned.map(settings => Object.assign(settings, { name: text() }));

    const tournament = practice.world.tournaments[0]!;
    tournament.settings.name = text();

    await logIn(player);
    await atRest(player, '#homeCash');
    await player.tap('#buttonClans');
    await see('#clansList', clan.name);
    await player.picture('clans');
    await go(player, '#clansList Director', '#tablesSort');
    await see('#tablesList', clanTable!.name);
    await player.picture('clan');
    await go(player, '#buttonMembers', '#buttonRequests');
    for (const { holder } of clan.members.slice(0, 3)) await see('#membersList', holder.nickname);
    await player.picture('members');
    await findLobby(player);

    await player.tap('#homeTournaments');
    await see('', tournament.settings.name);
    await player.picture('tournaments');
    await player.tap(tournament.settings.name);
    await player.tap('#interaction #buttonRegister');
    await player.gone('#registerList');
    await player.tap('#btnPlayers');
    await see('#gridPlayers', tournament.field.entries[0]!.profile.nickname);
    await player.picture('tournament');
    // Begins at once instead of waiting for the planned start.
    tournament.begin();
    await player.see('#tournamentStatus');
    tournament.nextLevel();
    // The script has seat 1 go all-in with kings. The board helps neither hand, so this call wins
    // with aces and ends the tournament.
    await playTurn(player, 'call');
    await player.see('STR_ALERT_TOOK_WINNER', 60_000);
    await see('#interaction', tournament.settings.name);
    await player.picture('result');
    await findLobby(player);

    await comeTo(player);
    await takeSeat(player);
    await awaitTurn(player);
    for (const seat of [1, 2, 3]) await see('#seatsBuilder', table.seats[seat]!.profile.nickname);
    // The index of a text is also its seat: six texts for seats 0 to 5. Another text would need a
    // table with more seats. The line is escaped so that its markup arrives as text and doesn't
    // break the message.
    for (const [seat, line] of TEXTS.entries())
      tell(player, xml('ChatMessage', { sender: text(), level: 'PLAYER', seat }, escape(line)));
    await player.picture('table');
    await player.tap('#buttonChat');
    await see('#chatLines', TEXTS.at(-1)!);
    for (const line of random.some(TEXTS.slice(0, -1), isLong ? 5 : 2)) {
      await player.type('#chatInput', line);
      await player.press('Enter');
      // The lines above have one of the texts as their sender. The prefix "player: " thus proves
      // that this is the line just typed.
      await see('#chatLines', `player: ${line}`);
    }
    await player.picture('chat');
    await player.tap('#buttonChat');
    await player.gone('#chatLines');
    // This point has to hit the player at seat 3, because only he has the note. If the layout of
    // the table changes, it must move, too.
    await player.tap({ x: 180, y: 42 });
    await see('#hudPanel', note);
    await player.picture('statistics');

    // Comparing the list, and not its length, makes a failure show what was opened.
    expect(opened).toEqual([]);
    await checkSecrets();
  };
  await play(act, {
    ...inContainer(startContainer, {
      practice: {
        tables: [TABLE],
        tournaments: [TOURNAMENT],
        times: { turn: 600_000 },
        player: PLAYER,
      },
    }),
    site: inject('client'),
    pictures: join(root, 'build/soak/texts'),
    takesPictures: isLong,
  });
});
