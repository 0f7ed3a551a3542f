import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { XPath } from '../../core/xml/XPath';
import { TreeLayout } from './TreeLayout';

/** Element without a view. It stores what a layout sets, and raises the same events as a display object. */
export class TestElement extends EventCaller {
  x = 0;
  y = 0;
  private _visible = true;

  constructor(
    public width = 0,
    public height = 0,
  ) {
    super();
  }

  get visible(): boolean {
    return this._visible;
  }

  set visible(value: boolean) {
    this._visible = value;
    this.callEvent(SimpleCall.ENABLER, value);
  }

  isLayoutEnabled(): boolean {
    return this._visible;
  }

  setPosition(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  resize(width: number, height: number): void {
    this.width = width;
    this.height = height;
    this.callEvent(SimpleCall.RESIZE);
  }

  get rect(): string {
    return [this.x, this.y, this.width, this.height].join(' ');
  }
}

Interfaces.mark(TestElement, 'IEventCaller', 'ILayoutEnabler');

/** Element like a text: wraps its content into the allowed width. */
export class TestText extends TestElement {
  isAutoSize = false;
  minWidth = 0;
  minHeight = 0;
  maxWidth = 0;
  maxHeight = 0;

  constructor(
    public length: number,
    private readonly line = 10,
  ) {
    super();
  }

  redraw(): void {
    if (!this.isAutoSize) return;
    const width = Math.max(Math.min(this.length, this.maxWidth || Infinity), this.minWidth);
    const lines = Math.ceil(this.length / width) || 1;
    const height = Math.max(lines * this.line, this.minHeight);
    if (width !== this.width || height !== this.height) this.resize(width, height);
  }

  write(length: number): void {
    this.length = length;
    this.redraw();
  }
}

Interfaces.mark(TestText, 'IAutoSize', 'IQVRender', 'IFastPosition');

type Elements = Record<string, TestElement>;

/** Elements by name. They are created when a layout first asks for them. */
export const anyElements = (known: Elements = {}): Elements =>
  new Proxy(known, {
    get: (elements, name: string) =>
      name.startsWith('I') ? undefined : (elements[name] ??= new TestElement()),
  });

export const layoutOf = (xml: string, elements: object = anyElements(), theme?: string) =>
  new TreeLayout(XPath.XMLStringToJSON(xml, true), elements, theme);

/** Returns "x y width height" for each element that a layout placed. */
export const rectsOf = (elements: object): Record<string, string> =>
  Object.fromEntries(Object.entries(elements as Elements).map(([name, element]) => [name, element.rect]));

/** Lays out an XML layout and returns the rectangles of its targets. */
export function rects(
  xml: string,
  width: number,
  height: number,
  known: Elements = {},
): Record<string, string> {
  const elements = anyElements(known);
  layoutOf(xml, elements).setSize(width, height);
  return rectsOf(elements);
}
