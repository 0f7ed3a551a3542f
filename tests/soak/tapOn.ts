import type { Random } from '../../practice/Random';
import { Subscriptions } from '../../src/core/events/Subscriptions';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { PokerSettings } from '../../src/core/settings/PokerSettings';
import { Resolution } from '../../src/display/stage/Resolution';
import { ResolutionCall } from '../../src/display/stage/ResolutionCall';
import { InteractionIds } from '../../src/net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../src/net/vocabulary/views/PokerActions';
import { baseId } from '../../src/sessions/games/tableIds';
import { STEP_MS, type BlindClient } from './BlindClient';
import type { HallTable } from './GameHall';
import type { Wanderer } from './Wanderer';

const LOOK_MS = 100;
/** So long a turn has to be in sight before he knows of it, and at hand before it can be played. */
const NOTICE_MS = 700;
const ENOUGH_MS = 1500;
/** Over what he has opened himself a button calls. It is enough if it stands there for so long. */
const CALLED_MS = 2000;

/** He goes on with what he was about to do, whatever has come before him since. */
async function tap({ menu, application }: BlindClient, player: Wanderer, random: Random): Promise<unknown> {
  if (menu.opened && player.tables) return player.choose(PokerActions.MB_LOBBY);
  if (menu.opened) return random.below(3) ? player.tapMyTables() : player.back();
  if (player.questions.length) return player.answer(InteractionIds.ACTION_CLOSE);
  const deeds = player.tables
    ? [() => player.openMenu(), () => player.openMenu(), () => player.back(), () => player.ask()]
    : [() => player.tapList(), () => player.tapList(), () => player.openMenu(), () => player.ask()];
  return (!application.covered && (await random.pick(deeds)())) || player.touch();
}

/** The player doesn't look up from what he taps, but plays each turn that he has seen: the client has to bring him there in time. */
export async function tapOn(client: BlindClient, player: Wanderer, random: Random): Promise<void> {
  const { application, hall, line } = client;
  const { isLed } = player;
  const follow = (on: boolean) => AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, String(on));
  follow(true);
  while (hall.tables.length < 3) hall.invite(hall.add(false, { seated: hall.tables.length < 2 }));
  await client.pass(3000);
  if (random.below(4)) await player.toLobby();
  line.lag = random.pick([0, 0, 300, 1000]);
  for (let count = random.below(6); count >= 0; count--) {
    await client.pass(random.between(300, 2000));
    await tap(client, player, random);
  }

  /** For how long he has had each turn in sight, at hand, and called by a button, in milliseconds. */
  const turns = new Map<HallTable, { seen: number; reached: number; called: number }>();
  const front = () => baseId(player.tables?.shown?.tableId ?? '');
  const watch = new Subscriptions();
  watch.on(Resolution.stage, {
    [ResolutionCall.ENTER_FRAME]: () => {
      const isCalled = player.callButton && (application.covered || player.questions.length);
      for (const [{ id }, turn] of turns) {
        const isSeen = player.standsStill && front() === id && player.tables!.shown!.actionTimer.running;
        turn.seen = isSeen ? turn.seen + STEP_MS : 0;
        if (isSeen && player.isAtHand) turn.reached += STEP_MS;
        else if (turn.reached < ENOUGH_MS) turn.reached = 0;
        if (isCalled) turn.called += STEP_MS;
      }
    },
  });
  const lost: string[] = [];
  hall.onTurnEnd = (table, isAnswered) => {
    const { reached, called } = turns.get(table) ?? { reached: Infinity, called: 0 };
    turns.delete(table);
    if (!isAnswered && reached < ENOUGH_MS && called < CALLED_MS) lost.push(table.id);
  };
  const others = hall.tables.filter(each => each.seated && hall.linesTo(each).length && each.id !== front());
  for (const table of others.slice(0, random.pick([1, 1, 3]))) {
    client.note(`— a turn at ${table.id}`);
    hall.beginTurn(table);
    turns.set(table, { seen: 0, reached: 0, called: 0 });
    await client.pass(random.pick([100, 1000, 3000]));
  }
  while (turns.size && !lost.length) {
    for (let pause = random.between(300, 2000); pause > 0; pause -= LOOK_MS) {
      await client.pass(LOOK_MS);
      const table = [...turns.keys()].find(each => turns.get(each)!.seen >= NOTICE_MS);
      // From now on he waits for its buttons.
      if (table) pause = 2 * LOOK_MS;
      if (table && player.isAtHand && (await player.play())) turns.delete(table);
    }
    client.note('> taps on');
    await tap(client, player, random);
  }
  if (lost.length) throw new Error(`The turn at ${lost.join()} was never at hand`);
  watch.clear();
  line.lag = 0;
  follow(isLed);
}
