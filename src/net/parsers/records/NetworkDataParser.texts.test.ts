/*
 * Feeds XML through the parsers, renders the resulting templates as labels and compares the plain
 * text with what is expected. The helper read does the rendering for both groups of tests, and
 * also fails if an error is logged or a format is unknown. The lobby, texts, settings and styles
 * are set up once and shared, while the phone flag and the spies are reset after each test.
 */
import { fileURLToPath } from 'node:url';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { filesById, readConfig } from '../../../../tools/packs/config.mjs';
import { AppInfo } from '../../../core/environment/AppInfo';
import { QVLog } from '../../../core/log/QVLog';
import { AppSettings } from '../../../core/settings/AppSettings';
import { XPath } from '../../../core/xml/XPath';
import { QVStyleSheet } from '../../../display/style/QVStyleSheet';
import { ComplexFormat } from '../../../format/ComplexFormat';
import { openTexts } from '../../../wording/testTexts';
import { GameStateDataParser } from '../table/GameStateDataParser';
import { NetworkDataParser as Parser } from './NetworkDataParser';
import { PromotionsDataParser } from '../lobby/PromotionsDataParser';
import { openLobby } from '../testLobby';

// Tests the texts of parsers as a label shows them, with the shipped settings, formats and locale.

const files = filesById(fileURLToPath(new URL('../../../../resources/configs/com', import.meta.url)), '.xml');
const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;
/**
 * Looks like a locale token followed by escaped markup. The tests expect it back unchanged, which
 * proves that names from the data are neither translated nor turned into tags.
 */
const HOSTILE = '{locale|STR_OK}&lt;b&gt;';

beforeAll(() => {
  openLobby();
  openTexts();
  AppSettings.initConfig(readConfig(files['settingi']!), '1');
  QVStyleSheet.initialize('com', XPath.node(XPath.firstChildNode(readConfig(files['config']!)), 'formats'));
});
// The bonus test changes the global phone flag, and read leaves a spy on QVLog.error; either would
// leak into the next test.
afterEach(() => {
  AppInfo.mobile = true;
  vi.restoreAllMocks();
});

/** Returns the text that the player reads. Each format in the text must be in the style sheet. */
function read(template: string | undefined, format = 'bonuses.text'): string {
  // The spy must be in place before the label is made, since a faulty template shows up only as a
  // logged error.
  const error = vi.spyOn(QVLog, 'error');
  const label = ComplexFormat.getLabel(template, null, format);
  expect(error).not.toHaveBeenCalled();
  // The last underscore separates the two parts: 'bonuses_text' is looked up as style 'bonuses'
  // and field 'text'.
  for (const [name, style, field] of label.matchAll(/class='(\w+)_(\w+)'/g))
    expect(QVStyleSheet.hasFormat('com', style!, field!), name).toBe(true);
  // Only span tags are removed, so other markup stays in the text and makes a comparison fail.
  return label.replace(/<\/?span[^>]*>/g, '').replaceAll('\u00a0', ' ');
}

// Each row lists the expected place message, prize and total value. In the last row the total adds
// the bounty to the cash, $0.10 + $0.20 = $0.30, and still names the ticket.
test.each([
  ['placeFrom="1" placeTo="1" bountyJpPrize="9"', ['Winner!', '', '$9']],
  ['placeFrom="9" placeTo="12"', ['#9-12 of 120', '', '']],
  [
    `placeFrom="3" placeTo="3" cashPayout="0.1" knockoutBounty="0.2" ticketTournament="${HOSTILE}"`,
    ['#3 of 120', `Ticket to ${HOSTILE} + $0.10`, `Ticket to ${HOSTILE} + $0.30`],
  ],
])('the result of %s', (attributes, texts) => {
  const ranked = GameStateDataParser.getTournamentPlayerRanked(
    node(`<TournamentPlayerRanked players="120" nickname="${HOSTILE}" ${attributes}/>`),
  );
  const result = Parser.getTournamentPlayerRankedData(
    ranked,
    'STR_ALERT_TOOK',
    false,
    false,
    'USD',
    '',
    '',
    0,
  );
  expect([result.placeMessage, result.prize, result.totalPrizeValue].map(text => read(text))).toEqual(texts);
  expect(read(result.nickname)).toBe(HOSTILE);
  expect(result.timeOpen).toMatch(/^\d{4}-\d\d-\d\d \d\d-\d\d$/);
});

test.each([true, false])('bonuses, on a phone: %s', mobile => {
  AppInfo.mobile = mobile;
  const texts = (xml: string) => {
    const item = Parser.parseBonus(PromotionsDataParser.parseBonus(node(xml)), { runtimeOffset: 0 })!;
    const format = mobile ? 'bonusCellText.name' : 'bonuses.text';
    return [item.name, item.bonus, item.description, item.unlocked].map(text => read(text, format));
  };
  // The remaining amount is 100 - 40 = 60, and the rake of 12.341 is expected to be rounded up to
  // $12.35.
  expect(
    texts(`<Bonus bonusType="MONEY" status="ACTIVE"><Money wallet="USD" amount="100"/>
      <Unlock partialUnlock="true" unlockedAmount="40" rpWallet="USD">
      <NextPart nextRpRequiredToUnlock="12.341" nextBonusToUnlock="5"/></Unlock></Bonus>`),
  ).toEqual(['$60 of $100', '', 'Earn $12.35 in rake to unlock $5', '$40']);
  // Ninety minutes leave a margin of half an hour before the text would stop saying 1 h, so a slow
  // run doesn't break the test.
  const start = Date.now() + 90 * 60_000;
  expect(
    texts(`<Bonus bonusType="SPECIFIC_TICKET"><Ticket to="${HOSTILE}" tournamentStart="${start}"/></Bonus>`),
  ).toEqual([`Ticket to '${HOSTILE}'`, expect.stringMatching(/^Starts .*\d\d:\d\d.* 1 h/), '', '']);
  // Each item ends with the name of the attribute that receives the hostile text.
  for (const promo of ['promoCode', 'promoType="BY_API" promoName', 'promoType="LEVEL_BENEFIT" promoName'])
    expect(texts(`<Bonus ${promo}="${HOSTILE}"/>`)[0]).toContain(HOSTILE);
  // In a replacement string of String.replace, $$ means a single $, so this text would lose a
  // character if it were inserted that way.
  const about = '<Description>{locale|STR_OK} | $$x</Description>';
  expect(
    texts(`<Bonus bonusType="MONEY"><Money wallet="USD" amount="1">${about}</Money></Bonus>`)[1],
  ).toContain('{locale|STR_OK} | $$x');
});
