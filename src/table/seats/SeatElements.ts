/*
 * Builds the display tree of one seat, keeps the objects handed over by the table, and decides
 * when the seat is laid out again. `configurate` creates the optional elements that permissions
 * and style allow, stacks them in containers, and creates the layout last. The setters for table
 * layout, bounds, orientation and position store their value and end in `refreshLayout`, which
 * does nothing while the layout is locked or not yet created. Otherwise it renews the layout id,
 * redraws the layout and calls `drawLayout`, which places what depends on the layout's areas. Game
 * details must be set before `configurate`, which reads them for the knockout mode and the cross.
 */
import type { Container } from 'pixi.js';
import type { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import { TButton } from '../../controls/buttons/TButton';
import type { BoundsRect } from '../../controls/content/BoundsRect';
import { AvatarIcon } from '../../controls/images/AvatarIcon';
import { VariableIcon } from '../../controls/states/VariableIcon';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Visibility } from '../../display/objects/Visibility';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import type { QVComponent } from '../../framework/components/QVComponent';
import type { LayoutNode } from '../../framework/layout/LayoutNode';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { CAKeyAnimation } from '../../net/vocabulary/appearance/CAKeyAnimation';
import { KnockoutTypes } from '../../net/vocabulary/tournaments/KnockoutTypes';
import type { LayoutPositions } from '../contracts/LayoutPositions';
import type { IDistributor, ITableLayout } from '../contracts/markers';
import { PokerClasses } from '../contracts/PokerClasses';
import { SeatConstants } from '../contracts/SeatConstants';
import type { GameDetails, GameStatus } from '../contracts/tableInfo';
import { BallonAwardIcons } from './informers/BallonAwardIcons';
import { BustedCross } from './informers/BustedCross';
import { KnockoutLabel } from './informers/KnockoutLabel';
import { SeatHud } from './informers/SeatHud';
import type { SeatPopout } from './informers/SeatPopout';
import { SpecialIcons } from './informers/SpecialIcons';
import { SeatActionLabel } from './SeatActionLabel';
import { SeatTimer } from './SeatTimer';

const STYLE = 'ballon';
const FONTS = PokerClasses.BALLON_FONTS_STYLE;
const LEVEL_ICON = 'PlayerLevelIcon';

/** Makes an element ignore input. */
const passive = <T extends object>(element: T, properties: Partial<T> = {}): T =>
  Object.assign(element, properties, { clickable: false });

const permitted = (name: string) => ClientPermissions.instance.check(name);

/**
 * Elements of a seat and their layout. Each seat has the size of the table, and its layout places the
 * elements at the seat's position. Layouts and animations use the public fields.
 */
export abstract class SeatElements extends ComplexQVComponent {
  static readonly STYLE = STYLE;

  readonly takeSeat = Object.assign(new TButton(), {
    name: 'takeSeat',
    skin: SeatConstants.SKIN_BUTTON_TAKE_SEAT as string,
    style: STYLE,
    hideLabel: true,
  });
  readonly ballon: Background = Object.assign(new Background(), { skin: SeatConstants.SKIN_BALLON });
  readonly timer = passive(new SeatTimer(), { skin: SeatConstants.SKIN_BALLON_TIMER });
  readonly avatarEntity = passive(new AvatarIcon(), { backgroundSkin: 'ballonAvatarBackground' });
  /** Frame of the avatar. */
  readonly avatar: Background = Object.assign(new Background(), { skin: SeatConstants.SKIN_BALLON_AVATAR });
  readonly avatarDisabled = passive(new Background(), {
    skin: 'ballonAvatarDisabled',
    style: `${STYLE}AvatarDisabled`,
  });
  readonly noteEntity = passive(new VariableIcon(), {
    statesMap: '0|1|2|3|4|5|6|7|8',
    skin: SeatConstants.ICON_NOTE_BALLON,
    style: `${STYLE}Note`,
  });
  /**
   * Of the two labels, only this one has a `stateSkin`, so only it gets the extra background while
   * dimmed.
   */
  readonly labelBalance = passive(new SeatActionLabel(), {
    isAutoSize: true,
    skin: 'ballonGroundBalanceNormal',
    stateSkin: 'ballonGroundBalanceStateBg',
    style: `${STYLE}Balance`,
    format: `${FONTS}.${PokerClasses.BALLON_BALANCE}`,
    actionFormat: `${FONTS}.${PokerClasses.BALLON_CLIP_ACTION}`,
  });
  readonly labelNick = passive(new SeatActionLabel(), {
    isAutoSize: true,
    skin: 'ballonGroundNick',
    style: `${STYLE}Nick`,
    format: `${FONTS}.${PokerClasses.BALLON_NICK}`,
  });
  readonly knockoutEntity = passive(new KnockoutLabel(), {
    style: STYLE,
    skin: 'bgTableKnockout',
    format: `${FONTS}.knockout`,
  });
  /**
   * Stays undefined without the permission, so users of this field and of the two below must check
   * it.
   */
  playerLevelEntity: (QVComponent & { level: number }) | undefined;
  awardIcons: BallonAwardIcons | undefined;
  throwableTargetBg: Background | undefined;

  /** The seat number of the server. */
  seatIndex = -1;
  /** Together with `tableIndex`, the prefix of this position's rectangles in the layout. */
  layoutId = '';
  /** A layer above all seats, for elements that may overlap other seats. */
  sameLevel: InteractiveContainer | undefined;
  tableBounds: BoundsRect | undefined;

  protected readonly infoCont = new Content();
  /** Contains cards and bets. */
  protected readonly activeCont = new Content();
  /**
   * Lies inside `infoCont`, between the avatar and the ballon, so the timer can be hidden without
   * touching its neighbours.
   */
  protected readonly timerCont = new Content();
  protected readonly specialIconsCont = new Content();
  protected readonly specialIcons = new SpecialIcons();
  protected readonly cross = new BustedCross();
  protected hud: SeatHud | undefined;
  protected chatPopout: SeatPopout | undefined;
  protected interactionLevel: unknown;
  protected details: GameDetails | undefined;
  protected status: GameStatus | undefined;
  protected positions: LayoutPositions | undefined;
  protected soundPlayer: SimpleSoundPlayer | undefined;
  protected cardDistributor: IDistributor | undefined;
  /**
   * -1 means no position yet. The first real position, even 0, therefore counts as a change.
   */
  private _tableIndex = -1;
  /**
   * Starts locked, so that setters called during the setup only store their values. The first
   * layout needs `lockLayout = false`.
   */
  private _lockLayout = true;
  private orientation = '';
  private gameId = '';

  constructor() {
    super();
    this.style = STYLE;
    // In PixiJS, "auto" containers emit no pointer events themselves, but interactive children
    // still do. A seat is as large as the table and would otherwise be a target far from its own
    // elements.
    for (const container of [this, this.infoCont, this.activeCont, this.timerCont])
      container.eventMode = 'auto';
    this.specialIconsCont.clickable = false;
    this.noteEntity.visibility.process(Visibility.SETTING, false);
    this.timerCont.visibility.process(Visibility.ANIMATION, false);
  }

  abstract get showAvatars(): boolean;
  abstract getSeatLayoutId(): string;

  override get lockInteraction(): boolean {
    return false;
  }

  override destructor(): void {
    // The bounds come from the table and may outlive the seat, so the listener has to go while the
    // reference is still set.
    this.tableBounds?.removeEvent(SimpleCall.RESIZE, this.placeGameStyleIcon, this);
    // The hud object and the cross are not added as children here, only the hud's icons are. They
    // are therefore destroyed explicitly.
    this.hud?.destructor();
    this.cross.destructor();
    this.chatPopout?.destructor();
    super.destructor();
    this.details = this.status = this.tableBounds = this.sameLevel = this.interactionLevel = undefined;
  }

  /**
   * The order matters. The icons need the containers filled by the first step, and the reordering
   * looks up elements and icons made by the first two. The layout comes last, and until it exists
   * `refreshLayout` returns at once.
   */
  override configurate(): void {
    super.configurate();
    this.configurateElements();
    this.configurateIcons();
    this.configuratePositions();
    this._layout = new TreeLayout(this.getSeatLayoutId(), this, this.theme);
  }

  // Objects from the table

  setTipsContainer(interactionLevel: unknown, sameLevel: InteractiveContainer): void {
    this.interactionLevel = interactionLevel;
    this.sameLevel = sameLevel;
  }

  setSoundPlayer(player: SimpleSoundPlayer): void {
    this.soundPlayer = player;
  }

  setCardDistributor(distributor: IDistributor): void {
    this.cardDistributor = distributor;
  }

  setGameInfo(details: GameDetails, status: GameStatus): void {
    this.details = details;
    this.status = status;
  }

  /**
   * Has no check for equal values, so each call causes a new layout if the seat is unlocked.
   */
  setTableLayout({ positions, gameId }: ITableLayout): void {
    this.positions = positions;
    this.gameId = gameId;
    this.refreshLayout();
  }

  setTableBounds(bounds: BoundsRect): void {
    if (bounds === this.tableBounds) return;
    // The old bounds must be released first, or their resizes would still move the icon of this
    // seat. The two labels manage their own listeners in the same way.
    this.tableBounds?.removeEvent(SimpleCall.RESIZE, this.placeGameStyleIcon, this);
    this.tableBounds = this.knockoutEntity.tableBounds = bounds;
    bounds.addEvent(SimpleCall.RESIZE, this.placeGameStyleIcon, this);
    this.labelBalance.setTableBounds(bounds);
    this.labelNick.setTableBounds(bounds);
    this.refreshLayout();
  }

  setOrientation(orientation: string): void {
    if (orientation === this.orientation) return;
    this.orientation = orientation;
    this.refreshLayout();
  }

  /** The position where the seat is drawn, after the seats were rotated. */
  get tableIndex(): number {
    return this._tableIndex;
  }

  set tableIndex(value: number) {
    if (value === this._tableIndex) return;
    this._tableIndex = value;
    this.refreshLayout();
  }

  /** Stops layout updates while several properties are set. */
  get lockLayout(): boolean {
    return this._lockLayout;
  }

  set lockLayout(value: boolean) {
    if (value === this._lockLayout) return;
    this._lockLayout = value;
    // When the lock is set, this call returns immediately. When it is released, it makes one
    // layout for everything that changed meanwhile.
    this.refreshLayout();
  }

  // Layout

  get layout(): TreeLayout | undefined {
    return this._layout;
  }

  get gameStyleIcon() {
    return this.hud?.gameStyleIcon;
  }

  get luckIcon() {
    return this.hud?.luckIcon;
  }

  get throwableAroundArea(): LayoutNode | undefined {
    return this._layout?.getLayoutNode('throwableAroundArea');
  }

  get emojiAroundArea(): LayoutNode | undefined {
    return this._layout?.getLayoutNode('emojiAroundArea');
  }

  get gameStyleIconSpotLeft(): LayoutNode | undefined {
    return this._layout?.getLayoutNode('gameStyleLeft');
  }

  get gameStyleIconSpotRight(): LayoutNode | undefined {
    return this._layout?.getLayoutNode('gameStyleRight');
  }

  refreshLayout(): void {
    if (this._lockLayout || !this._layout) return;
    // Orientation "portrait" and game id "7" give "PORTRAIT_7". The id must be renewed before the
    // redraw, because the layout finds its rectangles with it. With both parts empty it is "_", so
    // the check for an empty id in `drawLayout` only stops calls before the first refresh.
    this.layoutId = `${this.orientation.toUpperCase()}_${this.gameId}`;
    this._layout.redraw(true);
    this.drawLayout();
  }

  override drawLayout(): void {
    if (this._lockLayout || !this._layout || !this.layoutId) return;
    this.chatPopout?.hide(true);
    // The layout gets its size before the steps below, because the icon and the cross are placed
    // from the bounds of its nodes.
    this._layout.setSize(this.width, this.height);
    this.knockoutEntity.invalidateSize();
    this.awardIcons?.drawIconsLayout();
    this.placeGameStyleIcon();
    // The cross is centred on this area in the coordinates of the seat's parent, hence the added
    // seat position. A seat at x 10 with an area at x 100 and width 60 gives 10 + 100 + 30 = 140.
    // Without the area, the cross keeps its old position.
    const area = this.throwableAroundArea?.bounds;
    if (area)
      this.cross.spine.setPosition(this.x + area.x + area.width / 2, this.y + area.y + area.height / 2);
    this.cross.spine.scale.set(AppInfo.mobile ? 1 : Resolution.constrainScale);
    this.drawSeatsLayout();
  }

  /** Called after each layout. Subclasses place their own elements here. */
  protected drawSeatsLayout(): void {}

  // Building

  protected configurateElements(): void {
    const style = this._configurator!;
    if (style.exist('maskConfigAvatar')) this.avatarEntity.maskConfig = style.string('maskConfigAvatar');
    if (style.boolean('useThrowableTargetBg')) {
      this.throwableTargetBg = passive(new Background(), {
        skin: 'throwableTargetBg',
        visible: false,
        alpha: 0,
      });
    }
    // Permissions are read only while the seat is configured. A later change does not add or
    // remove these elements.
    if (permitted(Permissions.ORVANE_FEATURES_HUD)) this.hud = new SeatHud(STYLE);
    if (permitted(Permissions.ORVANE_FEATURES_PLAYER_AWARDS)) {
      const defaultAwardIndex = style.number('defaultAwardIndex');
      this.awardIcons = Object.assign(new BallonAwardIcons(), { style: STYLE, limit: 1, defaultAwardIndex });
    }
    if (permitted(Permissions.ORVANE_FEATURES_PLAYER_CP_LEVEL)) {
      this.playerLevelEntity = passive(ObjectBuilder.createComponent(LEVEL_ICON));
      this.playerLevelEntity?.visibility.process(Visibility.SETTING, false);
    }

    // Either entry may be undefined. The label hides these icons through their alpha, which leaves
    // their visibility settings alone.
    this.labelBalance.marks = [this.playerLevelEntity, this.awardIcons];

    // Skips elements that were not created. The order of the arguments is the drawing order, with
    // later ones on top.
    const fill = (container: Container, ...children: (Container | undefined)[]) => {
      for (const child of children) if (child) container.addChild(child);
    };
    fill(this.timerCont, this.timer);
    fill(this.specialIconsCont, this.playerLevelEntity);
    // From back to front: picture, frame, cover of a disabled avatar, timer, ballon. The style may
    // still change this order in `configuratePositions`.
    fill(this.infoCont, this.avatarEntity, this.avatar, this.avatarDisabled, this.timerCont, this.ballon);
    fill(
      this.infoCont,
      this.noteEntity,
      this.specialIconsCont,
      this.labelNick,
      this.labelBalance,
      this.awardIcons,
    );
    // The knockout element is above the button, and the button is above cards and bets. The icons
    // of the hud follow on top of all of them.
    fill(this, this.throwableTargetBg, this.infoCont, this.activeCont, this.takeSeat, this.knockoutEntity);
    fill(this, this.luckIcon, this.gameStyleIcon);

    const { details } = this;
    this.knockoutEntity.setMode(details?.mode ?? '', details?.pocket ?? '');
    this.cross.spine.theme = this.theme;
    // Only tournaments choose an animation for the cross. Code added below this line would not run
    // for other games.
    if (!details?.isTournament) return;
    // A missing knockout type counts as a tournament without bounties.
    const hasBounties = details.knockoutType && details.knockoutType !== KnockoutTypes.KNOCKOUT_NONE;
    this.cross.spine.serverId = hasBounties ? CAKeyAnimation.BUSTED_KO : CAKeyAnimation.BUSTED_NON_KO;
  }

  protected configurateIcons(): void {
    this.specialIcons.create(this._configurator!.node('specialIcons'));
    // All icons start in this container. Those named in the style's "addChildAt" node are moved
    // out of it by the next step.
    for (const view of this.specialIcons.views) this.specialIconsCont.addChild(view);
  }

  /**
   * Changes the drawing order as defined in the style. "_avatar" is the field `avatar`, other names are
   * icons.
   */
  protected configuratePositions(): void {
    // Nodes are applied one after another, so each index refers to the order left by the moves
    // before it.
    for (const node of XPath.getChildren(this._configurator!.node('addChildAt'))) {
      const name = XPath.nodeName(node);
      const own: Container | undefined = name.startsWith('_')
        ? Reflect.get(Object(this), name.slice(1))
        : undefined;
      const element = own ?? this.specialIcons.views.find(view => view.name === name);
      // "myIndex" wins over "index", and 0 is used if both are missing.
      const index = XPath.number(node, '@myIndex', XPath.number(node, '@index', 0));
      // PixiJS rejects an index beyond the end of the child list, so it is limited. With 5
      // children, an icon with index 9 is inserted at 5. Names that match nothing are skipped.
      if (element) this.infoCont.addChildAt(element, Math.min(index, this.infoCont.numElements));
    }
  }

  /**
   * Places the icon at the side of the avatar that is inside the table. Without avatars, the layout places
   * it.
   */
  protected placeGameStyleIcon(): void {
    // Also runs when only the table bounds change, and returns while there is no layout, because
    // the left spot is then undefined.
    const [icon, left] = [this.gameStyleIcon, this.gameStyleIconSpotLeft];
    if (!icon || !left || !this.showAvatars) return;
    // If the table starts at x 40 and the left spot at x 25, the left spot is outside and the
    // right one is used. With the spot at x 60, the icon stays left. Without bounds, the edge is
    // 0.
    ((this.tableBounds?.x ?? 0) > left.bounds.x ? this.gameStyleIconSpotRight : left)?.bounds.apply(icon);
  }
}
