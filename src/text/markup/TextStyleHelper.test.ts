/*
 * Checks how TextStyleHelper combines the style of a field, the formatting of one symbol and the
 * resize rules. Both environment modules are replaced by the single object client, so a test
 * changes mobile or constrainScale and the helper sees it at its next read. Each test starts as a
 * desktop at scale 1.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { TextStyleHelper } from './TextStyleHelper';
import { TextSymbol } from './TextSymbol';
import type { TextResizeRule, TextStyle } from './TextStyle';

/**
 * The mock calls are moved above the imports, so the object that they use must be hoisted, too.
 */
const client = vi.hoisted(() => ({ mobile: false, constrainScale: 1 }));
vi.mock('../../core/environment/AppInfo', () => ({ AppInfo: client }));
vi.mock('../../display/stage/Resolution', () => ({ Resolution: client }));

const style = (defaultStyle: TextStyle, customStyle?: TextStyle) =>
  new TextStyleHelper(new TextSymbol('a', defaultStyle, customStyle));

const link = (min: number, max: number, value: string) => ({
  value,
  // Excludes min and includes max, so adjoining links never both match: 1 is in the range from 0
  // to 1 but not in that from 1 to 3.
  inRange: (x: number) => min < x && x <= max,
});

beforeEach(() => Object.assign(client, { mobile: false, constrainScale: 1 }));

describe('the style of a symbol', () => {
  it('its own formatting overrides the style of the field', () => {
    const base = { fontName: 'Roboto', size: 16, color: 0xffffff, alpha: 0.5, bold: true };
    expect(style(base)).toMatchObject({ ...base, realSize: 16, italic: false, strike: false });
    // An empty font name, a size of 0 and an alpha of 0 count as not set, but a colour of 0 and a
    // bold of false override the field.
    expect(
      style(base, { fontName: '', size: 0, color: 0, alpha: 0, bold: false, strike: true }),
    ).toMatchObject({ fontName: 'Roboto', size: 16, color: 0, alpha: 0.5, bold: false, strike: true });
    expect(style({})).toMatchObject({ fontName: '', size: 0, color: 0, alpha: 1 });
  });

  // The readable minimum comes last: 16 - 2 = 14 stays on a desktop and becomes 15 on phones. In
  // the last row the symbol's 30 replaces 16, but the field's -3 still applies.
  it.each([
    [{ size: 6 }, {}, 9, 15],
    [{ size: 16 }, { sizeModifier: 4 }, 20, 20],
    [{ size: 16 }, { sizeModifier: -2 }, 14, 15],
    [{ size: 16, sizeModifierAutoScale: -3 }, { size: 30 }, 27, 27],
  ])('%j with %j has size %i on desktop and %i on phones', (base, custom, desktop, mobile) => {
    expect(style(base, custom).realSize).toBe(desktop);
    client.mobile = true;
    expect(style(base, custom).realSize).toBe(mobile);
  });
});

describe('resize rules', () => {
  const size: TextResizeRule = { type: 'byCoef', propertyToChange: 'size', coef: 0.5, min: 12, max: 30 };
  const bold: TextResizeRule = {
    type: 'linearScale',
    propertyToChange: 'bold',
    links: [link(0, 1, 'false'), link(1, 3, 'true')],
  };

  // With coef 0.5 only half of the change counts: at scale 1.25, 20 + (25 - 20) * 0.5 = 22.5 is
  // rounded down to 22. At scale 0 the result 10 is raised to 12.
  it.each([
    [2, 30],
    [1.25, 22],
    [0.5, 15],
    [0, 12],
  ])('at scale %d, a size of 20 becomes %d', (scale, result) => {
    client.constrainScale = scale;
    expect(style({ size: 20, resizeConfig: [size] }).realSize).toBe(result);
  });

  it('follow the scale', () => {
    const helper = style({ size: 20, bold: false, resizeConfig: [bold] });
    const seen = [0.8, 1.5, 4].map(scale => {
      client.constrainScale = scale;
      return helper.bold;
    });
    // Scale 4 is outside both ranges, so the field's own value returns.
    expect(seen).toEqual([false, true, false]);
  });

  it('depend on the size of the text, and are applied again for each size', () => {
    const font: TextResizeRule = {
      type: 'linearSize',
      propertyToChange: 'fontName',
      links: [link(0, 20, 'Small'), link(20, 99, 'Large')],
    };
    const base = { fontName: 'Roboto', size: 20, resizeConfig: [font, size] };
    const helper = style(base);
    expect(helper).toMatchObject({ fontName: 'Small', realSize: 20 });
    helper.configure(new TextSymbol('a', base, { size: 25 }));
    expect(helper).toMatchObject({ fontName: 'Large', realSize: 25 });
  });

  it('do not affect the formatting of the next symbol, and apply after a style without rules', () => {
    client.constrainScale = 4;
    const base: TextStyle = { size: 20 };
    const helper = style(base);
    base.resizeConfig = [bold];
    const seen = [undefined, { bold: true }].map(customStyle => {
      helper.configure(new TextSymbol('a', base, customStyle));
      return helper.bold;
    });
    client.constrainScale = 2;
    expect([...seen, helper.bold]).toEqual([false, true, true]);
    // A matching rule wins even over the symbol's own bold.
    base.resizeConfig = [{ ...bold, links: [link(0, 9, 'false')] }];
    helper.configure(new TextSymbol('a', base, { bold: true }));
    expect(helper.bold).toBe(false);
  });

  it('have no effect on phones', () => {
    Object.assign(client, { mobile: true, constrainScale: 2 });
    expect(style({ size: 20, resizeConfig: [size, bold] })).toMatchObject({ realSize: 20, bold: false });
  });
});
