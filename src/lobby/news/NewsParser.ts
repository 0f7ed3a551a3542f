/*
 * Turns the entries of a news answer into items and compares them with the items held before.
 * Entries come as XML nodes or as plain objects; both get the same shape, with a priority that
 * follows from their position in the answer. Old and new items are matched by id. The result lists
 * additions, removals and modifications, and the given list stays untouched.
 */
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { type ChangeSet, DataUtils } from './DataUtils';

/** An item never changes. A new version replaces it. */
export interface WebNewsItem {
  readonly id: string;
  readonly format: string;
  readonly type: string;
  readonly time: number;
  readonly content: Readonly<Record<string, string>> | undefined;
  readonly priority: number;
}

/** Accepted values for the fields of new items. */
export type NewsFilters = Readonly<Record<string, unknown>>;

const FIRST_PRIORITY = 999;
const ORIENTED = ['verticalBannerId', 'verticalBannerUrl', 'horizontalBannerId', 'horizontalBannerUrl'];

/** For each format: the fields of the content, with their attributes. */
const CONTENT: Partial<Record<string, readonly (readonly [string, string])[]>> = {
  BANNER: [
    ['imageId', 'bannerId'],
    ['imageUrl', 'bannerUrl'],
    ['targetUrl', 'bannerLink'],
  ],
  ORIENTED_BANNER: ORIENTED.map(name => [name, name]),
};

function parseNode(node: INode, priority: number): WebNewsItem {
  const text = (name: string) => XPath.string(node, `@${name}`);
  const format = text('format');
  // An unknown format gives empty content. The own-property check keeps a format such as
  // "constructor" from finding an inherited member.
  const members = Object.hasOwn(CONTENT, format) ? CONTENT[format]! : [];
  // A missing picture attribute leaves its field out, but a BANNER gets its targetUrl in any case.
  const given = members.filter(([member, name]) => member === 'targetUrl' || XPath.exists(node, `@${name}`));
  const content = Object.fromEntries(given.map(([member, name]) => [member, text(name)]));
  return {
    id: text('id'),
    format,
    type: text('newsType'),
    time: XPath.number(node, '@time'),
    content,
    priority,
  };
}

function parseApiData(entry: object, priority: number): WebNewsItem {
  const { id, format, type, content, time } = entry as WebNewsItem;
  return { id, format, type, time: new Date(time).getTime(), content, priority };
}

/**
 * Only arrays restrict: { format: ['BANNER'] } refuses a TEXT item, while a value that isn't an
 * array lets everything pass.
 */
const filter = (filters: NewsFilters | undefined, item: WebNewsItem): boolean =>
  Object.entries(filters ?? {}).every(
    ([name, values]) => !Array.isArray(values) || values.includes(Reflect.get(item, name)),
  );

const search = (list: readonly WebNewsItem[] | undefined, { id }: WebNewsItem) =>
  list?.find(item => item.id === id);

/** Returns the changes that turn the list into the items of an answer. */
function refresh(
  list: readonly WebNewsItem[] = [],
  entries: readonly object[],
  filters?: NewsFilters,
): ChangeSet<WebNewsItem> {
  // The first three entries get 999, 998 and 997, so an item that merely moves within the answer
  // has a different priority afterwards.
  const items = entries.map((entry, at) =>
    '$' in entry ? parseNode(entry as INode, FIRST_PRIORITY - at) : parseApiData(entry, FIRST_PRIORITY - at),
  );
  // Filters are applied to unknown ids. A refused item isn't in the list, so the next answer tests
  // it again.
  const added = items.filter(item => !search(list, item) && filter(filters, item));
  const removed = list.filter(item => !search(items, item));
  const modify = items.flatMap(current => {
    const previous = search(list, current);
    const keys = previous ? DataUtils.extractChanges(previous, current) : [];
    return previous && keys.length ? { keys, current, previous } : [];
  });
  // Spreading the 0 of an empty list adds no key, so readers need defaults. The list is copied
  // because WebNews changes its own in place afterwards.
  return {
    changed: added.length + removed.length + modify.length > 0,
    ...(added.length && { added }),
    ...(removed.length && { removed }),
    ...(modify.length && { modify }),
    ...(added.length + removed.length && { previous: [...list] }),
  };
}

/** Reads the entries of the news service. */
export const NewsParser = { refresh, parseNode, parseApiData, filter, search };
