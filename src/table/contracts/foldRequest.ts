import type { INode } from '../../core/xml/INode';

/** Returns the request that folds the cards of a seat. */
export const foldRequest = (seat: number, attributes: Record<string, string> = {}): INode => ({
  '#name': 'Fold',
  $: { seat: String(seat), ...attributes },
});
