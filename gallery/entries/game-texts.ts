/*
 * Fills a column of text fields with strings that one fixed set of formatter calls produces in
 * English, Spanish and Portuguese. The formatters read shared locale state, so the helper at the
 * end switches that state, runs the calls and moves on to the next language. All strings are
 * finished before the first field is made, and by then the state is back on English.
 */
import { Lang, type LocaleTable } from '../../src/format/locale/Lang';
import { ResourceManager } from '../../src/assets/packs/ResourceManager';
import { ComplexFormat } from '../../src/format/ComplexFormat';
import { ComplexFormatLocale } from '../../src/format/ComplexFormatLocale';
import { FormatService } from '../../src/format/FormatService';
import { SimpleMessageBuilder } from '../../src/format/SimpleMessageBuilder';
import { QVTextField } from '../../src/text/field/QVTextField';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

const MINUTE = 60_000;
const LOCALES = ['en', 'es', 'pt'];

const table = {
  type: 'SINGLE_TABLE',
  tableName: 'Lyra',
  game: 'OMAHA_POT_LIMIT',
  gameType: 'OMAHA',
  limitMode: 'POT_LIMIT',
  stacksLow: 1,
  stacksHigh: 2,
  cap: 40,
  mode: 'USD',
  bombPot: true,
  bombPotSettings: { period: 5, rangeMin: 2, rangeMax: 4 },
};
const buyIn = { exists: true, buyIn: '11', prizeFee: 8, fee: 1, knockoutFee: 2 };
/**
 * The braces, the pipe and the less-than sign in the nickname look like markup, and the entry's
 * expects pattern matches the first three of them literally.
 */
const ranked = { nickname: '{mara|k} <3', placeFrom: 3, placeTo: 3, cashPayout: 120, knockoutBounty: 6 };

function texts(): string[] {
  const { format } = FormatService;
  const start = Date.now() + 90 * MINUTE;
  return [
    format('tableInfo', table),
    format('windowTitleTable', table, { currentHand: 1234 }),
    [-150, 62.5].map(amount => format('tableStateStacks', amount, 'USD', '', 'stacks')).join(' '),
    format('tourneyBuyIn', buyIn, table, 'full'),
    format('tournamentTime', start, 0),
    format('tourPrize', { ticketsNum: 3, amount: 50 }, table, 'singleLine'),
    format('tourneyRebuyDescription', { exists: true, denyRebuysInPrizes: true }),
    format('windfallInfo', {
      participants: { maximum: 3 },
      multiplierMin: 2,
      multiplierMax: 1000,
      startingChips: 500,
    }),
    ComplexFormat.getLabel(
      format('tournamentPlayerRanked', ranked, 'STR_MESSAGE_PLAYER_TAKES', true, true, 'USD'),
    ),
    SimpleMessageBuilder.getShutDownLabel(start, 0, false),
  ];
}

/** Texts that the client creates from data, in all languages. */
export default {
  group: 'texts',
  title: 'Game texts',
  expects: [/\{mara\|k\}/],
  async show({ root, width }) {
    await loadClient();
    const lines = speak(LOCALES, texts);
    let y = 20;
    for (const [locale, texts] of lines) {
      for (const label of texts) {
        const text = new QVTextField();
        text.format = 'label.text';
        text.isAutoSize = true;
        text.maxWidth = width - 40;
        text.wordWrap = true;
        text.name = `${locale}${y}`;
        text.label = label;
        root.addChild(text);
        text.setPosition(20, y);
        // The height is read after the label and the wrap width are set, so a text of several
        // lines pushes the next one down.
        y += text.height + 8;
      }
      y += 24;
    }
  },
} satisfies GalleryEntry;

/** Creates texts in each language, and then returns to English, because the other entries need it. */
function speak<T>(locales: readonly string[], make: () => T): [string, T][] {
  const open = (id: string): void => {
    // The set drops the duplicate for English, so init gets one item for 'en' and two for 'es'.
    Lang.init([...new Set(['en', id])].map(item => ({ $: { id: item } })));
    Lang.locale = id;
    ComplexFormatLocale.construct();
  };
  Lang.tables.fill(id => ResourceManager.getJson<LocaleTable>('com', id));
  // The texts are made right after the switch and in the same call, so make has to be synchronous.
  // A promise would finish under a later language.
  const made = locales.map((locale): [string, T] => {
    open(locale);
    return [locale, make()];
  });
  open('en');
  return made;
}
