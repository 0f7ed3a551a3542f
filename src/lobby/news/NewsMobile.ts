/*
 * Shows the lobby's news of one type as banners in a masked window, with a row of dots below if
 * there are several. A list set as dataProvider is filtered by prepareNews, which reuses or
 * creates the banners and fills the dots. The timer moves the dots' selection on, and changes of
 * selectedIndex or positions place the banners again. start and stop decide whether the timer may
 * run. Between startScrolling and stopScrolling, new data is held back so that the banners aren't
 * exchanged during a movement.
 */
import { ListButtonsPanel } from '../../controls/selectors/ListButtonsPanel';
import { ListSwitcher } from '../../controls/selectors/ListSwitcher';
import { VariableIcon } from '../../controls/states/VariableIcon';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { PixelSize } from '../../core/geometry/PixelSize';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { unboundedAutoSizing } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import type { NewsItem } from '../../net/parsers/lobby/NewsDataParser';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { dropParts, middle, picture } from '../widgetParts';
import { NewsBanner } from './NewsBanner';

const BANNER_SIZE = new PixelSize('697', '211');
const BUTTON_SIZE = new PixelSize('68', '68');
const SWITCH_PERCENT = 10;
const GLOW_OVERHANG = 5;

/**
 * Carousel with the lobby's banners of one type of news, and a dot for each banner. The player can swipe the
 * banners, and they also change automatically.
 */
export class NewsMobile extends unboundedAutoSizing(ComplexQVComponent) {
  static readonly CS_BANNER_SIZE = 'bannerSize';
  static readonly CS_BUTTONS_SIZE = 'buttonSize';
  static readonly AUTO_SWITCH_TIME = 10_000;

  newsType = '';
  newsFormatType = '';
  skin = '';
  enabled = true;

  protected readonly _window = new Content();
  protected readonly _autoSwitch = new UpdateTimer(NewsMobile.AUTO_SWITCH_TIME, 0, () => this.moveOn());
  protected _background: Background = picture();
  protected _news: ArrayCollection<NewsItem> | null = null;

  private readonly _frame = new MaskSkin('rect|11');
  private readonly _glow = Object.assign(new VariableIcon(), {
    statesMap: 'up|down',
    data: 'up',
    clickable: false,
  });
  private readonly _dots = new ListButtonsPanel();
  private readonly _switcher = new ListSwitcher(this, this._dots, false, true, SWITCH_PERCENT);
  private readonly _whilePressed = new Subscriptions(this);
  private _banners: NewsBanner[] = [];
  /**
   * The list with all types of news, which is watched for changes. _news holds the filtered copy.
   */
  private _source: ArrayCollection<NewsItem> | null = null;
  /** New data that arrived while the player moved the banners. */
  private _pending: ArrayCollection<NewsItem> | null | undefined;
  private _selectedIndex = 0;
  /**
   * Equals the selected index at rest and is a fraction during a movement: 1.25 is a quarter of
   * the way from banner 1 to banner 2.
   */
  private _positions = 0;
  private _active = false;
  private _scrolling = false;

  override get lockInteraction(): boolean {
    return false;
  }

  override destructor(): void {
    if (this.destroyed) return;
    // The list belongs to the caller and may live longer than the carousel, so its listener has to
    // be removed.
    this._source?.removeEvent(SimpleCall.CHANGE, this.onSourceChange, this);
    this._whilePressed.clear();
    this._autoSwitch.destructor();
    this._switcher.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { skin, _window: view } = this;
    this._background.skin = `${skin}Bg`;
    this._glow.skin = `${skin}Glow`;
    Object.assign(this._dots, {
      name: 'newsDots',
      skin: `${skin}Button`,
      style: `${this.style}Button`,
      selectable: true,
    });
    for (const part of [this._background, view, this._frame, this._glow, this._dots]) this.addChild(part);
    view.mask = this._frame;
    view.addEvent(MouseCall.DOWN, this.onPress, this);
    // Restarts the countdown, so that a banner the player has just chosen isn't replaced a moment
    // later.
    this._switcher.addEvent(SimpleCall.SELECT, () => this._autoSwitch.reset());
    // Data that was set before the configuration has been stored without being prepared, so it is
    // prepared now.
    this.prepareNews();
  }

  get dispatcher(): this {
    return this;
  }

  /** The news of this carousel's type. */
  get dataProvider(): ArrayCollection<NewsItem> | null {
    return this._news;
  }

  /** Sets all news of the lobby. */
  set dataProvider(value: ArrayCollection<NewsItem> | null) {
    if (this._scrolling) {
      // null is a valid value here, meaning no news, so undefined marks that nothing is waiting.
      this._pending = value;
      return;
    }
    // Removing the listener first also matters when the same list is set again, as onSourceChange
    // does. Otherwise it would be registered anew at every change.
    this._source?.removeEvent(SimpleCall.CHANGE, this.onSourceChange, this);
    this._source = value;
    value?.addEvent(SimpleCall.CHANGE, this.onSourceChange, this);
    if (this._configured) this.prepareNews();
  }

  get selectedIndex(): number {
    return this._selectedIndex;
  }

  set selectedIndex(value: number) {
    // Limits the index to the last banner: with three banners, 5 becomes 2. Without banners it
    // becomes 0.
    const index = Math.min(value, Math.max(0, this._banners.length - 1));
    if (index === this._selectedIndex) return;
    // Both values change together, so a movement that is under way ends exactly on the selected
    // banner.
    this._selectedIndex = this._positions = index;
    this.placeBanners();
  }

  get positions(): number {
    return this._positions;
  }

  set positions(value: number) {
    this._positions = value;
    this.placeBanners();
  }

  override get minWidth(): number {
    return this.width;
  }

  override set minWidth(value: number) {
    // Ignores 0, so that a missing minimum doesn't collapse the width.
    if (value) this.width = value;
  }

  create(): void {}

  start(): void {
    this._active = true;
    if (this._banners.length > 1) this._autoSwitch.reset();
  }

  stop(): void {
    this._active = false;
    this._autoSwitch.stop();
    // The release may not arrive any more, so take the listeners off the stage and reset the glow
    // here.
    this.onRelease();
  }

  close(): void {}

  startScrolling(): void {
    this._scrolling = true;
    this._window.clickable = false;
  }

  stopScrolling(): void {
    const pending = this._pending;
    // This must be cleared before the waiting data is set below. Otherwise the setter would put
    // the data aside again.
    this._scrolling = false;
    this._window.clickable = true;
    this._pending = undefined;
    if (pending !== undefined) this.dataProvider = pending;
  }

  updateScrolling(): void {}

  isScrollingNow(): boolean {
    return this._scrolling;
  }

  interruptScrolling(): void {
    this.stopScrolling();
  }

  getAutoHeight(): number {
    // A single banner has no visible dots, so they take no height.
    return this._frame.height + (this._banners.length > 1 ? this._dots.height : 0);
  }

  override drawLayout(): void {
    const style = this._configurator!;
    const size = style.size(NewsMobile.CS_BANNER_SIZE, BANNER_SIZE);
    const [width, height] = [this.conv(size.width), this.conv(size.height)];
    const x = middle(this.width, width);
    for (const part of [this._window, this._frame, this._glow]) {
      part.setSize(width, height + (part === this._glow ? GLOW_OVERHANG : 0));
      part.x = x;
    }
    this._dots.setSize(width, this.conv(style.size(NewsMobile.CS_BUTTONS_SIZE, BUTTON_SIZE).height));
    this._dots.setPosition(x, height);
    for (const banner of this._banners) banner.setSize(width, height);
    this.placeBanners();
    // Raise "resize" just when the height differs, so that a repeated layout with the same content
    // doesn't make the parent lay out again.
    if (this.isAutoSize && this.height !== this.getAutoHeight()) {
      this.renderSize(this.width, this.getAutoHeight());
      this.callEvent(SimpleCall.RESIZE);
    }
    this._background.setSize(this.width, this.height);
  }

  protected prepareNews(): void {
    const news = this._source?.toArray().filter(({ newsType }) => newsType === this.newsType) ?? [];
    this._news = new ArrayCollection(news);
    this.showNews(news.length > 0);
    if (news.length > 1 && this._active) this._autoSwitch.start();
    else this._autoSwitch.stop();
    // The old banners stay for reuse. showNews has already taken care of what is visible.
    if (!news.length) return;
    const old = this._banners;
    // Banners are matched by the id of their news, so an item that moved in the list keeps its
    // banner. Its data is set anyway, because the link or the picture may have changed.
    this._banners = news.map(item =>
      Object.assign(old.find(({ newsId }) => newsId === item.id) ?? this.addBanner(), { data: item }),
    );
    dropParts(old.filter(banner => !this._banners.includes(banner)));
    this._dots.dataProvider = new ArrayCollection(news.map((_, position) => ({ position })));
    this._dots.visible = news.length > 1;
    // Keeps the selection if it still exists. With index 3 and three items left, it returns to the
    // first banner.
    this._switcher.selectedIndex = this._selectedIndex < news.length ? this._selectedIndex : 0;
    // New banners have no size yet, and the height depends on whether there are dots.
    this.drawLayout();
  }

  protected showNews(any: boolean): void {
    this.visible = any;
  }

  private onSourceChange(): void {
    // Goes through the setter, so that a change during a movement waits like a new list does.
    this.dataProvider = this._source;
  }

  private addBanner(): NewsBanner {
    const banner = this._window.addChild(new NewsBanner());
    banner.addEvent(SimpleCall.ACTION, () => {
      // The action "error" isn't a link. It takes the banner's own item out of the carousel by
      // setting a list without it.
      if (banner.action !== 'error')
        UrlNavigator.open(banner.action, { sourceReferrer: `${UiReferrer.NEWS}:${banner.newsId}` });
      else
        this.dataProvider = new ArrayCollection(this._news?.toArray().filter(item => item !== banner.data));
    });
    return banner;
  }

  /** Places the selected banner, and the next one in the direction of the movement. */
  private placeBanners(): void {
    const { _positions: position, _selectedIndex: selected, _banners: banners } = this;
    // With a width of 100, banner 1 selected and a position of 1.25, side is 1 and reached is 2.
    // The selected banner is placed at (2 - 1 - 1.25) * 100 = -25, and banner 2 follows at 75.
    const side = Math.sign(position - selected);
    const reached = side < 0 ? Math.floor(position) : Math.ceil(position);
    // Adding the length wraps backward movements, because % keeps the sign: from banner 0 of three
    // at -0.25, reached is -1 and the neighbour is banner 2. At rest, -1 matches no banner.
    const neighbour = side ? (reached + banners.length) % banners.length : -1;
    const { width } = this._frame;
    const x = (reached - side - position) * width;
    for (let index = 0; index < banners.length; index++) {
      const banner = banners[index]!;
      banner.visible = index === selected || index === neighbour;
      banner.x = index === selected ? x : x + side * width;
    }
  }

  private moveOn(): void {
    const { _dots: dots, _switcher: switcher } = this;
    // Don't pull the banners away while the player moves them, and don't switch if there is
    // nothing to switch to.
    if (!this._active || switcher.userActive || dots.size < 2) return;
    switcher.locked = false;
    // The last banner is followed by the first: of three, 2 leads to 0.
    dots.selectedIndex = (dots.selectedIndex + 1) % dots.size;
    dots.callEvent(SimpleCall.SELECT);
  }

  private onPress(): void {
    this._glow.data = 'down';
    // Listen on the stage, because the pointer may be released outside the window, where the
    // window itself wouldn't hear of it.
    this._whilePressed.on(Resolution.stage, {
      [MouseCall.UP]: this.onRelease,
      [MouseCall.LEAVE]: this.onRelease,
    });
  }

  private onRelease(): void {
    this._glow.data = 'up';
    this._whilePressed.clear();
  }
}

Interfaces.mark(NewsMobile, 'IPageProcessDependent', 'IEnableElement', 'ISkinned', 'IScrollController');
