// The main lobby's answers about clans.
import { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import { Session, type Answers } from '../sockets/Session';
import type { World } from '../World';
import { xml } from '../xml';
import { Clan } from './Clan';
import { requestsXml, tellClan, textsOf } from './ClanSession';
import { clanXml } from './messages';

const LOGOS = ['Clover', 'Moon', 'Crown', 'Anchor', 'Fire', 'Bird'];

/**
 * Spaces around the ID are ignored. A missing ID matches no clan and ends in the same refusal, so
 * callers can use the result without a check.
 */
function findClan({ clans }: World, id: string | undefined): Clan {
  const clan = clans.find(each => each.id === id?.trim());
  if (!clan) throw new Refusal('061', 'There is no clan with this ID.');
  return clan;
}

/**
 * Counts the clans created in this process, in all worlds together. It gives each new clan its ID
 * and its logo.
 */
let founded = 0;

export const CLAN_ANSWERS: Answers<Session> = {
  GetMyClans: ({ world, account }) =>
    xml(
      'MyClans',
      {},
      world.clans.filter(clan => clan.memberOf(account)).map(clan => clanXml('Clan', clan, account)),
    ),
  FindClan: ({ world, account }, { attributes }) =>
    xml('ClanFound', {}, clanXml('Clan', findClan(world, attributes.id), account)),
  CreateClan: ({ world, account }, request) => {
    const texts = textsOf(world, request);
    // Arguments are evaluated from left to right, so the ID uses the count before the increment.
    // The first clan gets 50001 and Clover, the seventh 50007 and Clover again.
    const clan = new Clan(String(50_001 + founded), ...texts, `clanLogo${LOGOS[founded++ % LOGOS.length]}`);
    clan.admit(account, 'DIRECTOR');
    world.clans.push(clan);
    return xml('ClanCreated', {}, clanXml('Clan', clan, account));
  },
  JoinClan: ({ world, account }, { attributes }) => {
    const clan = findClan(world, attributes.id);
    clan.apply(account);
    // House players accept everybody immediately.
    const director = clan.members.find(({ role }) => role === 'DIRECTOR')!.holder;
    // An Account as director is a real player, so the request stays open for them. Any other
    // holder is a house player, who has no session to answer from.
    if (!(director instanceof Account)) {
      // The newest applicant is the one who applied a few lines above. This relies on apply adding
      // to the end and on no await in between.
      const { holder } = clan.takeRequest(director, clan.applicants.at(-1)!.id);
      // The welcome gift is 1,000.00 in cents, or the whole clan balance if that is smaller: a
      // clan with 300.00 left gives 300.00.
      clan.transfer(director, clan.admit(holder).id, Math.min(clan.balance, 1000_00));
    }
    // This comes last, so managers get the requests as they are after an immediate acceptance. For
    // other sessions the callback returns false instead of XML.
    tellClan(world, clan, session => session.manages && requestsXml(session));
    return '<ClanJoinRequestSent/>';
  },
};
