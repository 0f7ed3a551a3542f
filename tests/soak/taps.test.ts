/*
 * Touches the client at random, to find errors and leaked secrets that no planned journey would
 * meet. The function play starts a player in the phone's container and hands it to act, which
 * draws one deed after another. Each deed runs through steadily, so that a closed or reloaded
 * client doesn't end the walk, and player.check follows it. From time to time findLobby brings the
 * player back, and the check for secrets comes last, when the whole walk has been recorded.
 */
import { inject } from 'vitest';
import type { Random } from '../../practice/Random';
import { SHAPES, type Shape } from '../browser/shapes';
import { play } from '../journeys/driver/play';
import type { Player } from '../journeys/driver/Player';
import { inContainer, raise, startContainer } from '../journeys/inContainer';
import { findLobby, reopen, steadily } from './findLobby';
import { isLong, ON_A_SLOW_MACHINE, rounds } from './rounds';
import { PLAYER, watchSecrets } from './secrets';

const DEEDS = isLong ? 500 : 25;
/**
 * A short run of 25 deeds returns to the lobby once, after its last deed. A long run of 500 does
 * so 20 times.
 */
const LOBBY_EVERY = 25;
/** Each seed uses another screen size. */
const SCREENS = Object.keys(SHAPES) as Shape[];

type Point = { x: number; y: number };
type Deed = (player: Player, random: Random) => Promise<string | void>;

function somewhere({ page }: Player, random: Random): Point {
  const { width, height } = page.viewportSize()!;
  return { x: random.below(width), y: random.below(height) };
}

/** Touches with their relative frequency. Each returns a text for the diary. */
const WAYS: [share: number, Deed][] = [
  [
    40,
    async (player, random) => {
      const { x, y } = somewhere(player, random);
      await player.tap({ x, y });
      return `tap ${x},${y}`;
    },
  ],
  [
    40,
    async (player, random) => {
      // Without a probe in the page, the list is empty. The deed then ends without a tap, and the
      // diary says "nothing".
      const seen = await player.page.evaluate(() =>
        (globalThis.probe?.look() ?? []).filter(({ name, text }) => name || text),
      );
      if (!seen.length) return;
      const { name, text, within, box } = random.pick(seen);
      await player.tap({ x: box.x + box.width / 2, y: box.y + box.height / 2 });
      return `tap ${within.at(-1) ?? ''} ${name} ${text ?? ''}`;
    },
  ],
  [
    // Faster than the client can react.
    20,
    async (player, random) => {
      const places = Array.from({ length: random.between(3, 12) }, () => somewhere(player, random));
      for (const { x, y } of places) await player.page.touchscreen.tap(x, y);
      return `taps ${places.map(({ x, y }) => `${x},${y}`).join(' ')}`;
    },
  ],
  [
    12,
    async (player, random) => {
      const from = somewhere(player, random);
      const way = { dx: random.between(-400, 400), dy: random.between(-600, 600) };
      await player.drag(from, way, random.below(2) > 0);
      return `drag ${from.x},${from.y} by ${way.dx},${way.dy}`;
    },
  ],
  [6, player => raise(player, 'backbutton').then(() => 'back')],
  [2, player => player.turn().then(() => 'turn')],
  [1, player => reopen(player).then(() => 'reload')],
];

rounds('taps', 1, async (random, seed, diary) => {
  const act = async (player: Player) => {
    // A tap may open another page. It is closed at once, because the walk goes on in the player's
    // own page.
    player.page.on('popup', popup => void popup.close());
    const checkSecrets = watchSecrets(player);
    player.expectFault(...ON_A_SLOW_MACHINE, 'Clipboard API not working');
    // For players who tap during a page switch, or while they are logged out.
    player.expectFault('Cancel start switch', /status of 401 \(Unauthorized\)/);
    // A long run also tests taps on the login form.
    if (!isLong) await findLobby(player);
    // Repeats each deed as often as its share, so that an even pick becomes a weighted one. The
    // shares add up to 121, so a drag has 12 chances in 121 and a reload has one.
    const all = WAYS.flatMap(([share, deed]) => Array.from({ length: share }, () => deed));
    for (let count = 1; count <= DEEDS; count++) {
      const deed = random.pick(all);
      // If the client closes during a deed, steadily runs the deed again, and the deed draws new
      // random numbers. The diary names only the touches of the attempt that succeeded.
      diary.push((await steadily(player, () => deed(player, random))) ?? 'nothing');
      await steadily(player, () => player.check());
      if (count % LOBBY_EVERY) continue;
      await findLobby(player);
      diary.push('— the lobby');
    }
    await checkSecrets();
  };
  await play(act, {
    site: inject('client'),
    shape: SCREENS[seed % SCREENS.length]!,
    ...inContainer(startContainer, { practice: { player: PLAYER } }),
    takesPictures: false,
  });
});
