/*
 * Measures the frame rate over short windows and shows it as text and as a bar chart. `update`
 * expects one call per frame: it counts until the window has passed, then stores the rate and
 * redraws the whole panel. Bars and stored rates share their index, so bar i shows sample i.
 */
import { Container, Graphics, Text } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';

const GRAPH_HEIGHT = 60;
const BAR_WIDTH = 2;
const TEXT_COLOR = 0x1cb547;

/** Small panel that shows the frame rate, its history of the last minute and the used memory. */
export class PerformanceStats extends Container {
  static readonly TEXT_FONT = 'Roboto Condensed';
  /** Length of a measurement, in milliseconds. */
  static readonly DELAY = 500;
  static readonly SECOND = 1000;
  static readonly PADDING = 10;
  static readonly PADDING_GAP = 5;
  /** Lower frame rates are drawn as a warning. */
  static readonly FPS_DRAW_DOWN = 45;
  static readonly MAX_STORE_SIZE = 60;
  static readonly COLOR_NORMAL = 0xe6f10e;
  static readonly COLOR_DRAW_DOWN = 0xf63044;

  private readonly _background = new Graphics();
  private readonly _line = new Graphics();
  private readonly _label = new Text({
    text: '',
    style: { fontFamily: PerformanceStats.TEXT_FONT, fontSize: 14, fill: TEXT_COLOR },
  });
  private readonly _graph: Graphics[] = [];
  private readonly _sequenceFPS: number[] = [];
  private _windowStart: number | undefined;
  private _count = 0;

  constructor() {
    super();
    this.alpha = 0.8;
    // Without pointer events, the panel takes no input from whatever lies below it.
    this.eventMode = 'none';
    this.interactiveChildren = false;
    this.addChild(this._background, this._line, this._label);
  }

  /** Counts one frame. */
  update(): void {
    const now = performance.now();
    // The first call only opens the window. Its frame isn't counted.
    if (this._windowStart === undefined) {
      this._windowStart = now;
      return;
    }
    if (now - this._windowStart < PerformanceStats.DELAY) {
      this._count++;
      return;
    }
    this._windowStart = now;
    // Scales the count to one second: 30 counted frames in 500 ms give 30 * (1000 / 500) = 60.
    const rate = this._count * (PerformanceStats.SECOND / PerformanceStats.DELAY);
    this._count = 0;
    // Only some browsers have `performance.memory`. Without it, the label shows the rate alone.
    const { memory } = performance as { memory?: { usedJSHeapSize: number } };
    if (!memory) QVLog.warn('Performance memory API is not supported in this browser', PerformanceStats);
    const used = memory ? ` / ${Math.round(memory.usedJSHeapSize / 1_000_000)} Mb` : '';
    this._label.text = `${rate} FPS${used}`;
    this.store(rate);
    this.draw();
  }

  destructor(): void {
    this._graph.length = this._sequenceFPS.length = 0;
    this.destroy({ children: true });
  }

  private store(rate: number): void {
    // A full history drops its oldest sample first, so it never exceeds 60 entries and the bars
    // never leave the graph.
    if (this._sequenceFPS.length === PerformanceStats.MAX_STORE_SIZE) this._sequenceFPS.shift();
    this._sequenceFPS.push(rate);
    // Bars are only created while the history fills up. After that they are reused, and `draw`
    // gives each one the value that moved to its index.
    if (this._graph.length < this._sequenceFPS.length) {
      const bar = this.addChild(new Graphics());
      bar.alpha = 0.8;
      this._graph.push(bar);
    }
  }

  private draw(): void {
    const { PADDING, PADDING_GAP, MAX_STORE_SIZE } = PerformanceStats;
    const label = this._label;
    const graphWidth = MAX_STORE_SIZE * BAR_WIDTH;
    // The graph is 60 * 2 = 120 wide. With a label of 90, the panel is 20 + 120 = 140 wide.
    const width = 2 * PADDING + Math.max(label.width, graphWidth);
    const height = 2 * PADDING + PADDING_GAP + label.height + GRAPH_HEIGHT + BAR_WIDTH;
    this._background.clear().rect(0, 0, width, height).fill(0);
    label.position.set(Math.round((width - label.width) / 2), PADDING);
    const x = Math.round((width - graphWidth) / 2);
    const y = PADDING + label.height + PADDING_GAP + GRAPH_HEIGHT;
    this._line.clear().rect(x, y, graphWidth, BAR_WIDTH).fill(TEXT_COLOR);
    this._graph.forEach((bar, i) => {
      const rate = this._sequenceFPS[i]!;
      const slow = rate < PerformanceStats.FPS_DRAW_DOWN;
      // One unit of height stands for one frame per second, so a rate of 60 fills GRAPH_HEIGHT
      // exactly.
      bar
        .clear()
        .rect(x + BAR_WIDTH * i, y - rate, BAR_WIDTH, rate)
        .fill(slow ? PerformanceStats.COLOR_DRAW_DOWN : PerformanceStats.COLOR_NORMAL);
    });
  }
}
