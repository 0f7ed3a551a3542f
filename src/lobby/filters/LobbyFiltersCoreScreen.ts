/*
 * Shows the filters of the current lobby mode and opens a separate screen to choose the values of
 * one of them. A controller, which gets the settings root before the layout, does the work on the
 * filters. Its calls lead to `noteChange`, which marks the filters as changed and redraws the
 * title and the buttons. The mark stays until a clean stop, and `backParams` passes it on to the
 * previous screen.
 */
import { DualFilterButton } from '../../controls/buttons/DualFilterButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { Label } from '../../controls/labels/Label';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ComplexFormat } from '../../format/ComplexFormat';
import { LobbyMode } from '../../net/vocabulary/lobby/LobbyMode';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { Filtration } from '../../sessions/games/Filtration';
import { itemsOf } from '../../sessions/games/Filtration.providers';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { PokerMobileScreen } from '../../shell/pages/PokerMobileScreen';
import type { ViewParams } from '../../shell/pages/SwitchRequest';
import { checkActivated, fieldOf, isDefault, selectorOf } from './filterControls';
import { FiltersCall } from './FiltersCall';
import { FiltersController, MODE_TABS } from './FiltersController';
import type { FilterValues } from './LobbyFilterValueScreen';

/**
 * A mode that isn't listed here leaves the title as it is, unless the stored tab is the one for
 * series.
 */
const TITLES: Partial<Record<string, string>> = {
  [LobbyMode.MODE_SINGLE]: 'STR_SINGLE_TABLES',
  [LobbyMode.MODE_TOURNAMENTS]: 'STR_SCHEDULED_TOURNAMENTS',
  [LobbyMode.MODE_SIT_AND_GO]: 'STR_SITANDGO_TOURNAMENT',
  [LobbyMode.MODE_CHINESE]: 'STR_LOBBY_MAINMENU_ITEM_OFC',
  [LobbyMode.MODE_WINDFALL]: 'STR_WINDFALL_TOURNAMENTS',
};

/** Index of the tab for series of tournaments, for configurations that store the tab's index. */
const SERIES_TAB = 5;

/** Shows the filters of the current mode with their values. It makes all changes through the settings. */
export abstract class LobbyFiltersCoreScreen extends PokerMobileScreen {
  /** The screen of filter values also sets this when it returns. */
  filtersChanged = false;
  private readonly _filters = new FiltersController();

  /** First part of the names of all settings that the filters use. */
  protected abstract get filtration(): string;

  override get backParams(): ViewParams | undefined {
    return this.filtersChanged ? { lastTablesResponse: 0 } : undefined;
  }

  override configurate(): void {
    super.configurate();
    this._filters.saveRoot = this.filtration;
    this.applyDataRoots(this._filters);
    this._filters.attach(this, this._layout);
  }

  override start(): void {
    super.start();
    // The root is computed and can differ from the one at `configurate`, for example after a
    // change of the clan's id. It is therefore set again before the tree is refreshed.
    this._filters.saveRoot = this.filtration;
    this._filters.refreshTree();
    this._whileStarted.on(
      this._filters,
      Object.fromEntries(Object.values(FiltersCall).map(type => [type, this.noteChange])),
    );
    // Enter in the search returns to the list, which shows the results.
    this._whileStarted.on(this.element('search', TextInput), {
      [SimpleCall.COMPLETE]: () => this._owner.back(),
    });
    this.drawState();
  }

  override stop(clean = false): void {
    super.stop(clean);
    // After a stop that isn't clean, the mark remains, so earlier changes are still reported when
    // the player comes back and then leaves.
    if (clean) this.filtersChanged = false;
  }

  override destructor(): void {
    this._filters.destructor();
    super.destructor();
  }

  protected override recreateLayout(): void {
    super.recreateLayout();
    // The controller was attached to the previous layout, so it must get the new one.
    this._filters.setLayout(this._layout);
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    if (data.action === 'select') this.showValues(target);
    else if (data.action === PokerActions.FLTR_RESET) this.resetFilters();
    else if (data.action === PokerActions.BACK) this._owner.back();
  }

  private noteChange(): void {
    this.filtersChanged = true;
    this.drawState();
  }

  private get storedTab(): string {
    const record = this._filters.getSaveWay(MODE_TABS);
    return record && AppSettings.string(record);
  }

  private drawState(): void {
    // The stored tab can be an index or a key. "5" selects the title for series; an empty text
    // becomes 0 and a key becomes NaN, so both use the title of the mode.
    const key = Number(this.storedTab) === SERIES_TAB ? 'STR_TOURNAMENT_SERIES' : TITLES[this._filters.mode];
    const title = this.element('filtersTitle', Label);
    if (key && title) title.labelFormat = `{locale|STR_BTN_FILTERS}, {locale|${key}}`;
    // An active filter shows its value in another colour.
    for (const element of this._elements.values()) {
      // With `true`, a multiple selection is compared with the default items. If items 0 and 2 are
      // the defaults, choosing exactly these leaves the button unselected.
      if (element instanceof DualFilterButton) element.selected = checkActivated(element, true);
    }
  }

  private showValues(control: unknown): void {
    const selector = selectorOf(control);
    if (!selector) return;
    const multi = Interfaces.cast(selector, 'IMultiSelector');
    // A selector without multiple selection gets a minimum of 1, so `choiceAfterTap` treats its
    // "all" item as exclusive.
    const data: FilterValues = {
      title: ComplexFormat.getLabel(Reflect.get(selector, 'labelFormat') ?? '').replace(':', ''),
      saveWay: this._filters.getSaveWay(selector.name),
      provider: selector.dataProvider,
      multiSelect: !!multi?.multiSelect,
      minSelect: multi?.minSelected ?? 1,
    };
    this._owner.add(MobileScreens.FILTER_VALUE, { data });
  }

  private resetFilters(): void {
    const filters = this._filters;
    // Without the prefix, the stored text can be compared with the items' keys. If no tab is
    // stored, the key is empty and the default tab is taken.
    const key = this.storedTab.replace(Filtration.SAVE_KEY_WAY, '');
    const tab = itemsOf(filters.getDataProvider('core')).find(
      item => item['layout'] && (key ? item.key === key : isDefault(item)),
    );
    // The records of a tab share the root and the tab's layout as a prefix. Root "r/" and layout
    // "a" give "r/a", and a filter "x" in it gives "r/a/x".
    const group = filters.saveRoot + fieldOf(tab, 'layout');
    // Save first: only saved settings can be removed, and the last change may not be saved yet.
    AppSettings.save();
    AppSettings.removeRecords(
      group,
      filters.ignoreActivityIds.map(id => `${group}/${id}`),
    );
    // The refresh must come before the redraw, because `drawState` reads the values of the
    // controls and not the settings.
    filters.refreshTree();
    this.noteChange();
  }
}
