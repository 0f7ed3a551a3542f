/*
 * Plays at four tables that the seed chooses until they have dealt 40 hands together, or 200 in a
 * long run. Each round registers the formatters and the open-face handler, starts a Phone and
 * fills the wallets. Then muddleThrough gets the player and the goal, which adds up the hand
 * numbers of all dealers.
 */
import { afterEach } from 'vitest';
import { OPEN_FACE_TABLES, POOLS, TABLES } from '../../practice/lobby/games';
import { FormatService } from '../../src/format/FormatService';
import { ChineseProtocolHandler } from '../../src/sessions/ofc/ChineseProtocolHandler';
import { TableNetwork } from '../../src/sessions/table/TableNetwork';
import { FormatsPoker } from '../../src/wording/FormatsPoker';
import { Phone } from './Phone';
import { Regular } from './Regular';
import { isLong, rounds } from './rounds';
import { muddleThrough } from './troubles';

const HANDS = isLong ? 200 : 40;
const RICH = 1_000_000_00;
const KINDS = [...TABLES, ...POOLS, ...OPEN_FACE_TABLES].filter(
  ({ password, company, seats, fastFold }) => !password && company < seats && (company || fastFold),
);

let phone: Phone | undefined;
afterEach(() => phone?.end());

rounds('hands', 2, async (random, seed, diary) => {
  for (const formatter of FormatsPoker.links()) FormatService.register(formatter);
  TableNetwork.openFaceHandler.fill(ChineseProtocolHandler);
  // Steps of 11 spread the choice over the joined lists, and the remainder wraps it round. With 30
  // kinds, seed 1 would take 1, 12, 23 and 34 % 30 = 4.
  const tables = [0, 11, 22, 33].map(step => KINDS[(seed + step) % KINDS.length]!);
  phone = await Phone.start({ seed: `soak ${seed}`, tables, tournaments: [] }, random, diary);
  const { world } = phone.practice;
  for (const { cash } of world.accounts.all) for (const wallet in cash) cash[wallet] = RICH;
  const player = new Regular(phone, random);
  const count = () => world.tables.reduce((sum, { dealer }) => sum + dealer.number, 0);
  await muddleThrough(phone, random, player, () => count() >= HANDS);
  if (isLong) console.info(tables.map(({ name }) => name).join(), player.referee.seen);
});
