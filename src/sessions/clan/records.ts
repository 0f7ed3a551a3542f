// The rows of a clan's lists. Their texts are raw: use `asTyped` to show them in a label.
import type { INode } from '../../core/xml/INode';
import { readText } from '../../core/xml/readText';
import { XPath } from '../../core/xml/XPath';
import { ClanRole } from '../../net/vocabulary/players/ClanRole';

interface Row {
  /** The element of the row, with its children. */
  _source: INode;
}

/** A member or an applicant. For an applicant, `id` is the id of the request. */
export interface MemberRow extends Row {
  id: string;
  uuid: string;
  nickname?: string;
  role?: string;
  balance?: string | number;
  avatar?: string;
}

/** A transfer. A negative amount was claimed back from the recipient. */
export interface TransferRow extends Row {
  amount?: string;
  date?: string;
  initiatorNick?: string;
  initiatorRole?: string;
  recipientNick?: string;
  recipientRole?: string;
}

export const rowOf = <T extends Row>(node: INode): T => ({ ...node.$, _source: node }) as T;

/** Returns the raw text of an attribute ("@name") or a child. `XPath` would escape it for a template. */
export function rawText(node: INode | null, path: string): string {
  const found = path.startsWith('@') ? node?.$?.[path.slice(1)] : node && XPath.node(node, path)?._;
  return String(found ?? '');
}

export const balanceOf = ({ balance }: Pick<MemberRow, 'balance'>): number => Number(balance) || 0;

export const manages = (role: string | undefined): boolean =>
  role === ClanRole.DIRECTOR || role === ClanRole.MANAGER;

/** Escapes a player's text of one line for a label template. Markup and units are shown as plain text. */
export const asTyped = (text: string | undefined): string => readText(text ?? '', '##');

/** The same for a text with several lines. */
export const linesAsTyped = (text: string): string => readText(text, '#');
