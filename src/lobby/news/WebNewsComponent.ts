/*
 * Connects a WebNews service and a switch timer to the life of a component. The properties have to
 * be set first, then configurate() builds both objects, create() starts them and close() stops
 * them. Each refresh goes to updateNews() of the subclass, whose result decides whether the time
 * until the next switch starts again.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { Lang } from '../../format/locale/Lang';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { ChangeSet } from './DataUtils';
import type { NewsFilters, WebNewsItem } from './NewsParser';
import { WebNews } from './WebNews';

/**
 * Base class for web news of one type. Subclasses show the items one after another. It loads news as long as
 * its page exists.
 */
export abstract class WebNewsComponent extends ComplexQVComponent {
  protected _service: WebNews | undefined;
  protected _switchTimer: UpdateTimer | undefined;
  /**
   * Milliseconds: by default, news is loaded every minute and switched every 15 seconds.
   */
  private readonly _settings = { newsType: '', updateInterval: 60_000, switchInterval: 15_000 };

  override destructor(): void {
    super.destructor();
    this._service?.destructor();
    this._switchTimer?.destructor();
    this._service = this._switchTimer = undefined;
  }

  override configurate(): void {
    super.configurate();
    // The news type, the filters and the switch interval are read once here. Later changes to them
    // don't reach the service or the timer.
    const service = (this._service = new WebNews(this.newsType, Lang.locale, this.getNewsFilters()));
    // With fewer than two items there is nothing to switch to, so the tick does nothing.
    const timer = (this._switchTimer = new UpdateTimer(
      this.switchInterval,
      0,
      () => service.news.length > 1 && this.switchNews(),
    ));
    service.addEvent(
      SimpleCall.REFRESH,
      (_type, _service, changes) => this.updateNews(changes) && timer.reset(),
    );
  }

  get newsType(): string {
    return this._settings.newsType;
  }

  set newsType(value: string) {
    this.expectEarly('newsType');
    this._settings.newsType = value;
  }

  get updateInterval(): number {
    return this._settings.updateInterval;
  }

  set updateInterval(value: number) {
    this.expectEarly('updateInterval');
    this._settings.updateInterval = value;
  }

  get switchInterval(): number {
    return this._settings.switchInterval;
  }

  set switchInterval(value: number) {
    this.expectEarly('switchInterval');
    this._settings.switchInterval = value;
  }

  create(): void {
    // The update interval is read here, not in configurate().
    this._service?.start(this.updateInterval);
    this._switchTimer?.reset();
  }

  /**
   * Intentionally without effect on loading, which create() and close() control.
   */
  start(): void {}

  stop(): void {}

  close(): void {
    this._service?.stop();
    this._switchTimer?.stop();
  }

  override invalidateComplexLabel(): void {
    // Before configurate() there is no service yet, and the new one takes the current locale
    // itself.
    if (this._service) this._service.locale = Lang.locale;
  }

  /**
   * Without filters, the parser accepts items of every format.
   */
  getNewsFilters(): NewsFilters | undefined {
    return undefined;
  }

  abstract switchNews(side?: 'front' | 'back'): void;

  /** Returns true to restart the time until the next switch. */
  abstract updateNews(changes: ChangeSet<WebNewsItem>): boolean;

  /**
   * Reports a late assignment but doesn't prevent it: the setter stores the value all the same.
   */
  protected expectEarly(property: string): void {
    if (this._configured) QVLog.error(`Set '${property}' before configurate`, this);
  }
}

Interfaces.mark(WebNewsComponent, 'IPageProcessDependent');
