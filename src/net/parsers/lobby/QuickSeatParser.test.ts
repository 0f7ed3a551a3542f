/*
 * Follows quick seats and news from XML through LobbyDataParser into the parsers that prepare them
 * for display. The lobby is opened before each test because the block parser asks the shared
 * LobbyServices which games are supported. Expected values are traced from small inputs, so most
 * of them show one rule about filtering, grouping or a fallback.
 */
import { beforeEach, expect, test } from 'vitest';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { XPath } from '../../../core/xml/XPath';
import { LobbyDataParser } from './LobbyDataParser';
import { NewsDataParser } from './NewsDataParser';
import { type QuickSeatBlock, QuickSeatParser as Parser } from './QuickSeatParser';
import { openLobby } from '../testLobby';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;
/**
 * The items are wrapped in SingleTables, so isTournaments is false for these wizards.
 */
const wizard = (attributes: string, items: string) =>
  Parser.parseQuickSeatWizardConfig(
    LobbyDataParser.getQuickSeatWizard(
      node(`<W id="1" walletType="USD" ${attributes}><SingleTables>${items}</SingleTables></W>`),
    ),
  );

beforeEach(() => openLobby());

test('only blocks that the player can use are offered', () => {
  const blocks = LobbyDataParser.getQuickSeatBlocks(
    node(`<Q><Block id="1" type="WIZARD" bannerUrl="/a" game="TEXAS_HOLDEM|CANASTA"/>
      <Block id="2" type="WIZARD" bannerUrl="/a" game="CANASTA"/><Block id="3" type="LINK" bannerUrl="https://b"/>
      <Block id="4" type="LINK"/></Q>`),
  );
  const provider = new ArrayCollection<QuickSeatBlock>();
  Parser.parseQuickSeatBlocks(blocks, 'https://server', provider);
  // Block 1 loses its unsupported game and gets the server's address in front of its path. Block 2
  // has no supported game left and block 4 has no banner, so both are dropped. Block 3 is a link,
  // which needs no game.
  expect(provider.source!.map(({ id, bannerUrl, game }) => [id, bannerUrl, game])).toEqual([
    ['1', 'https://server/a', 'TEXAS_HOLDEM'],
    ['3', 'https://b', undefined],
  ]);
});

// The order of the input doesn't matter, as the result follows the ranges. 12 and x fit no range,
// and without 6 the range index jumps from 1 to 3. A 10 on its own has no plus sign because no
// higher number exists.
test.each<[string[], [label: unknown, value: string, range: number][]]>([
  [
    ['10', '2', '4', '9', '5', '12', 'x'],
    [
      [2, '2', 0],
      ['4-5', '4|5', 1],
      ['9+', '9|10', 3],
    ],
  ],
  [['10'], [['10', '10', 3]]],
])('seats %j', (seats, options) => {
  const shown = Parser.parseSeats(seats).source!;
  expect(shown.map(({ labelFormat, value, rangeIndex }) => [labelFormat, value, rangeIndex])).toEqual(
    options,
  );
});

test('a wizard offers stakes with their seats', () => {
  const { options, ...config } = wizard(
    'choose="STAKES|SEATS" buyinMultiplier="10" maxGames="2"',
    `<Item game="OMAHA" highStake="2" maxPlayers="6" maxPrize="5"/><Item game="OMAHA" highStake="1" seats="1/9"/>
     <Item game="OMAHA" highStake="2" maxPlayers="2" maxPrize="7"/>`,
  );
  expect(config).toMatchObject({ choose: ['STAKES', 'SEATS'], isTournaments: false });
  expect(config).not.toHaveProperty('chinese');
  // The stake 2 occurs twice but is listed once, with 2 × 10 = 20 as its amount. Its prize stays 5
  // because the second item with this stake no longer counts for prizes.
  expect(options).toMatchObject({
    game: [{ value: 'OMAHA' }],
    buyIn: [
      { labelFormat: '{currency|10|USD}', value: 1, amount: 10 },
      { labelFormat: '{currency|20|USD}', value: 2, amount: 20 },
    ],
    maxGames: [{ value: 1 }, { value: 2 }],
    maxPrizes: { 2: 5 },
  });
  const seats = Object.entries(options.seats).map(([stake, list]) => [
    stake,
    list.source!.map(({ value }) => value),
  ]);
  // The seats 1/9 count as 9, the part after the slash. SIMPLE stays empty because the seats
  // depend on the stake here.
  expect(seats).toEqual([
    ['1', ['9']],
    ['2', ['2', '6']],
    ['SIMPLE', []],
  ]);
});

test('points are not converted, and amounts without a multiplier stay the same', () => {
  const config = wizard('', '<Item pointScore="3" maxPlayers="3"/>');
  expect(config).toMatchObject({ chinese: true, options: { buyIn: [{ value: 3, amount: 3 }] } });
  expect(config.options.seats['SIMPLE']!.length).toBe(1);
  expect(Parser.parseSimpleResult(config)).toBeNull();
  // A limit of 0 gives an empty list of games, so nothing is left to choose and the id is
  // returned.
  expect(Parser.parseSimpleResult(wizard('maxGames="0"', ''))).toEqual({ id: '1' });
});

test('news with a banner', () => {
  const [banner, plain] = LobbyDataParser.parseNews(
    XPath.getChildren(
      node(`<N><News format="BANNER" imageId="5" bannerLink="/promo"><ShortText>x</ShortText></News>
        <News format="TEXT" time="9" bannerLink="/promo"><ShortText>x</ShortText></News></N>`),
    ),
  );
  // The banner replaces the short text with a linked image, while the text news keeps its text and
  // loses the link.
  expect(NewsDataParser.parseNewsSingle(banner!)).toMatchObject({
    time: 0,
    bannerLink: '/promo',
    shortText: '<a href="/promo"><img src="https://images/5" align=center></a>',
  });
  expect(NewsDataParser.parseNewsSingle(plain!)).toMatchObject({ time: 9, shortText: 'x' });
  expect(NewsDataParser.parseNewsSingle(plain!)).not.toHaveProperty('bannerLink');
});

// The first two exceed the permitted maximum, and the last is not a number, so it fails the
// comparison as well.
test.each(['5e6', 'Infinity', 'many'])('a limit of %s games is read as one game', limit => {
  expect(wizard(`maxGames="${limit}"`, '<Item highStake="2"/>').options).toMatchObject({
    maxGames: [{ value: 1 }],
  });
});
