import { Ticker } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { Resolution } from './Resolution';
import { ResolutionCall } from './ResolutionCall';

export interface IRedrawable {
  readonly name: string;
  /** True if the item isn't visible, so that it can wait. Checked in each frame. */
  readonly unseen?: boolean;
  redraw(): void;
}

interface Named {
  name?: string;
  parent?: Named | null;
}

/** If an item is redrawn in each frame for this time, it is logged. */
const SUSPICIOUS_SECONDS = 60;

/** Queue of items. The set makes it fast to check whether an item is already in it. */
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
/** The number of consecutive frames in which an item with this name was redrawn. */
let redraws = new Map<string, number>();
const reported = new Set<string>();

/** Collects changed items and redraws each one once, just before the stage is drawn. */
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

  /**
   * Redraws all waiting items immediately, starting with the last one. Items that are added meanwhile wait
   * for the next time.
   */
  static release(): void {
    stopListening();
    const list = queue;
    // A nested call of `release` uses the same list. It therefore also redraws items that are added while it
    // runs.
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
    // Keep the original order.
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
  // `FPS` is the rate of the last frame only. It is almost 0 after an interruption.
  if (times <= SUSPICIOUS_SECONDS * Math.max(FPS, minFPS)) return;
  const { parent } = item as Named;
  QVLog.error(`Too many redraws ${name} ${parent?.name ?? ''} ${parent?.parent?.name ?? ''}`, RenderManager);
  reported.add(name);
}
