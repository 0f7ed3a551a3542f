/*
 * Disturbs a simulated phone while its player plays on. Each entry of the record changes the line,
 * the phone, the server's messages or the player's view, and puts back the switches that it has
 * set before it resolves. The loop at the end waits, picks an entry by name, runs it and usually
 * lets the player recover before the next one. All pauses go through the phone's `pass`, and each
 * random choice comes from the `random` that is passed in.
 */
import type { Random } from '../../practice/Random';
import { NetworkServices as services } from '../../src/services/NetworkServices';
import type { SessionResult } from '../../src/services/session/SessionResult';
import { heard } from '../headless/testVisit';
import type { Phone } from './Phone';
import type { Regular } from './Regular';
import type { TablePlayer } from './TablePlayer';

const SECOND = 1000;

/**
 * This is well-formed XML, so it gets through a plain parser. The client has to fail on its
 * content.
 */
const BROKEN = '<Message><Changes><NewGameState/></Changes><GameState serverTime="0"/></Message>';

type Trouble = (phone: Phone, random: Random, players: readonly TablePlayer[]) => Promise<unknown>;

/** Problems that a player can have. Each one ends automatically, but the client must recover from its effects. */
export const TROUBLES: Record<string, Trouble> = {
  'all sockets break': async ({ line }) => line.cut(),

  'one socket breaks': async ({ line }, random) =>
    line.cut(random.some(line.sockets, Math.min(1, line.sockets.length))),

  'the server disconnects without telling the client': async ({ line }, random) =>
    line.cut(random.some(line.sockets, random.below(line.sockets.length + 1)), false),

  'the connection is silent': async (phone, random) => {
    phone.line.silent = true;
    await phone.pass(random.between(1, 40) * SECOND);
    // In about half of the runs, the sockets break while they are still silent. Otherwise the same
    // sockets go on after the pause.
    if (random.below(2)) phone.line.cut();
    phone.line.silent = false;
  },

  'the connection is down': async (phone, random) => {
    phone.line.down = true;
    // The line is already marked as down when its sockets break, so an immediate new attempt meets
    // that state.
    phone.line.cut();
    await phone.pass(random.between(1, 60) * SECOND);
    phone.line.down = false;
  },

  'the connection is slow': async (phone, random) => {
    phone.line.lag = random.between(50, 2500);
    await phone.pass(random.between(5, 30) * SECOND);
    phone.line.lag = 0;
  },

  'the phone sleeps': async (phone, random) => {
    phone.asleep = true;
    await phone.pass(random.between(1, 90) * SECOND);
    // The cut comes before waking, so the phone can wake up to sockets that are already gone.
    if (random.below(2)) phone.line.cut();
    phone.asleep = false;
  },

  'connections end while a restart is announced': async ({ practice: { switches, world } }, random) => {
    switches.sendFrame(`<ServerInfo shutdown-time="${Date.now() + random.below(3600) * SECOND}"/>`, {
      place: 'lobby',
    });
    // Works on a copy, because closing a socket may change the world's own collection during the
    // loop.
    const lines = [...world.sockets];
    for (const line of random.some(lines, random.below(lines.length + 1))) line.close();
  },

  /** The client can't read this message, so it can't trust its state of the table any more. */
  'a message is unreadable': async phone => {
    // Must listen before the frame is sent, or the end of the session could be missed.
    const ends = heard<SessionResult>(services.session, 'action');
    const sent = phone.practice.switches.sendFrame(BROKEN, { place: 'table' });
    await phone.pass(3 * SECOND);
    const { serverCode } = ends.at(-1) ?? {};
    // Checks nothing if the frame was not sent. If it was sent and no session ended, `serverCode`
    // is undefined, which counts as a fault too.
    if (sent && (serverCode !== '8002' || services.session.loggedIn))
      phone.fault(`A broken frame ended in ${serverCode}`);
  },

  'the player looks at the lobby': async (phone, random, players) => {
    for (const player of players) player.lookAway();
    await phone.pass(random.between(1, 30) * SECOND);
    for (const player of players) player.lookBack();
  },
};

/** Continues to play through one trouble after another, until there were enough. */
export async function muddleThrough(
  phone: Phone,
  random: Random,
  player: Regular,
  isEnough: () => boolean,
): Promise<void> {
  await player.playOn();
  // Asked only between troubles, so a trouble that has begun runs to its end.
  while (!isEnough()) {
    await phone.pass(random.below(10_000));
    const trouble = random.pick(Object.keys(TROUBLES));
    phone.note(`— ${trouble}`);
    // Any time minus Infinity is -Infinity, so no calm period can be measured until the trouble is
    // over.
    player.referee.calmSince = Infinity;
    await TROUBLES[trouble]!(phone, random, player.seats);
    player.referee.calmSince = Date.now();
    // Sometimes, the next trouble begins before the client has recovered.
    if (random.below(4)) await player.playOn();
  }
  // The last trouble may have skipped its recovery, so the player must recover here before the
  // final check.
  await player.playOn();
  phone.checkSecrets();
}
