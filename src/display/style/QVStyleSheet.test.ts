/*
 * Checks how text formats take fields from shared styles and how they are found by name, class,
 * style and theme. The style sheets are static, so one setup serves all tests, and formats
 * registered by a later test stay in the same maps. The setup has a fixed order: shared styles
 * first, then the sheets, because a format resolves its links at the moment it is registered.
 */
import { beforeAll, expect, it } from 'vitest';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { FormatIdType } from './FormatIdType';
import { LinearLink } from './LinearLink';
import { QVStyleSheet } from './QVStyleSheet';

const parse = (text: string) => XPath.XMLStringToJSON(text) as INode;
const format = (name: string, theme = 'nova') => QVStyleSheet.getFormat(FormatIdType.BY_FORMAT, theme, name);

beforeAll(() => {
  // The two "nova" text styles are merged by element name. The later "body" replaces the earlier
  // one as a whole, so size 1 is lost, while "small" from the first element stays.
  QVStyleSheet.initializeStyles(
    parse(`<styles>
      <textStyle><body font="Roboto" size="20" color="0x111111" bold="true"><field wordWrap="true"/></body></textStyle>
      <textStyle theme="nova"><body size="1"/><small font="Mono" size="9"/></textStyle>
      <textStyle theme="nova"><body font="Nova" size="22"><resize><r type="byCoef" property="size" max="30"/></resize></body></textStyle>
      <colorStyle><gold color="0xFFCC00" alpha="0.5"/><clear color="1" alpha="0"/><odd color="red"/></colorStyle>
      <filtersStyle><glow><filter type="blur" blur="3"/><filter type="unknown"/></glow><none/></filtersStyle>
      <filtersStyle theme="nova"><other><filter type="outline"/></other></filtersStyle>
    </styles>`),
  );
  QVStyleSheet.initialize(
    'com',
    parse(
      `<formats><style id="title"><format id="text" size="31"/><format id="big.red" size="51"/></style></formats>`,
    ),
  );
  QVStyleSheet.initialize(
    'nova',
    parse(`<formats><style id="t">
      <format id="own" textStyle="body" color="0xFF0000"/>
      <format id="gold" colorStyle="gold"/>
      <format id="both" colorStyle="gold" textStyle="small"/>
      <format id="clear" colorStyle="clear"/>
      <format id="odd" colorStyle="odd"/>
      <format id="lost" textStyle="lost"/>
      <format id="glow" filtersStyle="glow"><filter type="outline" thickness="0"/></format>
      <format id="plain" filtersStyle="none" bold="yes"><filter type="outline" thickness="0"/></format>
      <format id="ranges"><field alpha="0.3" selectable="true"/>
        <resize><x type="linearScale" property="bold" line="1:false|2:true"/></resize></format>
    </style></formats>`),
  );
});

// In "own", the "nova" body hides the common one completely, so no bold or wordWrap comes from
// there. In "both", the colour comes from one link and the font from the other. In "glow", the
// linked filters win over the format's own outline; in "plain", the linked list is empty, so the
// own filter is used.
it.each([
  [
    'own',
    {
      fontName: 'Nova',
      size: 22,
      color: 0xff0000,
      resizeConfig: [expect.objectContaining({ max: 30, coef: 1 })],
    },
  ],
  ['gold', { color: 16763904, alpha: 0.5 }],
  ['both', { fontName: 'Mono', size: 9, color: 16763904, alpha: 0.5 }],
  ['clear', { color: 1, alpha: 1 }],
  ['odd', { color: 0 }],
  ['lost', {}],
  ['glow', { filtersConfig: [{ type: 'blur', blur: 3, quality: 1 }] }],
  ['plain', { bold: false, filtersConfig: [{ type: 'outline', color: 0, alpha: 1, thickness: 0 }] }],
])('the format %s gets missing fields from its links', (name, fields) => {
  expect(format(`t.${name}`)).toEqual(fields);
});

it('reads resize ranges, which start at the end of the previous range', () => {
  const { alpha, selectable, resizeConfig } = format('t.ranges')!;
  // The scale 0 lies in no range, 1 belongs to the first because upper limits are included, 1.5 to
  // the second, and 3 is above both.
  const values = [0, 1, 1.5, 3].map(
    scale => resizeConfig![0]!.links!.find(link => link.inRange(scale))?.value,
  );
  expect([alpha, selectable, values]).toEqual([0.3, true, [undefined, 'false', 'true', undefined]]);
  // In "-5:x" the text before the dash is empty and becomes 0, which is itself excluded. In
  // "a-5:x" the lower limit is NaN, so no comparison succeeds.
  const holds = (text: string, value: number, min?: number) => new LinearLink(text, min).inRange(value);
  expect([
    holds('2-5:x', 2),
    holds('2-5:x', 5),
    holds('5:x', 4, 3),
    holds('-5:x', 0),
    holds('a-5:x', 1),
  ]).toEqual([false, true, true, false, false]);
});

it('finds formats by name, class and style, and also in the common theme', () => {
  const title = format('title');
  expect(title).toEqual({ size: 31 });
  // toBe checks that each kind of lookup leads to the same shared object, not to an equal copy.
  expect(format('title.text')).toBe(title);
  expect(QVStyleSheet.getFormat(FormatIdType.BY_CLASS, 'nova', 'title_text')).toBe(title);
  expect(QVStyleSheet.getFormat(FormatIdType.BY_STYLE, 'none', 'title', 'text')).toBe(title);
  // Only the first point separates style and field, so the field here is "big.red".
  expect(format('title.big.red')).toEqual({ size: 51 });
  expect([format('lost'), QVStyleSheet.hasStyle('nova', 'title'), QVStyleSheet.hasStyle('com', 't')]).toEqual(
    [undefined, true, false],
  );
  expect(QVStyleSheet.formatTextByFormat('5', 'chips')).toBe("<span class='chips_text'>5</span>");
  expect(QVStyleSheet.getColorStyle('nova', 'gold')).toEqual({ color: '0xFFCC00', alpha: 0.5 });
});

it('adds formats at run time, to the common theme if the theme has no style sheet', () => {
  // No sheet exists for "new", so the format lands in the common one and "nova" finds it too.
  QVStyleSheet.register('new', 'panel', parse('<format id="text" size="7"/>'));
  expect([QVStyleSheet.hasFormat('nova', 'panel', 'text'), format('panel', 'new')]).toEqual([
    true,
    { size: 7 },
  ]);
});
