/*
 * Waits for the server's answer about one quick-seat block, then shows either the wizard or a
 * sorted and filtered list of games. A call of show() only stores the block and prepares the
 * elements. The panel opens later, in eventWatcherData(), when one of its two data watchers
 * delivers something while the panel is still wanted. The player's choices leave as events, and
 * the list toggles are kept in the settings, from which the next list restores them. The layout id
 * must be set before configurate(), because its setter throws afterwards.
 */
import { TButton } from '../../controls/buttons/TButton';
import type { Row } from '../../controls/contracts/listMarkers';
import { List } from '../../controls/lists/List';
import { CollapseScroller } from '../../controls/scrolling/CollapseScroller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Sort } from '../../core/lists/Sort';
import { SortField } from '../../core/lists/SortField';
import { AppSettings } from '../../core/settings/AppSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { RootIdentifiers } from '../../data/dataRoots';
import { DataWatcher } from '../../data/DataWatcher';
import { RootContainer } from '../../display/objects/RootContainer';
import { DeviceOrientation } from '../../display/stage/DeviceOrientation';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { QuickSeatParser } from '../../net/parsers/lobby/QuickSeatParser';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { PokerPermissions } from '../../net/vocabulary/keys/PokerPermissions';
import { TournamentStatusOrder } from '../../net/vocabulary/tournaments/TournamentStatusOrder';
import type { QuickSeatBlock } from '../main/IQuickSeat';
import { orientedLayout } from '../widgetParts';
import { QuickSeatAnimator } from './QuickSeatAnimator';
import { QuickSeatHeader } from './QuickSeatHeader';
import { QuickSeatWizardMobile } from './QuickSeatWizardMobile';

/**
 * The flags choose the grid, the filter and the order. isWindfall wins over isTournaments. In
 * orderOf(), isSng matters only for tournaments and isChinese only for tables.
 */
interface GamesList {
  readonly list: ArrayCollection;
  readonly isSng: boolean;
  readonly isChinese: boolean;
  readonly isWindfall: boolean;
  readonly isTournaments: boolean;
}

const [WINDFALLS, TABLES, TOURNAMENTS] = [
  'quickSeatWindfallsGrid',
  'quickSeatTablesGrid',
  'quickSeatTournamentsGrid',
] as const;
const GRIDS = [WINDFALLS, TABLES, TOURNAMENTS];
const [HIDE_EMPTY, SHOW_UPCOMING, WIZARD] = ['hideEmpty', 'showUpcoming', 'quickSeatWizard'] as const;

/** Returns the sort fields for a list. A minus means descending order. Pinned games always come first. */
function orderOf({ isWindfall, isTournaments, isSng, isChinese }: GamesList): string[] {
  if (isWindfall || (isTournaments && isSng))
    return ['-currencySort', 'buyInSort0', '-buyInSort1', 'statusOrder'];
  if (isTournaments) return ['tournamentStartSort'];
  // With the permission, tables are ordered by "-stakesSort", so the highest stakes come first
  // within a currency. Without it, the same field ascends.
  const sign = ClientPermissions.checkPermission(PokerPermissions.QUICK_SORTING_DES_STAKE) ? '-' : '';
  return [
    'currencySort',
    ...(isChinese ? [`${sign}pointScoreSort`] : [`${sign}stakesSort`, '-seatsSort1', 'seatsSort0']),
  ];
}

/**
 * Panel of a quick-seat block with a wizard or a list of games. It opens when its data arrives. Raises
 * "open", "select", "init", "hide" and "refresh".
 */
export class QuickSeatMobile extends BuilderQVComponent {
  static readonly QUICKSEAT_BUILD_ID = 'QuickSeatMobileBuild';
  /**
   * Joined with a toggle's action, this gives the settings key. showList() reads it and onToggle()
   * writes it, so both must use the same prefix.
   */
  static readonly QUICKSEAT_FILTER_PREFIX = 'qsfilter_';

  style = '';
  private readonly _animator = new QuickSeatAnimator();
  private readonly _listeners = new Subscriptions(this);
  /**
   * Both watchers report to eventWatcherData(), which recognizes the wizard's answers by comparing
   * with this one.
   */
  private _wizardWatcher: DataWatcher | undefined;
  private _blockData: QuickSeatBlock | undefined;
  private _layoutId = '';
  private _orientation = '';
  /** False after the panel was closed, so that a late answer doesn't open it again. */
  private _wanted = false;

  /** Other views must not use the panel's elements. */
  readonly lockChildren = true;
  readonly lockInteraction = false;

  override destructor(): void {
    this._listeners.clear();
    this._animator.destructor();
    super.destructor();
  }

  /**
   * The elements are built first, because the code below looks them up by name. The watchers start
   * last, so that the elements and listeners are ready for the first answer.
   */
  override configurate(): void {
    ObjectBuilder.build(this, this._theme, QuickSeatMobile.QUICKSEAT_BUILD_ID);
    this.walkChildren();
    this.visible = false;
    this.turn();
    const listeners = this._listeners;
    listeners.on(this.element('btnBack', TButton), { [SimpleCall.ACTION]: this.animateHide });
    for (const name of [HIDE_EMPTY, SHOW_UPCOMING])
      listeners.on(this.element(name, TButton), { [SimpleCall.ACTION]: this.onToggle });
    for (const name of GRIDS)
      listeners.on(this.element(name, List), {
        [SimpleCall.SELECT]: (_type, grid) => this.callEvent(SimpleCall.SELECT, grid.selectedItem),
      });
    listeners.on(this.wizard, {
      // The wizard's finished choice leaves as the same "open" event that a simple result raises
      // in eventWatcherData().
      [SimpleCall.COMPLETE]: (_type, _wizard, values) => this.callEvent(SimpleCall.OPEN, values),
      [SimpleCall.REFRESH]: (_type, _wizard, wallet) => this.callEvent(SimpleCall.REFRESH, wallet),
    });
    this._wizardWatcher = this.startDataWatcher(DataKeyLobby.QUICK_SEAT_WIZARD, RootIdentifiers.NETWORK);
    this.startDataWatcher(DataKeyLobby.QUICK_SEAT_LIST, RootIdentifiers.NETWORK);
  }

  get layoutId(): string {
    return this._layoutId;
  }

  set layoutId(value: string) {
    if (this._configured) throw new Error('Set layout id before configurate');
    this._layoutId = value;
  }

  get blockData(): QuickSeatBlock | undefined {
    return this._blockData;
  }

  /**
   * Undefined unless the wizard is on screen, so a closed panel or a list of games gives no
   * wallet.
   */
  get wallet(): string | undefined {
    return this.visible && this.wizard?.visible ? this.wizard.data?.walletType : undefined;
  }

  show(block: QuickSeatBlock, tile: object): void {
    const scroller = this.element('animationContent', CollapseScroller);
    this._blockData = block;
    this._wanted = true;
    // If the element is missing, the values go to a throwaway object, so a theme without a header
    // needs no extra check.
    Object.assign(this.header ?? {}, { data: block });
    scroller?.reset();
    // Both toggles start switched off. showList() then loads the saved state into the one that its
    // list uses.
    for (const name of [HIDE_EMPTY, SHOW_UPCOMING])
      Object.assign(this._elements.get(name) ?? {}, { selected: false });
    this._animator.setElements({
      animationContent: scroller,
      sourceHeader: tile instanceof RootContainer ? tile : undefined,
    });
  }

  /**
   * Clears the flag first, so that an answer which arrives from now on is ignored. The panel is
   * still visible while "hide" is raised, so listeners can still read the wallet.
   */
  hide(): void {
    this._wanted = false;
    this.callEvent(SimpleCall.HIDE);
    this.visible = false;
  }

  interrupt(): void {
    this._animator.interrupt();
  }

  /**
   * The panel takes no clicks while it moves. "init" is raised only when the animation has
   * finished.
   */
  animateShow(): void {
    this.visible = true;
    this.clickable = false;
    this._animator.show(() => {
      this.clickable = true;
      this.callEvent(SimpleCall.INIT);
    });
  }

  animateHide(): void {
    this.wizard?.prepareForHide();
    this.clickable = false;
    this._animator.hide(() => this.hide());
  }

  /**
   * Before configurate(), the value is only stored, and configurate() applies it through turn().
   */
  setOrientation(orientation: string): void {
    if (orientation === this._orientation) return;
    this._orientation = orientation;
    if (this._configured) this.turn();
  }

  /**
   * This and the next filter are arrow functions because the collection gets them as bare
   * functions, and they need the panel to read the toggle. With the toggle off, every row passes.
   * With it on, a row whose seatsSort0 is 0 is dropped.
   */
  readonly tablesFilterFunction = (entry: Row): boolean =>
    !this.isOn(HIDE_EMPTY) || entry['seatsSort0'] !== 0;

  readonly tournamentsFilterFunction = (entry: Row): boolean =>
    !this.isOn(SHOW_UPCOMING) ||
    TournamentStatusOrder.UPCOMING_STATUSES.includes(String(entry['statusActive']));

  override eventWatcherData(watcher: DataWatcher): void {
    const data = watcher.release(true);
    // Nothing to show, or the panel was closed while the answer was on its way.
    if (!data || !this._wanted) return;
    if (watcher !== this._wizardWatcher) this.showList(data);
    // Late answer for the previous tile.
    else if (data.id !== this._blockData?.id) return;
    else {
      // A simple result leaves nothing to choose, so the game opens directly and the panel isn't
      // shown. Clearing the flag keeps further answers from opening it again.
      const simple = QuickSeatParser.parseSimpleResult(data);
      if (simple) {
        this._wanted = false;
        return this.callEvent(SimpleCall.OPEN, simple);
      }
      Object.assign(this.wizard ?? {}, { data });
      this.showOnly(WIZARD);
    }
    // New data for an open panel replaces its contents without playing the animation again.
    if (!this.visible) this.animateShow();
  }

  private get header(): QuickSeatHeader | undefined {
    return this.element('quickSeatHeader', QuickSeatHeader);
  }

  private get wizard(): QuickSeatWizardMobile | undefined {
    return this.element(WIZARD, QuickSeatWizardMobile);
  }

  private isOn(toggle: string): boolean {
    return !!this.element(toggle, TButton)?.selected;
  }

  private turn(): void {
    const orientation = this._orientation;
    // A running animation is stopped before the layout under it is replaced.
    this._animator.interrupt();
    this.header?.setOrientation(orientation);
    this.wizard?.setOrientation(orientation);
    Object.assign(this._elements.get(WINDFALLS) ?? {}, {
      cellsInRow: orientation === DeviceOrientation.LANDSCAPE ? 2 : 1,
    });
    this._layout?.destructor();
    this._layout = orientedLayout(this, this._layoutId, orientation);
    // Without a size there is nothing to arrange yet.
    if (this.width && this.height) this.drawLayout();
  }

  private showOnly(...names: string[]): void {
    for (const name of [...GRIDS, WIZARD, 'filtersPanel', HIDE_EMPTY, SHOW_UPCOMING]) {
      const element = this._elements.get(name);
      if (element) element.visible = names.includes(name);
      // A hidden list gives up its collection, so onToggle() refreshes only the list on screen.
      if (element instanceof List && !element.visible) element.dataProvider = null;
    }
  }

  private showList(games: GamesList): void {
    const { list, isWindfall, isTournaments } = games;
    const name = isWindfall ? WINDFALLS : isTournaments ? TOURNAMENTS : TABLES;
    const toggle = this.element(isTournaments ? SHOW_UPCOMING : HIDE_EMPTY, TButton);
    if (!isWindfall) {
      // The saved state must be restored before the refresh below, because the filter functions
      // read the toggle while they run.
      if (toggle)
        toggle.selected = AppSettings.boolean(QuickSeatMobile.QUICKSEAT_FILTER_PREFIX + toggle.action);
      list.filterFunction = isTournaments ? this.tournamentsFilterFunction : this.tablesFilterFunction;
    }
    // Turns "-stakesSort" into a descending field named "stakesSort", and "stakesSort" into an
    // ascending one.
    const fields = ['-pinnedSort', ...orderOf(games)].map(
      field => new SortField(field.replace('-', ''), true, field[0] === '-', true),
    );
    list.sort = Object.assign(new Sort(), { fields });
    list.refresh();
    const grid = this.element(name, List);
    // Read before the grid gets its collection and written back afterwards, so that an update
    // doesn't move the list under a player who has scrolled.
    const position = grid?.scroller?.vPosition ?? 0;
    this.showOnly(name, ...(isWindfall ? [] : ['filtersPanel', toggle?.name ?? '']));
    if (grid) grid.dataProvider = list;
    if (grid?.scroller) grid.scroller.vPosition = position;
  }

  /**
   * The filters read the toggles at each refresh, so saving the state and refreshing is enough.
   * The filter functions needn't be set again.
   */
  private onToggle(_type: string, { action, selected }: TButton): void {
    AppSettings.setRecord(QuickSeatMobile.QUICKSEAT_FILTER_PREFIX + action, String(selected));
    for (const name of [TABLES, TOURNAMENTS]) this.element(name, List)?.dataProvider?.refresh();
  }
}

Interfaces.mark(QuickSeatMobile, 'IStyled', 'IQuickSeat', 'IOrientationDependent', 'IComplexElement');
