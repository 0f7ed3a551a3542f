/*
 * Builds a full screen from the packs' layouts, with coloured, named rectangles in place of real
 * controls. A panel gives itself to a tree layout and passes its own size on to it in drawSize.
 * Parts of a panel can be panels or a column of panels, so the size set on the outermost screen
 * travels inwards to the rectangles. These can also measure their text and set their own size. A
 * tap flips the visibility of two parts in both list rows.
 */
import { Text } from 'pixi.js';
import { Interfaces } from '../../src/core/events/Interfaces';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { MouseCall } from '../../src/display/objects/MouseCall';
import { SimpleShape } from '../../src/display/objects/SimpleShape';
import { Resolution } from '../../src/display/stage/Resolution';
import { TreeLayout } from '../../src/framework/layout/TreeLayout';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient, takeConfig } from '../loadClient';
import { sharedStyle } from '../sharedStyle';

const STYLE = { fontFamily: 'Roboto Condensed', fontSize: 22, fill: 0x0b1015, wordWrap: true };
const COLORS = [0x35d0a5, 0xf5c451, 0x5aa9ff, 0xff6b6b, 0xa99bff];

/**
 * Frame with the name of an element. It has the size from the layout, or the size of its text if the layout
 * allows that.
 */
class Frame extends InteractiveContainer {
  isAutoSize = false;
  minWidth = 0;
  minHeight = 0;
  maxWidth = 0;
  maxHeight = 0;
  private readonly frame: SimpleShape;
  private readonly text: Text;

  /** A frame without a text is a background. */
  constructor(text: string, color: number) {
    super();
    this.frame = new SimpleShape({
      figure: 'rect|8|2',
      color: text ? color : 0xffffff,
      alpha: text ? 1 : 0.1,
    });
    this.text = new Text({ text, style: sharedStyle(STYLE) });
    this.text.position.set(8, 2);
    this.addChild(this.frame, this.text);
  }

  /**
   * The text is placed at 8, 2, so 16 is added to its width and 4 to its height to leave equal
   * margins. A text 100.4 wide gives 101 + 16 = 117, or 150 if minWidth is 150. A maxWidth of 0
   * means no limit and wraps at 9984.
   */
  redraw(): void {
    this.text.style = sharedStyle({ ...STYLE, wordWrapWidth: (this.maxWidth || 10_000) - 16 });
    const width = Math.max(Math.ceil(this.text.width) + 16, this.minWidth);
    this.setSize(width, Math.max(Math.ceil(this.text.height) + 4, this.minHeight));
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    // The frame is undefined until the base constructor has returned, and the optional call lets a
    // drawSize during that time pass.
    this.frame?.setSize(this.width, this.height);
    super.drawSize(horizontal, vertical);
  }
}
// TypeScript interfaces don't exist at run time, so the class is marked with their names here.
Interfaces.mark(Frame, 'IAutoSize', 'IQVRender');

/** A layout from the packs. Each of its elements is a frame or another panel. */
class Panel extends InteractiveContainer {
  readonly elements: Record<string, InteractiveContainer> = {};
  private readonly layout: TreeLayout;

  constructor(id: string, parts: Record<string, string | InteractiveContainer>) {
    super();
    // The order of the parts is also the drawing order, which is why the callers list 'back'
    // first. Colours repeat after five parts, and a nested panel uses up an index although it gets
    // no colour.
    Object.entries(parts).forEach(([name, part], index) => {
      const element = typeof part === 'string' ? new Frame(part, COLORS[index % 5]!) : part;
      this.elements[name] = element;
      this.addChild(element);
    });
    // The layout receives the panel itself, so it is created after all elements are in place.
    this.layout = new TreeLayout(id, this, 'gallery');
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    this.layout?.setSize(this.width, this.height);
    super.drawSize(horizontal, vertical);
  }

  protected override release(): void {
    // The layout goes first, while the panel that it was given is still intact.
    this.layout.destructor();
    super.release();
  }
}

/** Panels in a column, with their heights. */
class Column extends InteractiveContainer {
  constructor(private readonly parts: readonly (readonly [panel: Panel, height: number])[]) {
    super();
    this.addChild(...parts.map(([panel]) => panel));
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    let y = 0;
    // The width comes from the column and the heights from the list. With heights of 232 and 80,
    // the panels start at 0, 244 and 336. The fallback covers a call from the base constructor,
    // when parts isn't assigned yet.
    for (const [panel, height] of this.parts ?? []) {
      panel.setPosition(0, y);
      panel.setSize(this.width, height);
      y += height + 12;
    }
    super.drawSize(horizontal, vertical);
  }
}

const LONG = 'A long text breaks into as many lines as it needs, and what stands below it moves down.';

const row = () =>
  new Panel('ListRow', {
    back: '',
    mark: '',
    title: 'title',
    subtitle: 'subtitle',
    value: 'value',
    note: 'note',
    button: 'button',
  });

/** The layouts from the packs, combined into a screen. A tap hides or shows the buttons and notes. */
export default {
  group: 'screens',
  title: 'Layouts',
  async show({ root, width, height }) {
    await loadClient();
    // The panels name 'gallery' when they create their layouts, so this comes before the first of
    // them.
    takeConfig('gallery', {});
    // Two separate panels are needed, because a display object has one parent at a time. They are
    // kept for the tap handler.
    const rows = [row(), row()];
    const buttons = new Panel('ActionBar', { left: 'left', middle: 'middle', right: 'right' });
    const content = new Column([
      [
        new Panel('Banner', {
          back: '',
          title: 'title',
          value: 'value',
          button: 'button',
          picture: 'picture',
        }),
        232,
      ],
      [new Panel('TabBar', { tabs: 'tabs', filter: 'filter' }), 80],
      ...rows.map(panel => [panel, 132] as const),
      [new Panel('Dialog', { back: '', title: 'title', text: LONG, buttons }), 320],
      [new Panel('Notice', { back: '', label: LONG }), 100],
    ]);
    const header = new Panel('Header', {
      avatar: 'avatar',
      title: 'title',
      subtitle: 'subtitle',
      note: 'note',
      value: 'value',
    });
    // The orientation is read once, so a later turn of the screen doesn't change the layout's
    // name.
    const screen = new Panel(`Screen${Resolution.orientation}`, {
      back: '',
      header,
      content,
      footer: 'footer',
    });
    root.addChild(screen);
    screen.setSize(width, height);
    screen.addEvent(MouseCall.CLICK, () => {
      for (const { elements } of rows) {
        for (const name of ['note', 'button']) elements[name]!.visible = !elements[name]!.visible;
      }
    });
  },
} satisfies GalleryEntry;
