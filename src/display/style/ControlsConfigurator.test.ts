/*
 * Checks how styles written as XML are found and read. The texts are parsed and registered for a
 * theme with `initialize`, then `link` returns the configurator whose typed getters are compared.
 * Registered styles and constants are static and outlive a test, but `initialize` replaces the
 * whole theme, so a test only has to set up the themes it depends on.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ControlsConfigurator } from './ControlsConfigurator';
import { VarService } from './VarService';

/**
 * "red" is only in the nested table, so it is found through the common theme.
 */
const COLORS = { gold: '0xFFCC00FF', com: { red: '0xFF0000FF' } };
const parse = (text: string) => XPath.XMLStringToJSON(text, true) as INode;
const initialize = (theme: string, controls: string) =>
  ControlsConfigurator.initialize(theme, parse(`<styles>${controls}</styles>`), COLORS);
/**
 * The content begins inside the opening tag, so it must close that tag itself: attributes first,
 * then ">", then children. A lone ">" gives an empty control.
 */
const style = (content: string) => {
  initialize('test', `<control class="Test" ${content}</control>`);
  return ControlsConfigurator.link('Test', '', 'test');
};

beforeAll(() => {
  for (const theme of ['com', 'nova']) {
    VarService.writeConfigConstant(theme, parse(`<c id="${theme}Gap" value="12sp" min="4"/>`));
  }
});
beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  // The test of missing constants reads the log, so messages of earlier tests must not remain.
  QVLog.clearLogs();
});

it('finds the style of a control by name in the theme, then in "com", then the default style', () => {
  initialize('com', '<control class="Button" style="big|wide" id="1"/><control class="Label" id="2"/>');
  initialize(
    'nova',
    '<control class="main::Button|TButton" id="3"/><control class="Label" style="big" id="4"/>',
  );
  const found = (name: string, style?: string | null, theme = 'nova') =>
    ControlsConfigurator.link(name, style, theme).string('id', '-');
  // "wide" exists only in "com", yet it wins over the default style of "nova", because the style
  // name counts more than the theme. The text "null" is treated like no name. "small" exists
  // nowhere, and "nova" has no default for labels, so the default of "com" is used.
  expect([
    found('Button'),
    found('TButton', 'any'),
    found('Button', 'wide'),
    found('Button', 'null'),
    found('Label', 'big'),
    found('Label', 'small'),
    found('Label', null, 'none'),
    found('None'),
  ]).toEqual(['3', '3', '1', '3', '4', '2', '2', '-']);
  // An unknown style name still counts as existing if the class has a default style.
  expect([ControlsConfigurator.exist('Button', 'x', 'nova'), ControlsConfigurator.exist('None')]).toEqual([
    true,
    false,
  ]);
  initialize('nova', '');
  expect(found('TButton')).toBe('-');
});

it('reads plain values from children and attributes', () => {
  const config = style(
    'on="true" yes="yes" zero="" size="7" c="gold" d="red" e="0x1" list="a|b" shape="ellipse+alpha=0.5"><size>8</size><row>a</row><row>b|c</row><data><x>5</x><y>t</y></data>',
  );
  // Only the exact text "true" is true. "yes" is present, so its default of true isn't used.
  expect([config.boolean('on'), config.boolean('yes', true), config.boolean('none', true)]).toEqual([
    true,
    false,
    true,
  ]);
  expect([
    config.number('zero', 5),
    config.number('size'),
    config.number('@size'),
    config.number('none', 5),
  ]).toEqual([0, 8, 7, 5]);
  expect([config.color('c'), config.color('d'), config.color('e'), config.color('none', 'gold')]).toEqual([
    '0xFFCC00FF',
    '0xFF0000FF',
    '0x1',
    '0xFFCC00FF',
  ]);
  // Repeated elements are joined with "|" before the split, so "a" and "b|c" give three values.
  // Unlike `number`, `array` treats an empty text as absent.
  expect([
    config.array('list'),
    config.array('row'),
    config.array('zero'),
    config.array('none', null),
  ]).toEqual([['a', 'b'], ['a', 'b', 'c'], undefined, null]);
  expect(config.shape('shape')).toMatchObject({ figure: 'ellipse', alpha: 0.5 });
  expect(config.object('data')).toEqual({ x: 5, y: 't' });
  const convert = vi.fn((text: string) => ({ text }));
  // Converts the stored list in place. From here on `array('list')` would return the converted
  // objects too, so the check of its plain texts has to come earlier.
  const typed = config.typedArray('list', null, convert);
  expect(config.typedArray('list', null, convert)).toBe(typed);
  expect(convert).toHaveBeenCalledTimes(2);
});

it('reads lengths with their limits, once for all controls that share the style', () => {
  const config = style(
    `gap="10sp"><thick value="1hl" min="2" max="3"/><plain>50%w</plain>
    <box width="100%" minWidth="20" maxHeight="5sp"/><pad left="4" maxGap="9"/>`,
  );
  // The value of "thick" is in an attribute, so the whole element is parsed with its limits.
  // "plain" has no such attribute, and its text is parsed instead.
  expect(
    [config.pixel('gap'), config.pixel('thick'), config.pixel('plain'), config.size('box')].map(String),
  ).toEqual(['10 sp', '1 hl (min: 2) (max: 3)', '50 %w', '100 % (min: 20) x 0 (max: 5 sp)']);
  const padding = config.padding('pad')!;
  expect([padding.left.value, padding.gap.max, config.padding('pad') === padding]).toEqual([4, 9, true]);
  const byDefault = config.point('none', null);
  // The store only marks the key as absent and doesn't keep the first default, so the second call
  // gets its own default, 1.
  expect([
    byDefault,
    config.point('none', 1),
    ControlsConfigurator.link('Test', '', 'test').pixel('gap'),
  ]).toEqual([null, 1, config.pixel('gap')]);
});

it('reads effects, popouts and image settings', () => {
  const config = style(
    `><over showTime="0" fillType="shape"/><skin fillType="skin" fillConfig="glow"><padding top="1"/></skin><odd fillType="x"/>
    <popout delay="0" left="5"/><image fillType="top, left" fadeOnValid="0" imageResize="false"/><bare fadeOnValid="-1"/>`,
  );
  // A time of 0 is a real value and must not be replaced by a default, as the missing `hideTime`
  // is.
  expect(config.over('over')).toMatchObject({
    showTime: 0,
    hideTime: 0.15,
    fillConfig: { figure: '', color: NaN },
  });
  expect(config.over('skin')).toMatchObject({ fillConfig: 'glow', padding: { top: { value: 1 } } });
  // Elements that exist but have no usable settings give the default, just like missing ones.
  expect([config.over('odd', null), config.imageConfig('bare', null)]).toEqual([null, null]);
  expect(config.popout('popout')).toMatchObject({
    show: 'fade',
    delay: 0,
    padding: { left: { value: 5 }, top: { value: 0 } },
  });
  expect(config.imageConfig('image')).toEqual({
    fillType: ['top', 'left'],
    fadeOnValid: 0,
    isMultiScaleImage: false,
  });
});

it('replaces constants with the values of the theme, but not in layouts', () => {
  initialize(
    'nova',
    `<control class="Grid" a="#novaGap" b="#comGap.min" c="#lost"><row>#lost2</row><row>1</row>
      <treeLayout w="#coreWidth" h="#novaGap"><box w="#coreHeight"/></treeLayout></control>`,
  );
  // An unknown constant counts as no value: "c" falls back to its default, and the row with
  // "#lost2" drops out of the list.
  const config = ControlsConfigurator.link('Grid', '', 'nova');
  expect([config.string('a'), config.string('b'), config.string('c', '-'), config.array('row')]).toEqual([
    '12sp',
    '4',
    '-',
    ['1'],
  ]);
  // In a layout, known constants are still replaced, but unknown ones such as "#coreWidth" stay as
  // they are.
  const layout = config.node('treeLayout')!;
  expect([XPath.string(layout, '@w'), XPath.string(layout, '@h'), XPath.string(layout, 'box/@w')]).toEqual([
    '#coreWidth',
    '12sp',
    '#coreHeight',
  ]);
  const warnings = QVLog.getLog('com').match(/Missing components style const '[^']+'/g);
  // Exactly two warnings, so the names left in the layout are not reported as missing.
  expect(warnings?.toSorted()).toEqual([
    "Missing components style const 'nova.lost'",
    "Missing components style const 'nova.lost2'",
  ]);
});

it('stores values of components, but only if there is a style', () => {
  const config = style('>');
  config.toStore('map', 1);
  // "None" and "Other" have no style and share one empty configurator. If it kept the 2, "Other"
  // would read a value that belongs to another class.
  ControlsConfigurator.link('None').toStore('map', 2);
  expect([config.fromStore('map'), ControlsConfigurator.link('Other').fromStore('map')]).toEqual([
    1,
    undefined,
  ]);
});
