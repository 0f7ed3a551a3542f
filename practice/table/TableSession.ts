/*
 * Connects one client's socket to a table and turns its XML requests into calls on that table. A
 * request first passes through enterTable, which finds the table, sends its details and creates
 * the session; JoinTable then makes the session a viewer that receives changes. The answer maps
 * hold one handler for each request name and keep no state of their own: seats, chips and turns
 * stay with the table and its dealer. Cash-table requests are kept apart from those shared by
 * every kind of table, so other sessions can reuse the shared map.
 */
import { asTyped } from '../language/translate';
import type { Account } from '../accounts/Account';
import { type Cents, fromAmount, toAmount } from '../money';
import { GROUP_ANSWERS, groupRow, tablesLike } from '../lobby/groups';
import { OPEN_FACE_ANSWERS } from '../ofc/requests';
import { Refusal } from '../Refusal';
import type { Line } from '../sockets/Line';
import { accountOf, asksXml, PLAYER_ANSWERS, replaceOlder, setAsks } from '../sockets/player';
import { type Answer, type Answers, Session } from '../sockets/Session';
import type { World } from '../World';
import { child, type Element, xml } from '../xml';
import { balanceInfo, nameAt, tableDetails } from './messages';
import type { BaseTable, Viewer } from './BaseTable';
import { FastTable } from './FastTable';
import type { Table } from './Table';

/** A player at any kind of table, with or without a seat. */
export abstract class ViewerSession<T extends BaseTable = BaseTable> extends Session implements Viewer {
  readonly place = 'table';

  constructor(
    world: World,
    socket: Line,
    account: Account,
    readonly table: T,
    id = table.settings.id,
  ) {
    super(world, socket, account, id);
  }

  get backlog(): number {
    return this.socket.backlog;
  }

  send(text: string): void {
    this.socket.send(text);
  }

  /**
   * Ends only the viewing. The seat, the chips and a place on the waiting list stay as they are;
   * giving up the seat takes LeaveTable.
   */
  override leave(): void {
    this.table.viewers.delete(this);
  }
}

export class TableSession extends ViewerSession<Table> {
  /**
   * Element type `never` lets handlers that expect different kinds of session share one array.
   */
  protected get answers(): readonly Answers<never>[] {
    return [this.table.answers, TABLE_ANSWERS, SEAT_ANSWERS, GROUP_ANSWERS, PLAYER_ANSWERS];
  }
}

/** Handles "EnterTable". */
export function enterTable(world: World, socket: Line, request: Element): Session {
  const account = accountOf(world, socket, request);
  const id = request.attributes.tableId ?? '';
  const { entryId } = request.attributes;
  // Both parts must match. A request without an entryId finds only a table that has none, so it
  // can't open the table of a pool entry.
  const table = world.tables.find(each => each.settings.id === id && each.entryId === entryId);
  if (!table) throw new Refusal('034', "This table doesn't exist.");
  // Table "7" with entry "3" gives "7@3". Entries with the same table id thus get separate keys,
  // both for replacing older sessions and as the session id.
  const key = entryId ? `${id}@${entryId}` : id;
  // Runs after the lookup, so a request for an unknown table is refused before it can replace an
  // open session.
  replaceOlder(world, socket, account, 'table', key);
  socket.send(tableDetails(table, account));
  return new TableSession(world, socket, account, table, key);
}

/**
 * Refuses only an amount that can't be read. Zero passes here and is refused later by buyChips.
 */
const amountOf = ({ attributes }: Element): Cents => {
  const amount = fromAmount(attributes.amount);
  if (amount === undefined) throw new Refusal('003', 'Enter an amount.');
  return amount;
};

/** All actions that a turn can offer. */
const DECISIONS = `Fold Check Call Bet Raise Show Muck Parole Open ChangeCards Discard BuyInsurance
  PostSmallBlind PostBigBlind PostOverBlind PostBlind SkipBlind PostStraddle SkipStraddle PostRestraddle SkipRestraddle
  AcceptMultiBoards RejectMultiBoards AcceptSeka RejectSeka Pack Blind Chaal SideShow SideShowAccept SideShowReject`;

/**
 * One handler serves every name in DECISIONS, and request.name tells the dealer which action was
 * chosen. A missing amount becomes 0, missing cards become an empty list, and card names are put
 * in lower case. Only BuyInsurance carries `accept`.
 */
const decide: Answer<ViewerSession> = ({ table, account }, request) => {
  const { amount, boards, accept } = request.attributes;
  table.dealer.decide(table.seatOf(account), {
    name: request.name,
    amount: fromAmount(amount) ?? 0,
    cards: child(request, 'Cards')?.children.map(({ attributes: { name = '' } }) => name.toLowerCase()) ?? [],
    boards: Number(boards),
    ...(request.name === 'BuyInsurance' && { accept: accept === 'true' }),
  });
};

/**
 * The password comes first because a refusal there must leave the seats unchanged. Without a seat
 * attribute, the table picks a free one.
 */
const takeSeat: Answer<TableSession> = ({ table, account }, { attributes: { seat, password } }) => {
  table.checkPassword(account, password);
  table.takeSeat(account, seat === undefined ? undefined : Number(seat));
};

/** Sends every viewer an element from a seated player, such as an emoji. */
const tellFromSeat =
  (change: (seat: number, request: Element) => string): Answer<ViewerSession> =>
  ({ table, account }, request) => {
    table.mine(account);
    // Built once, outside the callback, so all viewers get the same text. Those who muted the
    // sender get an empty string instead.
    const text = change(table.seatOf(account), request);
    table.tell((_, viewer) => (viewer.muted.has(account.uuid) ? '' : text));
  };

/**
 * The list belongs to the account, not to the seat or table, so it outlasts this session.
 */
const mute =
  (muted: boolean): Answer<ViewerSession> =>
  ({ account }, { attributes: { uuid = '' } }) => {
    if (muted) account.muted.add(uuid);
    else account.muted.delete(uuid);
    return xml(muted ? 'PlayerMuted' : 'PlayerUnmuted', { uuid });
  };

/**
 * A viewer without a seat has no answers of their own here, so the account's settings are shown.
 */
const seatSettings = ({ table, account }: ViewerSession): string =>
  xml('SeatSettings', {}, asksXml(table.seatedOf(account)?.asks ?? account.settings));

const TABLE_ANSWERS: Answers<TableSession> = {
  GetTableDetails: ({ table, account }) => tableDetails(table, account),
  GetTableGroup: ({ world, table, account }) => groupRow(tablesLike(world, table), account),
  JoinTable: (session, { attributes }) => {
    const { table, account } = session;
    table.checkPassword(account, attributes.password);
    // Reached only if checkPassword didn't throw, so nobody receives table changes before passing
    // it.
    table.watch(session);
  },
  TakeSeat: takeSeat,
  JoinGame: (session, request) => {
    if (session.table.seatOf(session.account) < 0) takeSeat(session, request);
    else session.table.sitIn(session.account);
  },
  // Frees the seat only if the player has no chips. With chips left, just the open offer is
  // dropped.
  CancelReserveSeat: ({ table, account }) => table.refuseChips(account),
  // During a hand the seat stays taken until the hand ends, though the socket closes at once. The
  // closing message must go out before that.
  LeaveTable: ({ table, account, socket }) => {
    table.leave(account);
    socket.send('<CloseTable/>');
    socket.close();
  },
  JoinWaitingList: ({ table, account }, { attributes }) => {
    table.checkPassword(account, attributes.password);
    table.joinWaitingList(account);
  },
  LeaveWaitingList: ({ table, account }) => table.leaveWaitingList(account),

  FastFold: ({ table, account }) => {
    if (table instanceof FastTable) table.foldFast(account);
  },
  SitIn: ({ table, account }) => table.sitIn(account),
  WaitForBigBlind: ({ table, account }, { attributes }) =>
    table.waitForBigBlind(account, attributes.value === 'true'),

  BuyChips: ({ table, account }, request) => table.buyChips(account, amountOf(request)),
  CancelBuyChips: ({ table, account }) => table.refuseChips(account),
  // Buys nothing: it only sends the figures for the purchase. The chips come with BuyChips.
  ReBuy: ({ table, account }) => balanceInfo(table, table.mine(account)),
  AutoRebuy: ({ table, account }, { attributes }) => {
    const seated = table.seatedOf(account);
    const to = fromAmount(attributes.addTo);
    // An addTo of 0 turns refilling off. With `when` 40 and addTo 100, a stack of 30 is topped up
    // by 70 between hands, if the buy-in range, money and session limit allow it. Without these
    // values, the first buy-in replaces them.
    if (seated) seated.refill = to === 0 ? undefined : { below: fromAmount(attributes.when), to };
  },

  GetRakeStructure: ({ table }) =>
    xml(
      'RakeStructure',
      {},
      table.settings.rake.map(({ players, part, per, most }) =>
        xml('RakeSettings', {
          rake: toAmount(part),
          players,
          perPot: toAmount(per),
          maxRake: toAmount(most),
        }),
      ),
    ),
};

/** The requests that all kinds of tables answer. */
export const SEAT_ANSWERS: Answers<ViewerSession> = {
  ...Object.fromEntries(DECISIONS.split(/\s+/).map(name => [name, decide])),
  ...OPEN_FACE_ANSWERS,
  SeeCards: ({ table, account }) => table.dealer.look(table.seatOf(account)),
  TimedOut: ({ table, account }) => table.dealer.timeOut(table.seatOf(account)),
  UseTimeBank: ({ table, account }) => table.dealer.useBank(table.seatOf(account)),
  SitOut: ({ table, account }, { attributes }) => table.sitOut(account, attributes.whenBlind === 'true'),

  GetSeatSettings: seatSettings,
  SetSeatSettings: (session, request) => {
    const seated = session.table.seatedOf(session.account);
    // Changes apply to this seat only. Without a seat nothing is stored, and the reply shows the
    // unchanged settings.
    if (seated) setAsks(seated.asks, request);
    return seatSettings(session);
  },

  SendChatMessage: ({ table, account }, { attributes }) => {
    table.guard.checkBan(account);
    // Trimmed before the cut, so leading spaces don't use up the 500 characters. A message of
    // spaces only ends up empty and isn't sent.
    const text = (attributes.message ?? '').trim().slice(0, 500);
    const { uuid, nickname } = account;
    const seat = table.seatOf(account);
    const sender = seat < 0 ? nickname : nameAt(table, seat);
    const line = xml('ChatMessage', { sender, level: 'PLAYER', seat }, asTyped(text));
    if (text) table.tell((_, viewer) => (viewer.muted.has(uuid) ? '' : line));
  },
  Throw: tellFromSeat((from, { attributes: { item, to } }) => xml('Throw', { item, from, to })),
  SendEmoji: tellFromSeat((sender, { attributes: { emoji } }) => xml('SendEmoji', { sender, emoji })),
  AnswerCaptcha: ({ table, account }, { attributes }) =>
    table.guard.answerCaptcha(account, attributes.answer ?? ''),
  RefreshCaptcha: ({ table, account }) => table.guard.refreshCaptcha(account),
  MutePlayer: mute(true),
  UnmutePlayer: mute(false),
};
