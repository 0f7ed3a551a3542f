// Runs inside the page and looks at the stage from outside, as developers' tools do. It can import nothing but types.
import type { Container, EventBoundary, WebGLRenderer } from 'pixi.js';

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Something on the stage. Its box is in page pixels, cut to what masks and the screen leave of it. */
export interface Seen {
  name: string;
  type: string;
  text?: string;
  /** The text doesn't fit: it is shown only in part, or a word goes on in the next line. */
  cutOff?: boolean;
  skin?: string;
  box: Box;
  /** The names of what it stands in, outermost first. */
  within: string[];
  depth: number;
}

export interface Found extends Seen {
  /** How far the element is, in steps through the tree, from what a touch in its middle would reach. */
  reach: number;
  covered: boolean;
  /** Its page or table takes no touches just now: the client starts, slides or waits. Or fresh buttons or questions let a tap pass. */
  locked: boolean;
  /** With that of all that it stands in. */
  alpha: number;
}

export interface Query {
  /** The element's name last, before it names of what it stands in. */
  names: string[];
  text?: { source: string; flags: string };
}

export interface Probe {
  /** All that shows, in the order in which it is drawn. */
  look(): Seen[];
  find(query: Query): Found[];
  /** From now on it also notes the texts that show only for a moment. */
  watchTexts(): void;
  /** The texts that show, and those noted since the last call. */
  takeTexts(): string[];
  /** How many page pixels a scene unit takes. */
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
    /** Whether dots stand for what is missing. */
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
  // Components with a text keep that as their label.
  const labelOf = (object: Shown) => object._objectName ?? object.label ?? '';
  const nameOf = (object: Shown) => (GENERATED.test(labelOf(object)) ? '' : labelOf(object));
  const textOf = ({ pureText }: Shown) => pureText?.replace(/\s+/g, ' ').trim();

  const isLetter = (at?: Line['symbols'][number]) => !!at && /\p{L}/u.test(at.symbol.grapheme);
  /** What is only higher than its place counts as cut off, too, but shows as a whole where dots would stand otherwise. */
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

  /** What is drawn of an object; for one that draws nothing, the place where it can be touched. */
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
        // It lets a tap pass for a moment.
        Reflect.get(step, 'clickable') !== Reflect.get(step, 'takesTouch'),
    );
    const alpha = own!.reduce((product, step) => product * step.alpha, 1);
    // A text may lie beside the ground that takes its touches.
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
      // As in every frame: what has just changed would show its old text.
      stage()?.callEvent('render');
      stage()?.requestRender(stage()?._lastRenderSplitted ? 'all' : undefined);
    },
  };
}
