import type { INode } from '../../core/xml/INode';

/** What the card distributor is handed to fold the cards of a seat. */
export const foldRequest = (seat: number, attributes: Record<string, string> = {}): INode => ({
  '#name': 'Fold',
  $: { seat: String(seat), ...attributes },
});
