/*
 * Builds a table's fold-out menu, keeps it in step with the table, and opens and closes it.
 * Configuration, game details and action states may arrive in different orders: build() waits for
 * the first two, and refresh() does nothing until the states and the groups both exist. From then
 * on, events of the states and changed default answers lead to refresh(), which lets the groups
 * redraw themselves. In the other direction, actions chosen in the menu go through raise() and
 * leave as "action" events. Two subscription lists separate what lasts until destruction from what
 * lasts while the menu is open.
 */
import { gsap } from 'gsap';
import { TButton } from '../../../controls/buttons/TButton';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Subscriptions } from '../../../core/events/Subscriptions';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import type { ActionData } from '../../../display/objects/ActionSupport';
import type { ClickData } from '../../../display/objects/ClickData';
import { MouseCall } from '../../../display/objects/MouseCall';
import { Resolution } from '../../../display/stage/Resolution';
import { ResolutionCall } from '../../../display/stage/ResolutionCall';
import { Background } from '../../../framework/components/Background';
import { ComplexQVComponent } from '../../../framework/components/ComplexQVComponent';
import { Content } from '../../../framework/components/Content';
import { TreeLayout } from '../../../framework/layout/TreeLayout';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../../../net/vocabulary/views/SystemSubScreens';
import { ActionsConstants } from '../../../sessions/table/state/ActionsConstants';
import { required } from '../../../sessions/table/state/records';
import type { ActionsStates, GameDetails, GameStatus } from '../../contracts/tableInfo';
import { MenuEntries } from './MenuEntries';
import type { MenuOwner } from './MenuOwner';
import { RakeAnimation } from './RakeAnimation';
import { SettingBars } from './SettingBars';
import { SettingBoxes } from './SettingBoxes';
import { TournamentBlock } from './TournamentBlock';

const LAYOUT = 'GameSettings';
const BUTTON_ICON = 'iconMenuGameSettings';
const FADE_TIME = 0.08;
/**
 * Setting keys that hold the player's default answers. A change of one moves a pin in the bars, so
 * eventListenerSettings() redraws the menu.
 */
const STANDING_ANSWERS = Object.values(ActionsConstants.GS_GLOBAL_SETTINGS_MAP);

interface Groups {
  readonly entries: MenuEntries;
  readonly settings: SettingBoxes;
  readonly bars: SettingBars;
  readonly rake: RakeAnimation;
  readonly tournament: TournamentBlock | undefined;
}

/**
 * Menu of a table, and the button that opens it. Shows the table's action states, but stores none. Raises
 * "action" for pressed items, and "switch" when it opens or closes.
 */
export class GameSettingsPanelMobile extends ComplexQVComponent implements MenuOwner {
  readonly temporary = true;
  // The layout uses these names.
  readonly bgMain = new Background();
  readonly gameSettings = new Content();
  readonly gameSettingBars = new Content();
  readonly buttonSettings = new TButton();
  readonly separatorSettings = new Background();
  readonly buttonOpen = new TButton();
  skin = '';
  format = '';
  /** Configuration with the settings in "gameSettings", and the block "tournamentInfo". */
  config: INode | null = null;
  focused = false;

  private readonly _content = new Content();
  private readonly _active = new Content();
  private readonly _listening = new Subscriptions(this);
  /**
   * Cleared by hide() and the destructor. Holds what must not outlive an open menu: the stage
   * listener and the entry in Resolution.back.
   */
  private readonly _whileOpen = new Subscriptions(this);
  private _groups: Groups | undefined;
  private _game: { readonly details: GameDetails; readonly status: GameStatus } | undefined;
  private _states: ActionsStates | undefined;
  private _opened = false;

  override configurate(): void {
    super.configurate();
    // The table provides its details after it was built.
    if (this._game) this.build();
  }

  override destructor(): void {
    if (this.destroyed) return;
    const { bars, rake, tournament } = this._groups ?? {};
    this._whileOpen.clear();
    this._listening.clear();
    // The states come from outside and may outlive the panel, so the listener is taken off by
    // hand.
    this._states?.removeEvent(SimpleCall.ACTION, this.eventListenerStates, this);
    gsap.killTweensOf(this._active);
    super.destructor();
    for (const group of [bars, rake, tournament]) group?.destructor();
    this._groups = this._states = undefined;
  }

  get action(): string {
    return PokerActions.AS_GAME_SETTINGS;
  }

  set action(_value: string) {}

  get opened(): boolean {
    return this._opened;
  }

  get details(): GameDetails {
    return required(this._game, "table's details").details;
  }

  get boxes() {
    // A new object for each call, empty until build() has run. If a name occurs in both groups,
    // the settings' box wins.
    return { ...this._groups?.entries.tiles, ...this._groups?.settings.boxes };
  }

  get bars() {
    return this._groups?.bars.bars;
  }

  get tournamentInfo() {
    return this._groups?.tournament?.info;
  }

  get separatorInfo() {
    return this._groups?.tournament?.separator;
  }

  // ---------------------------------------------------------------- data of the table

  /** Stores the data of the live table. Replays don't replace it. */
  setGameInfo(details: GameDetails, status: GameStatus): void {
    // Once details of a live game are stored, later calls are ignored. History details can still
    // be replaced.
    if (this.locked) return;
    this._game = { details, status };
    // An existing menu only passes the data to its tournament block. Before configuration the data
    // just waits, and configurate() builds the menu.
    if (this._groups) this._groups.tournament?.follow(details, status);
    else if (this._configured) this.build();
  }

  override setDataRoot(...args: Parameters<ComplexQVComponent['setDataRoot']>): void {
    // With live details, the first root found under args[1] stays; a root is still accepted where
    // there is none yet.
    if (!this.locked || !this.getDataRoot(args[1])) super.setDataRoot(...args);
  }

  setActionsStates(states: ActionsStates): void {
    if (states === this._states) return;
    this._states?.removeEvent(SimpleCall.ACTION, this.eventListenerStates, this);
    this._states = states;
    states.addEvent(SimpleCall.ACTION, this.eventListenerStates, this);
    this.refresh();
    if (!states.playerActionsActive) this.hide();
  }

  setSource(key: string, value: unknown): void {
    this._groups?.tournament?.setSource(key, value);
  }

  /** Raises "complete" at the end of the animation. */
  rakeAnimation(amount: number): void {
    this._groups?.rake.play(amount, () => this.callEvent(SimpleCall.COMPLETE));
  }

  raise(data: ActionData): void {
    this.callEvent(SimpleCall.ACTION, data);
  }

  private get locked(): boolean {
    // _game is checked first, because `details` requires it.
    return !!this._game && !this.details.isHistory;
  }

  // ---------------------------------------------------------------- opening and closing

  show(): void {
    // Before build() there is nothing to open, so a call then is dropped rather than remembered.
    if (this._opened || !this._groups) return;
    Resolution.back.add(this);
    // Registered together with the entry, so clearing _whileOpen in hide() or the destructor also
    // removes the panel from Resolution.back.
    this._whileOpen.add(() => Resolution.back.remove(this));
    this._whileOpen.on(Resolution.stage, { [MouseCall.DOWN]: this.eventListenerStageDown });
    this.callEvent(SimpleCall.FOCUS);
    this.setOpened(true);
  }

  hide(): void {
    if (!this._opened) return;
    this._whileOpen.clear();
    this.callEvent(SimpleCall.UNFOCUS);
    this.callEvent(SimpleCall.MOVE, 0);
    this.setOpened(false);
  }

  back(): void {
    this.hide();
  }

  private setOpened(opened: boolean): void {
    const active = this._active;
    this._opened = this.buttonOpen.selected = opened;
    this.enableActiveNode();
    // Needed in both directions: the fade-out must be seen too, so `visible` becomes false only
    // when it has ended.
    active.visible = true;
    // Otherwise a fade-out still running when the menu is opened again would end by hiding it.
    gsap.killTweensOf(active);
    const fade = { alpha: Number(opened), duration: FADE_TIME, ease: 'none' };
    Resolution.registerAnimation(
      gsap.to(active, { ...fade, onComplete: () => void (active.visible = opened) }),
    );
    this.callEvent(SimpleCall.SWITCH);
  }

  private eventListenerStageDown(_type: string, _stage: unknown, { subTargets }: ClickData): void {
    // A press on buttonOpen belongs to the panel and is left to its own action. Closing here first
    // would make that action open the menu again.
    if (!subTargets.includes(this)) this.hide();
  }

  // ---------------------------------------------------------------- creating and drawing

  private build(): void {
    const { skin, style, config, buttonOpen, buttonSettings, _active: active, _content: content } = this;
    const { details, status } = required(this._game, "table's details");
    const tiles = new Content();
    // Matches the closed state: the first show() fades in from alpha 0.
    Object.assign(active, { visible: false, alpha: 0 });
    Object.assign(this.bgMain, { skin: `${skin}BgMain`, style, clickable: true });
    Object.assign(buttonOpen, {
      name: 'buttonOpen',
      skin: 'buttonMenu',
      icon: `${BUTTON_ICON}Normal`,
      style,
    });
    Object.assign(buttonSettings, {
      skin: `${skin}ButtonSettings`,
      icon: `${skin}IconSettings`,
      style: `${style}Global`,
      labelFormat: '{locale|STR_CTRL_GAMESETTINGS_GLOBAL_SETTINGS}',
      action: `${PokerActions.CLIENT_MENU}|${SystemSubScreens.GAME_SETTINGS}`,
    });
    buttonOpen.action = SimpleCall.SWITCH;
    this.separatorSettings.skin = `${skin}SeparatorHorizontal`;
    this.gameSettings.visible = this.gameSettingBars.visible = false;
    // buttonOpen is added after `active`, so it is drawn above the menu. RakeAnimation adds its
    // icon and amount to the same container later, above both.
    this.addChild(content).addChild(active, buttonOpen);
    active.addChild(this.bgMain, this.gameSettings, tiles, this.gameSettingBars);
    active.addChild(buttonSettings, this.separatorSettings);
    // SettingBoxes and MenuEntries share `tiles`. The groups get this panel as their owner and may
    // read its details in their constructors, so _game must be set by now.
    this._groups = {
      settings: new SettingBoxes(
        this,
        XPath.getChildren(XPath.node(config, 'gameSettings')),
        this.gameSettings,
        tiles,
      ),
      bars: new SettingBars(this, this.gameSettingBars),
      entries: new MenuEntries(this, tiles),
      rake: new RakeAnimation(this, buttonOpen, content),
      tournament: details.isTournament
        ? new TournamentBlock(this, XPath.node(config, 'tournamentInfo'), active)
        : undefined,
    };
    this._groups.tournament?.follow(details, status);
    this._listening.on(buttonOpen, { [SimpleCall.ACTION]: () => (this._opened ? this.hide() : this.show()) });
    this._listening.on(buttonSettings, {
      [SimpleCall.ACTION]: (_type, _button, data: ActionData) => {
        // Closes first, so the listeners of "action" already find `opened` false.
        this.hide();
        this.raise(data);
      },
    });
    this._listening.on(AppSettings.status, { [SimpleCall.REFRESH]: this.eventListenerSettings });
    this._listening.on(Resolution.stage, { [ResolutionCall.ORIENTATION]: this.chooseLayout });
    // Before the layout, so that it is drawn with the visibility of the items already set.
    this.refresh();
    this.chooseLayout();
  }

  /** Selects the layout for the current orientation. Keeps a layout that doesn't depend on it. */
  private chooseLayout(): void {
    const turned = LAYOUT + Resolution.orientation;
    const id = this._layout?.id ?? '';
    this._groups?.tournament?.refreshOrientation();
    // In Landscape, GameSettingsPortrait is replaced, while plain GameSettings names no
    // orientation and stays. A new one takes the orientation's layout if the theme has it, and
    // GameSettings otherwise.
    if (!this._layout || (/Portrait|Landscape/.test(id) && !id.includes(Resolution.orientation))) {
      this.dropLayout();
      this._layout = new TreeLayout(
        TreeLayout.hasIdInSource(turned, this.theme) ? turned : LAYOUT,
        this,
        this.theme,
      );
    }
    // A new layout has its own "active" node, which must be set to the current open state before
    // drawing.
    this.enableActiveNode();
    this.drawLayout();
  }

  /** The closed menu only needs the layout of its button. */
  private enableActiveNode(): void {
    const node = this._layout?.getLayoutNode('active');
    if (node) node.enabled = this._opened;
  }

  private refresh(): void {
    const states = this._states;
    if (!states || !this._groups) return;
    const { entries, settings, bars } = this._groups;
    const seated = states.playerActionsActive;
    // Must come before bars.anyShown is read below, because draw() sets the visibility it checks.
    for (const group of [entries, settings, bars]) group.draw(states);
    this.gameSettings.visible = this.gameSettingBars.visible = this.separatorSettings.visible = seated;
    this.buttonSettings.visible = seated && !states.isTournament && bars.anyShown;
    this.buttonOpen.icon = BUTTON_ICON + settings.mood(states);
  }

  private eventListenerStates(_type: string, states: ActionsStates, { action }: ActionData): void {
    // Actions have the form "kind|id"; without a "|", id is undefined.
    const [kind, id] = action.split('|');
    if (id === ActionsConstants.WAIT_BB_STATE) return;
    this.refresh();
    // Other kinds redraw the items but leave the menu open.
    if (kind === PokerActions.AS_PLAYER_ACTIONS_STATE && !states.playerActionsActive) this.hide();
  }

  private eventListenerSettings(_type: string, _settings: unknown, keys: readonly string[] | null): void {
    // A null list matches nothing here, so neither the sound button nor the pins are redrawn for
    // it.
    if (keys?.includes(PokerSettings.VOLUME_MUTE)) this._groups?.entries.drawSound();
    if (keys?.some(key => STANDING_ANSWERS.includes(key))) this.refresh();
  }
}

Interfaces.mark(
  GameSettingsPanelMobile,
  'IFocused',
  'IGameSettings',
  'IGameInfoDependent',
  'IActionElement',
  'IBackTarget',
);
