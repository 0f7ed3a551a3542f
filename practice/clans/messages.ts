// Clans, members and transfers as XML, for the player who asked.
import { Account } from '../accounts/Account';
import { toAmount } from '../money';
import { escape, xml } from '../xml';
import { Clan, type Applicant, type Member, type Transfer } from './Clan';

/** Returns a clan. Only its managers receive the balance. */
export function clanXml(name: string, clan: Clan, viewer: Account): string {
  const { id, logoId, members } = clan;
  const myRole = clan.memberOf(viewer)?.role;
  // Anyone with a role above MEMBER counts here, so the director sees the balance too. For a plain
  // member or an outsider it is undefined.
  const balance = myRole && myRole !== 'MEMBER' ? toAmount(clan.balance) : undefined;
  return xml(
    name,
    { id, name: clan.name, logoId, logoHash: logoId, myRole, totalMembers: members.length, balance },
    xml('Description', {}, escape(clan.description)),
  );
}

/**
 * Shared by applicants and members; a member passes as an Applicant because only the id and the
 * holder are read. The notes are the viewer's own, so the same person can give different XML for
 * two viewers. Attributes in `more` come last and replace earlier ones of the same name.
 */
export function personXml(name: string, { id, holder }: Applicant, viewer: Account, more = {}): string {
  const { uuid, nickname, avatar, country, city } = holder;
  const note = viewer.notes.get(uuid);
  return xml(
    name,
    { id, uuid, nickname, avatar: avatar || undefined, ...more },
    xml('Location', { countryId: country, city }),
    note && xml('PlayerNotes', { mark: note.mark || undefined }, escape(note.text)),
  );
}

/**
 * The role and the chips belong to the membership in this clan, not to the person, so they are
 * added here and applicants don't have them.
 */
export const memberXml = (name: string, clan: Clan, member: Member, viewer: Account): string =>
  personXml(name, member, viewer, { role: member.role, balance: toAmount(clan.chipsOf(member)) });

/**
 * The amount is converted from cents, but the date goes out as stored.
 */
export const transferXml = ({ amount, date, initiator, recipient }: Transfer): string =>
  xml('Transfer', {
    amount: toAmount(amount),
    date,
    initiatorNick: initiator.holder.nickname,
    initiatorRole: initiator.role,
    recipientNick: recipient.holder.nickname,
    recipientRole: recipient.role,
  });
