/*
 * Tests how the sprite strategy places symbols, joins underlines and strike-throughs into runs,
 * and reuses sprites between drawings. A small fake of PixiJS keeps the list of children without a
 * renderer. Lines are built by hand in lineOf, and Recorder turns each drawn line into a short
 * string, so the tests depend neither on fonts nor on layout.
 */
import type { Container, Texture } from 'pixi.js';
import { describe, expect, it, vi } from 'vitest';
import { LineOfSymbols } from '../layout/LineOfSymbols';
import { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyle } from '../markup/TextStyle';
import { TextSymbol } from '../markup/TextSymbol';
import { SpriteRenderStrategy, type LineRun } from './SpriteRenderStrategy';

// Vitest moves these mocks above the imports, so the modules under test already get the fakes.
vi.mock('../../display/stage/Resolution', () => ({ Resolution: { constrainScale: 1 } }));
vi.mock('../../core/environment/AppInfo', () => ({ AppInfo: { mobile: true } }));
vi.mock('pixi.js', () => {
  const point = () => ({
    x: 0,
    y: 0,
    // A single argument sets both axes, as in PixiJS.
    set(x: number, y = x) {
      this.x = x;
      this.y = y;
    },
  });
  class Container {
    children: Container[] = [];
    parent: Container | undefined;
    position = point();
    scale = point();
    pivot = point();
    destroyed = false;
    addChildAt(child: Container, index: number) {
      this.children.splice(index, 0, child);
      child.parent = this;
      return child;
    }
    addChild(child: Container) {
      return this.addChildAt(child, this.children.length);
    }
    removeFromParent() {
      this.parent?.children.splice(this.parent.children.indexOf(this), 1);
    }
    /**
     * Only sets a flag, from which the tests see that an object was released and not just removed.
     */
    destroy() {
      this.destroyed = true;
    }
  }
  class Sprite extends Container {
    constructor(public texture: object) {
      super();
    }
  }
  return { Container, Sprite };
});
/**
 * The class gets another name here because Container is already imported as a type.
 */
const { Container: FakeContainer, Sprite } = await import('pixi.js');

/**
 * Records underlines and strike-throughs as "first-last@x,y". First and last are the graphemes at their ends.
 */
class Recorder extends SpriteRenderStrategy {
  readonly fragments: string[] = [];
  /**
   * The symbols in these tests already have their locations, so no measuring is needed.
   */
  getSymbolLocation(): undefined {}
  getBaseLine() {
    return 0;
  }
  getLineHeight() {
    return 0;
  }
  protected drawSymbol(): void {}
  protected drawLineFragment(
    _painter: unknown,
    { first }: LineRun,
    last: SymbolLocation,
    x: number,
    y: number,
  ): void {
    this.fragments.push(`${first.symbol.grapheme}-${last.symbol.grapheme}@${x},${y}`);
  }
}

/**
 * Has the default size of the symbols in lineOf, so their sprites are not scaled unless a test
 * changes the size.
 */
const texture = { width: 10, height: 12 } as Texture;
/**
 * Text, the style of its symbols, and values that replace the defaults of their locations.
 */
type Piece = [string, TextStyle, Partial<SymbolLocation>?];

/** Creates a line at (5, 100) with its base line at 20. */
function lineOf(...pieces: Piece[]): LineOfSymbols {
  const line = new LineOfSymbols();
  for (const [text, customStyle, values] of pieces) {
    for (const grapheme of text) {
      const location = new SymbolLocation(new TextSymbol(grapheme, { size: 20 }, customStyle));
      const base = {
        width: 10,
        height: 12,
        xAdvance: 10,
        fontBaseLine: 20,
        realBaseline: 12,
        symbolTexture: texture,
      };
      // The given values come last, so they override the defaults. The previous symbol is passed
      // on so that the line can place the new one after it.
      line.addSymbol(Object.assign(location, base, values), line.symbols.at(-1));
    }
  }
  line.x = 5;
  line.y = 100;
  return line;
}
/**
 * Each call uses a new recorder, so no fragments remain from another case.
 */
const fragmentsOf = (...pieces: Piece[]) => {
  const strategy = new Recorder();
  strategy.drawSymbols([lineOf(...pieces)], new FakeContainer());
  return strategy.fragments;
};
const u = { underline: true };
const s = { strike: true };

describe('lines under and through texts', () => {
  // Underlines are at 100 + 20 + 2 = 122. A strike-through over symbols of height 12 is at 120 - 6
  // = 114. In the case with dots, the limit is 20 / 2.5 = 8, so the dot is ignored, the last
  // symbol doesn't count, and the height of 16 gives 112.
  it.each<[string, Piece[], string[]]>([
    ['one underline for one style', [['abc', u]], ['a-c@5,122']],
    [
      'an underline ends at the first plain symbol',
      [
        ['ab', u],
        ['cd', {}],
        ['e', u],
      ],
      ['a-b@5,122', 'e-e@5,122'],
    ],
    [
      'another colour starts a new underline',
      [
        ['ab', u],
        ['cd', { ...u, color: 5 }],
      ],
      ['a-b@5,122', 'c-d@5,122'],
    ],
    [
      'another alpha starts a new underline',
      [
        ['ab', u],
        ['cd', { ...u, alpha: 0.5 }],
      ],
      ['a-b@5,122', 'c-d@5,122'],
    ],
    [
      'no underline under subscript',
      [
        ['ab', u],
        ['x', u, { subscriptOffset: 7 }],
        ['c', u],
      ],
      ['a-b@5,122', 'c-c@5,122'],
    ],
    // For a single symbol, half the height of the font's base line. Otherwise, half the height of the lowest
    // symbol.
    ['a strike-through of one symbol', [['a', s]], ['a-a@5,110']],
    [
      "dots don't lower a strike-through",
      [
        ['a', s, { height: 16 }],
        ['.', s, { height: 2 }],
        ['b', s],
      ],
      ['a-b@5,112'],
    ],
    [
      'another size starts a new strike-through',
      [
        ['ab', s],
        ['c', { ...s, size: 30 }],
      ],
      ['a-b@5,114', 'c-c@5,110'],
    ],
    [
      'both, each with its own start',
      [
        ['a', u],
        ['b', { ...u, ...s }],
        ['c', s],
      ],
      ['a-b@5,122', 'b-c@5,114'],
    ],
  ])('%s', (_, pieces, fragments) => {
    // The order matters too: a fragment is recorded when its run ends, and an underline comes
    // before a strike-through that ends at the same symbol.
    expect(fragmentsOf(...pieces)).toEqual(fragments);
  });
});

describe('drawing again', () => {
  it('reuses existing sprites and removes the rest', () => {
    const strategy = new Recorder();
    const container = new FakeContainer() as Container;
    // This object is not a painted sprite, so the first drawing must destroy it.
    const foreign = container.addChild(new FakeContainer());
    strategy.drawSymbols([lineOf(['abc', {}])], container);
    const [first, , third] = container.children;
    expect([container.children.length, foreign.destroyed]).toEqual([3, true]);
    // The top edge is at 100 + 20 - 12 = 108, and the third symbol starts at 5 + 2 * 10 = 25.
    expect([first!.position.x, first!.position.y, third!.position.x]).toEqual([5, 108, 25]);

    // Two symbols take over the first two sprites, and the third sprite is left over and
    // destroyed.
    strategy.drawSymbols([lineOf(['xy', {}])], container);
    expect([container.children.length, container.children[0] === first, third!.destroyed]).toEqual([
      2,
      true,
      true,
    ]);
    strategy.drawSymbols([], container);
    expect(container.children).toEqual([]);
    // Without a container, drawing must do nothing and not throw.
    strategy.drawSymbols([lineOf(['a', {}])], null);
  });

  it('shows symbols with a skin as components on the base line', () => {
    class Icon extends Sprite {
      /**
       * Marks the component as one that receives the location of its symbol as data.
       */
      readonly IDataElement = true;
      data: unknown;
      size: number[] = [];
      override setSize(...size: number[]) {
        this.size = size;
      }
    }
    const container = new FakeContainer() as Container;
    const skin = { skin: 'bgMiniCard', renderer: Icon, width: 30, height: 40 };
    const line = lineOf(['a', {}], ['b', {}, skin]);
    new Recorder().drawSymbols([line], container);
    const icon = container.children[1] as unknown as Icon;
    expect(icon).toMatchObject({ data: line.symbols[1], size: [30, 40] });
    // The pivot equals the height, so the bottom edge of the component is on the base line at 120.
    expect([icon.x, icon.y, icon.pivot.y]).toEqual([15, 120, 40]);
  });

  it('puts the bottom edge of an image on the line', () => {
    const line = lineOf(['a', {}, { height: 30, realBaseline: 0 }]);
    line.symbols[0]!.symbol.specialSymbolConfig = { processorId: 'image', styles: { src: 'a.png' } };
    const container = new FakeContainer() as Container;
    new Recorder().drawSymbols([line], container);
    // An image uses its full height, so its top is at 120 - 30 = 90. With realBaseline, which is 0
    // here, it would be at 120.
    expect(container.children[0]!.position.y).toBe(90);
  });

  it('still works if a component draws other texts at the same time', () => {
    const strategy = new Recorder();
    const inner = new FakeContainer() as Container;
    class Labelled extends Sprite {
      /**
       * Draws with the same strategy while the outer drawing is still in the middle of its line.
       */
      override setSize() {
        strategy.drawSymbols([lineOf(['xyz', {}])], inner);
      }
    }
    const container = new FakeContainer() as Container;
    const skin = { skin: 'bgMiniCard', renderer: Labelled };
    strategy.drawSymbols([lineOf(['a', {}], ['b', {}, skin], ['cd', {}])], container);
    // The outer container holds three sprites and the component, the inner one three sprites.
    // Progress shared between the two drawings would spoil these counts.
    expect([container.children.length, inner.children.length]).toEqual([4, 3]);
  });
});
