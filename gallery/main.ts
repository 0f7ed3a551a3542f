import { gsap } from 'gsap';
import { Text, type Container } from 'pixi.js';
import { AppInfo } from '../src/core/environment/AppInfo';
import { CoreClientType } from '../src/core/environment/CoreClientType';
import { InteractiveContainer } from '../src/display/objects/InteractiveContainer';
import { CanvasStage } from '../src/display/stage/CanvasStage';
import { Frame } from '../src/display/stage/Frame';
import { Resolution } from '../src/display/stage/Resolution';
import { ResolutionCall } from '../src/display/stage/ResolutionCall';
import { StageLayerMobile } from '../src/display/stage/StageLayerMobile';
import type { GalleryEntry } from './GalleryEntry';

type EntryModule = { default: GalleryEntry };

const files = import.meta.glob<EntryModule>('./entries/*.ts');
const entries = new Map(
  Object.entries(files).map(([path, load]) => [path.replace(/^.*\/|\.ts$/g, ''), load] as const),
);

/** The functions with which browser tests control the page. */
export interface Gallery {
  readonly names: readonly string[];
  /** Resolves when the stage is ready and the entry in the address, if any, is visible. */
  readonly ready: Promise<void>;
  readonly stage: CanvasStage;
  /** Patterns of errors that the current entry causes on purpose. */
  readonly expected: readonly RegExp[];
  readonly resolution: typeof Resolution;
  /** Replaces the web page that the client can show between its layers. */
  readonly web: { active: unknown; opened: boolean; switching: boolean; resize(): void };
  /** Shows an entry. Resolves when it has been drawn. Without a name, clears the scene. */
  show(name?: string): Promise<void>;
  /** Waits for this number of frames. */
  frames(count: number): Promise<void>;
  /** Waits until all animations have ended. */
  still(): Promise<void>;
  /** Shows an entry for a screenshot. Waits until all animations have ended, but at most some seconds. */
  pose(name: string, ms?: number): Promise<void>;
}

declare global {
  interface Window {
    gallery: Gallery;
  }
}

const params = new URLSearchParams(location.search);
const ratio = Number(params.get('ratio'));
if (ratio) Object.defineProperty(window, 'devicePixelRatio', { value: ratio });

const web: Gallery['web'] = { active: null, opened: false, switching: false, resize() {} };

let current = '';
let expected: readonly RegExp[] = [];
let shown: GalleryEntry | undefined;
let tearDown: void | (() => void);
let root: InteractiveContainer | undefined;
let pending = Promise.resolve();

/** Returns the renderer's own texts. They keep their pictures until they are destroyed. */
const textsIn = ({ children }: Container): Text[] =>
  children.flatMap(child => (child instanceof Text ? child : textsIn(child)));

function clear(): void {
  const [last, end] = [root, tearDown];
  root = shown = tearDown = undefined;
  try {
    end?.();
  } finally {
    const texts = last ? textsIn(last) : [];
    last?.removeFromParent();
    last?.destructor();
    for (const text of texts) text.destroy();
  }
}

async function draw(name: string): Promise<void> {
  try {
    clear();
  } catch (error) {
    reportError(error);
  }
  current = name;
  if (!name) return;
  const load = entries.get(name);
  if (!load) throw new Error(`No gallery entry is called '${name}'`);
  const { default: entry } = await load();
  expected = entry.expects ?? [];
  document.title = entry.title;
  const { stage, width, height } = Resolution;
  root = new InteractiveContainer();
  stage.addElement(root);
  root.setSize(width, height);
  tearDown = await entry.show({ root, width, height });
  shown = entry;
  await Frame.stop(2);
}

/** Shows entries one after another, so that fast calls do not mix them. */
function show(name = ''): Promise<void> {
  const shown = pending.then(() => draw(name));
  pending = shown.catch(() => undefined);
  return shown;
}

function resize(): void {
  if (!root || !shown?.resize) return void show(current);
  const { width, height } = Resolution;
  root.setSize(width, height);
  shown.resize({ root, width, height });
}

async function list(): Promise<void> {
  const nav = document.getElementById('list')!;
  nav.hidden = false;
  const groups: Partial<Record<string, HTMLElement[]>> = {};
  for (const [name, load] of entries) {
    const broken = { default: { title: name, group: 'broken' } };
    const { title, group } = (await load().catch(() => broken)).default;
    const link = Object.assign(document.createElement('a'), { href: `#${name}`, textContent: title });
    (groups[group] ??= []).push(link);
  }
  nav.replaceChildren();
  for (const [group, links] of Object.entries(groups)) {
    nav.append(Object.assign(document.createElement('h2'), { textContent: group }), ...links!);
  }
}

async function followAddress(): Promise<void> {
  const name = decodeURIComponent(location.hash.slice(1));
  document.getElementById('list')!.hidden = Boolean(name);
  // "#-" shows an empty stage.
  await show(name === '-' ? '' : name);
  if (!name) await list();
}

/** Loads the fonts first, because texts are measured when they are drawn. */
async function loadFonts(): Promise<void> {
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: 'fonts/fonts.css' });
  await new Promise(resolve => {
    link.addEventListener('load', resolve);
    link.addEventListener('error', resolve);
    document.head.append(link);
  });
  await Promise.all([...document.fonts].map(font => font.load()));
}

async function still(): Promise<void> {
  do await Frame.stop(3);
  while (gsap.globalTimeline.getChildren().some(tween => tween.isActive()));
}

async function pose(name: string, ms = 3000): Promise<void> {
  await window.gallery.ready;
  await show(name);
  await Promise.race([still(), new Promise(resolve => setTimeout(resolve, ms))]);
}

async function start(): Promise<void> {
  await loadFonts();
  const client = params.get('client') === 'desktop' ? CoreClientType.DESKTOP : CoreClientType.MOBILE;
  AppInfo.construct(client, 'gallery', 'Gallery');
  const stage = await CanvasStage.create(0x0b1015, Object.values(StageLayerMobile));
  Resolution.scaleType = Resolution.SCALE_TYPE_BOX;
  Resolution.defaultWidth = 1200;
  Resolution.defaultHeight = 720;
  Resolution.construct(stage, web);
  stage.addEvent(ResolutionCall.STAGE_RESIZE, resize);
  window.addEventListener('hashchange', () => void followAddress());
  await followAddress();
}

window.gallery = {
  names: [...entries.keys()],
  resolution: Resolution,
  web,
  frames: count => Frame.stop(count),
  still,
  pose,
  get stage() {
    return Resolution.stage;
  },
  get expected() {
    return expected;
  },
  show,
  ready: start(),
};
