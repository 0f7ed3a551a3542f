/*
 * Checks how LobbyDataParser turns an XML answer into a typed node, and which answers it hands
 * back as elements. The cases go through parseData first, comparing whole records, and then call a
 * few readers directly for answers that parseData leaves alone.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../../core/xml/XPath';
import { LobbyDataParser as Parser } from './LobbyDataParser';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;
const answer = (xml: string) => Parser.parseData(node(xml));

// The record lands in $ while #name keeps the element's name. The second call must return the same
// object, so an answer that is parsed twice isn't read again as if its record were XML.
test('an answer becomes a node with the same name and its record', () => {
  const opened = answer('<OpenTournamentTable id="7"/>');
  expect(opened).toMatchObject({ '#name': 'OpenTournamentTable', $typed: true });
  expect(opened.$).toStrictEqual({ id: '7' });
  expect(Parser.parseData(opened)).toBe(opened);
});

// The first two names have readers but no entry in PARSERS. The third is a name that plain objects
// inherit, so a lookup that ignored ownership would find a function for it.
test.each(['<TableDetails/>', '<WindfallWinners/>', '<constructor/>'])('%s stays an element', xml => {
  const element = node(xml);
  expect(Parser.parseData(element)).toBe(element);
});

// Each XML text is paired with its complete record. The strict comparison also fails on a key that
// holds undefined, so optional fields must be absent altogether, while required ones show their
// defaults: an empty string, NaN, false or an empty list.
test.each<[xml: string, record: object]>([
  ['<ServerInfo/>', {}],
  ['<ServerInfo shutdown-time="0"/>', { shutdownTime: 0 }],
  ['<TableGroupWaitingListUpdate id="g" total="3"/>', { id: 'g', total: 3 }],
  ['<BuddyAdded/>', { playerInfo: null }],
  [
    '<TournamentPlayerUnregistered tournamentId="1" tournamentType="LIVE_TOURNAMENT" type="TICKET"/>',
    { tournamentId: '1', tournamentType: 'LIVE_TOURNAMENT', registrationType: 'TICKET' },
  ],
  [
    '<Changes><Modified><NewsList><News id="1"><ShortText/></News><News id="2" time="5"/></NewsList></Modified></Changes>',
    {
      modified: [
        { id: '1', imageId: '', format: '', newsType: '', bannerLink: '' },
        { id: '2', imageId: '', format: '', newsType: '', bannerLink: '', time: 5 },
      ],
    },
  ],
  ['<QuickSeatBlocks category="c"/>', { category: 'c' }],
  [
    '<PrivateTableSettings><GameSetting><Seats visible="false">6</Seats></GameSetting></PrivateTableSettings>',
    {
      gameSetting: [
        {
          gameType: '',
          moneyType: { moneyType: '' },
          limitType: { limitType: '' },
          seats: { seats: '6', visible: false },
          stakes: { stakes: '' },
          ante: { ante: '' },
          actionTimeout: { actionTimeout: '' },
          timebank: NaN,
          timebankAutoincrement: NaN,
        },
      ],
    },
  ],
  [
    '<HudConfig><Lucks><Luck name="n"><description>d</description></Luck></Lucks></HudConfig>',
    {
      aggressions: { desktopIcon: '', mobileIcon: '', aggression: [] },
      gameStyles: { gameStyle: [] },
      lucks: { luck: [{ desktopIcon: '', mobileIcon: '', name: 'n', description: 'd' }] },
    },
  ],
  ['<ClientAppearanceConfig/>', { tagMapping: {} }],
  [
    `<ClientAppearanceConfig><GamesFilter/><TagMapping><TournamentStatuses><Status id="a" name="b"/></TournamentStatuses>
      </TagMapping><TablesTags><Tag id="x" weight="bold"/></TablesTags></ClientAppearanceConfig>`,
    {
      tagMapping: { TournamentStatuses: { a: 'b' } },
      gamesFilter: {},
      tablesTags: { tag: [{ id: 'x', name: '', weight: 'bold' }] },
    },
  ],
  [
    '<NotificationMessage id="1"><Icon clientFileId="a"/><Icon clientFileId="b"/></NotificationMessage>',
    { id: '1', isMissionAward: false, Icon: [{ clientFileId: 'a' }, { clientFileId: 'b' }] },
  ],
  ['<CasinoLobbyTabsConfig/>', { casinoTabs: { tab: [] } }],
])('%s', (xml, record) => expect(answer(xml).$).toStrictEqual(record));

// Both names arrive as {locale|A}. The braces and the bar must be gone from the result, or text
// that a player typed could be taken for a template.
test('names that players choose cannot act as templates', () => {
  const { clan } = Parser.getMyClans(node('<MyClans><Clan name="{locale|A}"/></MyClans>'));
  const { table } = Parser.getTournamentStarted(node('<T><Table name="{locale|A}"/></T>'));
  expect(clan[0]!.name + table[0]!.name).not.toMatch(/[{|}]/);
});

test('answers that stay elements can be parsed directly', () => {
  // The Other element must be skipped, because this reader picks its children by name.
  const jackpots = node('<A><BadBeatJackpot name="x" wallet="USD" amount="5"/><Other/></A>');
  expect(Parser.getBadBeatJackpots(jackpots)).toEqual({
    badBeatJackpot: [{ name: 'x', wallet: 'USD', amount: 5 }],
  });
  // Here the child's name doesn't matter: SingleTable is read as a table because the reader takes
  // children of any name.
  expect(Parser.getMyTables(node('<A><SingleTable id="1" name="a"/></A>'))).toEqual({
    table: [{ id: '1', name: 'a' }],
  });
  // PlayerInfo sits one level below the Winner element, and the result is a flat list of players.
  const winners = Parser.getWindfallWinners(node('<A><Winner><PlayerInfo nickname="n"/></Winner></A>'));
  expect(winners.playerInfo).toMatchObject([{ nickname: 'n' }]);
});
