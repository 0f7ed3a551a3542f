/*
 * Reads cards, open-face rows and table actions, the building blocks that both full states and
 * single changes use. An action's record includes its cards and rows, so the readers build on one
 * another in that order.
 */
import { XPath } from '../../../core/xml/XPath';
import {
  child,
  children,
  nodeName,
  numbers,
  optional,
  orNull,
  type Parsed,
  type Reading,
  record,
  text,
  texts,
} from '../fields';

/**
 * The id is an attribute and the value is the element's text: a Card with id 4 and text 9c gives
 * id 4 and value 9c.
 */
const parseCard = record({ ...numbers('id'), value: text('') });
export type CardRecord = Parsed<typeof parseCard>;

/**
 * An empty Cards element gives an empty list, not null.
 */
export const getCards = orNull(children('Card', parseCard));

const parseHand = record({
  ...texts('name'),
  cards: child('Cards', getCards),
  ...optional.texts('strength'),
  ...optional.numbers('points', 'royalty'),
});
export type HandRecord = Parsed<typeof parseHand>;

/** The rows of an open-face layout. Rows without a name are skipped, because they aren't placed yet. */
export const getHands: Reading<HandRecord[]> = node =>
  XPath.list(node!, 'Hand').flatMap(hand => (XPath.exists(hand, '@name') ? [parseHand(hand)] : []));

/** An offered or completed action. Its element is its name. */
export const getTableAction = record({
  name: nodeName,
  ...optional.numbers('max', 'min', 'fee', 'dead', 'boards', 'amount', 'ante', 'seat'),
  ...optional.booleans('accept'),
  ...optional.texts('combination'),
  cards: optional.child('Cards', getCards),
  hands: optional.child('Hands', getHands),
  discarded: optional.child('Discarded', getCards),
  ...optional.numbers('number'),
});
export type TableAction = Parsed<typeof getTableAction>;

/**
 * Takes children of any name, since the name of each one says which action it is.
 */
export const getActions = orNull(children('*', getTableAction));

export const getLastAction: Reading<TableAction | null> = node => {
  // The element passed in only wraps the action. Without a child there is no action, and the
  // result is null.
  const action = XPath.firstChildNode(node);
  return action && getTableAction(action);
};
