// Runs inside the page and inspects the stage from outside, like developer tools. It can only import types.
import type { Container, EventBoundary, WebGLRenderer } from 'pixi.js';

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** An element on the stage. Its box is the visible part, in page pixels. */
export interface Seen {
  name: string;
  type: string;
  text?: string;
  /** True if the text doesn't fit: it is only partly visible, or a word continues on the next line. */
  cutOff?: boolean;
  skin?: string;
  box: Box;
  /** The names of its parents, the outermost first. */
  within: string[];
  depth: number;
}

export interface Found extends Seen {
  /** Distance in the tree between this element and the one that a touch in its middle hits. */
  reach: number;
  covered: boolean;
  /**
   * True if its page or table currently ignores touches: the client starts, slides or waits, or a new button
   * or dialog lets a tap pass.
   */
  locked: boolean;
  /** Includes the alpha of all parents. */
  alpha: number;
}

export interface Query {
  /** The names of some parents, and the name of the element at the end. */
  names: string[];
  text?: { source: string; flags: string };
}

export interface Probe {
  /** Returns all visible elements, in drawing order. */
  look(): Seen[];
  find(query: Query): Found[];
  /** Starts to collect texts, because some are only visible for a moment. */
  watchTexts(): void;
  /** Returns all visible texts, and those collected since the last call. */
  takeTexts(): string[];
  /** Returns the number of page pixels in a layout unit. */
  scale(): number;
  drawNow(): void;
}

declare global {
  var probe: Probe;
}

export function installProbe(): void {
  interface Line {
    endsWithNewLine: boolean;
    symbols: { symbol: { grapheme: string } }[];
  }
  type Shown = Container & {
    pureText?: string;
    isCutOff?(): boolean;
    /** True if the field ends a text that is too long with dots. */
    shouldCutOff?: boolean;
    _filledLines?: Line[];
    _objectName?: string;
  };
  type Stage = Container & {
    scaleX: number;
    _lastRenderSplitted: boolean;
    callEvent(type: 'render'): void;
    requestRender(layer?: string): void;
  };
  const GENERATED = /#C\w+$|-I\d{5}$|^instance\./;
  const PAGE =
    /^(MobileApplication|(Login|Lobby|Tables)Page|PokerGameMobile|ChineseMobile|NotificationMobile|TablesSelector)$/;
  const renderers: WebGLRenderer[] = [];
  const texts = new Set<string>();
  Object.assign(globalThis, { __PIXI_RENDERER_INIT__: (made: WebGLRenderer) => renderers.push(made) });

  const lineOf = (object?: Container | null): Container[] =>
    object ? [...lineOf(object.parent), object] : [];
  const stage = () =>
    renderers
      .map(renderer => lineOf(renderer.lastObjectRendered)[0])
      .find(root => root && 'requestRender' in root) as Stage | undefined;
  const shows = (object: Container) => object.visible && object.renderable && object.alpha > 0.01;
  // Components with a text use their `label` for it.
  const labelOf = (object: Shown) => object._objectName ?? object.label ?? '';
  const nameOf = (object: Shown) => (GENERATED.test(labelOf(object)) ? '' : labelOf(object));
  const textOf = ({ pureText }: Shown) => pureText?.replace(/\s+/g, ' ').trim();

  const isLetter = (at?: Line['symbols'][number]) => !!at && /\p{L}/u.test(at.symbol.grapheme);
  /**
   * True if the end of the text is missing. A field that is only too low also counts as cut off, but shows
   * the whole text if it can use dots.
   */
  const lacksEnd = ({ shouldCutOff, _filledLines: lines = [] }: Shown, text: string) =>
    !shouldCutOff || lines.at(-1)?.symbols.at(-1)?.symbol.grapheme !== text.at(-1);
  const breaksWord = ({ _filledLines: lines = [] }: Shown) =>
    lines.some(
      ({ endsWithNewLine, symbols }, index) =>
        !endsWithNewLine && isLetter(symbols.at(-1)) && isLetter(lines[index + 1]?.symbols[0]),
    );

  function cut(a: Box, b: Box): Box {
    const [x, y] = [Math.max(a.x, b.x), Math.max(a.y, b.y)];
    const [right, bottom] = [
      Math.min(a.x + a.width, b.x + b.width),
      Math.min(a.y + a.height, b.y + b.height),
    ];
    return { x, y, width: right - x, height: bottom - y };
  }

  /** Returns the area that the object draws. If it draws nothing, returns the area that reacts to touches. */
  function boundsOf(object: Container): Box {
    const { x, y, width, height } = object.getBounds();
    if (width > 0 && height > 0) return { x, y, width, height };
    const [from, to] = [
      object.toGlobal({ x: 0, y: 0 }),
      object.toGlobal({ x: object.width, y: object.height }),
    ];
    return { x: from.x, y: from.y, width: to.x - from.x, height: to.y - from.y };
  }

  function list(wanted: (object: Shown, within: string[]) => boolean): [Shown, Seen][] {
    const found: [Shown, Seen][] = [];
    const visit = (object: Shown, within: string[], depth: number, clip: Box) => {
      if (!shows(object)) return;
      const { mask } = object;
      if (mask && typeof mask === 'object' && 'getBounds' in mask) {
        const { x, y, width, height } = mask.getBounds();
        if (width > 0 && height > 0) clip = cut(clip, { x, y, width, height });
      }
      const [name, text] = [nameOf(object), textOf(object)];
      const box = wanted(object, within) && cut(boundsOf(object), clip);
      if (box && box.width > 0 && box.height > 0) {
        const type = object.constructor.name;
        const skin = /^instance\..*?@(.*?)(-x2)?$/.exec(labelOf(object))?.[1];
        found.push([
          object,
          {
            ...(skin && { skin }),
            name,
            type,
            box,
            within,
            depth,
            ...(text && {
              text,
              cutOff: (!!object.isCutOff?.() && lacksEnd(object, text)) || breaksWord(object),
            }),
          },
        ]);
      }
      if (text !== undefined || labelOf(object).startsWith('instance.')) return;
      for (const child of object.children) visit(child, name ? [...within, name] : within, depth + 1, clip);
    };
    const screen = { x: 0, y: 0, width: innerWidth, height: innerHeight };
    for (const layer of stage()?.children ?? []) visit(layer, [], 0, screen);
    return found;
  }

  function standsIn(within: string[], names: string[]): boolean {
    let matched = 0;
    for (const name of within) if (name === names[matched]) matched++;
    return matched === names.length;
  }

  function reachOf(object: Container, { x, y, width, height }: Box): Omit<Found, keyof Seen> {
    const Boundary = renderers[0]!.events.rootBoundary.constructor as typeof EventBoundary;
    const [own, hit] = [object, new Boundary(stage()).hitTest(x + width / 2, y + height / 2)].map(lineOf);
    const shared = own!.filter((step, index) => step === hit![index]).length;
    const [up, down] = [own!.length - shared, hit!.length - shared];
    const locked = own!.some(
      step =>
        ((PAGE.test(step.constructor.name) || Reflect.get(step, 'opened')) &&
          !Reflect.get(step, 'clickable')) ||
        // A new button or dialog ignores taps for a moment.
        Reflect.get(step, 'clickable') !== Reflect.get(step, 'takesTouch'),
    );
    const alpha = own!.reduce((product, step) => product * step.alpha, 1);
    // The background that takes a text's touches may be next to the text in the tree.
    return { reach: hit!.length ? up + (up && down) : 99, covered: up > 2 && down > 0, locked, alpha };
  }

  function noteTexts(object: Shown): void {
    if (!shows(object)) return;
    const text = textOf(object);
    if (text) texts.add(text);
    else for (const child of object.children) noteTexts(child);
  }
  const note = () => stage()?.children.forEach(noteTexts);

  globalThis.probe = {
    look: () => list(() => true).map(([, seen]) => seen),
    find({ names, text }) {
      const pattern = text && new RegExp(text.source, text.flags);
      const wanted = (object: Shown, within: string[]) =>
        pattern
          ? !!textOf(object) && pattern.test(textOf(object)!) && standsIn([...within, labelOf(object)], names)
          : labelOf(object) === names.at(-1) && standsIn(within, names.slice(0, -1));
      return list(wanted).map(([object, seen]) => ({ ...seen, ...reachOf(object, seen.box) }));
    },
    watchTexts: () => void setInterval(note, 200),
    takeTexts() {
      note();
      const taken = [...texts];
      texts.clear();
      return taken;
    },
    scale: () => stage()?.scaleX ?? 1,
    drawNow() {
      // Otherwise, a text that has just changed would still look like before.
      stage()?.callEvent('render');
      stage()?.requestRender(stage()?._lastRenderSplitted ? 'all' : undefined);
    },
  };
}
