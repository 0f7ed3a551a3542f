/*
 * Manages the life of one page for the application that owns it, from building it to dropping it.
 * create() adds the page hidden and waits for its result; on success pageCreated() shows it, swaps
 * the creation listeners for the switch and action ones, and reports upwards. These steps share
 * the _creating, _started and _active flags, so a start() that comes during creation is remembered
 * and carried out afterwards. close() keeps the page object for another create(), while
 * destructor() drops it.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { IApplication } from '../../shell/pages/IApplication';
import type { PokerMobilePage } from '../../shell/pages/PokerMobilePage';
import type { ViewParams } from '../../shell/pages/SwitchRequest';

export type PageClass = new () => PokerMobilePage;

/** Entry in the stack of pages. It builds its page when it is first needed, and forwards the page's events. */
export class View extends EventCaller {
  /**
   * Names in the parameters that are not copied to the page: { page: 1, id: 5 } sets only id.
   */
  static readonly EXCLUDE_PARAMS: readonly string[] = ['page'];

  private _active = true;
  private _creating = false;
  private _started = false;
  private _page: PokerMobilePage | undefined;
  private readonly _pageEvents = new Subscriptions(this);

  constructor(
    private readonly _owner: IApplication,
    private readonly _reference: PageClass,
    private _params?: ViewParams | null,
  ) {
    super();
  }

  get active(): boolean {
    return this._active;
  }

  get page(): PokerMobilePage | undefined {
    return this._page;
  }

  get id(): string {
    return this._page?.id ?? '';
  }

  changeParams(params: ViewParams | null | undefined): void {
    this._params = params;
  }

  /** Creates the page, which stays hidden until it raises "created". */
  create(): void {
    this._active = this._creating = true;
    const page = (this._page ??= this.build());
    page.setSize(this._owner.width, this._owner.height);
    page.visible = false;
    this._pageEvents.on(page, {
      [SimpleCall.CREATED]: this.pageCreated,
      [SimpleCall.FAILED]: this.pageFailed,
    });
    Object.assign(page, Object.fromEntries(this.params));
    this._owner.addChildAt(page, 0);
    page.create();
  }

  start(): void {
    this._started = true;
    // During creation only the flag is set; pageCreated() reads it later and starts the page then.
    if (!this._creating && this._active) this._page?.start();
  }

  stop(): void {
    if (!this._creating && this._started && this._active) this._page?.stop();
    this._started = false;
  }

  close(clearState = false): void {
    const page = this._page;
    if (!page) return;
    this._creating = this._started = this._active = false;
    this._pageEvents.clear();
    page.parent?.removeChild(page);
    page.close(clearState);
    // The page object is kept and may be created again, so the values copied by create() are
    // reset. This needs _params, which is therefore cleared last.
    Object.assign(page, Object.fromEntries(this.params.map(([name]) => [name, undefined])));
    this._params = undefined;
  }

  pause(): void {
    this._page?.pause();
  }

  resume(): void {
    this._page?.resume();
  }

  bringToBack(): void {
    if (this._page?.parent) this._owner.setChildIndex(this._page, 0);
  }

  override destructor(): void {
    this._pageEvents.clear();
    this._page?.parent?.removeChild(this._page);
    this._page?.destructor();
    this._page = this._params = undefined;
    super.destructor();
  }

  private get params(): [string, unknown][] {
    return Object.entries(this._params ?? {}).filter(([name]) => !View.EXCLUDE_PARAMS.includes(name));
  }

  private build(): PokerMobilePage {
    const page = new this._reference();
    page.application = this._owner;
    page.theme = this._owner.theme;
    return page;
  }

  private pageCreated(_type: string, page: PokerMobilePage): void {
    this._creating = false;
    page.visible = true;
    this._pageEvents.clear();
    this._pageEvents.on(page, { [SimpleCall.SWITCH]: this.passOn, [SimpleCall.ACTION]: this.passOn });
    // Read before the event, because a listener may call start(), stop() or close(). If it calls
    // start() first, that call starts the page itself, and the old false prevents a second start
    // here. After stop() or close(), the second test fails.
    const started = this._started;
    this.callEvent(SimpleCall.CREATED);
    if (started && this._started) page.start();
  }

  private pageFailed(type: string, _page: unknown, message: unknown): void {
    this._creating = false;
    this._pageEvents.clear();
    this.callEvent(type, message);
  }

  private passOn(type: string, _page: unknown, data: unknown): void {
    this.callEvent(type, data);
  }
}
