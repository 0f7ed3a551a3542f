// Journeys of a player who watches a table without a seat.
import { GAMES } from '../../practice/rules/GameRules';
import { atTable, comeTo, tell, tellState } from './atTable';
import { journey } from './driver/journey';

const act = (seat: number, action: string) => `<PlayerAction seat="${seat}"><${action}/></PlayerAction>`;
const bombPot = (time: number) => `<BombPotChange amount="3" animationTimeout="${time}"/>`;

journey(
  'a player watches a full table with a password from its waiting list, through bomb pots',
  async player => {
    // The house holds both seats, so the player can't sit down, and the button leads to the
    // waiting list instead.
    await comeTo(player);
    await player.type('#inputPass', 'secret');
    await player.press('Enter');
    await player.gone('#inputPass');
    await player.tap('#buttonGameGroup');
    await player.see('#waitListLink Your position: 1');
    await player.picture('on the waiting list');
    // The same button now takes the player off the list.
    await player.tap('#buttonGameGroup');
    await player.sent('<LeaveWaitingList');
    await player.gone('#waitListLink Your place');

    // A new state without the ban ends it.
    tell(player, '<Ban/>');
    await player.see('STR_BAN_MESSAGE');
    tellState(player);
    await player.gone('STR_BAN_MESSAGE');

    const sideShow = [act(0, 'SideShow seat="1" amount="0.4"'), act(1, 'SideShowAccept seat="1"')];
    // The side show's 0.4 and the Chaal's 0.2 make up the $0.60 on the label. The bomb pot's
    // amount of 3 isn't part of it.
    tell(player, bombPot(500), ...sideShow, act(1, 'SideShowWinner'), act(1, 'Chaal amount="0.2"'));
    await player.see('#totalPotLabel $0.60');
    // The long timeout keeps the banner up until it is found and the picture is taken. With 500,
    // it could be gone before.
    tell(player, bombPot(600_000));
    // The banner is recognised by its type among the displayed objects.
    await player.until('the banner', async () =>
      (await player.page.evaluate(() => globalThis.probe.look())).some(({ type }) => type === 'ServerSpine'),
    );
    await player.picture('bomb pot');
  },
  atTable({
    rules: GAMES.TEEN_PATTI,
    seats: 2,
    small: 20,
    big: 20,
    house: { 0: 20_00, 1: 20_00 },
    password: 'secret',
  }),
);
