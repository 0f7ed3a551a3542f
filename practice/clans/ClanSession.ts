/*
 * Serves the lobby of a clan: it admits members, answers their requests and sends changes to the
 * other open lobbies. After enterClan has created a session, handle checks the membership again
 * for every request before a handler runs. Role checks and changes to members or chips are mostly
 * left to Clan, which throws a Refusal before it changes anything. Handlers then build messages
 * from the changed clan, so the change must come before the sending. Sessions and tables are
 * looked up in the shared world at each call, with no list of their own here.
 */
import { Account } from '../accounts/Account';
import { tableFits, tableRow } from '../lobby/rows';
import { fromAmount } from '../money';
import { Refusal } from '../Refusal';
import type { Line } from '../sockets/Line';
import { PLAYER_ANSWERS, accountOf, replaceOlder } from '../sockets/player';
import { Session, type Answers } from '../sockets/Session';
import type { World } from '../World';
import { child, type Element, xml } from '../xml';
import { Clan, notAllowed, type Member, type Transfer } from './Clan';
import { ClanTable } from './ClanTable';
import { clanXml, memberXml, personXml, transferXml } from './messages';
import { orderedTable, templatesXml } from './templates';

const HOUR = 3_600_000;

export class ClanSession extends Session {
  readonly place = 'clan';

  constructor(
    world: World,
    socket: Line,
    account: Account,
    readonly clan: Clan,
  ) {
    super(world, socket, account, clan.id);
  }

  /**
   * A player who has been removed counts as a plain member here, so a session that is still open
   * gets no more news for managers.
   */
  get manages(): boolean {
    return (this.clan.memberOf(this.account)?.role ?? 'MEMBER') !== 'MEMBER';
  }

  protected get answers(): readonly Answers<never>[] {
    return [MEMBER_ANSWERS, CHIP_ANSWERS, TABLE_ANSWERS, PLAYER_ANSWERS];
  }

  /**
   * The membership check must come first, because memberInfo throws a Refusal for anyone who is
   * not in the clan.
   */
  override tellMoney(purse: string): void {
    if (purse === this.clan.purse && this.clan.memberOf(this.account)) this.socket.send(memberInfo(this));
  }

  /**
   * A player can be excluded while the lobby is open, so the check on entering is not enough.
   */
  override handle(request: Element): void {
    if (!this.clan.memberOf(this.account)) throw noMember();
    super.handle(request);
  }
}

/**
 * Refusal adds a DenialMessage by itself only for codes 030 and 056, so the reason is passed here
 * a second time as a detail.
 */
function noMember(): Refusal {
  const why = 'You are no longer a member of this clan.';
  return new Refusal('047', why, { DenialMessage: why });
}

/** Handles "EnterClanLobby". */
export function enterClan(world: World, socket: Line, request: Element): Session {
  const account = accountOf(world, socket, request);
  const clan = world.clans.find(({ id }) => id === request.attributes.clanId);
  if (!clan) throw new Refusal('040', "This clan doesn't exist.");
  if (!clan.memberOf(account)) throw noMember();
  replaceOlder(world, socket, account, 'clan', clan.id);
  // Emptying `planned` in the same step creates the first tables only once; the next member to
  // enter finds an empty list.
  world.tables.push(...clan.planned.splice(0).map(settings => new ClanTable(world, settings, clan)));
  const session = new ClanSession(world, socket, account, clan);
  socket.send(details(session));
  return session;
}

/** Sends a message to everybody in the clan's lobby. `news` creates the text for each session. */
export function tellClan(world: World, clan: Clan, news: (session: ClanSession) => string | false): void {
  // The text is made per session because it can depend on who reads it. A result of false or an
  // empty string sends nothing.
  for (const { session } of world.sockets) {
    const text = session instanceof ClanSession && session.clan === clan && news(session);
    if (text) session.socket.send(text);
  }
}

/** Returns the valid name and description from "CreateClan" or "UpdateClan". */
export function textsOf({ clans }: World, request: Element, own?: Clan): [name: string, description: string] {
  const name = (request.attributes.name ?? '').trim().slice(0, 40);
  if (!name) throw new Refusal('030', 'A clan needs a name.');
  // Names are compared without regard to case, so "River" blocks "RIVER". Leaving out `own` lets a
  // clan keep its name when only the description changes.
  if (clans.some(other => other !== own && other.name.toLowerCase() === name.toLowerCase()))
    throw new Refusal('030', 'Another clan has this name.');
  return [name, (child(request, 'Description')?.text ?? '').slice(0, 500)];
}

const details = ({ clan, account }: ClanSession): string => clanXml('ClanDetails', clan, account);

const memberInfo = ({ clan, account }: ClanSession): string =>
  memberXml('MemberInfo', clan, clan.require(account, 'MEMBER'), account);

export const requestsXml = ({ clan, account }: ClanSession): string =>
  xml(
    'JoiningRequests',
    {},
    clan.applicants.map(each => personXml('JoiningRequest', each, account)),
  );

/**
 * Includes tables whose time is over, so that leaving or deleting a clan also reaches players who
 * still sit there.
 */
const tablesOf = ({ world, clan }: ClanSession): ClanTable[] =>
  world.tables.filter((table): table is ClanTable => table instanceof ClanTable && table.clan === clan);

/** Tells a former member that they have left the clan, and removes them from its tables. */
function dismiss(session: ClanSession, { id, holder }: Member, farewell: string): void {
  const { world, clan } = session;
  // House players can be members too, but they are not Accounts and are skipped here.
  if (holder instanceof Account) for (const table of tablesOf(session)) table.leave(holder);
  // Clan.remove has already emptied the purse, so this adds only chips that arrived since, for
  // example while leaving the tables.
  clan.collect(holder);
  tellClan(world, clan, ({ account }) =>
    account === holder ? farewell : xml('MemberExcluded', { memberId: id }),
  );
  // Comes after collect, so that managers see the final balance.
  tellClan(world, clan, each => each.manages && details(each));
}

const MEMBER_ANSWERS: Answers<ClanSession> = {
  GetClanDetails: details,
  GetClanLogo: () => '<ClansLogo/>',
  GetMemberInfo: memberInfo,
  GetMembers: ({ clan, account }) =>
    xml(
      'Members',
      {},
      clan.members.map(member => memberXml('Member', clan, member, account)),
    ),
  // A manager's role may end while this request is on its way, so send an empty list and no error.
  GetJoiningRequests: session => (session.manages ? requestsXml(session) : '<JoiningRequests/>'),
  UpdateClan: ({ world, clan, account }, request) => {
    clan.require(account, 'MANAGER');
    // textsOf throws before the assignment, so a refused name leaves both the old name and the old
    // description in place.
    [clan.name, clan.description] = textsOf(world, request, clan);
    tellClan(world, clan, details);
  },
  ApproveRequest: ({ world, clan, account }, { attributes: { requestId } }) => {
    // takeRequest removes the request, so a second approval is refused. The new member gets a
    // fresh id, different from requestId.
    const member = clan.admit(clan.takeRequest(account, requestId).holder);
    tellClan(world, clan, each =>
      xml('JoiningRequestApproved', { requestId }, memberXml('Member', clan, member, each.account)),
    );
  },
  DeclineRequest: ({ world, clan, account }, { attributes: { requestId } }) => {
    clan.takeRequest(account, requestId);
    tellClan(world, clan, each => each.manages && xml('JoiningRequestClosed', { requestId }));
  },
  AppointToRole: ({ world, clan, account }, { attributes: { memberId, role } }) => {
    const member = clan.appoint(account, memberId, role);
    tellClan(world, clan, each =>
      xml('MemberAppointedToRole', {}, memberXml('Member', clan, member, each.account)),
    );
    for (const news of [details, memberInfo])
      tellClan(world, clan, each => each.account === member.holder && news(each));
  },
  // The exclusion runs while the arguments are evaluated, so a refusal stops everything before a
  // message is sent.
  ExcludeMember: (session, { attributes }) =>
    dismiss(session, session.clan.exclude(session.account, attributes.memberId), noMember().toXml()),
  LeaveClan: session => dismiss(session, session.clan.leave(session.account), '<ClanLeft/>'),
  DeleteClan: session => {
    const { world, clan, account } = session;
    clan.require(account, 'DIRECTOR');
    for (const table of tablesOf(session))
      for (const seated of table.seats) if (seated?.account) table.leave(seated.account);
    clan.members.length = 0;
    world.clans.splice(world.clans.indexOf(clan), 1);
    // Still reaches the open lobbies, because tellClan compares the clan of each session and needs
    // neither the member list nor world.clans.
    tellClan(world, clan, () => '<ClanDeleted/>');
  },
};

/**
 * A missing or unreadable offset means 0, and a missing, unreadable or zero limit means 100.
 * Offset 20 with limit 10 gives the 21st to 30th entries.
 */
const history = (name: string, transfers: readonly Transfer[], { attributes }: Element): string =>
  xml(
    name,
    {},
    transfers
      .slice(Number(attributes.offset) || 0)
      .slice(0, Number(attributes.limit) || 100)
      .map(transferXml),
  );

const CHIP_ANSWERS: Answers<ClanSession> = {
  TransferMoney: ({ world, clan, account, socket }, { attributes: { memberId, amount = '' } }) => {
    // The sign is removed for parsing and applied again below: "-50" takes 50 from the member and
    // adds it to the clan's balance.
    const cents = fromAmount(amount.replace(/^-/, ''));
    if (cents === undefined) throw new Refusal('003', 'Enter a valid amount.');
    const { holder } = clan.transfer(account, memberId, amount.startsWith('-') ? -cents : cents);
    socket.send('<MoneyTransferred/>');
    tellClan(world, clan, each => each.manages && details(each));
    tellClan(world, clan, each => each.account === holder && memberInfo(each));
  },
  GetMyTransfersHistory: ({ clan, account }, request) =>
    history(
      'MyTransfersHistory',
      clan.transfers.filter(({ recipient }) => recipient.holder === account),
      request,
    ),
  GetClanTransfersHistory: ({ clan, account }, request) => {
    clan.require(account, 'MANAGER');
    const { memberNick } = request.attributes;
    // Transfers copy the member but share the holder, so the filter uses the current nickname,
    // even for old entries. Without memberNick, all transfers match.
    const chosen = clan.transfers.filter(
      ({ recipient }) => !memberNick || recipient.holder.nickname === memberNick,
    );
    return history('ClanTransfersHistory', chosen, request);
  },
};

function findTable(session: ClanSession, id: string | undefined): ClanTable {
  // Searches only this clan's tables, so the id of another clan's table is answered like a closed
  // one.
  const table = tablesOf(session).find(({ settings, until }) => settings.id === id && until > Date.now());
  if (!table) throw notAllowed('This table is closed.');
  return table;
}

const TABLE_ANSWERS: Answers<ClanSession> = {
  GetTableTemplates: session => (session.manages ? templatesXml() : '<TableTemplates/>'),
  GetSingleTables: (session, request) =>
    xml(
      'SingleTables',
      { id: request.attributes.id },
      tablesOf(session)
        .filter(table => table.until > Date.now() && tableFits(table, request))
        .map(table => tableRow(table, session.account)),
    ),
  OpenTable: (session, { attributes }) => findTable(session, attributes.id).openingXml(attributes.uiReferrer),
  CreateTable: ({ world, clan, account }, { attributes }) => {
    clan.require(account, 'MANAGER');
    // With expirationHours "2", the table is open for 7,200,000 ms from now.
    const until = Date.now() + Number(attributes.expirationHours) * HOUR;
    const table = new ClanTable(world, orderedTable(clan, attributes), clan, until);
    world.tables.push(table);
    tellClan(world, clan, each => xml('NewTables', {}, tableRow(table, each.account)));
  },
  CloseTable: (session, { attributes }) => {
    session.clan.require(session.account, 'MANAGER');
    // An end of 0 is always in the past, so the table disappears from GetSingleTables and
    // findTable but stays in world.tables. Closing it again is refused.
    findTable(session, attributes.id).until = 0;
    return '<CloseTableRequestSent/>';
  },
};
