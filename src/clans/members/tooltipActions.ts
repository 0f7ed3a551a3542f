/*
 * Decides which actions the tooltip offers for a person. Applicants get a fixed list; for members,
 * the viewer's identity is checked before their role.
 */
import { ClanRole } from '../../net/vocabulary/players/ClanRole';
import type { MemberRow } from '../../sessions/clan/records';
import { SeatConstants } from '../../table/contracts/SeatConstants';

const {
  ACTION_MEMBER_ADD: ADD,
  ACTION_MEMBER_REMOVE: REMOVE,
  ACTION_MEMBER_KICK: KICK,
  ACTION_MEMBER_SET_ROLE: SET_ROLE,
  ACTION_MEMBER_LEAVE: LEAVE,
  ACTION_PLAYER_NOTE: NOTE,
} = SeatConstants;

type Person = Pick<MemberRow, 'uuid' | 'role'>;

/**
 * No list here is longer than three, the most that SeatToolTip accepts.
 */
export const APPLICANT_ACTIONS: readonly string[] = [ADD, REMOVE, NOTE];

/** Returns the actions that the viewer may use for a member. */
export function memberActions(viewer: Person, member: Person): readonly string[] {
  // Must come first: directors too can only leave on their own row.
  if (viewer.uuid === member.uuid) return [LEAVE];
  if (viewer.role === ClanRole.DIRECTOR) return [SET_ROLE, KICK, NOTE];
  // A manager may kick plain members, but gets just the note for another manager or a director.
  return viewer.role === ClanRole.MANAGER && member.role === ClanRole.MEMBER ? [KICK, NOTE] : [NOTE];
}
