import { XPath } from '../../core/xml/XPath';
import { TableDetailsDataParser, type TableDetails } from '../../net/parsers/table/TableDetailsDataParser';

const DEFAULT_TABLE_DETAILS = `<TableDetails name="" id="DEFAULT" type="SINGLE_TABLE" share-type="LOCAL">
  <SingleTable game="TEXAS_HOLDEM" limit="NO_LIMIT" mode="">
    <Parameters stakes-low="0" stakes-high="0" min-buyin="1" max-buyin="1"/>
    <Statistics players-per-2nd-round="0" hands-per-hour="0" average-pot="0"/>
    <Seats number="6"/>
    <WaitingList/>
  </SingleTable>
</TableDetails>`;

/** The details of an empty table. It is shown, with the reason, if a table can't be entered. */
export const defaultTableDetails = (): TableDetails =>
  TableDetailsDataParser.parseTableDetails(XPath.XMLStringToJSON(DEFAULT_TABLE_DETAILS, true));
