import { Ticker } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { Resolution } from './Resolution';
import { ResolutionCall } from './ResolutionCall';

export interface IRedrawable {
  readonly name: string;
  /** Whether it can wait because nobody sees it; asked again with every frame. */
  readonly unseen?: boolean;
  redraw(): void;
}

interface Named {
  name?: string;
  parent?: Named | null;
}

/** How many seconds of redraws in every frame are reported as too many. */
const SUSPICIOUS_SECONDS = 60;

/** The items in their order, and once more to tell at once whether one is among thousands. */
class RedrawQueue {
  private readonly _items: IRedrawable[] = [];
  private readonly _members = new Set<IRedrawable>();

  get empty(): boolean {
    return !this._items.length;
  }

  push(item: IRedrawable): void {
    if (this._members.has(item)) return;
    this._members.add(item);
    this._items.push(item);
  }

  pop(): IRedrawable | undefined {
    const item = this._items.pop();
    if (item) this._members.delete(item);
    return item;
  }

  remove(item: IRedrawable): void {
    if (this._members.delete(item)) this._items.splice(this._items.indexOf(item), 1);
  }
}

let queue = new RedrawQueue();
let spare = new RedrawQueue();
let listening = false;
/** For each name, in how many flushes in a row an item of that name was redrawn. */
let redraws = new Map<string, number>();
const reported = new Set<string>();

/** Collects what changed since the last frame and redraws each item once, right before the stage draws. */
export class RenderManager {
  static render(item: IRedrawable): void {
    queue.push(item);
    if (listening) return;
    listening = true;
    Resolution.stage.addEvent(ResolutionCall.RENDER, RenderManager.release, RenderManager);
  }

  static cancel(item: IRedrawable): void {
    queue.remove(item);
    if (queue.empty) stopListening();
  }

  /** Redraws at once all that waits, the item queued last first. What is queued meanwhile waits for the next time. */
  static release(): void {
    stopListening();
    const list = queue;
    // A release inside a redraw finds the same list here and so drains also what is queued while it runs.
    queue = spare;
    const counts = new Map<string, number>();
    const unseen: IRedrawable[] = [];
    for (let item = list.pop(); item; item = list.pop()) {
      if (item.unseen) {
        unseen.push(item);
        continue;
      }
      if (item.name && !reported.has(item.name)) count(item, counts);
      try {
        item.redraw();
      } catch (error) {
        QVLog.error(`Redraw of ${item.name} failed: ${StringUtils.extractError(error)}`, item);
      }
    }
    redraws = counts;
    spare = list;
    // In the order in which they came.
    for (let item = unseen.pop(); item; item = unseen.pop()) RenderManager.render(item);
  }

  static toString(): string {
    return '[RenderManager]';
  }
}

function stopListening(): void {
  if (!listening) return;
  listening = false;
  Resolution.stage.removeEvent(ResolutionCall.RENDER, RenderManager.release, RenderManager);
}

function count(item: IRedrawable, counts: Map<string, number>): void {
  const { name } = item;
  const times = (redraws.get(name) ?? 0) + 1;
  counts.set(name, times);
  const { FPS, minFPS } = Ticker.system;
  // The rate is that of the last frame alone, and next to nothing after a standstill.
  if (times <= SUSPICIOUS_SECONDS * Math.max(FPS, minFPS)) return;
  const { parent } = item as Named;
  QVLog.error(`Too many redraws ${name} ${parent?.name ?? ''} ${parent?.parent?.name ?? ''}`, RenderManager);
  reported.add(name);
}
