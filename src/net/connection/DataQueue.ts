import { Interfaces } from '../../core/events/Interfaces';
import { Slot } from '../../core/Slot';
import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';
import type { INode } from '../../core/xml/INode';

/** Waits for frames of the stage, like `Frame.wait`. */
export type FrameWait = (
  frames: number,
  func: () => void,
  context?: unknown,
  args?: readonly unknown[] | null,
  delays?: IDelay[] | null,
) => IDelay;

/**
 * - `idle`: the next added item is released immediately
 * - `scheduled`: a pause runs before the next release
 * - `due`: the next item is released when the consumer returns
 * - `released`: the consumer has an item and hasn't called `process` yet
 */
type QueueState = 'idle' | 'scheduled' | 'due' | 'released';

/** Passes items to a consumer one at a time. The next one waits until the consumer has finished the last one. */
export class DataQueue {
  static readonly frames = new Slot<FrameWait>('stage frames');

  delay = 0;
  /** True if the delay counts frames, false if it counts milliseconds. */
  useFrames = true;

  private _items: INode[] = [];
  private _spent = 0;
  private _state: QueueState = 'idle';
  private _delivering = false;
  private readonly _delays: IDelay[] = [];
  private _callback: ((item: INode) => unknown) | undefined;
  private _context: unknown;

  constructor(callback: (item: INode) => unknown, context?: unknown) {
    this._callback = callback;
    this._context = context;
  }

  /** True if an item is released, or will be released soon. */
  get executed(): boolean {
    return this._state !== 'idle';
  }

  get length(): number {
    return this._items.length - this._spent;
  }

  /**
   * Adds a batch behind the waiting items, or in front of them with `inverse`. Returns true if this started a
   * release.
   */
  append(items: readonly INode[], inverse = false): boolean {
    const idle = !this.executed && !this.length;
    this.appendToQueue(items, inverse);
    if (idle) this.execute(false);
    return idle;
  }

  /** Called when the consumer has finished the released item. */
  process(instantly = false): void {
    if (this._state !== 'released') return;
    this._state = 'idle';
    this.execute(instantly);
  }

  /** Removes and returns the waiting items. The item that the consumer has isn't included. */
  queueClear(): INode[] {
    for (const delay of this._delays.splice(0)) delay.destructor();
    this._state = 'idle';
    const items = this._queue;
    this._queue = [];
    return items;
  }

  destructor(): void {
    this.queueClear();
    this.useFrames = true;
    this.delay = 0;
    this._callback = this._context = undefined;
  }

  /** The waiting items, oldest first. */
  protected get _queue(): INode[] {
    if (this._spent) this.dropSpent();
    return this._items;
  }

  protected set _queue(items: INode[]) {
    this._items = items;
    this._spent = 0;
  }

  protected appendToQueue(items: readonly INode[], inverse: boolean): void {
    if (inverse) this._queue = [...items, ...this._queue];
    else for (const item of items) this._items.push(item);
  }

  /** Returns the pause before an item is released. */
  protected getDelay(_item: INode): number {
    return this.delay;
  }

  private execute(instantly: boolean): void {
    if (this.executed || !this.length) return;
    const pause = instantly ? 0 : this.getDelay(this._items[this._spent]!);
    if (pause > 0) {
      this._state = 'scheduled';
      const wait: FrameWait = this.useFrames ? DataQueue.frames.value : Delay.wait;
      this._delays.push(wait(pause, this.deliverAfterPause, this, null, this._delays));
    } else {
      this._state = 'due';
      this.deliver();
    }
  }

  private deliverAfterPause(): void {
    this._state = 'due';
    this.deliver();
  }

  /**
   * Releases items as long as the consumer finishes each one before it returns. A release from inside the consumer is
   * left to this loop, so that long queues don't fill the call stack. The first caller gets the consumer's errors.
   */
  private deliver(): void {
    if (this._delivering) return;
    this._delivering = true;
    let failure: { readonly error: unknown } | undefined;
    while (this._state === 'due') {
      this._state = 'released';
      try {
        this._callback?.call(this._context, this.takeFirst());
      } catch (error) {
        failure ??= { error };
      }
    }
    this._delivering = false;
    if (failure) throw failure.error;
  }

  /**
   * Returns the next item. It only moves an index, and cuts the list when half of it is used. This keeps a long
   * backlog fast.
   */
  private takeFirst(): INode {
    const item = this._items[this._spent++]!;
    if (this._spent * 2 >= this._items.length) this.dropSpent();
    return item;
  }

  private dropSpent(): void {
    this._queue = this._items.slice(this._spent);
  }
}

Interfaces.mark(DataQueue, 'IDestructor');
