// A developer replays a table from its log.
import { expect } from 'vitest';
import { atTable, comeTo, holdHands, playOn, seeStacks, serverStacks, takeSeat } from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { listen } from './listen';
import { unpack } from './unpack';

/** Returns the table's part of the log that the client sends to support. */
async function tableLog(player: Player): Promise<string> {
  const account = [...player.practice.world.accounts.all][0]!;
  await player.page.evaluate(`console.root.logs('The table')`);
  const archive = await player.until('the log pack', () => account.reports[0]);
  // The archive has several texts. The one with an `<EnterTable ` element belongs to the table,
  // and `more` must be empty, or it would be unclear which log to replay.
  const [log, ...more] = Object.values(await unpack(archive)).filter(text => text.includes('<EnterTable '));
  expect(more).toEqual([]);
  return log!;
}

async function replay(player: Player, key: number, log: string): Promise<void> {
  // The wait starts before the key press, because the event could otherwise pass unnoticed.
  const chooser = player.page.waitForEvent('filechooser');
  await player.press(`Control+Alt+${key}`);
  await (await chooser).setFiles({ name: 'table.txt', mimeType: 'text/plain', buffer: Buffer.from(log) });
}

journey(
  'a table is replayed from its log at three speeds',
  async player => {
    // Leaves the client first, so that the listener is in place before the debug page writes its
    // first lines.
    await player.page.goto('about:blank');
    const { hears } = listen(player);
    // Playwright only catches file choosers some time after the first listener was added.
    player.page.on('filechooser', () => {});
    await player.open('debug.html');
    await hears(`'false' reason: 'App created'`);
    // No table is open yet, so the client must refuse to play even a log that it can read.
    await replay(player, 1, '<EnterTable tableId="1"/>');
    await player.see('To play the log you need to be on the table!');

    await comeTo(player);
    await takeSeat(player, 20);
    await player.received('<NewHand');
    holdHands(player);
    await playOn(player);
    // The server's stacks after the hand are the result that a replay has to reach as well.
    const stacks = serverStacks(player);
    await seeStacks(player, stacks);
    const log = await tableLog(player);

    await player.press('Control+Alt+KeyC');
    await player.type('#input', '<TableDetails/>');
    await player.press('Enter');
    await player.sent('<TableDetails/>');
    await player.press('Control+Alt+KeyC');
    await player.gone('STR_DEBUG_COMMAND');

    // Keys 1, 2 and 3 stand for the speeds 1, 3 and 10. Each copy of the log gets its own table id
    // and opponent, such as "3" and ghost3, so the replays can be told apart from each other and
    // from the real table.
    for (const [index, speed] of [1, 3, 10].entries()) {
      await replay(
        player,
        index + 1,
        log.replaceAll('"9001"', `"${speed}"`).replaceAll('mara_k', `ghost${speed}`),
      );
      await hears(`speed x${speed}!`);
    }
    await hears('Log playing is complete!', 3);
    const tables = await player.all('#miniTable');
    const { x, y, width, height } = tables.toSorted((a, b) => a.box.x - b.box.x).at(-1)!.box;
    // If no replayed table is in front, a tap on the centre of the rightmost small table brings
    // one there.
    if (!(await player.sees(/^ghost/))) await player.tap({ x: x + width / 2, y: y + height / 2 });
    const { text = '' } = await player.see(/^ghost/);
    // Whichever ghost is visible, it must end with the stack of the opponent it replaced.
    await seeStacks(player, { player: stacks['player']!, [text]: stacks['mara_k']! });
  },
  atTable({
    seats: 2,
    small: 10,
    big: 20,
    house: { 1: 20_00 },
    scripts: [{ button: 1, moves: { 1: 'fold' } }],
  }),
);
