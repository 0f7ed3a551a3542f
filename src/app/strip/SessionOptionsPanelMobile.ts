/*
 * Builds a popout from a settings switch, menu buttons and one button for each session option, and
 * sizes itself from a tree layout. After creation, prepare() sets permissions, the switch and the
 * layout. refreshSessionOptions() then turns the table records into counts, shows or hides the
 * buttons and redraws. A redraw refreshes the measured bounds, whose "resize" event gives the
 * panel its own size and is passed on to the owner. Presses leave as "action" events, while show()
 * and hide() fade the content and raise "switch".
 */
import { gsap } from 'gsap';
import { TButton } from '../../controls/buttons/TButton';
import { BoundsRect } from '../../controls/content/BoundsRect';
import { PopoutBackground } from '../../controls/popouts/PopoutBackground';
import { capitalized } from '../../controls/popouts/popoutSides';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { ActionSupport } from '../../display/objects/ActionSupport';
import type { PopoutPlace } from '../../display/popout/PopoutLayouter';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { PokerActions as A } from '../../net/vocabulary/views/PokerActions';
import { SessionOptions as Option } from '../../sessions/table/SessionOptions';
import { IconSwitchBox } from './IconSwitchBox';
import { isCashStopped, sessionCounts } from './sessionCounts';

/**
 * The key of the setting. It also gives the switch its name and, capitalized, its icon.
 */
const AUTO_SWITCH = PokerSettings.TABLE_AUTO_SWITCH_TABLES;
const RESOLUTION_PADDING = new PixelPadding('20', '20', '20', '20');
const FADE_IN = 0.12;
const FADE_OUT = 0.08;

/**
 * The code picks the count from sessionCounts(), and the id becomes the box name, so "Stop" is
 * found as "sessionStop" in refreshSessionOptions(). Labels with %0 show the count, which arrives
 * through labelParams.
 */
const SESSION_BOXES: readonly (readonly [code: number, id: string, label: string, action: string])[] = [
  [
    Option.SIT_IN_CASH,
    'SitInCash',
    '{locale|STR_SESSION_OPTIONS_SIT_IN_CASH_MOBILE|%0}',
    A.AB_SESSION_OPTIONS_SIT_IN_CASH,
  ],
  [
    Option.SIT_IN_TOURNAMENT,
    'SitInTournaments',
    '{locale|STR_SESSION_OPTIONS_SIT_IN_TOURNAMENT_MOBILE|%0}',
    A.AB_SESSION_OPTIONS_SIT_IN_TOURN,
  ],
  [
    Option.SIT_IN_ALL,
    'SitInAll',
    '{locale|STR_SESSION_OPTIONS_SIT_IN_ALL_MOBILE}',
    A.AB_SESSION_OPTIONS_SIT_IN_ALL,
  ],
  [
    Option.SIT_OUT_ALL,
    'SitOut',
    '{locale|STR_SESSION_OPTIONS_SIT_OUT_ALL_MOBILE}',
    A.AB_SESSION_OPTIONS_SIT_OUT_ALL,
  ],
  [
    Option.STOP_CASH,
    'Stop',
    '{locale|STR_SESSION_OPTIONS_STOP_CASH_MOBILE|%0}',
    A.AB_SESSION_OPTIONS_STOP_CASH,
  ],
];

/**
 * An entry without a permission is shown to everyone. prepare() looks up each entry as "menu#"
 * plus its id, so the ids must be unique.
 */
const MENU = [
  { id: A.MB_LOBBY, label: '{locale|STR_CTRL_TABLECONTROL_BTN_LOBBY}' },
  {
    id: A.MB_LEAVE_TABLE,
    label: '{locale|STR_CTRL_TABLECONTROL_BTN_LEAVETABLE}',
    permission: Permissions.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW,
  },
];

/**
 * Panel of the strip, with actions for all tables and the ways to the lobby. Raises "action", "switch" and "resize".
 */
export class SessionOptionsPanelMobile extends ComplexQVComponent {
  // The layout uses these names.
  readonly active = new Content();
  readonly bgMain = new PopoutBackground();
  readonly sessionOptions = new Content();
  readonly separatorSessionOptions = new Background();
  readonly separatorSessionMenu = new Background();
  readonly auto = new BoundsRect();
  /**
   * Filled by addBox() under each box's name: "setting#…", "menu#…" or "session…". Renaming a box
   * also breaks the lookups by name in prepare() and refreshSessionOptions().
   */
  readonly boxes: Record<string, TButton> = {};
  /** Prefix of the parts' skins. */
  skin = '';

  private readonly _autoSwitch = new IconSwitchBox();
  private readonly _listening = new Subscriptions(this);
  private _opened = false;

  get opened(): boolean {
    return this._opened;
  }

  override configurate(): void {
    super.configurate();
    const { skin, active } = this;
    this.name = 'sessionOptions';
    // Starts closed, in line with _opened, so that the first show() fades in from nothing.
    Object.assign(active, { visible: false, alpha: 0 });
    Object.assign(this.bgMain, { skin: `${skin}SessionBg`, clickable: true });
    for (const separator of [this.separatorSessionOptions, this.separatorSessionMenu]) {
      separator.skin = `${skin}SeparatorHorizontal`;
      this.sessionOptions.addChild(separator);
    }
    // The background goes in first, so that it lies behind the buttons.
    this.addChild(active).addChild(this.bgMain, this.sessionOptions);
    this.createMenu();
    this.createSessionBoxes();
    // Must be in place before prepare(), because the first layout already refreshes the bounds and
    // may deliver the size.
    this._listening.on(this.auto, { [SimpleCall.RESIZE]: this.eventListenerBounds });
    this._listening.on(AppSettings.status, { [SimpleCall.REFRESH]: this.eventListenerSettingsChange });
    this._listening.on(Resolution.stage, { [ResolutionCall.ORIENTATION]: this.hide });
    // Needs the boxes of both create methods, since it looks them up by name without a check.
    this.prepare();
  }

  override destructor(): void {
    this._listening.clear();
    // Otherwise, a running fade would go on changing the content after the panel is gone.
    gsap.killTweensOf(this.active);
    this.auto.destructor();
    super.destructor();
  }

  /** Updates the panel, so that it can be measured. */
  prepare(): void {
    // Permissions arrive with the login, after the panel was created.
    for (const { id, permission } of MENU)
      this.boxes[`menu#${id}`]!.visible = !permission || ClientPermissions.checkPermission(permission);
    this._autoSwitch.selected = AppSettings.boolean(AUTO_SWITCH);
    // A theme can have a layout for one orientation. Without it, the common "SessionOptions"
    // layout is used in both.
    const id = `SessionOptions${Resolution.orientation}`;
    const wanted = TreeLayout.hasIdInSource(id, this.theme) ? id : 'SessionOptions';
    // The layout is built again only if its id changes. The old one must go first, because both
    // would arrange the same parts.
    if (this._layout?.id !== wanted) {
      this.dropLayout();
      this._layout = new TreeLayout(wanted, this, this.theme);
    }
    this.refreshSessionOptions();
  }

  /**
   * Shows a session button only if its option applies to at least one table. If there are no table
   * records at all, the whole group and both separators disappear.
   */
  refreshSessionOptions(): void {
    // The owner may call this before prepare() has created a layout.
    if (!this._layout) return;
    const records = Object.values(AppSettings.getRecords(Option.TABLE));
    const counts = sessionCounts(records);
    for (const part of [this.sessionOptions, this.separatorSessionOptions, this.separatorSessionMenu])
      part.visible = records.length > 0;
    for (const [code, id] of SESSION_BOXES) {
      // A code without an entry counts as zero. With a count of 2 for SIT_IN_CASH, the button is
      // visible and %0 becomes 2; with 0 it is hidden.
      const count = counts[code] ?? 0;
      Object.assign(this.boxes[`session${id}`]!, { visible: count > 0, labelParams: [count] });
    }
    this.boxes['sessionStop']!.selected = isCashStopped(records);
    // Needed because hidden and shown buttons change the length of the panel.
    this.drawLayout();
  }

  /** Updates all texts, even those of hidden buttons. */
  override invalidateComplexLabel(): void {
    for (const box of Object.values(this.boxes)) box.invalidateComplexLabel();
  }

  show(): void {
    this.setOpened(true);
  }

  hide(): void {
    this.setOpened(false);
  }

  setPopoutDirection(place: PopoutPlace): void {
    this.bgMain.setPopoutDirection(place);
  }

  getOutsidePadding(): PixelPadding {
    return RESOLUTION_PADDING;
  }

  override drawLayout(): void {
    super.drawLayout();
    // The order matters: the bounds must be measured after the layout has moved the parts. If they
    // changed, eventListenerBounds() takes over the new size.
    this._layout?.redraw(true);
    this.auto.refresh();
  }

  private setOpened(opened: boolean): void {
    // hide() is also called on orientation changes and by the owner's cleanup. Without this check,
    // each repeated call would raise another "switch".
    if (opened === this._opened) return;
    const { active } = this;
    this._opened = opened;
    // A fade in the other direction may still run, and its end would set the wrong visibility.
    gsap.killTweensOf(active);
    // The content must be visible before the fade in starts. When closing, it stays visible until
    // the fade ends.
    if (opened) Object.assign(active, { visible: true, alpha: 0 });
    const fade = { alpha: Number(opened), duration: opened ? FADE_IN : FADE_OUT, ease: 'none' };
    Resolution.registerAnimation(
      gsap.to(active, { ...fade, onComplete: () => void (active.visible = opened) }),
    );
    // Raised when the fade starts, not when it ends. `opened` already has the new value here.
    this.callEvent(SimpleCall.SWITCH);
  }

  private createMenu(): void {
    const { skin } = this;
    const style = `${this.style}SessionMenu`;
    const box = Object.assign(this._autoSwitch, {
      name: `setting#${AUTO_SWITCH}`,
      style,
      skin: `${skin}Switcher`,
      innerIcon: `${skin}Icon${capitalized(AUTO_SWITCH)}`,
      labelFormat: '{locale|STR_OPTIONS_AUTO_SWITCH_SHORT}',
      action: A.AS_GAME_SETTINGS,
    });
    // The selection is read at the time of the press and stored as text, "true" or "false".
    this.addBox(this.active, box, () => AppSettings.setRecord(AUTO_SWITCH, String(box.selected)));
    for (const { id, label } of MENU) {
      const button = this.createButton(`menu#${id}`, style, `${skin}Icon${capitalized(id)}`, label, id);
      this.addBox(this.active, button, () => this.raise(id, button));
    }
  }

  private createSessionBoxes(): void {
    const style = `${this.style}SessionOptions`;
    for (const [code, id, label, action] of SESSION_BOXES) {
      const box = this.createButton(`session${id}`, style, `${this.skin}SessionIcon${id}`, label, action);
      // A placeholder until refreshSessionOptions() sets the real count.
      box.labelParams = [0];
      this.addBox(this.sessionOptions, box, () => {
        // Sitting out everywhere also turns off the separate setting for sitting out on the
        // blinds. This happens before the action is raised, so listeners already find the new
        // value.
        if (code === Option.SIT_OUT_ALL)
          AppSettings.setRecord(Option.KEY + Option.SIT_OUT_CASH_ON_BLINDS, 'false');
        this.raise(action, box);
      });
    }
  }

  private createButton(
    name: string,
    style: string,
    icon: string,
    labelFormat: string,
    action: string,
  ): TButton {
    return Object.assign(new TButton(), {
      name,
      style,
      skin: `${this.skin}SessionButton`,
      icon,
      labelFormat,
      action,
    });
  }

  /**
   * Registers the box by its name and connects its press. The name must be set before this call,
   * or the box ends up under a wrong key.
   */
  private addBox(group: Content, box: TButton, pressed: () => void): void {
    this.boxes[box.name] = group.addChild(box);
    this._listening.on(box, { [SimpleCall.ACTION]: pressed });
  }

  private raise(action: string, button: TButton): void {
    this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(action, button));
  }

  private eventListenerBounds(): void {
    const { width, height } = this.auto;
    // Ignores empty or invalid bounds, such as before the first layout, and an unchanged size.
    // With 300 × 400 stored, another 300 × 400 raises nothing, while 300 × 420 is stored and
    // raises "resize".
    if (!(width > 0 && height > 0) || (width === this._width && height === this._height)) return;
    this._width = width;
    this._height = height;
    this.callEvent(SimpleCall.RESIZE);
  }

  private eventListenerSettingsChange(
    _type: string,
    _settings: unknown,
    keys: readonly string[] | null,
  ): void {
    // If `keys` is null, neither check applies and the panel stays as it is until the next
    // prepare().
    if (keys?.includes(AUTO_SWITCH)) this._autoSwitch.selected = AppSettings.boolean(AUTO_SWITCH);
    if (keys?.some(key => key.startsWith(Option.TABLE))) this.refreshSessionOptions();
  }
}

Interfaces.mark(SessionOptionsPanelMobile, 'IPopoutComponent');
