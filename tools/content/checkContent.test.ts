/*
 * Runs the whole content check on a small project held in memory, first unchanged and then with
 * one mistake at a time. `faultsWith` copies the shared `FILES`, replaces a piece of text in one
 * of them and passes the result to `checkContent` together with the drawn entries. The valid
 * project has to give no faults, since every other case relies on its single fault coming from the
 * replacement. Line numbers in the table count from the start of each file's text, so adding a
 * line to `FILES` shifts the cases below it.
 */
import { expect, test } from 'vitest';
import { checkContent } from './checkContent';

const CONFIG = 'resources/configs/com/config.xml';
/**
 * A second theme that relies on the common one: its layout places `#go`, which only the build in
 * `CONFIG` creates. Its constant `seat` serves the case where a control in `CONFIG` uses a
 * constant from another theme.
 */
const THEMED = 'resources/configs/move#poker/config.xml';
const COMPONENTS = 'resources/configs/com/components.xml';
const SETTINGS = 'resources/configs/com/settingi.xml';
const SCREEN = 'src/app/Screen.ts';

/**
 * The files depend on each other, so a name can't be removed from one alone. For example,
 * `ScreenTop` in the `#calc` of `CONFIG` is known only through `VAR_TOP` in `Button.ts`, and
 * `STR_GO_COLON` is valid because `STR_GO` remains once the modifier is removed.
 */
const FILES = {
  'src/app/classes.ts': `import { more } from '../controls/register';\nexport const classes = { ...more, Text };`,
  'src/controls/register.ts': `export const more = {\n  Button, // as it says\n  Composite: Base,\n};`,
  'src/controls/Button.ts': `class Button { name; skin; style; format; labelFormat; static VAR_TOP = 'ScreenTop'; }`,
  [SCREEN]: `ObjectBuilder.build(this, theme, 'Home');\nLang.lang('STR_GO_COLON');`,
  'resources/locale_com/en.home.json': '{ "STR_GO": "Go" }',
  [CONFIG]: `<config>
    <constants><const id="gap" value="12" /></constants>
    <formats><style id="label"><format id="up|over" /></style></formats>
    <styles><control class="Button" style="wide|flat" clickSound="click" inset="#gap" /></styles>
    <build id="Base"><set new="Text" name="title" format="label.over" /></build>
    <build id="Home" base="Base">
      <set new="Button" name="go" style="flat"
        skin="plate" labelFormat="{locale|STR_GO}" />
      <set component="tag" name="count" amount="3" />
    </build>
    <build id="Other"><set new="Text" name="elsewhere" /></build>
    <layout id="HomePortrait" type="v">
      <node target="#title" align="th" pTop="#calc(gap*2+ScreenTop)" />
      <node target="#go" enabler="!#count" width="50%w" height="#gap" />
    </layout>
  </config>`,
  [THEMED]: `<config>
    <constants><const id="seat" value="1" /></constants>
    <layout id="Home"><node target="#go" width="#seat" /></layout>
  </config>`,
  [COMPONENTS]: `<components>
    <params class="Composite"><amount type="number" /></params>
    <component id="tag" class="Composite">
      <formats><format id="text-up" /></formats>
      <build>
        <Text name="words" format="text~uppercase" label="$amount" container="inner" />
        <Collection name="rows" source="$amount"><tag amount="#value" /></Collection>
      </build>
      <layout required="true" switcher="amount">
        <layout id="1" redirect="2"><node target="#words|>inner" width="{{size}}" /></layout>
      </layout>
    </component>
  </components>`,
  [SETTINGS]: `<settingi><interaction>
    <dialog id="DialogLater" new="NotYet" />
    <dialog id="DialogTag" component="tag" />
  </interaction></settingi>`,
};

/**
 * Without arguments no path equals the empty `file`, so the project stays as it is.
 */
function faultsWith(file = '', from = '', to = ''): string[] {
  const files = Object.entries(FILES).map(
    ([path, text]) => [path, path === file ? text.replace(from, to) : text] as const,
  );
  // These supply the skin `plate` and the sound `click` that `CONFIG` uses.
  const entries = [
    { kind: 'atlas', id: 'All', skins: { plate: {} } },
    { kind: 'sound', id: 'click' },
  ];
  const drawn = entries.map(entry => ({ file: 'art/all/pack.mjs', theme: 'com', entry }));
  // `DialogLater` is planned, which excuses its missing class `NotYet`. The case that gives
  // `NotYet` to `DialogTag` fails because that id isn't in the list.
  return checkContent({ files: new Map(files), drawn, broken: [], planned: ['DialogLater'] });
}

test('finds no errors in valid content', () => expect(faultsWith()).toEqual([]));

// Each row holds the file, the text to replace, its replacement, the expected line and a part of
// the message. The row with `</layot>` makes the file unreadable, so the parser's error is the
// only fault and the other checks don't run.
test.each([
  [CONFIG, 'new="Button"', 'new="Buton"', 7, 'no class "Buton"'],
  [CONFIG, '"plate"', '"plat"', 8, 'no skin "plat"'],
  [CONFIG, 'skin=', 'skn=', 8, 'no class has a member "skn"'],
  [CONFIG, 'label.over', 'label.ovr', 5, 'no format "label.ovr"'],
  [CONFIG, 'STR_GO', 'STR_GOO', 8, 'no locale key "STR_GOO"'],
  [CONFIG, 'style="flat"', 'style="flt"', 7, 'no style "flt"'],
  [CONFIG, '"click"', '"clack"', 4, 'no sound "clack"'],
  [CONFIG, 'amount=', 'amont=', 9, 'no param "amont"'],
  [CONFIG, '"#title"', '"#elsewhere"', 13, 'no target "#elsewhere" in the build "Home"'],
  [CONFIG, '!#count', '!#cont', 14, 'no enabler'],
  [CONFIG, 'height="#gap"', 'height="#gp"', 14, 'no constant "gp"'],
  [CONFIG, 'gap*2', 'gp*2', 13, 'no constant "gp"'],
  [CONFIG, 'inset="#gap"', 'inset="#seat"', 4, 'only in the theme move#poker'],
  [CONFIG, 'pTop', 'pTpo', 13, 'no attribute "pTpo"'],
  [CONFIG, 'align="th"', 'align="top"', 13, '"top" is no align'],
  [CONFIG, '50%w', '50px', 14, 'no length'],
  [CONFIG, 'id="Other"', 'id="Base"', 11, `also defined at ${CONFIG}:5`],
  [CONFIG, '</constants>', '<const id="gap" /></constants>', 2, 'also defined'],
  [CONFIG, 'wide|flat', 'flat|flat', 4, 'control style "Button flat" is also defined'],
  [CONFIG, '</layout>', '</layot>', 15, 'close tag'],
  [THEMED, '#seat', '#sat', 3, 'no constant "sat"'],
  [COMPONENTS, 'text~', 'txt~', 6, 'no format "tag.txt"'],
  [COMPONENTS, 'label="$amount"', 'label="$amont"', 6, 'no param "amont"'],
  [COMPONENTS, '<tag ', '<tg ', 7, 'no component "tg"'],
  [COMPONENTS, '>inner', '>iner', 10, 'no target ">iner"'],
  [SETTINGS, 'component="tag"', 'new="NotYet"', 3, 'no class "NotYet"'],
  [SCREEN, 'Home', 'Hom', 1, 'no build "Hom"'],
  [SCREEN, 'STR_GO', 'STR_GONE', 2, 'no locale key "STR_GONE"'],
])('%s: reports an error if %s is replaced by %s', (file, from, to, line, message) => {
  // The array must have exactly one entry, so a case also fails if one mistake causes further
  // faults elsewhere.
  const faults = faultsWith(file, from, to);
  expect(faults).toEqual([expect.stringContaining(message)]);
  expect(faults[0]).toContain(`${file}:${line}: `);
});
