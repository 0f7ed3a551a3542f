/*
 * Grants rewards directly in the practice world, then checks both the account there and what the
 * phone's page shows. The bonus journeys can't see the animations as elements, so they evaluate
 * expressions on the client's own object tree. `scene` builds these expressions, and a journey
 * uses them to wait for an animation by name, freeze it for a picture, or hurry it. The name
 * carries the orientation and, for the random bonus, the selected card. The last journey raises
 * the level with `earn` and rotates the phone while the client shows it.
 */
import { expect } from 'vitest';
import { giveBonus } from '../../practice/promotions/bonuses';
import { earn } from '../../practice/promotions/levels';
import { atTable, holdHands, playTurn, sitDown, tableOf } from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { APPLICATION, accountOf, atRest, openMenu } from './logIn';

/**
 * Searches the whole tree depth-first. A leaf without a match yields undefined, because `find` on
 * an empty array does, and `find(Boolean)` drops such results at each level.
 */
const BUTTON = `(function find(node) {
  return node.name === 'buttonBonuses' ? node : node.children.map(find).find(Boolean);
})(${APPLICATION})`;

/** Returns a point on the vertical middle line of a portrait screen. `y` is the height in the skeleton. */
function spot({ page }: Player, y: number) {
  // `viewportSize` is null for a page without a fixed viewport, so this helper needs a page that
  // has one.
  const { width } = page.viewportSize()!;
  // The skeleton's 722 units fill the width, and the height uses the same factor. On a screen 361
  // wide, y = 612 becomes 612 * 361 / 722 = 306.
  return { x: width / 2, y: (y * width) / 722 };
}

/** The button's box includes its message, which may disappear before the touch. So this uses another element. */
async function tapBonuses(player: Player): Promise<void> {
  // The touch lands 0.7 heights to the left of the balance. With a box at x = 200, y = 10 and
  // height 40, that is the point (172, 30).
  const { box } = await player.see('#balanceInfo');
  await player.tap({ x: box.x - box.height * 0.7, y: box.y + box.height / 2 });
}

/** Reads the skeleton of a bonus scene. `speed` stops or continues its animations. */
function scene({ page }: Player, name: 'bonusesAnimation' | 'randomBonusesAnimation') {
  const own = `${APPLICATION}.animationLayer.${name}`;
  return {
    // The `?.` yields undefined while the scene has no `_main`, so a journey can poll this before
    // the animation starts. `text` has no such guard and needs a running scene.
    state: () => page.evaluate<string | undefined>(`${own}._main?.currentAnimation`),
    text: (slot: string) =>
      page.evaluate<string>(`${own}._main.getSlotData('${slot}').currentSprite.realLabel`),
    // Changes the clips that exist at this moment, so call it after the scene has started. 0
    // freezes, 1 is normal speed, 3 is three times as fast.
    speed: (factor: number) =>
      page.evaluate(`for (const clip of ${own}.children) if (clip.armature) clip.timeScale = ${factor}`),
  };
}

journey(
  'a bonus is revealed and a random one selected, although the phone is rotated in between',
  async player => {
    const account = accountOf(player);
    const [reveal, pick] = [scene(player, 'bonusesAnimation'), scene(player, 'randomBonusesAnimation')];
    await atRest(player, '#homeCash');
    const before = account.cash.USD!;
    giveBonus(
      player.practice.world,
      account,
      { kind: 'cash', amount: 20_00 },
      { kind: 'random', name: 'Welcome cards' },
    );
    await player.received('<BonusBadge unseen="1"');
    await player.until('the badge', () => player.page.evaluate(`${BUTTON}.unseenCounter`));
    await player.tap('#footerBonuses');
    // "disappear" counts too, because a slow poll can miss the idle phase.
    await player.until('the header', async () => /idle|disappear/.test((await reveal.state()) ?? ''));
    // Without the stop, the reveal could end before the rotation and the second picture.
    await reveal.speed(0);
    await player.picture('reveal');
    await player.turn();
    await player.until('the turned header', async () => (await reveal.state())?.startsWith('Landscape/'));
    await player.picture('reveal-turned');
    await reveal.speed(3);
    await player.until('the end', () =>
      player.page.evaluate(`!${APPLICATION}.animationLayer.children.length`),
    );
    // The random bonus has been announced too, but it remains sealed until a card is selected.
    expect(account.rewards.unseen.size).toBe(0);
    // The player gets the announced bonus, and only once.
    expect(account.cash.USD).toBe(before + 20_00);

    await atRest(player, '#randomBonusesList Welcome cards');
    await player.tap('#randomBonusesList Welcome cards');
    // The scene must exist before `speed` can reach its clips.
    await player.until('the deal', () => pick.state());
    await pick.speed(3);
    // The journey starts upright and has turned once, so the cards are dealt in landscape. The
    // next turn leads back to portrait, which `spot` requires.
    await player.until('the dealt cards', async () => (await pick.state()) === 'Landscape/idle');
    await player.picture('cards-turned');
    await player.turn();
    await player.until('the turned cards', async () => (await pick.state()) === 'Portrait/idle');
    await player.picture('cards');
    await player.tap(spot(player, 612));
    // The touched point belongs to card 4, and the same number must return in the name of the
    // prize animation.
    expect(await player.sent('<UnsealWaitingRandomBonus')).toContain('selected="4"');
    await player.until('the prize', async () => (await pick.state()) === 'Portrait/idleTake_4');
    expect(await pick.text('textPrizePortrait')).toMatch(/(You have won|Ganaste|Você ganhou) \S+/);
    await player.picture('prize');
    await player.tap(spot(player, 980));
    await player.gone('#bonusPick');
    expect(account.rewards.sealed.size).toBe(0);
  },
  { loggedIn: true, upright: true },
);

journey(
  'a reveal waits for the lobby, and ends when the player comes to a table',
  async player => {
    const { practice, page } = player;
    const account = accountOf(player);
    const covered = () => page.evaluate(`${APPLICATION}.animationLayer.children.length > 0`);
    await atRest(player, '#homeCash');
    // No hand starts until `deal` is called near the end, so no turn interrupts the bonus steps.
    const deal = holdHands(player);
    await sitDown(player, 'Test', 20);
    await player.see('#seatsBuilder player');
    giveBonus(practice.world, account, { kind: 'cash', amount: 20_00 });
    giveBonus(practice.world, account, { kind: 'cash', amount: 10_00 });
    await player.received('<BonusBadge unseen="2"');
    // Opens the menu of the table. Taps a fixed point, because the box of the button includes its message.
    await player.tap({ x: 24, y: 24 });
    await player.see('#userAvatar');
    // The open menu of a table must not start the reveal, although two bonuses wait.
    expect(await covered()).toBe(false);
    await player.tap('#btnLobby');
    await atRest(player, '#balanceInfo');
    await tapBonuses(player);
    await player.until('the reveal', covered);
    // The lobby's connection delivers a table's opening, which takes the player there in the
    // middle of the reveal.
    practice.switches.sendFrame(tableOf(player).openingXml(), { place: 'lobby' });
    await player.until('the table', async () => !(await covered()));
    deal();
    await playTurn(player, 'call');
    expect(await player.sees('#userAvatar')).toBe(false);
  },
  { ...atTable({ seats: 2, house: { 1: 20_00 }, scripts: [{ button: 0 }] }, 900_000), upright: true },
);

journey(
  'the prizes of a new level stay visible when the phone is rotated',
  async player => {
    await atRest(player, '#homeCash');
    await openMenu(player);
    await player.see('#levelProgressBar 3');
    // 1500 is enough to lift this player from level 3 to level 4.
    earn(player.practice.world, accountOf(player), 1500);
    await player.received('<PlayerLevelChanged');
    await player.turn();
    await player.see('#levelProgressBar 4');
    await player.picture('level');
    await player.tap('#buttonLevel');
    await player.picture('level-up');
    // Rotates again during the level animation. The prizes must be there after it has gone.
    await player.turn();
    await player.gone('#levelProgressAnimation');
    await player.see('#prizesList A table of your own');
    await player.picture('level-prizes');
  },
  { loggedIn: true },
);
