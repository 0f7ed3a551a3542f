// The first clans: the player is director of one and member of another, and can ask to join the third.
import { PEOPLE } from '../house/people';
import { GAMES } from '../rules/GameRules';
import { Clan, type Holder } from './Clan';
import { clanTable } from './templates';

/**
 * One hour in milliseconds, the unit of Date.now().
 */
const HOUR = 3_600_000;

/** Transfers chips to the members. The transfers are a few hours apart. */
function handOut(clan: Clan, director: Holder, amounts: readonly number[]): void {
  // The amounts go round the members in turn, so the clan must have members before this runs; an
  // empty list would fail on the missing member. With the eight owls, the ninth and tenth amounts
  // go to the first two members again.
  amounts.forEach((chips, at) => {
    // The first amount gets the oldest date and the last one lies 7.3 hours back. For ten amounts
    // the dates run from 73 hours ago to 7.3 hours ago, never in the future.
    const date = Date.now() - (amounts.length - at) * 7.3 * HOUR;
    // The amounts are in whole chips and the clan counts in cents, so 640 becomes 64,000.
    clan.transfer(director, clan.members[at % clan.members.length]!.id, chips * 100, Math.round(date));
  });
}

export function firstClans(player: Holder): Clan[] {
  // Each call makes new holders with their own empty cash object, so the clans share no balances
  // through PEOPLE. The slices below don't overlap, which keeps each house player in one clan.
  const house: Holder[] = PEOPLE.map(person => ({ ...person, cash: {} }));

  const owls = new Clan(
    '20418',
    'Night Owls',
    'We play when the others sleep.\nFriendly stakes, no rake.',
    'clanLogoBird',
  );
  owls.admit(player, 'DIRECTOR');
  house.slice(0, 7).forEach((holder, at) => owls.admit(holder, at < 2 ? 'MANAGER' : 'MEMBER'));
  for (const holder of house.slice(7, 10)) owls.apply(holder);
  handOut(owls, player, [12_400, 8650, 3020, 640, 21_700, 5500, 1275, 900, 0, -500]);
  owls.planned = [
    clanTable(owls, 'The Roost', 10_00, 20_00, { company: 5 }),
    clanTable(owls, 'After Midnight', 25_00, 50_00, { company: 4, rules: GAMES.OMAHA }),
    clanTable(owls, 'Owlets', 1_00, 2_00, { company: 3, seats: 9 }),
    clanTable(owls, 'Talon to Talon', 50_00, 100_00, { company: 1, seats: 2 }),
  ];

  const kitchen = new Clan(
    '31502',
    'Friday Kitchen Table',
    'Every Friday from eight. Bring snacks.',
    'clanLogoFire',
  );
  kitchen.admit(player);
  // Index 0 is falsy, so the first of the five is the director. This is house[10], who also sends
  // the transfers below.
  house.slice(10, 15).forEach((holder, at) => kitchen.admit(holder, at ? 'MEMBER' : 'DIRECTOR'));
  handOut(kitchen, house[10]!, [3000, 5000, 2000, 2000, 1500, 800, -500]);
  kitchen.planned = [clanTable(kitchen, 'By the Fridge', 5_00, 10_00, { company: 3 })];

  const harbour = new Clan(
    '40007',
    'Harbour Lights',
    'Omaha by the sea. New faces are welcome.',
    'clanLogoAnchor',
  );
  house.slice(15, 21).forEach((holder, at) => harbour.admit(holder, at ? 'MEMBER' : 'DIRECTOR'));

  return [owls, kitchen, harbour];
}
