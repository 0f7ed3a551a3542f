/*
 * Checks how bounty jackpots, styles of play, server messages and casino tabs are prepared for
 * display. The jackpot node goes straight to NetworkDataParser. The other three are first read by
 * LobbyDataParser or NotificationsDataParser, so those tests also cover the hand-over between the
 * two steps.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../../core/xml/XPath';
import { LobbyDataParser } from '../lobby/LobbyDataParser';
import { NetworkDataParser as Parser } from './NetworkDataParser';
import { NotificationsDataParser } from '../lobby/NotificationsDataParser';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;

test('the ways to win a bounty jackpot', () => {
  // The amounts are chosen so that one wallet mixes a whole and a fractional pool, while the other
  // has only a whole one.
  const information = Parser.parseBountyJackpotInformation(
    node(`<BountyJackpotInformation id="1" name="{x}"><RecentWins><Win nickname="A"/></RecentWins>
      <BuyInsSettings><WalletBuyInsSettings wallet="USD"><BuyInsSetting pool="100"/><BuyInsSetting pool="250.5"/>
      </WalletBuyInsSettings><WalletBuyInsSettings wallet="EUR"><BuyInsSetting pool="100"/></WalletBuyInsSettings>
      </BuyInsSettings><PrizeSettings><PrizeSetting frequency="1" prizePercent="2.5"/>
      <PrizeSetting frequency="1" prizePercent="10"/></PrizeSettings>
      </BountyJackpotInformation>`),
    'BountyJackpot',
  );
  expect(information).toMatchObject({
    jackpotInformation: { id: '1', type: 'BountyJackpot', bannerColor: '' },
    recentWins: [{ nickname: 'A', avatar: '' }],
  });
  // The node has recent wins only, so the field must be missing and not just empty.
  expect(information).not.toHaveProperty('bigWin');
  const fractional = information.buyInSettings.map(({ walletBuyInSettings: list }) =>
    list.map(({ hasFractional }) => hasFractional),
  );
  // The mark belongs to the whole wallet: 250.5 sets it for the pool of 100 in USD too, while the
  // same pool in EUR stays without it.
  expect(fractional).toEqual([[true, true], [false]]);
  const percents = information.prizeSettings.map(({ prizePercent }) => prizePercent);
  // The node lists 2.5 before 10 with equal frequencies, so the result shows that the larger
  // percentage comes first.
  expect(percents).toEqual([10, 2.5]);
  // Here too one fractional value is enough, as 2.5 marks the setting of 10 as well.
  expect(information.prizeSettings.every(({ hasFractional }) => hasFractional)).toBe(true);
});

test('styles of play get their keys by position', () => {
  const style = '<Aggression name="a" color="ff0000"/>';
  // There are four aggression styles but only three keys for them: "calm" comes first and becomes
  // the low one, and the fourth is dropped.
  const config = LobbyDataParser.getHudConfig(
    node(`<HudConfig><Aggressions mobileIcon="i"><Aggression name="calm"/>${style.repeat(3)}</Aggressions>
      <Lucks><Luck name="lucky" mobileIcon="l"><description>d</description></Luck></Lucks></HudConfig>`),
  );
  const styles = Parser.parseHudConfig(config);
  expect(Object.keys(styles)).toEqual(['AggressionLow', 'AggressionNormal', 'AggressionHigh', 'LuckLucky']);
  expect(styles['AggressionLow']).not.toHaveProperty('color');
  // The icon comes from the group, since the style has none, and the color text is read as a
  // hexadecimal number. The luck style below brings its own icon.
  expect(styles['AggressionHigh']).toMatchObject({ iconId: 'i', color: 0xff0000 });
  expect(styles['LuckLucky']).toEqual({ name: 'lucky', iconId: 'l', fullDescription: 'd' });
});

test('a message of the server', () => {
  const message = (xml: string) =>
    Parser.notification(NotificationsDataParser.parseNotificationMessage(node(xml)));
  // A message with nothing but an id shows the defaults. Reports are sent unless the message turns
  // them off, as the next case does.
  expect(message('<M id="1"/>')).toEqual({
    id: '1',
    sendReport: true,
    isMissionAward: false,
    isFCMNotification: false,
    lifeTime: 10000,
    webLink: '',
    linkName: '<u></u>',
    iconUrl: '',
    iconSize: 64,
  });
  // The link has no name, so its address also serves as the label.
  expect(message('<M sendReport="false"><Link address="/a"/></M>')).toMatchObject({
    sendReport: false,
    webLink: '/a',
    linkName: '<u>/a</u>',
  });
});

test('the casino has a list of games for each tab', () => {
  const config = LobbyDataParser.getCasinoLobbyTabsConfig(
    node('<C><CasinoTabs><Tab id="slots" name="Slots"><Games><Game id="1"/></Games></Tab></CasinoTabs></C>'),
  );
  // The id of the tab becomes its key and also the end of the path to its list of games.
  expect(Parser.parseCasinoConfig(config)).toMatchObject([
    { tab: { key: 'slots', dependentData: 'casinoGameList.slots' }, tabGames: [{ id: '1' }] },
  ]);
});
