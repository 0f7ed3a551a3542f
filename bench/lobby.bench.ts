/*
 * Times the way of a lobby answer from text to nodes, then to records and to the filtered and
 * sorted rows. The filter and the sort are set up once, and each refresh only replaces the source.
 * The other side parses the same text and makes no records.
 */
import { XMLParser } from 'fast-xml-parser';
import { ArrayCollection } from '../src/core/lists/ArrayCollection';
import { Sort } from '../src/core/lists/Sort';
import { XPath } from '../src/core/xml/XPath';
import { FiltersRequestMerger } from '../src/lobby/filters/FiltersRequestMerger';
import { SortParser } from '../src/lobby/main/SortParser';
import { NetworkDataParser } from '../src/net/parsers/records/NetworkDataParser';
import { openLobby } from '../src/net/parsers/testLobby';
import type { BenchRow } from './measure';

const TABLES = 2000;

/**
 * The factor 7919 shares no divisor with 2000, so all names differ and their order is not that of
 * the ids.
 */
const table = (id: number) =>
  `<Table id="${id}" name="Table ${(id * 7919) % TABLES}" type="SINGLE_TABLE" game="OMAHA_POT_LIMIT" mode="USD" seats="6"
   players="${id % 7}" players-seats="${id % 7}/6" stakes="${(id % 20) / 4}/${(id % 20) / 2}" buyins="40/200" tags="SEATS_6,hot"
   tableAttrs="CAP" average-pot="84" hands-per-hour="75" players-per-2nd-round="38" wait="0" actionTimeout="15000"/>`;

const text = `<SingleTables id="1">${Array.from({ length: TABLES }, (_, id) => table(id)).join('')}</SingleTables>`;

openLobby();
const merger = Object.assign(new FiltersRequestMerger(), { localFiltrationEnabled: true });
merger.setRequest('bench', 'local', { stakesSort1: 'intervals|0|1|1|9', seatsSort1: '6' });
const shown = new ArrayCollection();
shown.filterFunction = merger.getFilterFunction();
shown.sort = Object.assign(new Sort(), {
  fields: SortParser.parseSortFieldsString(
    'pinnedSort|seatsSort0|currencySort|stakesSort|name',
    'true|true',
    'int|int|number|number',
  ),
});

/**
 * Processes an answer like the lobby's list. Drawing is not included, because its time depends only on the
 * visible rows.
 */
function refresh(): void {
  // This list has no filter and no sort, so it only collects the records. The list `shown` has
  // both.
  const rows = new ArrayCollection();
  NetworkDataParser.tables(XPath.XMLStringToJSON(text, true)!, rows, 'single', 0);
  shown.source = rows.source;
}

refresh();
// A parser that finds nothing would be fast and look good, so at least 1000 rows must be left.
if (shown.length < TABLES / 2) throw new Error('The tables are not read');

/**
 * The parser skips attributes by default, but here they hold all the data.
 */
const parser = new XMLParser({ ignoreAttributes: false });

export const rows: readonly BenchRow[] = [
  {
    name: '2,000 tables from text to filtered and sorted rows, against fast-xml-parser for the text alone',
    ours: refresh,
    theirs: () => void parser.parse(text),
    limit: 3,
  },
];
