/*
 * Sends XML through PromotionsDataParser and then NetworkDataParser, and compares the resulting
 * list items and button data. Most texts are label templates in braces, so the expected strings
 * show the template and not the formatted result. The formats depend on the shared AppInfo.mobile
 * flag: the tests run as on a phone, except for one that switches the flag.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { AppInfo } from '../../../core/environment/AppInfo';
import { XPath } from '../../../core/xml/XPath';
import { NetworkDataParser as Parser } from './NetworkDataParser';
import { PromotionsDataParser } from '../lobby/PromotionsDataParser';
import { openLobby } from '../testLobby';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;
/**
 * Read once, so that the XML and the expected templates contain the same time.
 */
const NOW = Date.now();
/**
 * The offset of 0 is the 0 that appears inside the expected timeEvent templates.
 */
const bonus = (attributes: string, children = '') =>
  Parser.parseBonus(PromotionsDataParser.parseBonus(node(`<Bonus ${attributes}>${children}</Bonus>`)), {
    runtimeOffset: 0,
  });
const MONEY = '<Money wallet="USD" type="BONUS" amount="100"/>';
/**
 * The amount 12.345 makes the rounding visible: 13 as points, but 12.35 as money.
 */
const next = (of: string) => `<NextPart nextRpRequiredToUnlock="12.345" ${of}/>`;

beforeEach(() => {
  openLobby();
});
// The flag outlives a test, so without this reset the tests after the desktop one would get
// desktop formats.
afterEach(() => (AppInfo.mobile = true));

// Each row has the attributes, the child elements and the expected fields. With 40 of 100
// unlocked, 60 is the locked amount. Level 4 has neither a name nor a locale text, so its number
// is shown. A start 1e6 milliseconds ahead is about 17 minutes away and gets a countdown, while a
// start at 5 is long past. A progress of 2.7 of 5.1 is shown as 2 of 6.
test.each<[string, string, object]>([
  [
    'bonusType="MONEY"',
    `${MONEY}<Unlock unlockedAmount="40"/>`,
    {
      bonusAmount: 60,
      name: '{format|{locale|STR_BONUSES_OUT_OF|{format|{currency|60|USD|pocket=BM}|name}|{currency|100|USD|pocket=BM}}|nameValue}',
    },
  ],
  ['bonusType="MONEY"', MONEY, { name: '{format|{currency|100|USD|pocket=BM}|name}' }],
  ['bonusType="RANDOM_PRIZE" status="ACTIVE"', '<RandomPrize name="Chest"/>', { name: 'Chest' }],
  ['promoType="BY_API"', '', { name: 'Bonus' }],
  ['promoType="BY_API" promoName="Spring"', '', { name: 'Spring' }],
  ['promoType="LEVEL_BENEFIT" promoName="Gold"', '', { name: 'Gold level reward' }],
  [
    'bonusType="CP_LEVEL"',
    '<CpLevel level="3"/>',
    { name: '{locale|STR_BONUSES_LEVEL_UP_TO} Silver', bonusAmount: undefined },
  ],
  ['bonusType="CP_LEVEL"', '<CpLevel level="4"/>', { name: '{locale|STR_BONUSES_LEVEL_UP_TO} {number|4}' }],
  [
    'bonusType="SPECIFIC_TICKET"',
    `<Ticket to="Main" tournamentStart="${NOW + 1e6}"/>`,
    {
      name: "{locale|STR_TLOBBY_REPORT_PRIZEINFO_TXT_TICKET_TO|'Main'}",
      bonus: `{format|{locale|STR_BONUSES_TOURNAMENT_STARTS} {timeEvent|${NOW + 1e6}|date|0} ({timeEvent|${NOW + 1e6}|timeLeft|0|usePrefix})|starts}`,
    },
  ],
  [
    'bonusType="SPECIFIC_TICKET"',
    '<Ticket to="Main" tournamentStart="5"/>',
    { bonus: '{format|{locale|STR_BONUSES_TOURNAMENT_FINISHED}|starts}' },
  ],
  [
    'bonusType="MONEY" status="active"',
    `${MONEY}<Unlock partialUnlock="true" progressValue="2.7" progressMax="5.1">${next('nextBonusToUnlock="5"')}</Unlock>`,
    {
      status: 'ACTIVE',
      earned: 2,
      total: 6,
      unlocked: '',
      description:
        '{locale|STR_BONUSES_STATUS_ACTIVE_PARTIAL|{format|{currency|13} {wallet|COMPPOINTS|shortName}|progressValue}|{format|{currency|5|USD|}|progressValue}}',
    },
  ],
  [
    'status="QUEUED"',
    `<Unlock rpWallet="USD">${next('')}</Unlock>`,
    {
      description:
        '{locale|STR_BONUSES_STATUS_QUEUED|{format|{currency|12.35|USD} {locale|STR_BONUSES_RAKE}|progressValue}}',
    },
  ],
])('a bonus with %s and %s', (attributes, children, expected) => {
  // toMatchObject would demand that a key with undefined exists, so such entries are removed
  // first.
  expect(bonus(attributes, children)).toMatchObject(
    Object.fromEntries(Object.entries(expected).filter(([, value]) => value !== undefined)),
  );
});

test('unopened random prizes are in a separate list', () => {
  const result = PromotionsDataParser.parsePromocodeUsageResult(
    node(`<R><Bonus id="1" bonusType="RANDOM_PRIZE" status="WAITING"><RandomPrize name="Chest"/></Bonus>
      <Bonus id="2" bonusType="RANDOM_PRIZE" status="ACTIVE"/></R>`),
  );
  // The waiting prize is missing from the main list and only appears in the random one. The active
  // prize is the other way round.
  expect(Parser.parseBonuses(result, { runtimeOffset: 0 })).toMatchObject([{ id: '2' }]);
  expect(Parser.parseRandomBonuses(result)).toEqual([{ id: '1', name: 'Chest' }]);
});

test('on a desktop, a queued bonus has its description in another field', () => {
  // Off the phone, a bonus that isn't active moves its condition to inactiveDescription, and the
  // condition loses its highlighting format.
  AppInfo.mobile = false;
  expect(bonus('status="QUEUED"', `<Unlock rpWallet="USD">${next('')}</Unlock>`)).toMatchObject({
    description: '',
    inactiveDescription: '{locale|STR_BONUSES_STATUS_QUEUED|{currency|12.35|USD} {locale|STR_BONUSES_RAKE}}',
  });
});

test('a game bonus is only active with the exact status', () => {
  const game = (attributes: string, release = '') =>
    Parser.parseGameBonus(
      PromotionsDataParser.parseGameBonus(node(`<G wallet="USD" ${attributes}>${release}</G>`)),
    );
  // The shown status is in capitals, but isActive compares the text as it was sent. Without a
  // release, the percentage is 0.
  expect(game('status="active"')).toMatchObject({ isActive: false, status: 'ACTIVE', percentage: 0 });
  expect(
    game('amount="5" status="ACTIVE"', '<Release progressValue="1" progressMax="4" rpWallet="USD"/>'),
  ).toMatchObject({ isActive: true, isRelease: true, percentage: 0.25, bonusAmount: 5 });
});

// An unseen bonus comes before a waiting one, and a waiting one before a release. The button
// showed bonus 2 before, so the third row takes the maximum 7 from the second release. In the
// fourth row that bonus is gone, so the maximum is 1 and the progress starts from 0.
test.each<[string, object | undefined]>([
  [
    '<Unseen type="GAME_BONUS_RELEASED"/><Waiting id="1"/>',
    { globalState: 'common', type: 'GAME_BONUS_RELEASED' },
  ],
  ['<Waiting id="1"/><Release id="2"/>', { globalState: 'random' }],
  [
    '<Release id="1" progressMax="9"/><Release id="2" progressMax="7"/>',
    { globalState: 'common', value: 7, maximum: 7, unseenCounter: 0 },
  ],
  ['<Release id="1"/>', { globalState: 'common', value: 1, maximum: 1, unseenCounter: 0, oldValue: 0 }],
  ['', undefined],
])('the bonus button with %s', (children, animation) => {
  const badge = Parser.parseBonusBadge(
    PromotionsDataParser.parseBonusBadge(node(`<BonusBadge progressMax="0">${children}</BonusBadge>`)),
    '2',
  );
  expect(badge.animation).toEqual(animation);
  // A progressMax of 0 is treated like a missing one.
  expect(badge.max).toBe(-1);
});
