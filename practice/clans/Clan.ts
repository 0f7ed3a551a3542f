import type { Profile } from '../accounts/Account';
import type { Cents } from '../money';
import { Refusal } from '../Refusal';
import { purseOf, type TableSettings } from '../table/TableSettings';

export const ROLES = ['MEMBER', 'MANAGER', 'DIRECTOR'] as const;
export type Role = (typeof ROLES)[number];

/** A player or a house player. */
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

/** A transfer of chips. Negative if the clan took chips back. The members have the roles of that time. */
export interface Transfer {
  readonly amount: Cents;
  readonly date: number;
  readonly initiator: Member;
  readonly recipient: Member;
}

export const notAllowed = (why = 'Your role in this clan does not allow that.'): Refusal =>
  new Refusal('064', why);

/** A group of players with its own chips. Its methods check the permissions of the player who calls them. */
export class Clan {
  static readonly FIRST_CHIPS: Cents = 100_000_00;

  readonly members: Member[] = [];
  readonly applicants: Applicant[] = [];
  /** All transfers, latest first. */
  readonly transfers: Transfer[] = [];
  /** Chips that no member has. */
  balance = Clan.FIRST_CHIPS;
  /** Settings of the first tables. The tables are created when a member first enters the clan. */
  planned: TableSettings[] = [];
  private count = 0;

  constructor(
    readonly id: string,
    public name: string,
    public description: string,
    public logoId: string,
  ) {}

  /** The key of the clan's chips in `Holder.cash`. */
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

  /** Returns the player's membership. Refuses players below the role `least`. */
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
    if (this.memberOf(holder)) throw new Refusal('062', 'You are already a member of this clan.');
    if (this.applicants.some(each => each.holder === holder))
      throw new Refusal('063', 'You have already asked to join this clan.');
    this.applicants.push({ id: this.nextId(), holder });
  }

  /** Removes a request from the list, so that it can be approved or declined. */
  takeRequest(by: Holder, id: string | undefined): Applicant {
    this.require(by, 'MANAGER');
    const index = this.applicants.findIndex(each => each.id === id);
    if (index < 0) throw notAllowed('This request has already been answered.');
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

  /** Returns the chips of a former member to the clan. */
  collect(holder: Holder): void {
    this.balance += holder.cash[this.purse] ?? 0;
    holder.cash[this.purse] = 0;
  }

  private find(id: string | undefined): Member {
    const member = this.members.find(each => each.id === id);
    if (!member) throw notAllowed("This member doesn't exist.");
    return member;
  }

  private remove(member: Member): Member {
    this.members.splice(this.members.indexOf(member), 1);
    this.collect(member.holder);
    return member;
  }
}
