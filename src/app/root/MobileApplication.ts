/*
 * Ties the page stack, the covering layers and the input locks together. Pages enter through `add`
 * and `swap` and leave through `back`, all of which hand over to the stack. The stack and its
 * switcher then report the stages of a switch as events, and the handlers below adjust locks,
 * overlays and clickability for each stage. Requests and actions from the pages and the side menu
 * travel the other way and are raised again from here. `initialize` has to run before the layers
 * can send anything, because it attaches their listeners.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Await } from '../../display/stage/Await';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { StageLayerMobile } from '../../display/stage/StageLayerMobile';
import { ComplexFormat } from '../../format/ComplexFormat';
import { Lang } from '../../format/locale/Lang';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { NetworkServices } from '../../services/NetworkServices';
import { Composite } from '../../shell/notices/Composite';
import type { WaitingScreen } from '../../shell/notices/WaitingScreen';
import { describeParams } from '../../shell/pages/describeParams';
import type { IApplication, ILayer } from '../../shell/pages/IApplication';
import { MobileActions } from '../../shell/pages/MobileActions';
import { MobilePages } from '../../shell/pages/MobilePages';
import type { PokerMobilePage } from '../../shell/pages/PokerMobilePage';
import { ScreensPage } from '../../shell/pages/ScreensPage';
import { SwitchPageType } from '../../shell/pages/SwitchPageType';
import type { PageRequest, SwitchRequest, ViewParams } from '../../shell/pages/SwitchRequest';
import { WaitingType } from '../../shell/pages/WaitingType';
import { AvatarPictures } from './AvatarPictures';
import { BonusReveals } from './BonusReveals';
import type { Layers } from './Layers';
import { offerInstall } from './offerInstall';
import { PageStack } from './PageStack';
import type { PageClass, View } from './View';
import { WaitingReasons } from './WaitingReasons';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';

const { WAITING_TYPE_PAGE_SWITCHING: PAGE_SWITCHING } = WaitingType;

/**
 * Root of everything on screen: the stack of pages, the layers above them, and the locks of the input. It never
 * chooses a page itself. It raises "switch", and `PageRouter` decides. It also raises "action", "change", "waiting",
 * "init" and "failed".
 */
export class MobileApplication extends InteractiveContainer implements IApplication {
  private readonly _stack = new PageStack(this);
  private readonly _reasons = new WaitingReasons();
  /** True once the first page is shown. Undefined until its switch has ended. */
  private _inited: boolean | undefined;
  private _theme = '';
  /**
   * This and the two fields below are undefined until `initialize`. A lock set earlier is
   * recorded, but there is no busy screen to show.
   */
  private _waiter: WaitingScreen | undefined;
  private _avatars: AvatarPictures | undefined;
  private _bonuses: BonusReveals | undefined;

  constructor(private readonly _layers: Layers) {
    super();
    const { switcher } = this._stack;
    switcher.addEvent(SimpleCall.INIT, this.eventListenerSwitchInit, this);
    switcher.addEvent(SimpleCall.WAITING, this.eventListenerSwitchWaiting, this);
    switcher.addEvent(SimpleCall.START, this.eventListenerSwitchStart, this);
    this._stack.addEvent(SimpleCall.COMPLETE, this.eventListenerSwitchComplete, this);
    this._stack.addEvent(SimpleCall.FAILED, this.eventListenerSwitchFailed, this);
    this._stack.addEvent(SimpleCall.SWITCH, this.eventListenerSwitch, this);
    // The stack is replaced as sender by the current page. The page is read when the action
    // arrives, not when the listener is added, so it's the one on display at that moment.
    this._stack.addEvent(SimpleCall.ACTION, (type, _stack, data) =>
      this.eventListenerAction(type, this.currentPage, data),
    );
  }

  get theme(): string {
    return this._theme;
  }

  get system() {
    return this._layers.system;
  }

  get notification() {
    return this._layers.notification;
  }

  get tablesSelector() {
    return this._layers.tablesSelector;
  }

  get animationLayer() {
    return this._layers.animationLayer;
  }

  get pictureCropper() {
    return this._layers.pictureCropper;
  }

  get currentPage(): PokerMobilePage | undefined {
    return this._stack.current?.page;
  }

  /**
   * Gives an empty string while the stack has no current page, so ids can be compared without a
   * check for undefined.
   */
  get currentPageId(): string {
    return this._stack.current?.id ?? '';
  }

  /**
   * Gives an empty string when the switcher has no target.
   */
  get switchToPageId(): string {
    return this._stack.switcher.target?.id ?? '';
  }

  get pages(): number {
    return this._stack.views.length;
  }

  /**
   * Counts the screens inside the current page, unlike `pages`, which counts the stack. A page
   * that isn't a `ScreensPage` gives 0.
   */
  get screens(): number {
    return this.currentPage instanceof ScreensPage ? this.currentPage.size : 0;
  }

  get switching(): boolean {
    return this._stack.switcher.active;
  }

  get waitingToSwitch(): boolean {
    return this._stack.switcher.waiting;
  }

  /** True if the side menu, a bonus, a web page or the avatar editor covers the page. */
  get covered(): boolean {
    // The animation layer counts only while it has children, and the editor only while it has a
    // parent. Both objects may exist all the time without covering anything.
    const { web } = Resolution;
    const isEditing = !!this.pictureCropper?.parent;
    const isRevealing = !!this.animationLayer?.children.length;
    return this.system.opened || isEditing || isRevealing || !!web?.opened || !!web?.switching;
  }

  /** True if the input is locked, with or without the busy screen. */
  get waiting(): boolean {
    return this._reasons.locked;
  }

  /**
   * The order matters. The layers are themed and sized before they are added, and the waiter and
   * both helpers exist before `add` pushes the first page, since the events of that switch already
   * use them.
   */
  initialize(theme: string, page: PageClass, params?: ViewParams): void {
    this._theme = theme;
    const { system, tablesSelector, animationLayer, pictureCropper, notification } = this._layers;
    system.application = this;
    if (pictureCropper) pictureCropper.style = 'avatar';
    for (const layer of this.layers) {
      layer.theme = theme;
      layer.setSize(this.width, this.height);
    }
    // The picture cropper is themed and sized with the other layers but isn't added here.
    // `covered` reads a parent on it as an open editor, so adding it would make the page count as
    // covered from the beginning.
    for (const layer of [system, tablesSelector, animationLayer, notification])
      if (layer) this.addChild(layer);
    system.addEvent(SimpleCall.SWITCH, this.eventListenerSwitch, this);
    system.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    animationLayer?.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);

    // The waiter is put on the stage and not inside this container, so it doesn't follow the
    // container by itself. Its size and position are copied here, and again in `setSize` and
    // `setPosition`.
    const waiter = (this._waiter = Composite.WaitingScreen());
    waiter.setSize(this.width, this.height);
    waiter.setPosition(this.x, this.y);
    Resolution.stage.addElement(waiter, StageLayerMobile.OVERLAY);

    this._avatars = new AvatarPictures(this, waiter, pictureCropper);
    this._bonuses = new BonusReveals(this);
    AppSettings.setRecord('firstSessionEnded', 'false');
    this.add(page, params);
  }

  add(page: PageClass, params?: ViewParams, type: SwitchPageType = SwitchPageType.FRONT): void {
    this._stack.push(page, params, type, false);
  }

  /**
   * Takes the same path as `add`. The difference is the last argument to `push`, which is true
   * here and false there.
   */
  swap(page: PageClass, params?: ViewParams, type: SwitchPageType = SwitchPageType.FRONT): void {
    this._stack.push(page, params, type, true);
  }

  /** Adds a page to the stack without building it. */
  addEmpty(page: PageClass, params?: ViewParams): void {
    this._stack.addEmpty(page, params);
  }

  /** Goes back to the page with this index. Without an index, goes back by one screen or one page. */
  back(index = -1, params?: ViewParams | null, type: SwitchPageType = SwitchPageType.BACK): boolean {
    const page = this.currentPage;
    // A page with several screens steps back inside itself first, and then `params` and `type` are
    // not used. With one screen left, or with an explicit index, the stack goes back instead.
    if (index < 0 && page instanceof ScreensPage && page.size > 1) return page.back();
    return this._stack.back(index, params, type);
  }

  updateCurrent(request: PageRequest): void {
    this.log('Update current page');
    this.currentPage?.update(request);
  }

  processSwitching(type: SwitchPageType): void {
    // A request to start is ignored unless the switcher is waiting for one, so callers don't have
    // to check the state first.
    if (!this.waitingToSwitch) return;
    this.log(`Process switching.. [${type}]`);
    this._stack.switcher.start(type);
  }

  setWaiting(id: string, lock: boolean, waiter: boolean, reason: string): void {
    const reasons = this._reasons;
    // The lock state is compared before and after the change, because the input is redrawn only
    // when it flips. A second lock on top of a first one changes nothing there, but still updates
    // the busy screen and the log. `CLOSE_OVERLAY` is sent on the flip to locked, not on the
    // release.
    const wasLocked = reasons.locked;
    reasons.set(id, lock, waiter);
    if (reasons.locked !== wasLocked) {
      this.drawClickable();
      if (reasons.locked) Resolution.stage.callEvent(ResolutionCall.CLOSE_OVERLAY);
    }
    // Until the first switch has ended and its wait has passed, the busy screen stays hidden even
    // if a reason asks for it. The input is locked all the same, so the log then reads 'locked'
    // and not 'locked+waiter'.
    const busy = !!this._inited && reasons.busy;
    this._waiter?.[busy ? 'show' : 'hide']();
    // `filter(Boolean)` drops the parts that don't hold. If none is left, the joined text is empty
    // and becomes 'false'.
    const state = [reasons.locked && 'locked', busy && 'waiter'].filter(Boolean).join('+') || 'false';
    const mode = lock ? `lock${waiter ? ' with waiter' : ''}` : 'false';
    this.log(`Set waiting '${state}' '${id}' '${mode}' reason: '${reason}'`);
  }

  refreshAppName(): void {
    const { appName, siteId } = globalThis.BuildData;
    const key = `STR_${siteId.toUpperCase()}`;
    // The first usable name wins: the session's site info, then the text for the site, then the
    // name from the build. A site id of 'abc' looks for the text 'STR_ABC'. Because of `||`, an
    // empty name in the site info also falls through to the next choice.
    const name = NetworkServices.session.siteInfo?.name || (Lang.exist(key) ? Lang.lang(key) : appName);
    this.log(`Refresh app name to ${name}`);
    // The title gets the name as a formatted label, while the meta tag below gets it as it stands.
    document.title = ComplexFormat.getLabel(name);
    document.querySelector('meta[name="application-name"]')?.setAttribute('content', name);
  }

  invalidateComplexLabel(): void {
    // Pages below the current one are only closed. They return with the texts that they have now.
    for (const view of this._stack.views) view.page?.invalidateComplexLabel();
    for (const layer of this.layers) layer.invalidateComplexLabel();
  }

  /** Ends the animation of a bonus and closes the avatar editor. Both would cover the next page. */
  clearOverlays(): void {
    this.animationLayer?.clear();
    this._avatars?.closeEditor();
  }

  override setSize(width: number, height: number): void {
    super.setSize(width, height);
    for (const layer of this.layers) layer.setSize(width, height);
    // The waiter may not exist yet when a size arrives. Nothing is lost, because `initialize`
    // copies the current width and height to it.
    this._waiter?.setSize(width, height);
    // Views that aren't active keep the size they had, since this loop passes them by.
    for (const view of this._stack.views) if (view.active) view.page?.setSize(width, height);
  }

  override setPosition(x: number, y: number): void {
    super.setPosition(x, y);
    this._waiter?.setPosition(x, y);
  }

  /**
   * Any call throws, so code that tears down containers has to leave the application out.
   */
  override destructor(): never {
    throw new Error('Never destruct');
  }

  /**
   * Leaves out the layers that are undefined, so the loops over this list need no checks. It takes
   * every value of `_layers`, which is why that object may hold nothing but layers.
   */
  private get layers(): ILayer[] {
    return Object.values(this._layers).filter(Boolean);
  }

  /**
   * The input needs both conditions: no lock and no switch under way. Nothing watches them, so
   * this has to be called after either one changes.
   */
  private drawClickable(): void {
    this.clickable = !this._reasons.locked && !this.switching;
  }

  private eventListenerSwitchInit(_type: string, _target: unknown, to: View): void {
    this.log(`Init switch page '${to.id}'`);
    // The switcher is already active at this point, so this call turns the input off. The locks
    // released in the loop below therefore can't make the old page clickable in the middle of a
    // switch.
    this.drawClickable();
    this.log('Cancel waiting on switch');
    for (const id of WaitingType.CANCEL_LOCAL_WAITING_ON_SWITCH)
      this.setWaiting(id, false, true, 'App cancel waiter');
  }

  private eventListenerSwitchWaiting(_type: string, _target: unknown, to: View): void {
    this.log(`Wait to manual switch to page '${to.id}'`);
    // Releases the lock that the switcher may have set while the page was being created. The
    // switch now waits for `processSwitching`, and listeners learn of it through the event below.
    this.setWaiting(PAGE_SWITCHING, false, true, 'To manual switch');
    this.callEvent(SimpleCall.WAITING);
  }

  private eventListenerSwitchStart(_type: string, _target: unknown, to: View): void {
    this.log(`Start switching to page '${to.id}'`);
    this.setWaiting(PAGE_SWITCHING, false, true, 'Start switch');
    // The menu, bonuses and editor are cleared when the move starts and not at the request, so
    // they stay usable while the next page is being built.
    if (this.system.opened) this.system.hide(true);
    this.clearOverlays();
  }

  private eventListenerSwitchComplete(
    _type: string,
    _target: unknown,
    { fromId, toId }: Record<string, string>,
  ): void {
    this.switchEnded();
    // The side menu handles internal links from the arrival in the lobby after a login, or as the
    // very first page, until the login page is shown again. A return to the lobby from the tables
    // meets neither condition and leaves the handler alone.
    if (toId === MobilePages.LOBBY && (!fromId || fromId === MobilePages.LOGIN)) {
      QVLog.info('Add SystemScreen internal link handler', this);
      UrlNavigator.addInternalLinkHandler(this.system);
      // This notice asks the player to log in for a link, which has just happened, so it's out of
      // date.
      this.notification.hideNotification(InteractionIds.MESSAGE_PENDING_INTERNAL_LINK);
    } else if (toId === MobilePages.LOGIN) {
      QVLog.info('Remove SystemScreen internal link handler', this);
      UrlNavigator.removeInternalLinkHandler(this.system);
    }
  }

  private eventListenerSwitchFailed(_type: string, _target: unknown, fatal: boolean): void {
    // A failed switch may leave locks of several kinds behind, so the id for all of them is
    // released and not just the one for page switching.
    this.setWaiting(WaitingType.WAITING_TYPE_ALL, false, false, 'Switch failed');
    // A failure ends like a success, so even a failed first switch leads to "init". A fatal one
    // raises "failed" in addition.
    this.switchEnded();
    if (fatal) this.callEvent(SimpleCall.FAILED);
  }

  private switchEnded(): void {
    this.callEvent(SimpleCall.CHANGE);
    // Comes after "change", because a listener may start another switch there, and then the input
    // has to stay off.
    this.drawClickable();
    if (this._inited !== undefined) return;
    // False means that the wait below is pending. If a second switch ends during that time, the
    // check above returns, so "init" is raised only once.
    this._inited = false;
    Await.wait(() => {
      this._inited = true;
      this.callEvent(SimpleCall.INIT);
    });
  }

  private eventListenerAction(_type: string, sender: object | undefined, data: ActionData): void {
    // Listeners hear of the action before it's answered here. If there is no current page to act
    // as sender, the application stands in for it.
    this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, sender ?? this));
    QVLog.info(`[application][action] Mobile app « ${data.action} »`, this);
    if (data.action === PokerActions.INSTALL) offerInstall(this.notification);
    else this._bonuses?.answer(data);
  }

  private eventListenerSwitch(_type: string, _target: unknown, request: SwitchRequest): void {
    this.log(`View request switch to ${describeParams(request).trim()}`);
    // A logout clears the overlays at the request itself. Other requests leave them until the
    // switch starts.
    if (request === MobileActions.LOGOUT) this.clearOverlays();
    this.callEvent(SimpleCall.SWITCH, request);
  }

  private log(text: string): void {
    QVLog.info(`[application] ${text}`, this);
  }
}
