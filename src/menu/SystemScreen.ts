import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { Button } from '../controls/buttons/Button';
import { ScrollableContent } from '../controls/scrolling/ScrollableContent';
import { UrlNavigator } from '../core/addresses/UrlNavigator';
import type { AddressParams } from '../core/addresses/UrlUtils';
import { Interfaces } from '../core/events/Interfaces';
import { SimpleCall } from '../core/events/SimpleCall';
import { Subscriptions } from '../core/events/Subscriptions';
import { QVLog } from '../core/log/QVLog';
import { AppSettings } from '../core/settings/AppSettings';
import { PokerSettings } from '../core/settings/PokerSettings';
import { RootIdentifiers } from '../data/dataRoots';
import type { DataWatcher } from '../data/DataWatcher';
import { letTapPass } from '../display/input/letTapPass';
import type { ActionData } from '../display/objects/ActionSupport';
import { InteractiveContainer } from '../display/objects/InteractiveContainer';
import { MouseCall } from '../display/objects/MouseCall';
import { Await } from '../display/stage/Await';
import { Resolution } from '../display/stage/Resolution';
import { ResolutionCall } from '../display/stage/ResolutionCall';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import { BuilderQVComponent } from '../framework/components/BuilderQVComponent';
import { TreeLayout } from '../framework/layout/TreeLayout';
import { request } from '../net/connection/request';
import { PokerActions } from '../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../net/vocabulary/views/SystemSubScreens';
import { NetworkServices } from '../services/NetworkServices';
import type { IApplication, ISystemScreen } from '../shell/pages/IApplication';
import { MobileActions } from '../shell/pages/MobileActions';
import { MobilePages } from '../shell/pages/MobilePages';
import type { IMenu } from './IMenu';
import { ACTION_SCREEN, MenuEntries } from './MenuEntries';
import { MenuFold } from './MenuFold';
import { dataOfLink, MENU_LINKS } from './menuLinks';
import { subScreens } from './subScreens';
import { SubScreenStage } from './SubScreenStage';
import { trackAction } from './trackAction';

const LAYOUT = 'SystemScreenLayout';
/** Number of the application's layers that stay above the menu. */
const layersAbove = ({ animationLayer }: IApplication) => (animationLayer ? 2 : 1);

const fade = (target: Container, alpha: number, duration: number) =>
  gsap.to(target, { alpha, duration, ease: 'none', overwrite: true });

/** The side menu: a column of entries, and one sub-screen beside it. Raises "action" and "switch". */
export class SystemScreen extends BuilderQVComponent implements ISystemScreen, IMenu {
  application!: IApplication;
  readonly temporary = false;

  private _opened = false;
  /** True while the menu opens or changes the sub-screen. */
  private _locked = false;
  /** Links and logouts that arrived while the menu was locked, in order. */
  private readonly _afterLock: (() => void)[] = [];
  private _closing: gsap.core.Timeline | undefined;
  private _entries!: MenuEntries;
  private _subScreens!: SubScreenStage;
  private readonly _fold = new MenuFold(progress => this._entries.setProgress(progress));
  private readonly _watchers = new Map<DataWatcher, (value: unknown) => void>();
  private readonly _whileOpened = new Subscriptions(this);
  private readonly _whileAlone = new Subscriptions(this);

  constructor() {
    super();
    this.visible = false;
  }

  get opened(): boolean {
    return this._opened;
  }

  /** Does nothing, because the menu exists as long as the application. */
  override destructor(): void {}

  override configurate(): void {
    ObjectBuilder.build(this, this._theme, 'SystemScreenBuild');
    this.walkChildren();
    this._entries = new MenuEntries(this);
    this._subScreens = new SubScreenStage(this, this.element('content', ScrollableContent)!);
    this.addElement(this._fold.mask);
    this.menuPanel.mask = this._fold.mask;
    this.screenPanel.alpha = 0;
    for (const element of this._elements.values()) {
      Interfaces.cast(element, 'IActionElement')?.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
      Interfaces.cast(element, 'IElementsDependent')?.setElements(this._elements);
    }
    const drawNavigation = () =>
      this._entries.drawNavigation(this.application.currentPageId === MobilePages.TABLES);
    drawNavigation();
    this.application.addEvent(SimpleCall.CHANGE, drawNavigation);
    Resolution.stage.addEvent(ResolutionCall.ORIENTATION, this.invalidateSize, this);
    this.removeFromParent();
  }

  /** Opens the menu. With `deep`, also changes the sub-screen of an open menu, with a sideways movement. */
  show(subScreen?: string, deep = false, data?: unknown): void {
    const { networks, avatars } = NetworkServices;
    // The player may have logged out in the meantime.
    if (this._locked && deep)
      this._afterLock.push(() => void (networks.lobby && this.show(subScreen, deep, data)));
    if (this._locked || (this._opened && !deep)) return;
    const { lobby } = networks;
    if (!lobby) return QVLog.warn('Error wile SystemScreen.show: lobby network not found', this);
    const sideways = deep && this._subScreens.shownId !== undefined;
    if (!this._opened) {
      this.enter();
      Object.assign(this.element('entries', ScrollableContent) ?? {}, { vPosition: 0 });
      this._whileOpened.on(avatars, { [SimpleCall.SELECT]: () => this._entries.drawAvatar() });
      // The answer at login may have been lost with the connection.
      if (!avatars.selectedAvatar) void avatars.actionGetUserAvatar();
      this.standAlone();
    }
    this.setDataRoot(lobby.dataRoot);
    void lobby.refreshContests();
    for (const [path, draw] of Object.entries(this._entries.watched)) {
      const watcher = this.startDataWatcher(path, RootIdentifiers.NETWORK)!;
      this._watchers.set(watcher, draw);
      draw(watcher.release(true));
    }
    this._entries.drawAvatar();
    this._entries.drawPermissions();
    if (!subScreen || !(subScreen in subScreens)) return this.slideIn();
    void this.whileLocked(async () => {
      await Await.stop();
      this.slideIn();
      await this.showScreen(subScreen, data, sideways);
    });
  }

  /** With `clear`, the player leaves, so that none of their data may stay visible. */
  hide(fadeOut = false, clear = false): void {
    if (this._locked && clear) this._afterLock.push(() => this.hide(fadeOut, clear));
    if (this._locked || !this._opened) return;
    const { menuPanel, shade } = this;
    this._opened = this.clickable = false;
    this.clearDataWatchers();
    this._watchers.clear();
    this._whileOpened.clear();
    this._whileAlone.clear();
    Resolution.back.remove(this);
    this._entries.select(undefined);
    this._subScreens.hide();
    if (clear) this._entries.drawLevelProgress();
    fade(this.screenPanel, 0, 0.14);
    fade(shade, 0, 0.2);
    this._fold.widenAfter(35);
    gsap.killTweensOf(menuPanel);
    const away = fadeOut ? { alpha: 0, ease: 'none' } : { x: -menuPanel.width, ease: 'power2.out' };
    const gone = () => {
      this.visible = false;
      this._subScreens.reset();
    };
    this._closing = gsap
      .timeline()
      .to(menuPanel, { ...away, duration: 0.2, onComplete: () => this.removeFromParent() })
      .call(gone, [], 0.25);
  }

  back(): void {
    // The back gesture has removed the menu from the list, but a locked menu stays open.
    Resolution.back.add(this);
    this.hide(true);
  }

  fixInteractivity(): void {
    this._subScreens.fixInteractivity();
  }

  async handleInternalLink(
    link: string,
    params: AddressParams,
    _target?: string,
    referrer?: string,
  ): Promise<boolean> {
    const id = Object.hasOwn(MENU_LINKS, link) && MENU_LINKS[link];
    if (!id) return false;
    if (!this._opened) this._entries.drawPermissions();
    if (id === SystemSubScreens.CREATE_PRIVATE_TABLE && !this._entries.isVisible('btnPrivateTables'))
      QVLog.warn("Can't open private table tab, highly likely because of permissions", this);
    else this.show(id, true, await dataOfLink(link, params, referrer));
    return true;
  }

  override eventWatcherData(watcher: DataWatcher): void {
    this._watchers.get(watcher)?.(watcher.release(true));
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    this._subScreens?.invalidateComplexLabel();
  }

  /** Off the stage, the layout is not needed until the next opening. */
  override drawLayout(): void {
    if (!this.parent) return;
    const turned = LAYOUT + Resolution.orientation;
    const id = TreeLayout.hasIdInSource(turned, this._theme) ? turned : LAYOUT;
    if (this._layout?.id !== id) {
      this._layout?.destructor();
      this._layout = new TreeLayout(id, this, this._theme);
    }
    super.drawLayout();
    const [column, panel, cropped] = ['menuPanel', 'screenPanel', 'menuPanelCropped'].map(
      name => this._layout!.getLayoutNode(name)?.bounds,
    );
    const { width, height } = column!;
    this._subScreens.setSize(panel!.width, panel!.height);
    this._fold.reset(width, height, cropped?.width ?? width, this.folds && !!this._subScreens.shownId);
    this._entries.showSelected();
  }

  private get menuPanel(): InteractiveContainer {
    return this.element('menuPanel', InteractiveContainer)!;
  }

  private get screenPanel(): InteractiveContainer {
    return this.element('screenPanel', InteractiveContainer)!;
  }

  private get shade(): InteractiveContainer {
    return this.element('shade', InteractiveContainer)!;
  }

  /** In portrait orientation, the column is too wide to stay open beside a sub-screen. */
  private get folds(): boolean {
    return Resolution.orientation === 'Portrait';
  }

  /** Adds the menu to the stage. If the menu was just closing, it stays there. */
  private enter(): void {
    const { application, menuPanel } = this;
    this._closing?.kill();
    this._subScreens.reset();
    this._opened = this.visible = this.clickable = true;
    Resolution.back.add(this);
    const logOut = this.element('btnLogout', Button);
    // The logout button appears where the menu's button was. A second tap must not press it.
    if (logOut) letTapPass(logOut);
    if (this.parent) return;
    application.addChildAt(this, application.children.length - layersAbove(application));
    this.drawLayout();
    menuPanel.x = -menuPanel.width;
    menuPanel.alpha = this.shade.alpha = 0;
  }

  private slideIn(): void {
    gsap.to(this.menuPanel, { x: 0, alpha: 1, duration: 0.3, ease: 'power2.out', overwrite: true });
    fade(this.shade, 1, 0.3);
  }

  private async whileLocked(work: () => Promise<void>): Promise<void> {
    this._locked = true;
    try {
      await work();
    } finally {
      this._locked = false;
      // If one of them locks the menu again, the others go back to the list.
      for (const next of this._afterLock.splice(0)) next();
    }
  }

  private async showScreen(id: string, data?: unknown, sideways = false): Promise<void> {
    const shown = this._subScreens.shownId;
    // Show the same sub-screen again only if a link has new data for it.
    if (id === shown && data === undefined) return;
    this._whileAlone.clear();
    if (!sideways) this._entries.select(id);
    if (this.folds) this._fold.collapse();
    fade(this.screenPanel, 1, 0.3);
    if (id === shown) this._subScreens.hide();
    if (!shown || id === shown) await this._subScreens.show(id, data);
    else {
      const direction = this._entries.placeOf(shown) < this._entries.placeOf(id) ? 1 : -1;
      await this._subScreens.change(id, data, direction, sideways);
    }
    // The second tap of a double tap was meant for the entry, not for the new content.
    letTapPass(this);
  }

  private closeScreen(): void {
    this._entries.select(undefined);
    this._subScreens.close();
    this.standAlone();
    fade(this.screenPanel, 0, 0.24);
    this._fold.widenAfter(60);
  }

  private chooseScreen(id: string, selected: boolean): void {
    const { lobby, hasUnseenBonus } = NetworkServices.networks;
    // Don't reveal bonuses at a table, because they would cover the hand.
    const inLobby = this.application.currentPageId !== MobilePages.TABLES;
    if (id === SystemSubScreens.BONUSES && hasUnseenBonus && inLobby)
      lobby?.send(request('GetUnseenPromoUsages'));
    if (id === SystemSubScreens.CONTESTS) void lobby?.refreshContests();
    if (this._locked || !this._opened || !(id in subScreens)) return;
    if (selected) this.closeScreen();
    else void this.whileLocked(() => this.showScreen(id));
  }

  /**
   * Lets a click beside the column close the menu. Not while a sub-screen is open, because the mouse would
   * show its content as clickable, too.
   */
  private standAlone(): void {
    this._whileAlone.on(this.screenPanel, { [MouseCall.CLICK]: () => this.hide() });
  }

  private eventListenerAction(_type: string, element: object, data: ActionData): void {
    const { action } = data;
    const [name, ...rest] = action.split('|');
    const selected = !!Interfaces.cast(element, 'ISelectable')?.selected;
    QVLog.info(`System menu action call « ${action} »`, this);
    if (action !== PokerActions.BACK && action !== PokerActions.LOBBY_LOGOUT) trackAction(action, element);
    switch (name) {
      case ACTION_SCREEN:
        return this.chooseScreen(rest[0] ?? '', selected);
      case PokerActions.BACK:
        return this.hide();
      case PokerActions.LOBBY_LOGOUT:
        this.hide(true, true);
        return this.callEvent(SimpleCall.ACTION, { ...data, action: MobileActions.LOGOUT });
      case PokerActions.HIDE_BALANCE:
        if (!Interfaces.cast(element, 'IToggle')?.toggle) return;
        AppSettings.setRecord(PokerSettings.HIDE_BALANCE, selected);
        this._entries.drawBalance();
        return NetworkServices.networks.lobby?.refreshBalance();
      case 'redirect':
        return void UrlNavigator.open(rest.join('|'));
      case PokerActions.MB_LEAVE_TABLE:
      case PokerActions.MB_LOBBY:
        this.hide(true, true);
        return this.callEvent(SimpleCall.ACTION, data);
      case PokerActions.INSTALL:
        return this.callEvent(SimpleCall.ACTION, data);
    }
  }
}

Interfaces.mark(SystemScreen, 'IBackTarget');
