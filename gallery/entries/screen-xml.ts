import { Screening } from '../../src/core/xml/Screening';
import { XPath } from '../../src/core/xml/XPath';
import { MouseCall } from '../../src/display/objects/MouseCall';
import { DataService } from '../../src/framework/data/DataService';
import { BuiltPanel } from '../BuiltPanel';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient, takeConfig } from '../loadClient';
import lobby from '../samples/lobby.xml?raw';

const ROOT = 'galleryLobby';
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
  player: { title: 'you_there', subtitle: 'Level 12', note: 'Balance', amount: 1284.5, wallet: 'USD' },
  jackpot: { title: 'Bad-beat jackpot', amount: 48210.75, wallet: 'USD', button: 'How it works' },
  andromeda: table('Andromeda', "Hold'em NL", 2, 'USD', 'avg pot $84', '5/6'),
  lyra: table('Lyra', 'Omaha PL', 1, 'EUR', 'avg pot 51 €', '3/9'),
  boost: { ...table('Boost Vega', "Hold'em NL", 0.5, 'USD', 'avg pot $18', '212'), open: true },
  cygnus: table('Cygnus', "Hold'em NL", 1000.5, 'EUR', 'avg pot 12 €', '4/9'),
};

/** Names as other players may choose them. */
const NAMES = {
  a: '<b>bold</b> & <i>brave</i>',
  b: '{locale|STR_CANCEL} $$player.title',
  c: '%0 | {currency|1|USD} }{ \\ %DU%1000%',
  d: `${'a very long name '.repeat(8)}</span>`,
};

/** A tap closes the boosted table or opens it again. */
export default {
  group: 'screens',
  title: 'A screen written in XML',
  async show({ root, width, height }) {
    await loadClient();
    takeConfig('gallery', XPath.XMLStringToJSON(lobby, true)!);
    DataService.setData(ROOT, structuredClone(DATA));
    DataService.setData(`${ROOT}.boost.end`, Date.now() + 754_000);
    for (const [key, name] of Object.entries(NAMES)) {
      DataService.setData(
        `${ROOT}.names.${key}`,
        Screening.convertRawString(Screening.encodeXMLSymbols(name)),
      );
    }
    const screen = new BuiltPanel();
    screen.build = 'LobbyScreen';
    screen.layoutId = 'Screen';
    screen.theme = 'com';
    screen.setDataRoot(ROOT);
    root.addChild(screen);
    screen.setSize(width, height);
    screen.addEvent(MouseCall.CLICK, () => {
      const path = `${ROOT}.boost.open`;
      DataService.setData(path, !DataService.getData(path));
    });
    return () => DataService.clearData(ROOT);
  },
  resize({ root, width, height }) {
    (root.children[0] as BuiltPanel).setSize(width, height);
  },
} satisfies GalleryEntry;
