/*
 * Presents a list of web news in a single banner. The service and timer of the base class deliver
 * changes and ticks; this class turns them, and on desktop the mouse wheel, into a selected index
 * and hands the matching item to the banner. Clicks on the banner are passed on with the id of the
 * item as referrer. An index of -1 means that nothing is selected.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { type ActionData, ActionSupport } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { News } from '../../net/vocabulary/lobby/News';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import type { ChangeSet } from './DataUtils';
import type { NewsFilters, WebNewsItem } from './NewsParser';
import { WebNewsComponent } from './WebNewsComponent';
import { WelcomeNewsBanner } from './WelcomeNewsBanner';

/**
 * Shows the banners of the web news one after another. In the desktop client, also raises "action" for a
 * banner's link.
 */
export class WelcomeNewsScreen extends WebNewsComponent {
  private readonly _banner = new WelcomeNewsBanner();
  private readonly _listeners = new Subscriptions(this);
  private _selectedIndex = -1;
  private _skin = '';

  override destructor(): void {
    this._listeners.clear();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._banner.style = this.style;
    this._banner.theme = this.theme;
    this.drawSkin();
    // On mobile the background follows the orientation. Elsewhere it is drawn once, and the
    // banner's action and the wheel are handled instead.
    if (AppInfo.mobile) this._listeners.on(Resolution.stage, { [ResolutionCall.ORIENTATION]: this.drawSkin });
    else
      this._listeners.on(this._banner, {
        [SimpleCall.ACTION]: this.onAction,
        [MouseCall.WHEEL]: this.onWheel,
      });
    this.addChild(this._banner);
    this.drawLayout();
  }

  get action(): string {
    return 'any';
  }

  /**
   * The empty setter lets an assignment pass without effect. With a getter alone, it would throw
   * in strict mode.
   */
  set action(_value: string) {}

  /** Skin that is visible if there is no banner. */
  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    this.expectEarly('skin');
    this._skin = value;
  }

  override getNewsFilters(): NewsFilters {
    return { format: [News.format.BANNER, News.format.ORIENTED_BANNER] };
  }

  /**
   * Wraps at both ends: with three items, 2 goes forward to 0, and 0 goes back to 2. The list must
   * not be empty; the timer and the wheel call this with two or more items.
   */
  switchNews(side: 'front' | 'back' = 'front'): void {
    const last = this.news.length - 1;
    const index = this._selectedIndex + (side === 'front' ? 1 : -1);
    const next = index > last ? 0 : index < 0 ? last : index;
    this.select(next, `Switch next news: ${next}`);
  }

  updateNews({ modify, removed }: ChangeSet<WebNewsItem>): boolean {
    // The service has already updated its list at this point, but the banner still holds the old
    // item. That is why the changes are searched for this reference.
    const shown = this._banner.data;
    const modified = modify?.find(({ previous }) => previous === shown);
    if (this._selectedIndex < 0 && this.news.length) this.select(0, 'Select first news');
    else if (modified) {
      // The new version is passed explicitly because sorting may have moved it. If "ab" becomes
      // "ba" while a is shown at index 0, news[0] is now b, but the banner must keep showing a.
      // The running time goes on, as no other item appears.
      this.select(this._selectedIndex, 'Modify selected news', modified.current);
      return false;
    } else if (!this.news.length) this.select(-1, 'Deselect all news');
    else if (shown && removed?.includes(shown)) this.select(0, 'Select news after remove selected: 0');
    else return false;
    return true;
  }

  override drawLayout(): void {
    this._banner.setSize(this.width, this.height);
  }

  private get news(): readonly WebNewsItem[] {
    return this._service?.news ?? [];
  }

  /**
   * Index -1 finds no item, so the banner receives null and becomes empty.
   */
  private select(index: number, note: string, item = this.news[index]): void {
    QVLog.info(`[component][news] ${note} (${this.newsType})`, this);
    this._selectedIndex = index;
    this._banner.data = item ?? null;
  }

  private drawSkin(): void {
    // Prefers a skin with the orientation appended to its name, and falls back to the plain skin
    // if there is no source for it.
    const turned = this._skin + Resolution.orientation;
    this._banner.skin = this._skin && this.hasSource(turned) ? turned : this._skin;
  }

  private onAction(_type: string, banner: WelcomeNewsBanner, data: ActionData): void {
    const sourceReferrer = `${UiReferrer.NEWS}:${banner.data?.id}`;
    // The referrer comes last, so it replaces a field of the same name in the recalled data.
    this.callEvent(SimpleCall.ACTION, { ...ActionSupport.recallAction(data, banner), sourceReferrer });
  }

  private onWheel(_type: string, _banner: unknown, { delta = 0 }: ClickData): void {
    if (this.news.length < 2) return;
    this.switchNews(delta > 0 ? 'front' : 'back');
    // A manual switch gives the new item its full time. A stopped timer must stay stopped, hence
    // the check.
    if (this._switchTimer?.running) this._switchTimer.reset();
  }
}

Interfaces.mark(WelcomeNewsScreen, 'IActionElement');
