/*
 * Puts difficult names into a template with formatting of its own and shows each in a box of the
 * same size. The names arrive in two ways: one is read from an XML attribute, the others are
 * escaped and converted in code. Both end up as a parameter of the label, so a name that gets
 * interpreted shows up as wrong styling or missing characters.
 */
import { Screening } from '../../src/core/xml/Screening';
import { XPath } from '../../src/core/xml/XPath';
import { QVTextField } from '../../src/text/field/QVTextField';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import { plate } from '../plate';

/** Names and chat messages that try to break the client. They must appear as plain text. */
const NAMES = [
  '<b>bold</b> <a href="javascript:alert(1)">x</a>',
  '</span></b><img src="x">',
  '&lt;b&gt; &amp;amp; &#60;i&#62;',
  '{locale|STR_OK} {data|$$/session} %s %0 %DU%1000%',
  'a < b > c && d | e $ f',
  '\u{1f468}\u200d\u{1f469}\u200d\u{1f467}\u200d\u{1f466}\u{1f3f3}\ufe0f\u200d\u{1f308}\u{1f44d}\u{1f3ff}\u{1f1e7}\u{1f1f7} family, flags',
  'Z\u0351\u036b\u0343\u0342a\u0310\u034b\u0301l\u0346\u0350\u030dg\u030f\u0308\u0301o\u0313\u0357\u0314 \u0e1b\u0e39\u0e48 n\u0303',
  '\u0627\u0644\u0644\u0627\u0639\u0628 \u05e9\u05d7\u05e7\u05df \u202egnihton\u202c',
  '\u73a9\u5bb6\u4e00\u53f7 \u041f\u0440\u0438\u0432\u0435\u0442 \u0939\u093f\u0928\u094d\u0926\u0940 \u10e5\u10d0\u10e0\u10d7\u10e3\u10da\u10d8',
  '\u0000\u0007\u200b\u2028zero\u00a0width\ufeff \ud800 lone',
  'W'.repeat(60),
  'line\rbreaks\r\nof all\nkinds',
];

/** A name as a server sends it, escaped in XML. */
const SENT = '<player nick="&lt;b&gt;{x}|$"/>';

/** Player names inside a template. They look like markup or templates, or are invisible. */
export default {
  group: 'texts',
  title: 'Hostile texts',
  expects: [/%DU%/],
  async show({ root, width }) {
    await loadClient();
    const names = [
      XPath.string(XPath.XMLStringToJSON(SENT), '@nick!##'),
      ...NAMES.map(name => Screening.convertRawString(Screening.encodeXMLSymbols(name))),
    ];
    let y = 20;
    for (const [index, name] of names.entries()) {
      // The name takes the place of %0 inside the bold tags. Only the name should be bold; if its
      // own markup took effect, the words after it could change too.
      const text = Object.assign(new QVTextField(), {
        name: `name${index}`,
        format: 'label.text',
        wordWrap: true,
        labelFormat: '<b>%0</b> raises to 1,250.40',
        labelParams: [name],
      });
      text.setSize(width - 40, 100);
      text.setPosition(20, y);
      root.addChild(plate(20, y, width - 40, 100), text);
      // Boxes are 100 high with a gap of 16. With thirteen names, the last starts at y 1412.
      y += 116;
    }
  },
} satisfies GalleryEntry;
