/*
 * Polls the news service and keeps a sorted list of items up to date. A start loads at once and
 * then on each timer tick; every answer goes through NewsParser, and if it differs, the list is
 * changed in place before the event is raised. A failed request leaves the list as it was. The
 * active flag is checked before and after the request, so an answer that arrives after a stop is
 * dropped.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { NetworkServices } from '../../services/NetworkServices';
import { NewsService, clientCaller } from '../../services/rest/clientServices';
import { DataUtils } from './DataUtils';
import { type NewsFilters, NewsParser, type WebNewsItem } from './NewsParser';

const LEAST_INTERVAL = 15_000;
const TIMEOUT = 10_000;
/** In milliseconds. Timers may fire a little early. */
const TOLERANCE = 30;

/** Regularly loads the news of one type. Raises "refresh" with the changes. */
export class WebNews extends EventCaller {
  readonly news: WebNewsItem[] = [];

  /**
   * The delay given here is provisional, as start() sets the real one.
   */
  private readonly _timer = new UpdateTimer(LEAST_INTERVAL, 0, () => this.onTick());
  private _active = false;
  private _lastRequest = 0;

  constructor(
    private readonly _type: string,
    private _locale: string,
    private readonly _filters?: NewsFilters,
  ) {
    super();
  }

  override destructor(): void {
    this._active = false;
    this.news.length = 0;
    this._timer.destructor();
    super.destructor();
  }

  get active(): boolean {
    return this._active;
  }

  get locale(): string {
    return this._locale;
  }

  /**
   * While polling, a new locale loads at once and begins a full interval. Otherwise it is just
   * stored.
   */
  set locale(value: string) {
    if (value === this._locale) return;
    this._locale = value;
    if (this._active) this.pollAnew();
  }

  /**
   * A second start is ignored, even with another interval; call stop() first to change it. An
   * interval of 5000 is reported and raised to 15 000.
   */
  start(interval: number): void {
    if (this._active) return;
    this._active = true;
    if (interval < LEAST_INTERVAL) QVLog.error(`[web][news] Why such a small interval? (${interval})`, this);
    this._timer.delay = Math.max(interval, LEAST_INTERVAL);
    this.log(`Start track news '${this._type}@${this._timer.delay}'`);
    this.pollAnew();
  }

  stop(): void {
    if (!this._active) return;
    this._active = false;
    this.log(`Stop track news '${this._type}'`);
    this._timer.stop();
  }

  /**
   * Highest priority first, then the newest. The method is passed to sort() unbound, so it must
   * not use `this`.
   */
  sortNews(a: WebNewsItem, b: WebNewsItem): number {
    return b.priority - a.priority || b.time - a.time;
  }

  async refreshNews(): Promise<void> {
    if (!this._active) return;
    this._lastRequest = performance.now();
    const entries = await this.request();
    // An empty array passes this check and clears the list, while undefined, from a failed
    // request, keeps it.
    if (!entries || !this._active) return;
    // There is no await from here to the event, so the list can't change between the comparison
    // and its use.
    const changes = NewsParser.refresh(this.news, entries, this._filters);
    if (!changes.changed) return;
    const { added = [], removed = [], modify = [] } = changes;
    const received = entries.length ? `\n${JSON.stringify(entries, null, 2)}` : ' is empty..';
    this.log(`Has changes: +${added.length}/-${removed.length}/~${modify.length}\n${received}`);
    DataUtils.applyDataSetChanges(this.news, changes);
    // Modified items can carry new priorities, so the order has to be restored before listeners
    // read the list.
    this.news.sort(this.sortNews);
    this.callEvent(SimpleCall.REFRESH, changes);
  }

  /** Returns nothing if the request fails. */
  private async request(): Promise<object[] | undefined> {
    const address = `${NetworkServices.connection.url}/client/news`;
    const failure = `Fail to receive news from '${address}', keep previous`;
    this.log(`Request news from '${address}'`);
    let timer: Delay | undefined;
    try {
      // The promise runs its function at once, so the timer is set before the race begins. A
      // request that loses the race isn't cancelled; its answer is simply not used.
      const late = new Promise<never>(
        (_, fail) => (timer = Delay.wait(TIMEOUT, () => fail(new Error('Timeout')))),
      );
      const answer = await Promise.race([NewsService.getNews(...clientCaller(), [this._type]), late]);
      // Object() turns a null answer into an empty object, which then counts as a failure instead
      // of throwing.
      const list: unknown = Object(answer).list;
      if (!Array.isArray(list)) return void this.log(failure);
      this.log(`News received '${list.length}'`);
      // Wrapping makes each entry an object, because the parser's `in` check would throw on null
      // or a plain string.
      return list.map(Object);
    } catch (error) {
      return void this.log(`${failure}. ${error instanceof Error ? error.message : String(error)}`);
    } finally {
      timer?.destructor();
    }
  }

  private pollAnew(): void {
    this._timer.reset();
    void this.refreshNews();
  }

  private onTick(): void {
    // Skips the tick if another request was made within the interval. With 20 000 ms, the last one
    // must be at least 19 970 ms old.
    if (performance.now() - this._lastRequest >= this._timer.delay - TOLERANCE) void this.refreshNews();
  }

  private log(text: string): void {
    QVLog.info(`[web][news] ${text}`, this);
  }
}
