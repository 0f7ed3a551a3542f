import type { IList } from '../../core/lists/IList';
import { QVLog } from '../../core/log/QVLog';
import * as choices from './Filtration.choices';
import { FILTER_FIELDS, FILTER_LISTS, FILTER_WORDS } from './Filtration.names';
import * as providers from './Filtration.providers';

const SENDER = '[- Filtration -]';

const partsOf = (text: string | null | undefined) => (text ? text.split('|') : []);

/**
 * Returns the name of a control. With `withData`, the name includes the offered items, so that controls with the same
 * name differ.
 */
function getFiltrationElementName(
  element: { readonly name: string; readonly dataProvider?: IList | null } | null | undefined,
  withData = false,
): string {
  if (!element || (withData && !element.dataProvider)) {
    QVLog.error(
      `Incorrect data in getFiltrationElementName${element ? ", element hasn't dataProvider" : ''}`,
      SENDER,
    );
    return '';
  }
  if (!withData) return element.name;
  const values = providers.itemsOf(element.dataProvider).flatMap(({ value }) => value || []);
  return `${[element.name, ...values].join('|')}|`;
}

/** True if the groups match. Elements without a group are always visible. */
const checkVisible = (selected: string | null | undefined, group: string | null | undefined): boolean =>
  !group || partsOf(selected).some(part => partsOf(group).includes(part));

/** Adds the layout names for all pairs of a core group and a group. */
function contactLayout(coreGroup: string, group: string, target: string[]): void {
  for (const core of coreGroup.split(/[,|]/)) {
    for (const part of partsOf(group).filter(Boolean)) {
      const name = FILTER_WORDS.LAYOUT_PREFIX + (core ? `${core}_${part}` : part);
      if (!target.includes(name)) target.push(name);
    }
  }
}

/** Adds a filter to each of its protocol names. Several filters for one name are joined with "|". */
function contactProtocolFilters(
  id: string,
  protocols: string | null | undefined,
  target: Record<string, string>,
): void {
  for (const name of partsOf(protocols))
    target[name] = [...new Set([...partsOf(target[name]), id])].join('|');
}

/** The names and functions for the lobby's filters. */
export const Filtration = {
  ...FILTER_WORDS,
  ...FILTER_FIELDS,
  ...FILTER_LISTS,
  ...providers,
  ...choices,
  getFiltrationElementName,
  checkVisible,
  contactLayout,
  contactProtocolFilters,
  toString: () => SENDER,
};
