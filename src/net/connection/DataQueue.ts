import { Interfaces } from '../../core/events/Interfaces';
import { Slot } from '../../core/Slot';
import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';
import type { INode } from '../../core/xml/INode';

/** Waits for frames of the stage, as `Frame.wait` does. */
export type FrameWait = (
  frames: number,
  func: () => void,
  context?: unknown,
  args?: readonly unknown[] | null,
  delays?: IDelay[] | null,
) => IDelay;

/**
 * - `idle`: the next item that comes is released
 * - `scheduled`: a pause runs before the next release
 * - `due`: the next release is up, as soon as the consumer returns
 * - `released`: the consumer has an item and has not yet called `process`
 */
type QueueState = 'idle' | 'scheduled' | 'due' | 'released';

/** Hands items to a consumer one at a time: the next one waits until the consumer is done with the last. */
export class DataQueue {
  static readonly frames = new Slot<FrameWait>('stage frames');

  delay = 0;
  /** Whether the delay counts frames, or else milliseconds. */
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

  /** An item is released, or its release is on the way. */
  get executed(): boolean {
    return this._state !== 'idle';
  }

  get length(): number {
    return this._items.length - this._spent;
  }

  /** Adds a batch, behind the waiting items or in front of them; answers whether that started a release. */
  append(items: readonly INode[], inverse = false): boolean {
    const idle = !this.executed && !this.length;
    this.appendToQueue(items, inverse);
    if (idle) this.execute(false);
    return idle;
  }

  /** The consumer is done with the released item. */
  process(instantly = false): void {
    if (this._state !== 'released') return;
    this._state = 'idle';
    this.execute(instantly);
  }

  /** Takes the waiting items out. An item in the consumer's hands is not among them. */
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

  /** The pause before an item is released. */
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
   * Hands out items as long as the consumer is done with each by the time it returns. A release from inside the
   * consumer is left to this loop, whatever the number of items. An error of the consumer goes to whoever began.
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

  /** Moves a mark instead of the list, which is cut when half of it is spent: a backlog costs linear time. */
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
