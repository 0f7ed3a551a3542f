/*
 * Checks the geometry classes through small worked cases. The first group covers how lengths are
 * parsed, written and converted. The second covers the edges and merging of rectangles, regions
 * inside an item and the filling of incomplete records. The last test moves a shape style back and
 * forth between its text and its fields.
 */
import { describe, expect, it } from 'vitest';
import { Pixel } from './Pixel';
import { PixelPadding } from './PixelPadding';
import { PixelSize } from './PixelSize';
import { Rectangle } from './Rectangle';
import { ShapeStyle } from './ShapeStyle';
import { ShapeUtils } from './ShapeUtils';
import { Size } from './Size';

describe('style lengths', () => {
  // Each row has a text, then the expected number, measure and rounding letter. "%width" and "%hw"
  // both shorten to "%w", and "-r" gives the letter "f". A text that starts with "#" stays whole
  // as the measure, even its "+r", and has the value 1.
  it.each([
    ['12', 12, '', ''],
    [' -1.5e1 ', -15, '', ''],
    ['0x10', 16, '', ''],
    ['1.5sp', 1.5, 'sp', ''],
    ['-4hl', -4, 'hl', ''],
    ['50%', 50, '%', ''],
    ['50%w', 50, '%w', ''],
    ['50 %width', 50, '%w', ''],
    ['50%hw', 50, '%w', ''],
    ['50%h', 50, '%h', ''],
    ['%5', NaN, '', ''],
    ['12space', 12, 'space', ''],
    ['30space+c', 30, 'space', 'c'],
    ['10sp+c', 10, 'sp', 'c'],
    ['10+r', 10, '', 'r'],
    ['10-r', 10, '', 'f'],
    ['#core+r', 1, '#core+r', ''],
  ])('%j is %d in %j, rounded %j', (text, value, measure, rounding) => {
    const pixel = new Pixel(text);
    expect([pixel.value, pixel.valueMeasure, pixel.valueRounding]).toEqual([value, measure, rounding]);
  });

  it('ignore an empty text, and include their limits when written as text', () => {
    const pixel = new Pixel('10sp', '4', '50%+c');
    pixel.setValue('');
    expect(String(pixel)).toBe('10 sp (min: 4) (max: 50 % c)');
    // The value "10sp" makes it depend on the scale. Only the maximum "50%+c" brings in a
    // percentage, so limits count too.
    expect([pixel.scaleDependent, pixel.percentDependent, pixel.spaceDependent]).toEqual([true, true, false]);
    pixel.clear();
    expect(String(pixel)).toBe('0');
  });

  it('convert into one record that they keep', () => {
    const owner = { scale: 2 };
    // Reads the scale from `this`, so it works only if the owner is passed on as `this`.
    const convert = function (this: typeof owner, pixel: Pixel) {
      return pixel.value * this.scale;
    };
    const padding = new PixelPadding('1', '2', '3', '4', '5%');
    const first = padding.convert(convert, owner);
    // With the new scale the second call must compute again, 1 * 10 to 5 * 10, yet return the same
    // object.
    owner.scale = 10;
    expect(padding.convert(convert, owner)).toBe(first);
    expect({ ...first }).toEqual({ top: 10, left: 20, right: 30, bottom: 40, gap: 50 });
    expect(Number(padding.gap)).toBe(50);
    // The gap "5%" is the only percentage, and it counts even with both flags off.
    expect(padding.percentDependent(false, false)).toBe(true);
    const size = new PixelSize('1sp', '2%');
    expect([size.scaleDependent(true, false), size.scaleDependent(false, true)]).toEqual([true, false]);
  });
});

describe('rectangles', () => {
  it('contain their left and top edges only', () => {
    const area = new Rectangle(10, 10, 10, 10);
    const held = [area.contains(10, 10), area.contains(20, 10), area.contains(10, 20)];
    expect([...held, new Rectangle(0, 0, 0, 5).contains(0, 0)]).toEqual([true, false, false, false]);
  });

  it('merge into the bounding box', () => {
    const area = new Rectangle(10, 10, 10, 10, 5);
    // Left moves from 10 to 0, so the width grows to 20. The bottom moves from 20 to 15 + 30 = 45,
    // so the height becomes 45 - 10 = 35.
    area.merge(new Rectangle(0, 15, 5, 30));
    expect(area).toEqual(new Rectangle(0, 10, 20, 35, 5));
    expect(area.clone().rotation).toBe(0);
  });

  it.each([
    ['center,bottom,50,20', [75, 80, 50, 20]],
    ['-10,5,50,20', [140, 5, 50, 20]],
    ['right,top,51,20', [149, 0, 51, 20]],
  ])('the region %j is at %j', (region, [x, y, width, height]) => {
    // Centred: (200 - 50) / 2 = 75. At the bottom: 100 - 20 = 80. For x = -10: 200 - 50 - 10 =
    // 140.
    expect(ShapeUtils.extractRegion({ width: 200, height: 100 }, region)).toEqual({ x, y, width, height });
  });

  it('replace missing numbers of a record with 0', () => {
    const record = { width: NaN };
    // The record is changed in place and returned, not copied.
    expect(Size.normalize(record)).toBe(record);
    expect([record, Size.normalize(null)]).toEqual([{ width: 0, height: 0 }, undefined]);
  });
});

it('a shape style keeps its text and its fields in sync', () => {
  const shape = new ShapeStyle('ellipse+alpha=0.5');
  expect([shape.region, shape.color, shape.config]).toEqual([undefined, undefined, 'ellipse+alpha=0.5']);
  shape.color = 255;
  expect(shape.config).toBe('ellipse+alpha=0.5+color=255');
  shape.config = 'rect+color=0xff0000';
  // The new text does not name alpha, so 0.5 from the first text remains.
  expect([shape.figure, shape.alpha, shape.color]).toEqual(['rect', 0.5, 0xff0000]);
  const drawn = new ShapeStyle({ figure: 'rect|8', color: 0, alpha: 0, region: 'center,center,100,40' });
  expect(drawn.config).toBe('rect|8+region=center,center,100,40+alpha=0+color=0');
  expect([new ShapeStyle().config, new ShapeStyle('').config]).toEqual(['rect', 'rect']);
});
