/*
 * Rolls one strip of characters past a window and stops it at a chosen entry. A frame handler
 * turns elapsed time into `point`, an unbounded coordinate; its setter wraps that into `position`,
 * swaps the cells near the window and lays them out again. The reel makes no cells itself: it asks
 * its owner through `pinSymbol`, and a cell joins `symbols` through `pin`. The tape must be set
 * while the reel is waiting, before `spin`, and after a stop `wait` or `interrupt` has to come
 * before the next tape.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { JackpotSymbol } from './JackpotSymbol';
import { normalizeDiv, normalizePosition, ReelCall, ReelState, spinDistance, travelled } from './tapes';

export interface SymbolLayout {
  x: number;
  y: number;
  alpha: number;
}

export interface ReelOwner {
  /** Returns the position of a cell, for its distance from the reel's position in entries. */
  getSymbolLayout(reel: TapeReel, distance: number): SymbolLayout | undefined;
  pinSymbol(reel: TapeReel, character: string, position: number): void;
  removeSymbol(reel: TapeReel, cell: JackpotSymbol): void;
}

interface Pinned {
  readonly item: JackpotSymbol;
  readonly position: number;
}

/**
 * One reel. Its window shows one entry, so a resting reel has one cell and a moving reel two. Raises
 * "stopped".
 */
export class TapeReel extends EventCaller {
  /**
   * Cells in the window, each with its tape index. `fill` recognises a cell by that index alone,
   * not by its character.
   */
  readonly symbols: Pinned[] = [];
  position = 0;
  state: ReelState = ReelState.WAITING;

  private _tape: readonly string[] = [];
  /**
   * Keeps its sign and may lie outside the tape, so that a spin over several loops is one straight
   * movement. `position` is the wrapped value.
   */
  private _point = 0;
  private _spin = { time: 0, startTime: 0, startPoint: 0, way: 0 };

  constructor(
    public owner: ReelOwner,
    /** Counted from the right. -1 while the reel is in the pool. */
    public index: number,
  ) {
    super();
  }

  override destructor(): void {
    throw new Error('Never destroyed, use store if you want to remove the element.');
  }

  get tape(): readonly string[] {
    return this._tape;
  }

  set tape(value: readonly string[]) {
    // STOPPED is refused as well as SPINNING, so a finished reel needs `wait` first.
    if (this.state !== ReelState.WAITING)
      throw new Error('You cannot change the reel tape in active status..');
    this._tape = value;
  }

  get point(): number {
    return this._point;
  }

  set point(value: number) {
    const { length } = this._tape;
    this._point = value;
    // With an empty tape there is nothing to wrap to, so `position` and the cells stay as they
    // are.
    if (!length) return;
    this.position = normalizePosition(value, length);
    this.fill();
    for (const pinned of this.symbols) this.layoutSymbol(pinned);
  }

  isPlaying(): boolean {
    return this.state === ReelState.SPINNING;
  }

  spin(time: number, target: string, loops: number, direction = 1): void {
    const { _tape: tape } = this;
    // From entry 2 to 7 on a tape of 10, with direction 1 and no loops, the distance is 5 and
    // `way` is -5: `point` goes from 2 to -3, which wraps to 7.
    const way = -direction * spinDistance(this.position, tape.indexOf(target), tape.length, loops, direction);
    this.state = ReelState.SPINNING;
    this._spin = { time, way, startPoint: this._point, startTime: performance.now() };
    Resolution.stage.addEvent(ResolutionCall.ENTER_FRAME, this.rotateReelByFrame, this);
    Resolution.registerAnimation(this);
  }

  rotateReelByFrame(): void {
    const { time, startTime, startPoint, way } = this._spin;
    const passed = (performance.now() - startTime) / time;
    // A late frame is held at the full distance, so the reel lands on its target and not past it.
    this.point = startPoint + way * (passed > 1 ? 1 : travelled(passed));
    if (passed <= 1) return;
    this.leaveFrames();
    // Set before the event, so that listeners no longer see the reel as playing.
    this.state = ReelState.STOPPED;
    this.callEvent(ReelCall.STOPPED);
  }

  pin(item: JackpotSymbol, position: number): void {
    const pinned = { item, position };
    this.symbols.push(pinned);
    this.layoutSymbol(pinned);
  }

  /** Stops a spin, and shows the given position of the given tape. */
  interrupt(tape: readonly string[], position: number): void {
    // Has to come first, because the tape setter throws in the other states.
    this.wait();
    this.tape = tape;
    this.position = position;
    this.reset();
  }

  wait(): void {
    this.state = ReelState.WAITING;
  }

  reset(): void {
    // Old cells must go before the layout: `fill` would keep a cell with a matching index even if
    // the new tape has another character there.
    this.clear();
    this.point = this.position - this._tape.length;
  }

  /**
   * Cells are handed back while the reel still has its index; -1 is set last.
   */
  store(): void {
    this.clear();
    this.wait();
    this.index = -1;
  }

  restore(): void {
    if (this.index < 0) throw new Error('Set the reel index before restoring it.');
  }

  private clear(): void {
    this.leaveFrames();
    // `splice(0)` empties the list first, so the owner already finds it empty during
    // `removeSymbol`.
    for (const { item } of this.symbols.splice(0)) this.owner.removeSymbol(this, item);
  }

  private leaveFrames(): void {
    Resolution.stage.removeEvent(ResolutionCall.ENTER_FRAME, this.rotateReelByFrame, this);
  }

  private fill(): void {
    const { symbols, position, _tape: tape } = this;
    // Runs backwards because `splice` shifts the later entries.
    for (let at = symbols.length - 1; at >= 0; at--) {
      const { item, position: shown } = symbols[at]!;
      if (Math.abs(normalizeDiv(position, shown, tape.length)) < 1) continue;
      symbols.splice(at, 1);
      this.owner.removeSymbol(this, item);
    }
    for (let at = Math.floor(position); at <= Math.ceil(position); at++) {
      // Between the last and the first entry the window shows both: at 9.5 on a tape of 10, `at`
      // is 9 and 10, and 10 becomes index 0.
      const index = at % tape.length;
      if (symbols[0]?.position !== index && symbols[1]?.position !== index)
        this.owner.pinSymbol(this, tape[index]!, index);
    }
  }

  private layoutSymbol({ item, position }: Pinned): void {
    const layout = this.owner.getSymbolLayout(this, normalizeDiv(this.position, position, this._tape.length));
    if (!layout) return;
    item.setPosition(layout.x, layout.y);
    item.alpha = layout.alpha;
  }
}

Interfaces.mark(TapeReel, 'IStoreComponent', 'IIsPlaying');
