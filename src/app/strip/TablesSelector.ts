/*
 * Keeps a row of mini tables in step with the hub's tables and shows which one is selected. Hub
 * events add, remove or select tables; each change updates the position, which drawPositions()
 * turns into frame places and a scroll offset. drawLayout() first computes the measures along the
 * strip, which drawPositions() then relies on. A tap selects a table through the hub, and a tap on
 * the selected one in table mode toggles the session options panel. The panel's actions either run
 * on the open tables or are passed on to the owner.
 */
import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Direction } from '../../core/geometry/Direction';
import { Padding } from '../../core/geometry/Padding';
import { letTapPass } from '../../display/input/letTapPass';
import type { ActionData } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { MouseCall } from '../../display/objects/MouseCall';
import { PopoutLayouter } from '../../display/popout/PopoutLayouter';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { VarService } from '../../display/style/VarService';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../../sessions/hub/connections';
import type { ITablesSelector } from '../../shell/pages/IApplication';
import { MiniTable } from './MiniTable';
import { SESSION_COMMANDS } from './sessionCommands';
import { SessionOptionsPanelMobile } from './SessionOptionsPanelMobile';
import { contentOffset, wrappedPosition } from './stripPlaces';

const SKIN = 'tablesSelector';
const TABLE_SIZE = { width: 167, height: 63 };
const PADDING_TOP_PORTRAIT = 12;
const PADDING_SEPARATOR = 3;
/** The timer of a mini table extends beyond its frame by this length. */
const CLOCK_REACH = 10;
/** In portrait, many mini tables become narrower, so that seven of them are visible. */
const LEAST_STEP = 100;
/**
 * Least space between two neighbours, in both orientations.
 */
const LEAST_GAP = 12;
/** The table in front shows its name in this area, below the mini tables. */
const TABLE_LABEL_HEIGHT = 45;
const PADDING_POPOUT = new Padding(17, 12, 12, 17);
const VAR_HEIGHT = 'TablesSelectorHeight';
const VAR_WIDTH = 'TablesSelectorWidth';
const SLIDE_TIME = 0.14;

/**
 * A variable that is missing or not a number counts as 0.
 */
const variable = (name: string) => Number(VarService.instance.getVar(name)) || 0;

/** Strip of mini tables: at the bottom in portrait, on the left in landscape. Its size is a layout variable. */
export class TablesSelector extends ComplexQVComponent implements ITablesSelector {
  readonly temporary = true;
  readonly bg = new Background();

  private readonly _band = new Content();
  /** Holds the frames and the mini tables. It scrolls along the strip. */
  private readonly _row = new Content();
  private readonly _frames = new Content();
  private readonly _mainFrame = new Background();
  private readonly _sideFrame = new Background();
  private readonly _framesMask = new MaskSkin();
  private readonly _panel = new SessionOptionsPanelMobile();
  /**
   * In the hub's order, since positions and selectedIndex are indexes into this list.
   */
  private readonly _tables: MiniTable[] = [];
  /**
   * Mini tables taken out of the row, which addTable() uses again before it creates new ones. They
   * have no parent, so the destructor destroys them separately.
   */
  private readonly _cachedTables: MiniTable[] = [];
  private readonly _listening = new Subscriptions(this);
  /**
   * Holds what lasts only while the panel is open. Clearing it is what closes the panel.
   */
  private readonly _whilePanel = new Subscriptions(this);
  /**
   * Index of the table in front. It is fractional while tables slide: 1.5 is halfway between the
   * second and the third.
   */
  private _positions = 0;
  private _tableMode = false;
  private _selectable = true;
  /**
   * Measures along the strip: its axis, its length, the length of the row, and the distance between two mini tables.
   */
  private _along = { axis: 'x' as 'x' | 'y', area: 0, content: 0, step: 0 };

  constructor() {
    super();
    this.visible = this._frames.visible = false;
    // Without tables, the strip takes no space from the layouts.
    for (const name of [VAR_HEIGHT, VAR_WIDTH]) VarService.instance.setVar(name, '0');
  }

  override configurate(): void {
    super.configurate();
    this._mainFrame.skin = this._sideFrame.skin = `${SKIN}Selection`;
    this.bg.skin = `${SKIN}Bg${Resolution.orientation}`;
    this._frames.addChild(this._mainFrame, this._sideFrame);
    this._row.addChild(this._frames, this._framesMask);
    this._band.addChild(this.bg, this._row);
    this.addChild(this._band);
    // The panel can measure itself only after it has been on the stage.
    Object.assign(this._panel, { style: 'gameSettings', skin: 'gameSettings' });
    this._band.removeChild(this._band.addChild(this._panel));
    this._listening.on(this._panel, {
      [SimpleCall.ACTION]: this.eventListenerPanelAction,
      // The panel also hides itself when the orientation changes. back() then takes it off the
      // stage and ends the other subscriptions.
      [SimpleCall.SWITCH]: () => this._panel.opened || this.back(),
      [SimpleCall.RESIZE]: this.placePanel,
    });
    this._listening.on(Resolution.stage, {
      [ResolutionCall.ORIENTATION]: this.drawLayout,
      [ResolutionCall.RESIZE_STOP]: this.drawLayout,
    });
    this._listening.on(NetworkServices.networks, {
      [SimpleCall.SELECT]: this.followSelection,
      [SimpleCall.ADDED]: (_type, _hub, network: HubTable) => this.addTable(network),
      [SimpleCall.REMOVED]: (_type, _hub, network: HubTable) => this.removeTable(network),
    });
    this.drawLayout();
  }

  override destructor(): void {
    // Keeps a second call from destroying the parts again.
    if (this.destroyed) return;
    this.back();
    this._listening.clear();
    gsap.killTweensOf(this._row);
    for (const part of [this._panel, ...this._cachedTables.splice(0)]) part.destructor();
    this._tables.length = 0;
    super.destructor();
  }

  override invalidateComplexLabel(): void {
    this._panel.invalidateComplexLabel();
  }

  get size(): number {
    return this._tables.length;
  }

  /**
   * True while the tables page is shown. The selected table then has a frame, and a tap on it opens the session
   * options.
   */
  get tableMode(): boolean {
    return this._tableMode;
  }

  set tableMode(value: boolean) {
    this._tableMode = this._frames.visible = value;
    if (!value) this.back();
  }

  // ---------------------------------------------------------------- selecting

  /**
   * True if the mini tables accept taps. When the player picks another table, they don't until the page has switched.
   */
  get selectable(): boolean {
    return this._selectable;
  }

  set selectable(value: boolean) {
    // Taken before the flag changes. It is undefined while the strip is empty.
    const front = this._tables[this.selectedIndex];
    // Otherwise, a double tap would open the session options over the buttons of a turn.
    if (value && !this._selectable && front) letTapPass(front);
    this._selectable = value;
  }

  get selectedTable(): HubTable | undefined {
    return NetworkServices.networks.selectedTable;
  }

  get selectedIndex(): number {
    // If no table is selected or the selected one isn't in the strip, this gives 0. An empty strip
    // gives 0 too, so callers must check that the table exists.
    return Math.max(0, this.indexOf(this.selectedTable));
  }

  /** Set when a slide ends. The tables page then tells the hub which table is in front. */
  set selectedIndex(value: number) {
    // Moves only the drawn position. The getter keeps following the hub's selection, so the two
    // can differ for a while.
    this.positions = value;
  }

  get positions(): number {
    return this._positions;
  }

  set positions(value: number) {
    if (value === this._positions) return;
    this._positions = value;
    this.drawPositions();
  }

  /**
   * Selects a table in the hub and then tells the owner: "select" for another table, "change" if
   * it was already selected. If nothing was selected before, there is no slide to wait for and
   * taps stay possible.
   */
  select(network: HubTable): void {
    const { selectedTable } = this;
    const isOther = network !== selectedTable;
    // Do this first: it tells the tables page that the table slides in.
    if (isOther && selectedTable) this.selectable = false;
    NetworkServices.networks.selectTable(network);
    if (isOther) this.callEvent(SimpleCall.SELECT, network);
    else this.callEvent(SimpleCall.CHANGE);
  }

  private followSelection(): void {
    // The panel belongs to the selected table: "Leave table" would now leave another one.
    if (this._positions !== this.selectedIndex) this.back();
    // Set directly, because the setter returns early on an equal value. After a table was added or
    // removed, the index can be the same although the row must be drawn again.
    this._positions = this.selectedIndex;
    this.drawPositions();
  }

  private indexOf(network: HubTable | undefined): number {
    return this._tables.findIndex(table => table.network === network);
  }

  private eventListenerTap(_type: string, { network }: MiniTable): void {
    if (!network || !this._selectable) return;
    // Must be worked out before select(), which makes the tapped table the selected one.
    // Otherwise, the first tap on another table would open the panel at once.
    const togglesPanel = this._tableMode && network === this.selectedTable;
    this.select(network);
    if (togglesPanel && this._panel.opened) this.back();
    else if (togglesPanel) this.openPanel();
  }

  // ---------------------------------------------------------------- adding and taking out

  private removeTable(network: HubTable): void {
    const index = this.indexOf(network);
    const table = this._tables[index];
    // The table had not opened.
    if (!table) return;
    this._tables.splice(index, 1);
    // Detach the old table before the mini table goes into the cache, from where addTable() gives
    // it another one.
    table.clear();
    this._row.removeChild(table);
    this._cachedTables.push(table);
    this.back();
    // The indexes after the removed table have moved down by one, so the position must be read
    // again.
    this.followSelection();
    this.callEvent(SimpleCall.REMOVED, this.selectedTable);
    this.tablesChanged();
    // Comes after tablesChanged(), because in portrait drawBand() still reserves the space at the
    // bottom for an empty strip.
    if (!this.size) for (const name of [VAR_HEIGHT, VAR_WIDTH]) VarService.instance.setVar(name, '0');
  }

  private addTable(network: HubTable): void {
    // The hub may report a table that the strip already has. A second entry would break the lookup
    // by table.
    if (this.indexOf(network) >= 0) return;
    const order: readonly unknown[] = NetworkServices.networks.tables;
    const table = this._cachedTables.pop() ?? this.createTable();
    table.network = network;
    this._tables.push(table);
    // New tables are appended first and then sorted, so that the strip shows the hub's order even
    // if tables open in another order.
    this._tables.sort((a, b) => order.indexOf(a.network) - order.indexOf(b.network));
    this._row.addChild(table);
    // A table inserted before the selected one shifts its index.
    this.followSelection();
    this.callEvent(SimpleCall.ADDED, network);
    this.tablesChanged();
  }

  private createTable(): MiniTable {
    const table = Object.assign(new MiniTable(), { style: this.style, theme: this.theme, skin: SKIN });
    table.addEvent(MouseCall.CLICK, this.eventListenerTap, this);
    return table;
  }

  private tablesChanged(): void {
    this._panel.refreshSessionOptions();
    // Visibility is decided before drawing, and an empty strip is hidden.
    this.visible = this.size > 0;
    this.drawLayout();
  }

  // ---------------------------------------------------------------- session options

  back(): void {
    this._whilePanel.clear();
  }

  /**
   * Puts the panel on the stage, updates it, places it and fades it in, in this order: it can be
   * measured only on the stage, and placePanel() skips a panel without a parent. What is
   * registered in _whilePanel is undone by back().
   */
  private openPanel(): void {
    const panel = this._panel;
    Resolution.back.add(this);
    Resolution.stage.addElement(panel);
    panel.prepare();
    this.placePanel();
    panel.show();
    this._whilePanel.on(Resolution.stage, { [MouseCall.DOWN]: this.eventListenerStageDown });
    // Runs when back() clears the subscriptions, so each way of closing the panel also removes the
    // back target.
    this._whilePanel.add(() => {
      Resolution.back.remove(this);
      panel.parent?.removeChild(panel);
      panel.hide();
    });
  }

  private placePanel(): void {
    const table = this._tables[this.selectedIndex];
    // Also called on each layout and on each resize of the panel, even when it is closed.
    if (!table || !this._panel.parent) return;
    // The panel opens away from the edge that holds the strip: upwards in portrait, to the right
    // in landscape.
    const side = Resolution.isPortrait() ? Direction.TOP : Direction.RIGHT;
    const area = PopoutLayouter.generateAreaInResolution(table, PADDING_POPOUT);
    const { x, y } = PopoutLayouter.layout(this._panel, `${side}|${Direction.POINT_MIDDLE}`, area);
    this._panel.setPosition(x, y);
  }

  private eventListenerStageDown(_type: string, _stage: unknown, { subTargets }: ClickData): void {
    const selected = this._tables[this.selectedIndex];
    // A press on the selected table doesn't close the panel here, because eventListenerTap() does
    // so. Otherwise, the press would close it and the click that follows would open it again.
    if (!subTargets.some(target => target === this._panel || target === selected)) this.back();
  }

  private eventListenerPanelAction(_type: string, _panel: unknown, data: ActionData): void {
    const command = SESSION_COMMANDS.get(data.action);
    // The panel closes first, whether or not the action is handled here.
    this.back();
    // Actions without a command, such as those of the menu, go to the owner.
    if (!command) return this.callEvent(SimpleCall.ACTION, data);
    // A copy, since a command can close its table and so change the list during the loop.
    for (const table of NetworkServices.networks.tables.slice())
      if (table.opened) command(table, data.action);
    for (const table of this._tables) table.drawTableState();
  }

  // ---------------------------------------------------------------- drawing

  override drawLayout(): void {
    const style = this._configurator;
    if (!style || !this.width || !this.height) return;
    const portrait = Resolution.isPortrait();
    this.drawBand(portrait);
    const { top, left, right, bottom } = this.paddingOf();
    const [wide, height] = this.sizeOf('tableSize');
    // Leaves room at both ends for the timers that reach beyond the frames.
    const area = (portrait ? this.width : this.height) - 2 * CLOCK_REACH;
    // The step at which all tables just fit. The gap is added because none is needed after the
    // last table. An empty strip divides by zero and gives Infinity, which the Math.min below
    // replaces with the full step.
    const share = Math.floor((area - left - right + LEAST_GAP) / this.size);
    // For example, seven tables in an area of 700 without padding have a share of 712 / 7, rounded
    // down to 101. In portrait, this becomes the step if the full step is larger, and the width
    // becomes 89. The row then ends at 6 × 101 + 89 = 695. With more tables, the step stops at 100
    // and the row scrolls. In landscape, the tables keep their height, and the step doesn't go
    // below the height plus the least gap.
    const step = portrait
      ? Math.min(wide + style.number('hGap'), Math.max(LEAST_STEP, share))
      : Math.min(height + style.number('vGap'), Math.max(height + LEAST_GAP, share));
    const width = portrait ? Math.min(wide, step - LEAST_GAP) : wide;
    const frame = { width: left + width + right, height: top + height + bottom };
    const content = step * (this.size - 1) + (portrait ? frame.width : frame.height);
    this._along = { axis: portrait ? 'x' : 'y', area, content, step };
    const x = portrait ? left : this._band.width - Math.round((TABLE_SIZE.width + frame.width) / 2);
    const y = portrait ? PADDING_TOP_PORTRAIT : top;
    this._tables.forEach((table, index) => {
      table.setSize(width, height);
      table.setPosition(x + (portrait ? index * step : 0), y + (portrait ? 0 : index * step));
    });
    for (const part of [this._mainFrame, this._sideFrame]) {
      part.setSize(frame.width, frame.height);
      part.setPosition(x - left, y - top);
    }
    this._framesMask.setSize(portrait ? content : this._band.width, portrait ? this._band.height : content);
    // Resets both axes. drawPositions() sets only the current one, so the offset of the other
    // orientation would remain.
    this._row.setPosition(0, 0);
    this.drawPositions(true);
    this.placePanel();
  }

  /**
   * Sizes the band and publishes its space as a layout variable. In portrait, with both variables
   * at 0, the thickness is 12 + 63 + 3 + 45 = 123.
   */
  private drawBand(portrait: boolean): void {
    const leave = variable(TreeLayout.VAR_FS_LEAVE_BOTTOM);
    const below = Math.max(leave, TABLE_LABEL_HEIGHT) + variable(TreeLayout.VAR_SCREEN_BOTTOM);
    const thickness = portrait
      ? PADDING_TOP_PORTRAIT + TABLE_SIZE.height + PADDING_SEPARATOR + below
      : variable(TreeLayout.VAR_SCREEN_LEFT) + TABLE_SIZE.width;
    this.bg.skin = `${SKIN}Bg${Resolution.orientation}`;
    for (const part of [this._band, this.bg])
      part.setSize(portrait ? this.width : thickness, portrait ? thickness : this.height);
    // Aligned to the bottom. In landscape, the band is as high as the strip, so this gives 0.
    this._band.y = this.height - this._band.height;
    const name = portrait ? VAR_HEIGHT : VAR_WIDTH;
    // Free the space of the other orientation: a layout that serves both would still keep it.
    VarService.instance.setVar(portrait ? VAR_WIDTH : VAR_HEIGHT, '0');
    const room = this.size ? thickness : portrait ? leave : 0;
    // Only a real change is published. Otherwise, each redraw would raise "resize" and could make
    // the owner lay out again.
    if (room === variable(name)) return;
    VarService.instance.setVar(name, String(room));
    this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * Moves the frames and scrolls the row to the current position. During a slide or a redraw the
   * row jumps, since the position itself already moves smoothly. At rest, it glides to the new
   * offset.
   */
  private drawPositions(instantly = false): void {
    if (!this.size) return;
    const { axis, area, content, step } = this._along;
    const wrapped = wrappedPosition(this.size, this._positions);
    // With a step of 101, position 1.5 puts the frame at 151.5, halfway between two tables.
    this._mainFrame[axis] = step * this._positions;
    this._sideFrame[axis] = step * (wrapped ?? 0);
    this._sideFrame.visible = wrapped !== undefined;
    // The second frame and the mask are used only while the position wraps around the end of the
    // row. The mask then cuts off what extends beyond the row.
    this._frames.mask = wrapped === undefined ? null : this._framesMask;
    this._framesMask.visible = wrapped !== undefined;
    const atRest = this._positions === this.selectedIndex;
    const offset = CLOCK_REACH + contentOffset(area, content, this.size, this._positions);
    // An older glide would otherwise pull the row back to its former target.
    gsap.killTweensOf(this._row);
    if (instantly || !atRest) this._row[axis] = offset;
    else if (offset !== this._row[axis]) {
      Resolution.registerAnimation(
        gsap.to(this._row, { [axis]: offset, duration: SLIDE_TIME, ease: 'none' }),
      );
    }
  }
}

Interfaces.mark(TablesSelector, 'IListSelector', 'IBackTarget');
