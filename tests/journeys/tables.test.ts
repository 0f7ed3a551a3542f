import { expect } from 'vitest';
import { FEATURES } from '../../practice/features';
import { customTable } from '../../practice/lobby/games';
import { openFaceTable } from '../../practice/ofc/games';
import { GAMES } from '../../practice/rules/GameRules';
import type { TableSettings } from '../../practice/table/TableSettings';
import { awaitTurn, BUTTONS, cardsOn, playTurn, seeStacks, serverStacks, tableOf } from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import type { PlayOptions } from './driver/play';
import { APPLICATION, atRest } from './logIn';

const NAMES = ['Alpha', 'Bravo', 'Charlie', 'Delta'];
const HANDS = ['ah qd', '9c ts', 'ks kd jh 2c', '7h 7c'];
/** Longer than any slide between pages or tables. */
const SLIDE_MS = 900;

const idOf = (index: number) => String(9001 + index);

/** Heads-up tables where the player is first to act, and has much time. */
function tables(count: number, more: Partial<TableSettings> = {}): PlayOptions {
  const table = (name: string, index: number) =>
    customTable({
      id: idOf(index),
      name,
      seats: 2,
      small: 10,
      big: 20,
      house: { 1: 20_00 },
      ...(index === 2 && { rules: GAMES.OMAHA }),
      scripts: [{ button: 0, cards: { 0: HANDS[index]! } }],
      ...more,
    });
  const features = { orvaneFeatures: [...FEATURES.orvaneFeatures, 'CLIENT_TABLE_GROUP_VIEW'] };
  return {
    loggedIn: true,
    practice: { tables: NAMES.slice(0, count).map(table), features, times: { turn: 180_000 } },
  };
}

const standStill = (player: Player) =>
  player.until('the slide to end', () =>
    player.page.evaluate(`(page => page.clickable && !page._locks?.any)(${APPLICATION}.currentPage)`),
  );

/** Waits until a table or the lobby is still and accepts touches. */
async function rest(player: Player): Promise<void> {
  await player.page.waitForTimeout(SLIDE_MS);
  await standStill(player);
  // After a slide, the mini table in front ignores taps for a moment.
  await player.until('the mini tables to take touches', async () =>
    (await player.all('#miniTable')).every(({ locked }) => !locked),
  );
}

async function minis(player: Player) {
  const found = await player.all('#miniTable');
  return found.map(({ box }) => box).toSorted((a, b) => a.x + a.y - b.x - b.y);
}

async function tapMini(player: Player, index: number): Promise<void> {
  const { x, y, width, height } = (await minis(player))[index]!;
  await player.tap({ x: x + width / 2, y: y + height / 2 });
  await rest(player);
}

function order({ practice }: Player, index: number): void {
  practice.switches.sendFrame(`<OpenTable id="${idOf(index)}" mode="USD" type="SINGLE_TABLE"/>`, {
    place: 'lobby',
  });
}

const seeMinis = (player: Player, count: number) =>
  player.until(`${count} mini tables`, async () => (await minis(player)).length === count);

/** Opens the first tables. The very first one is in front. */
async function open(player: Player, count: number): Promise<void> {
  await atRest(player, '#homeCash');
  for (let index = 0; index < count; index++) {
    order(player, index);
    await seeMinis(player, index + 1);
    await player.gone('#homeCash');
    await rest(player);
  }
}

async function sit(player: Player): Promise<void> {
  await player.tap('#takeSeat');
  await player.see('#buttonAccept');
  await rest(player);
  await player.tap('#buttonAccept');
  await awaitTurn(player);
}

/** Waits until only this table is visible. */
const seeTable = (player: Player, index: number) =>
  player.until(`${NAMES[index]} alone`, async () => {
    const captions = [player.texts('#tableName'), player.texts('#tableCaption')];
    const [name, ...others] = (await Promise.all(captions)).flat();
    return !others.length && name?.startsWith(NAMES[index]!);
  });

/** Swipes over most of half a screen, to the right or left. */
async function swipe(player: Player, direction: 1 | -1): Promise<void> {
  const scale = await player.page.evaluate(() => globalThis.probe.scale());
  await player.drag('#skinLogo', { dx: (direction * 0.43 * player.page.viewportSize()!.width) / scale });
  await rest(player);
}

/** Runs in the page, because the test would miss the slide on a busy computer. */
async function touchAgainInSlide({ x, y }: { x: number; y: number }): Promise<void> {
  const target = document.elementFromPoint(x, y)!;
  const finger = new Touch({ identifier: 1, target, clientX: x, clientY: y });
  // Touches immediately, then during the slide, and when only the next table is left.
  for (const tables of [0, 2, 1]) {
    const isAwaited = () => tables > 0 && globalThis.probe.find({ names: ['skinLogo'] }).length !== tables;
    while (isAwaited()) {
      // The slide could be over after one slow frame. But after a frame of more than 500 ms, animations only
      // advance by 33 ms.
      if (tables > 1) for (const end = performance.now() + 520; performance.now() < end;);
      await new Promise(requestAnimationFrame);
    }
    for (const [type, touches] of [
      ['touchstart', [finger]],
      ['touchend', []],
    ] as const) {
      target.dispatchEvent(
        new TouchEvent(type, { bubbles: true, touches: [...touches], changedTouches: [finger] }),
      );
    }
  }
}

/** Runs in the page. Makes each frame so slow that animations only advance by 33 ms, for some seconds. */
async function dawdle(): Promise<void> {
  for (const end = performance.now() + 5000; performance.now() < end;) {
    for (const frame = performance.now() + 520; performance.now() < frame;);
    await new Promise(requestAnimationFrame);
  }
}

async function choose(player: Player, index: number, option: string): Promise<void> {
  await tapMini(player, index);
  await player.tap(`#sessionOptions ${option}`);
  await player.gone('#sessionOptions');
}

journey(
  'four tables are played from the strip',
  async player => {
    await open(player, 4);
    for (const index of [0, 1, 2, 3]) {
      if (index) await tapMini(player, index);
      await seeTable(player, index);
      await sit(player);
    }
    expect((await player.texts('#miniTable')).filter(text => /^\d+$/.test(text))).toHaveLength(4);
    expect(player.wire.sent('<JoinTable')).toHaveLength(4);
    await player.picture('four tables');

    // After the last table comes the first one.
    await swipe(player, -1);
    await seeTable(player, 0);
    await swipe(player, 1);
    await seeTable(player, 3);
    await tapMini(player, 1);
    await seeTable(player, 1);
    // The client ignores the second tap, because the table of the first one is still sliding in.
    const [first, , third] = await minis(player);
    for (const { x, y } of [third!, first!]) await player.page.touchscreen.tap(x + 9, y + 9);
    await rest(player);
    await seeTable(player, 2);
    await tapMini(player, 0);
    await seeTable(player, 0);

    // The player calls at the most urgent table. The next table comes to the front, and ignores a second touch.
    const { box } = await player.see(BUTTONS.call);
    await player.page.evaluate(touchAgainInSlide, { x: box.x + box.width / 2, y: box.y + box.height / 2 });
    await player.tap('MAX');
    await player.see('All-in $20');
    await seeTable(player, 1);
    await rest(player);
    expect(player.wire.sent(/^<(Call|Fold|Raise|Check)\b/)).toHaveLength(1);

    // A table that was skipped comes to the front again.
    await tapMini(player, 3);
    await seeTable(player, 3);
    await player.tap(BUTTONS.call);
    await seeTable(player, 1);
    await rest(player);

    await tapMini(player, 1);
    await player.see('Leave cash tables (4)');
    await player.picture('session options');
    await player.tap('Sit out at all tables');
    await player.until('all to sit out', () => player.wire.sent('<SitOut').length === 4);
    await tapMini(player, 1);
    await player.see('Sit in at cash tables (4)');
    await player.turn();
    await player.gone('#sessionOptions');
    await rest(player);
    await player.picture('turned');
    await tapMini(player, 1);
    await player.picture('session options turned');

    // The lobby uses the space where the strip was before the rotation.
    await player.tap('#sessionOptions Lobby');
    await player.until('the lobby to reach the edge', async () => {
      const { box } = await player.see('#screens');
      const { width, height } = player.page.viewportSize()!;
      return width > height ? box.y + box.height > height - 2 : box.x < 2;
    });
  },
  tables(4),
);

journey(
  "a table where it is the player's turn comes to the front, even if they have just selected another one",
  async player => {
    await open(player, 2);
    await player.tap('#takeSeat');
    await player.tap('#buttonAccept');
    const { dealer } = tableOf(player, NAMES[0]);
    await player.until('the other player to think', () => dealer.turns.has(1));
    await rest(player);
    const { x, y } = (await minis(player))[1]!;
    const slide = player.page.evaluate(dawdle);
    await player.page.touchscreen.tap(x + 9, y + 9);
    dealer.decide(1, { name: 'Call', amount: 10 });
    await slide;
    await seeTable(player, 0);
    await awaitTurn(player);
  },
  tables(2, { scripts: [{ button: 1, moves: { 1: 'think' } }] }),
);

journey(
  "a finger that misses an open-face card doesn't switch tables",
  async player => {
    await open(player, 2);
    await player.tap('#buttonGameGroup');
    await player.tap('#buttonAccept');
    await player.tap('#interaction Play');
    await player.see('#buttonGameMove');
    const { width, height } = player.page.viewportSize()!;
    const card = (await player.see('#hand0')).box;

    await player.drag({ x: card.x + card.width / 2, y: card.y - 4 }, { dx: width });
    await rest(player);
    expect(await player.sees('#buttonGameMove')).toBe(true);
    // On the opponents' cards, the same drag is a swipe.
    await player.drag({ x: width * 0.2, y: height * 0.25 }, { dx: width });
    await player.gone('#buttonGameMove');
  },
  { ...tables(2, { ...openFaceTable(1_00), house: { 1: 100_00 }, scripts: [{ button: 1 }] }), upright: true },
);

journey(
  'the last hand is replayed while the game continues',
  async player => {
    await open(player, 1);
    await sit(player);
    await player.tap('#buttonOpen');
    await player.see('Sit out next hand');
    await player.picture('table menu');
    await player.turn();
    await player.picture('table menu turned');
    await player.turn();
    await rest(player);
    await player.tap('#buttonOpen');
    await playTurn(player, 'fold');
    await player.until('the next hand', () => player.wire.received('<NewHand').length > 1);
    await awaitTurn(player);

    await player.tap('#buttonOpen');
    await player.tap('Last hand');
    await player.see('#backToGame');
    await rest(player);
    player.wire.clear();
    for (let step = 0; step < 3; step++) await player.tap('#buttonHistoryHandForward');
    expect(player.wire.sent(/^<(?!Ping|Get)/)).toEqual([]);
    await player.picture('replay');
    // The mini table still shows the time of the current turn.
    await player.see(/^1\d\d$/);

    await player.tap('#backToGame');
    await player.gone('#backToGame');
    expect(await playTurn(player, 'call')).toMatch(/^<(Call|Check)/);

    // Changes that arrive during another replay are visible afterwards.
    const { dealer } = tableOf(player);
    await player.tap('#buttonOpen');
    await player.tap('Last hand');
    await player.see('#backToGame');
    await player.until('the next turn', () => dealer.turns.has(0));
    await rest(player);
    await player.tap('#backToGame');
    await awaitTurn(player);
    await seeStacks(player, serverStacks(player));
    expect(await cardsOn(player, 'dealerCards')).toBe(dealer.hand!.board.length);
  },
  tables(1, { straddle: true, boards: 2 }),
);

journey(
  'tables are closed one by one, and opened again from the lobby',
  async player => {
    await open(player, 3);
    await choose(player, 0, 'Lobby');
    await player.see('#homeCash');
    await rest(player);
    await player.picture('the strip in the lobby');
    await tapMini(player, 1);
    await seeTable(player, 1);
    await rest(player);

    await tapMini(player, 2);
    await choose(player, 2, 'Leave table');
    await seeMinis(player, 2);
    await seeTable(player, 1);
    await rest(player);
    await swipe(player, 1);
    await choose(player, 0, 'Leave table');
    await seeMinis(player, 1);
    await seeTable(player, 1);
    await rest(player);
    await choose(player, 0, 'Leave table');
    await player.see('#homeCash');
    await seeMinis(player, 0);

    await open(player, 1);
    await seeTable(player, 0);
  },
  tables(3),
);

journey(
  "a table that opens slowly doesn't affect the others",
  async player => {
    const { switches } = player.practice;
    await open(player, 1);
    switches.slow['EnterTable'] = 9000;
    order(player, 1);
    await player.sent(`tableId="${idOf(1)}"`);
    await rest(player);
    switches.slow = {};
    order(player, 2);
    await seeMinis(player, 2);
    await rest(player);
    await tapMini(player, 1);
    await seeTable(player, 2);

    // The new table gets a position before the visible one, which stays in front.
    await seeMinis(player, 3);
    await rest(player);
    await seeTable(player, 2);
    await choose(player, 2, 'Leave table');
    await seeTable(player, 1);
  },
  tables(3),
);
