/*
 * Opens the lobby markup as a screen with sample tables, a countdown end and player names full of
 * markup and placeholder characters. The names are encoded before they enter the data, and a tap
 * on the screen switches one value in DataService.
 */
import { Screening } from '../../src/core/xml/Screening';
import { MouseCall } from '../../src/display/objects/MouseCall';
import { DataService } from '../../src/data/DataService';
import type { BuiltPanel } from '../BuiltPanel';
import type { GalleryEntry } from '../GalleryEntry';
import lobby from '../samples/lobby.xml?raw';
import { showScreen } from '../showScreen';

const table = (
  title: string,
  subtitle: string,
  amount: number,
  wallet: string,
  note: string,
  button: string,
) => ({
  title,
  subtitle,
  amount,
  wallet,
  note,
  button,
});

const DATA = {
  player: { title: 'you_there', level: 12, online: '4 218', amount: 1284.5, wallet: 'USD' },
  jackpot: { amount: 48210.75, wallet: 'USD' },
  andromeda: table('Andromeda', "Hold'em NL", 2, 'USD', 'avg pot $84', '5/6'),
  lyra: table('Lyra', 'Omaha PL', 1, 'EUR', 'avg pot 51 €', '3/9'),
  boost: { ...table('Boost Vega', "Hold'em NL", 0.5, 'USD', 'avg pot $18', '212'), open: true },
  cygnus: table('Cygnus', "Hold'em NL", 1000.5, 'EUR', 'avg pot 12 €', '4/9'),
};

/** Names that players could choose. */
const NAMES = {
  a: '<b>bold</b> & <i>brave</i>',
  b: '{locale|STR_CANCEL} $$player.title',
  c: '%0 | {currency|1|USD} }{ \\ %DU%1000%',
  d: `${'a very long name '.repeat(8)}</span>`,
};

/** A tap opens or closes the fast-fold table. */
export default {
  group: 'screens',
  title: 'A screen written in XML',
  expects: [/\$\$player\.title/, /%DU%/],
  async show(scene) {
    // Each name is first encoded for XML and then converted as a raw string, so that its tags,
    // braces and $$ paths show as plain text. The pairs become an object again below.
    const names = Object.entries(NAMES).map(([key, name]) => [
      key,
      Screening.convertRawString(Screening.encodeXMLSymbols(name)),
    ]);
    // Worked out at each opening, so the end is always 754 seconds, or 12 min 34 s, ahead. In the
    // constant above it would count from the time the module loaded.
    const boost = { ...DATA.boost, end: Date.now() + 754_000 };
    const data = { ...DATA, boost, names: Object.fromEntries(names) };
    const { screen, close } = await showScreen(scene, lobby, 'SampleScreen', data, 'Screen');
    screen.addEvent(MouseCall.CLICK, () => {
      // The path begins with the screen name given to showScreen. The value starts as true, so the
      // first tap closes the table.
      const path = 'SampleScreen.boost.open';
      DataService.setData(path, !DataService.getData(path));
    });
    return close;
  },
  resize({ root, width, height }) {
    // Relies on the panel being the first child of the root.
    (root.children[0] as BuiltPanel).setSize(width, height);
  },
} satisfies GalleryEntry;
