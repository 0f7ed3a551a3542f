/*
 * Checks the details of cash and tournament tables and the lists of players. The records are
 * compared strictly, so a field that should be left out fails the test even if it is undefined.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../../core/xml/XPath';
import { TableDetailsDataParser as Parser } from './TableDetailsDataParser';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;

test('a cash table', () => {
  // Two attributes of Parameters are there to be ignored: limitAmount="7", because the limit comes
  // from the child element with 500, and burn-cards-round, which is read from SingleTable.
  const details = Parser.parseTableDetails(
    node(`<TableDetails id="1" type="SINGLE_TABLE" name="Rome {#}1" share-type="CLAN"><SingleTable mode="USD"
      game="TEXAS_HOLDEM" limit="NO_LIMIT"><Parameters stakes-low="0" min-buyin="1" buyIn="10" limitAmount="7"
      burn-cards-round="2"><CpExchangeLimit limitAmount="500" period="DAY"/></Parameters><Seats number="6"/>
      <WaitingList/></SingleTable></TableDetails>`),
  );
  // The id and the buy-in stay texts, and stakes of 0 are kept. The name may not have braces any
  // more.
  expect(details).toStrictEqual({
    id: '1',
    type: 'SINGLE_TABLE',
    name: expect.not.stringMatching(/[{}]/),
    shareType: 'CLAN',
    singleTable: {
      mode: 'USD',
      game: 'TEXAS_HOLDEM',
      limit: 'NO_LIMIT',
      parameters: {
        stakesLow: 0,
        minBuyIn: 1,
        buyIn: '10',
        cpExchangeLimit: { limitAmount: 500, period: 'DAY' },
      },
      seats: { seat: [], number: 6 },
      waitingList: { size: 0, waitingPlayer: [] },
    },
  });
});

// Without their elements, the parameters are an empty record and the seats an empty list.
test('a tournament table without content', () => {
  expect(
    Parser.parseTableDetails(
      node('<TableDetails><TournamentTable><RegistrationTypes/></TournamentTable></TableDetails>'),
    ).tournamentTable,
  ).toStrictEqual({
    type: '',
    mode: '',
    game: '',
    pocket: '',
    tournamentName: '',
    parameters: {},
    seats: { seat: [] },
    registrationTypes: [],
  });
});

test('players, if there are any', () => {
  // A total of 0 is kept, and without players there is no playerInfo key.
  expect(Parser.parsePlayers(node('<Players total="0"/>'))).toStrictEqual({ total: 0 });
  expect(Parser.parsePlayers(node('<Players><PlayerInfo uuid="a"/></Players>')).playerInfo).toEqual([
    { uuid: 'a' },
  ]);
});
