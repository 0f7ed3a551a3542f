import type { Profile } from '../accounts/Account';
import type { Cents } from '../money';
import { Refusal } from '../Refusal';
import { purseOf, type TableSettings } from '../table/TableSettings';

export const ROLES = ['MEMBER', 'MANAGER', 'DIRECTOR'] as const;
export type Role = (typeof ROLES)[number];

/** A player, or somebody of the house. */
export interface Holder extends Profile {
  readonly cash: Record<string, Cents>;
}

export interface Member {
  readonly id: string;
  readonly holder: Holder;
  role: Role;
}

export interface Applicant {
  readonly id: string;
  readonly holder: Holder;
}

/** Below 0 the amount was claimed back. The roles are those of that moment. */
export interface Transfer {
  readonly amount: Cents;
  readonly date: number;
  readonly initiator: Member;
  readonly recipient: Member;
}

export const notAllowed = (why = 'Your role in this clan does not allow that.'): Refusal =>
  new Refusal('064', why);

/** A circle of players with chips of its own. Whoever asks for something is checked here. */
export class Clan {
  static readonly FIRST_CHIPS: Cents = 100_000_00;

  readonly members: Member[] = [];
  readonly applicants: Applicant[] = [];
  /** The latest first. */
  readonly transfers: Transfer[] = [];
  /** What is not handed out. */
  balance = Clan.FIRST_CHIPS;
  /** Tables that are set up when somebody first comes. */
  planned: TableSettings[] = [];
  private count = 0;

  constructor(
    readonly id: string,
    public name: string,
    public description: string,
    public logoId: string,
  ) {}

  /** The key of the clan's chips in a holder's cash. */
  get purse(): string {
    return purseOf({ clan: this.id, wallet: '' });
  }

  nextId(): string {
    return String(++this.count);
  }

  chipsOf({ holder }: Member): Cents {
    return holder.cash[this.purse] ?? 0;
  }

  memberOf(holder: Holder): Member | undefined {
    return this.members.find(member => member.holder === holder);
  }

  /** The membership of somebody who needs that role at least. */
  require(holder: Holder, least: Role): Member {
    const member = this.memberOf(holder);
    if (!member || ROLES.indexOf(member.role) < ROLES.indexOf(least)) throw notAllowed();
    return member;
  }

  admit(holder: Holder, role: Role = 'MEMBER'): Member {
    const member = { id: this.nextId(), holder, role };
    holder.cash[this.purse] ??= 0;
    this.members.push(member);
    return member;
  }

  apply(holder: Holder): void {
    if (this.memberOf(holder)) throw new Refusal('062', 'You are a member of this clan already.');
    if (this.applicants.some(each => each.holder === holder))
      throw new Refusal('063', 'You have asked to join this clan already.');
    this.applicants.push({ id: this.nextId(), holder });
  }

  /** Takes a request off the list, to approve or to decline it. */
  takeRequest(by: Holder, id: string | undefined): Applicant {
    this.require(by, 'MANAGER');
    const index = this.applicants.findIndex(each => each.id === id);
    if (index < 0) throw notAllowed('This request has been answered already.');
    return this.applicants.splice(index, 1)[0]!;
  }

  appoint(by: Holder, id: string | undefined, role: string | undefined): Member {
    const [director, member] = [this.require(by, 'DIRECTOR'), this.find(id)];
    const given = ROLES.find(each => each === role);
    if (!given || member === director) throw notAllowed();
    member.role = given;
    return member;
  }

  exclude(by: Holder, id: string | undefined): Member {
    const member = this.find(id);
    if (this.require(by, member.role === 'MEMBER' ? 'MANAGER' : 'DIRECTOR') === member) throw notAllowed();
    return this.remove(member);
  }

  leave(holder: Holder): Member {
    const member = this.require(holder, 'MEMBER');
    if (!this.members.some(other => other !== member && other.role === 'DIRECTOR'))
      throw notAllowed('Appoint another director first, or delete the clan.');
    return this.remove(member);
  }

  transfer(by: Holder, id: string | undefined, amount: Cents, date = Date.now()): Member {
    const [initiator, recipient] = [this.require(by, 'MANAGER'), this.find(id)];
    if (amount > this.balance) throw new Refusal('065', 'The clan does not have that many chips.');
    if (-amount > this.chipsOf(recipient))
      throw new Refusal('065', 'The member does not have that many chips.');
    if (!amount) return recipient;
    this.balance -= amount;
    recipient.holder.cash[this.purse]! += amount;
    this.transfers.unshift({ amount, date, initiator: { ...initiator }, recipient: { ...recipient } });
    return recipient;
  }

  /** The chips of somebody who is no member any more go back to the clan. */
  collect(holder: Holder): void {
    this.balance += holder.cash[this.purse] ?? 0;
    holder.cash[this.purse] = 0;
  }

  private find(id: string | undefined): Member {
    const member = this.members.find(each => each.id === id);
    if (!member) throw notAllowed('There is no such member.');
    return member;
  }

  private remove(member: Member): Member {
    this.members.splice(this.members.indexOf(member), 1);
    this.collect(member.holder);
    return member;
  }
}
