/*
 * Applies the server's answers about a clan to four lists, using a table that maps the name of an
 * answer to its handler. Some answers carry a whole list and replace its rows. Others concern one
 * row, which is removed, added or edited in place. Replaced rows go through one helper that also
 * reports the new count, while in-place edits only refresh the list, because the number of rows
 * stays the same.
 */
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { BigMath } from '../../core/math/BigMath';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ProtocolData } from '../../net/vocabulary/protocol/ProtocolData';
import { balanceOf, rowOf, type MemberRow, type TransferRow } from './records';

/**
 * Gives an empty array when a list has no source, so callers can search and count without a check.
 */
const rowsOf = <T>(list: ArrayCollection<T>): T[] => list.source ?? [];

/**
 * A clan's members, applicants and transfers. The list objects always stay the same, and each answer raises one
 * change. Search rows in `source`, because a view may have set a filter.
 */
export class ClanLists {
  readonly members = new ArrayCollection<MemberRow>();
  readonly requests = new ArrayCollection<MemberRow>();
  readonly history = new ArrayCollection<TransferRow>();
  readonly myHistory = new ArrayCollection<TransferRow>();

  /** By the name of the answer. */
  readonly answers: Readonly<Record<string, (answer: INode) => void>> = {
    Members: answer => this.setMembers(XPath.getChildren(answer).map(rowOf<MemberRow>)),
    JoiningRequests: answer => this.setRequests(XPath.getChildren(answer).map(rowOf<MemberRow>)),
    JoiningRequestApproved: answer => this.approve(answer),
    JoiningRequestClosed: answer => this.closeRequest(answer),
    MemberAppointedToRole: answer => this.appoint(answer),
    MemberExcluded: answer => this.exclude(XPath.string(answer, '@memberId')),
    PlayerNotesChanged: answer => this.changeNotes(answer),
    MyTransfersHistory: answer =>
      this.fill(this.myHistory, ProtocolData.MY_CLAN_TRANSFERS_HISTORY, XPath.getChildren(answer).map(rowOf)),
    ClanTransfersHistory: answer =>
      this.fill(this.history, ProtocolData.CLAN_TRANSFERS_HISTORY, XPath.getChildren(answer).map(rowOf)),
  };

  /** `_count` is called with the data key and the number of rows of a changed list. */
  constructor(private readonly _count: (key: string, rows: number) => void) {}

  get balanceAllMembers(): number {
    return rowsOf(this.members).reduce((sum, row) => BigMath.sum(sum, balanceOf(row)), 0);
  }

  /** Clears the requests to join: the player no longer manages the clan. */
  dropRequests(): void {
    if (rowsOf(this.requests).length) this.setRequests([]);
  }

  private fill<T>(list: ArrayCollection<T>, key: string, rows: T[]): void {
    list.source = rows;
    this._count(key, rows.length);
  }

  private setMembers(rows: MemberRow[]): void {
    this.fill(this.members, ProtocolData.CLAN_MEMBERS, rows);
  }

  private setRequests(rows: MemberRow[]): void {
    this.fill(this.requests, ProtocolData.CLAN_REQUESTS, rows);
  }

  /**
   * Also serves approvals. An unknown id leaves the rows as they were, but the list is still
   * assigned and counted again.
   */
  private closeRequest(answer: INode): void {
    const id = XPath.string(answer, '@requestId');
    this.setRequests(rowsOf(this.requests).filter(row => row.id !== id));
  }

  private approve(answer: INode): void {
    // The request goes first, so it disappears even if the answer carries no Member element.
    this.closeRequest(answer);
    const node = XPath.node(answer, 'Member');
    if (!node) return;
    const row = rowOf<MemberRow>(node);
    // A refresh may have already added the new member.
    const others = rowsOf(this.members).filter(({ id }) => id !== row.id);
    // The new member goes to the end of the list, and an older row with the same id is replaced,
    // not doubled.
    this.setMembers([...others, { ...row, balance: balanceOf(row) }]);
  }

  private appoint(answer: INode): void {
    const id = XPath.string(answer, 'Member/@id');
    const row = rowsOf(this.members).find(member => member.id === id);
    if (!row) return;
    row.role = XPath.string(answer, 'Member/@role');
    // The role is kept both in the row and in its source node, so both must change together.
    XPath.setAttribute(row._source, row.role, 'role');
    this.members.refresh();
  }

  private exclude(id: string): void {
    const rest = rowsOf(this.members).filter(row => row.id !== id);
    // An id that matches no row leaves the length equal, and then no change is raised.
    if (rest.length < rowsOf(this.members).length) this.setMembers(rest);
  }

  private changeNotes(answer: INode): void {
    const uuid = XPath.string(answer, '@uuid');
    for (const list of [this.members, this.requests]) {
      const source = rowsOf(list).find(row => row.uuid === uuid)?._source;
      if (!source) continue;
      // Old notes are removed before the new ones are attached, so that they don't pile up in the
      // node.
      XPath.deleteNode(source, 'PlayerNotes');
      XPath.appendChild(source, XPath.list(answer, 'PlayerNotes'), 'PlayerNotes');
      list.refresh();
      return;
    }
  }
}
