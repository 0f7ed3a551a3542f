/*
 * Plays one scripted hand at a two-seat practice table and checks what it changes in the contests.
 * The contest details and the points balance are read before and after the hand, so the checks
 * rest on differences as well as fixed places. The account's language is set before login, and
 * registration comes before the first read of the hand contest, because an unregistered player has
 * no result there.
 */
import { expect, it } from 'vitest';
import { customTable } from '../lobby/games';
import { startPractice } from '../startPractice';
import { TestPlayer } from '../testPlayer';

it("a hand earns points and a better place in the contests, and the texts are in the player's language", async () => {
  const table = customTable({
    seats: 2,
    house: { 1: 20_00 },
    scripts: [
      { button: 0, cards: { 0: 'ah ad', 1: 'kh kd' }, board: 'as ac 7d 2h 3c', moves: { 1: 'call, all-in' } },
    ],
  });
  const practice = await startPractice({ instant: true, tables: [table] });
  const [account] = practice.world.accounts.all;
  account!.language = 'es';
  const player = await TestPlayer.logIn(practice);
  const lobby = await player.open('EnterLobby', { name: 'POKER' });
  await lobby.ask('RegisterInContest', 'RegisteredInContest', { id: 'hands' });
  // Only a mission contest has active missions, so that part is optional. The player's own result
  // must exist, or reading its attributes fails.
  const read = async (id: string) => {
    const { attributes, children } = await lobby.ask('GetContestDetails', 'ContestDetails', { id });
    const inside = (name: string) => children.find(child => child.name === name)!;
    return {
      name: attributes.name,
      own: inside('MyResults').attributes,
      missions: inside('ActiveMissions')?.children.map(({ attributes: { progressValue } }) => progressValue),
    };
  };
  const points = async () =>
    Number((await lobby.ask('GetCpExchangeInfo', 'CpExchangeInfo')).attributes.amount);
  const before = await read('race');
  const pointsBefore = await points();
  expect(await read('hands')).toMatchObject({ name: 'Mano de la semana', own: { place: '7' } });

  const socket = await player.sit(table.id, 20, 0);
  // The watcher calls or checks whenever the table offers it, so the hand reaches showdown without
  // further steps.
  socket.watch = ({ name, children }) => {
    const actions = children.find(child => child.name === 'Actions')?.children ?? [];
    const stay = actions.find(action => /^(Call|Check)$/.test(action.name));
    if (name === 'ActiveChange' && stay) socket.send(stay.name, { amount: stay.attributes.amount ?? 0 });
  };
  await socket.next('EndHand');
  // Four aces lose only to the two straight flushes of the house players, which gives place 3.
  expect(await read('hands')).toMatchObject({ own: { place: '3' } });
  expect(await points()).toBe(pointsBefore + 5);
  const after = await read('race');
  expect(Number(after.own.points)).toBeGreaterThan(Number(before.own.points));
  expect([before.missions, after.missions]).toEqual([
    ['320', '2'],
    ['321', '3'],
  ]);
  await practice.close();
});
