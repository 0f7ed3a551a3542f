/*
 * Creates the elements of a player's statistics panel and fills them from the seat, table details
 * and currencies in its data. createParts builds the elements once and gives them names, skins and
 * formats. drawProperties then decides what is visible, writes times, statistics and player data,
 * and finally adapts the parts to the orientation. That last step reads the visibility set before
 * it, so the order matters. Positions are left to layouts, apart from the vertical separator,
 * which placeSeparator derives from its neighbours.
 */
import { TButton } from '../../controls/buttons/TButton';
import { AvatarIcon } from '../../controls/images/AvatarIcon';
import { Label } from '../../controls/labels/Label';
import { ValueLabelH } from '../../controls/labels/ValueLabelH';
import { ValueLabelV } from '../../controls/labels/ValueLabelV';
import { VariableIcon } from '../../controls/states/VariableIcon';
import { Direction } from '../../core/geometry/Direction';
import { AppSettings } from '../../core/settings/AppSettings';
import { OnServerSettings } from '../../core/settings/OnServerSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { RootContainer } from '../../display/objects/RootContainer';
import { DeviceOrientation } from '../../display/stage/DeviceOrientation';
import { Resolution } from '../../display/stage/Resolution';
import { FormatService } from '../../format/FormatService';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { Background } from '../../framework/components/Background';
import { Content } from '../../framework/components/Content';
import type { HudInfo, SeatRecord } from '../../net/parsers/table/GameStateDataParser.seats';
import { Countries } from '../../net/vocabulary/players/Countries';
import { HudLucks, HudStats } from '../../net/vocabulary/tables/HudNames';
import { NetworkServices } from '../../services/NetworkServices';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import { money, type Cash } from '../../wording/texts';
import { PokerClasses } from '../contracts/PokerClasses';
import { SeatConstants as S } from '../contracts/SeatConstants';
import type { GameDetails } from '../contracts/tableInfo';
import { operatorText } from '../game/subjects/messages';
import { appearanceOf } from '../seats/occupant';
import { HudAwardsInfo } from './HudAwardsInfo';
import { HudGameStyleInfo } from './HudGameStyleInfo';
import { HudPart } from './HudPart';
import { HudPlayerNote } from './HudPlayerNote';
import { HudProgress } from './HudProgress';
import { handsTexts, stackText, statOf, winText } from './hudTexts';

/**
 * One progress ring is created for each entry, and the entry's id also selects its skin, its
 * caption and its value.
 */
const STATS_PRIORITY = [HudStats.VPIP, HudStats.PFR, HudStats.THREE_BET_PF, HudStats.AFQ];
const NOTE_LINES = { portrait: 3, landscape: 5 };
const SEPARATOR_WIDTH = 2;
const SEPARATOR_PADDING = 18;

const permitted = (name: string) => ClientPermissions.checkPermission(name);

/** Data of the panel, with the keys that it has under the table's data root. */
export interface HudData {
  /**
   * Without a seat or its player, the optional reads in drawProperties fall back to hidden or
   * empty elements.
   */
  readonly seat?: SeatRecord | undefined;
  readonly details?: GameDetails | undefined;
  /** The currency of the table, and the one of its stacks. */
  readonly cash?: Cash | undefined;
  readonly playMode?: Cash | undefined;
}

/** Elements of the statistics panel, and how they show a player's data. Layouts find them by their names. */
export abstract class HudContents extends HudPart {
  readonly content = new Content();
  readonly background = new Background();
  readonly statsProgress = Object.fromEntries(STATS_PRIORITY.map(id => [id, new HudProgress()]));
  readonly separatorVertical = new Background();
  readonly separatorHorizontal = new Background();
  readonly avatar = new AvatarIcon();
  readonly stack = new Label();
  readonly knockout = new Label();
  readonly location = new VariableIcon();
  readonly playerLevelName = new Label();
  readonly nickname = new Label();
  readonly sessionStartTime = new ValueLabelH();
  readonly iconStopwatch = new Background();
  readonly sessionPassedTime = new Label();
  readonly handStats = new ValueLabelV();
  readonly winStats = new ValueLabelV();
  readonly buyInStats = new ValueLabelV();
  readonly buttonMute = new TButton();
  readonly buttonBuddy = new TButton();
  readonly awardsInfo = new HudAwardsInfo();
  readonly playerNote = new HudPlayerNote();
  /**
   * Set by createParts, so it is undefined until then.
   */
  playerLevel: (RootContainer & { level: number }) | undefined;
  /** Only if the operator provides descriptions of playing styles. */
  gameStyleInfo: HudGameStyleInfo | undefined;

  protected _data: HudData = {};

  /**
   * Computed on each read, because gameStyleInfo appears only in createParts, and only with
   * permission.
   */
  protected get blocks() {
    return [this.playerNote, this.awardsInfo, ...(this.gameStyleInfo ? [this.gameStyleInfo] : [])];
  }

  /** True if the player can write a note, mute and add a friend for this seat. */
  protected get editable(): boolean {
    // False for an empty seat, for the user's own seat and for a player whose identity is hidden
    // at this table.
    const { seat, details } = this._data;
    return !!seat?.playerInfo && !seat.me && !appearanceOf(seat.playerInfo, details).anonymous;
  }

  /** Without its wide blocks, the panel always uses the portrait layout. */
  protected get arrangement(): string {
    // Depends on visibility, so it is reliable only after drawProperties has updated the note and
    // the style block.
    return this.playerNote.visible || this.gameStyleInfo?.visible
      ? Resolution.orientation
      : DeviceOrientation.PORTRAIT;
  }

  /**
   * Must run before the first drawProperties, which relies on the names, formats and styles given
   * here.
   */
  protected createParts(): void {
    const { skin, format, style, theme, content } = this;
    // Properties are assigned before the part is added, so it has its skin and style when it
    // enters the content. The part is returned with its own type, which lets callers store it.
    const add = <T extends RootContainer | Label>(name: string, part: T, properties: object): T =>
      content.addChild(Object.assign(part, { name }, properties));
    const line = (field: string) => ({ format: `${format}.${field}`, isAutoSize: true, wordWrap: false });
    // Without a key the caption stays empty, for a caption that depends on the data.
    const pair = (label: string, value: string, key = '') => ({
      style,
      isAutoSize: true,
      labelFormat: `${format}.${label}`,
      valueFormat: `${format}.${value}`,
      labelData: key && `{locale|${key}}`,
    });
    // Appends to the panel's own style and skin names, so a block follows the theme of the panel.
    const block = (ownStyle: string, ownSkin: string, field: string) => ({
      style: style + ownStyle,
      skin: skin + ownSkin,
      format: `${format}.${field}`,
    });

    // Starts transparent and invisible. Neither createParts nor the drawing methods here reveal
    // it.
    this.addChild(Object.assign(content, { alpha: 0, visible: false }));
    // Added first, so it lies behind all other parts.
    add('background', this.background, { skin: `${skin}Background`, clickable: true });
    for (const [id, ring] of Object.entries(this.statsProgress)) {
      // A theme may have a separate colour for each ring.
      const own = this.hasSource(`${skin}Progress${id}Active`) ? id : '';
      const labelData = `{locale|STR_HUD_STAT_${id}}`;
      // Without a skin of its own, own is empty and the ring uses the shared progress skin.
      add(`ring${id}`, ring, { ...block('Progress', `Progress${own}`, 'progress'), labelData });
    }
    add('separatorVertical', this.separatorVertical, { skin: `${skin}SeparatorVertical` });
    add('separatorHorizontal', this.separatorHorizontal, { skin: `${skin}SeparatorHorizontal` });
    add('avatar', this.avatar, {
      style,
      borderSkin: `${skin}AvatarBorder`,
      backgroundSkin: `${skin}AvatarBg`,
      maskConfig: this._configurator!.string('maskConfigAvatar'),
    });
    this.playerLevel = add('playerLevel', ObjectBuilder.createComponent('PlayerLevelIcon'), { theme });
    add('stack', this.stack, line('stack'));
    // The parameter is filled in by drawPlayer with the bounty.
    add('knockout', this.knockout, {
      ...line('knockout'),
      labelFormat: '{locale|STR_HUD_KNOCKOUT|%0}',
      labelParams: [''],
    });
    // Hidden, with a neutral state, until drawPlayer finds a flag for the player's country.
    add('location', this.location, { state: '0', skin: PokerClasses.IMG_GUI_FLAGS, visible: false });
    add('playerLevelName', this.playerLevelName, line('levelName'));
    add('nickname', this.nickname, line('nickname'));
    add('sessionStartTime', this.sessionStartTime, pair('started', 'time', 'STR_HUD_STARTED'));
    add('iconStopwatch', this.iconStopwatch, { skin: 'iconStopwatch' });
    add('sessionPassedTime', this.sessionPassedTime, line('time'));
    // No caption key here: drawStatistics sets the caption together with the value.
    add('handStats', this.handStats, pair('statName', 'statValue'));
    add('winStats', this.winStats, pair('statName', 'statValue', 'STR_HUD_STAT_WON'));
    add('buyInStats', this.buyInStats, pair('statName', 'statValue', 'STR_HUD_STAT_BUYIN'));
    add('buttonMute', this.buttonMute, { skin: `${skin}Button`, style: `${style}Options` });
    add('buttonBuddy', this.buttonBuddy, { skin: `${skin}Button`, style: `${style}Options` });
    add('awardsInfo', this.awardsInfo, { ...block('Awards', 'AwardsInfo', 'awardsInfo'), vertical: false });
    add('playerNote', this.playerNote, block('', 'PlayerNote', 'playerNote'));
    // Without this permission the block is never created, so every use of gameStyleInfo has to
    // check for it.
    if (permitted(Permissions.ORVANE_FEATURES_HUD))
      this.gameStyleInfo = add('gameStyleInfo', new HudGameStyleInfo(), block('', 'Style', 'gameStyleInfo'));
  }

  override drawProperties(): void {
    const { editable, skin, buttonBuddy, buttonMute } = this;
    const { hud, playerInfo: player } = this._data.seat ?? {};
    // Both conditions are needed: buddies must be enabled and not hidden.
    const buddies = !permitted(Permissions.HIDE_BUDDIES) && permitted(`${Permissions.BUDDIES_ENABLED}[!]`);
    // Set early, because the arrangement further down depends on whether the note is visible.
    this.playerNote.visible = buttonMute.visible = editable;
    buttonBuddy.visible = editable && buddies;
    buttonBuddy.icon = skin + (player?.buddy ? S.ICON_REMOVE_BUDDY : S.ICON_ADD_BUDDY);
    // Icon and action are chosen by the same flag, so a button always does what its icon shows.
    buttonBuddy.action = player?.buddy ? S.ACTION_REMOVE_BUDDIES : S.ACTION_ADD_BUDDIES;
    buttonMute.icon = skin + (player?.muted ? 'IconUnMute' : 'IconMute');
    buttonMute.action = player?.muted ? S.ACTION_UNMUTE_PLAYER : S.ACTION_MUTE_PLAYER;
    const ways = hud?.gameStyle;
    // A playing style counts only together with an aggression, but luck that isn't neutral is
    // enough on its own to show the block.
    const hasWays = !!ways && (!!(ways.gameStyle && ways.aggression) || ways.luck !== HudLucks.NEUTRAL);
    if (this.gameStyleInfo) this.gameStyleInfo.visible = hasWays;
    this.awardsInfo.visible = !!player?.awards;
    this.drawTime(hud?.sessionStartTime);
    this.drawStatistics(hud?.stats);
    // Without a player, the name, avatar and stack keep their previous values.
    if (player) this.drawPlayer(player);
    // Has to come last, since it reads the visibility of the stopwatch, figures, rings and blocks
    // set above.
    this.updateOrientationDependencies();
  }

  protected updateOrientationDependencies(): void {
    const portrait = this.arrangement === DeviceOrientation.PORTRAIT;
    const figures = [this.handStats, this.winStats, this.buyInStats];
    // In portrait, rings and blocks also count as content to divide. In landscape only the three
    // figures do.
    const divided = portrait ? [...figures, ...Object.values(this.statsProgress), ...this.blocks] : figures;
    this.separatorVertical.visible = !portrait;
    this.separatorHorizontal.visible = divided.some(part => part.visible);
    // The start time needs both a known session start, shown by the stopwatch, and the portrait
    // layout.
    this.sessionStartTime.visible = portrait && this.iconStopwatch.visible;
    if (this.gameStyleInfo) this.gameStyleInfo.openDirection = portrait ? Direction.TOP : Direction.BOTTOM;
    for (const figure of figures) figure.hAlign = portrait ? Direction.CENTER : Direction.LEFT;
    this.playerNote.lineCount = portrait ? NOTE_LINES.portrait : NOTE_LINES.landscape;
  }

  protected placeSeparator(): void {
    const { awardsInfo: awards, gameStyleInfo: ways, separatorVertical: separator } = this;
    // The separator stands left of the first visible wide block: awards, then the style block,
    // then the note. With awards at x 300 it goes to 300 - 2 = 298. Without them, a style block at
    // 318 gives 318 - 18 - 2 = 298 as well.
    const edge = awards.visible
      ? awards.x
      : ((ways?.visible && ways.x) || this.playerNote.x) - SEPARATOR_PADDING;
    // Reads the height of the content and the positions of the blocks, so call this after they
    // have been placed.
    separator.setSize(SEPARATOR_WIDTH, this.content.height);
    separator.x = edge - SEPARATOR_WIDTH;
  }

  private drawTime(start: number | undefined): void {
    // A start of 0 or undefined means no session time. The visibility of sessionStartTime is
    // decided later, along with the orientation.
    this.iconStopwatch.visible = this.sessionPassedTime.visible = !!start;
    this.sessionStartTime.valueData = start ? `{date|#sessionStartDate|${start}}` : '';
    this.sessionPassedTime.dataLabel = start ? `%DU%1000%{tableSessionTime|$$time|${start}}` : '';
  }

  private drawStatistics(stats: HudInfo['stats']): void {
    const { handStats, winStats, buyInStats } = this;
    const { cash } = this._data;
    // A missing statistic is undefined and hides its element, while a real 0 is shown.
    const [hands, won, buyIn] = [HudStats.HANDS, HudStats.WON, HudStats.BUYIN].map(id => statOf(stats, id));
    // Caption and value both come from handsTexts, so they always describe the same figures.
    [handStats.labelData, handStats.valueData] = handsTexts(stats);
    handStats.visible = hands !== undefined;
    winStats.valueData = winText(won ?? 0, cash, this.format);
    winStats.visible = won !== undefined;
    // Shows an empty value instead of formatting a missing amount. Unlike the winnings, a buy-in
    // has no fallback of 0.
    buyInStats.valueData = buyIn === undefined ? '' : FormatService.format('currency', buyIn, cash?.mode);
    buyInStats.visible = buyIn !== undefined;
    for (const [id, ring] of Object.entries(this.statsProgress)) {
      const value = statOf(stats, id);
      ring.progressValue = value ?? 0;
      // The text is rounded down, but the ring keeps the exact value: 23.8 fills the ring to 23.8
      // and reads 23.
      ring.valueData = String(Math.floor(value ?? 0));
      ring.visible = value !== undefined;
    }
  }

  private drawPlayer(player: NonNullable<SeatRecord['playerInfo']>): void {
    const { details, cash, playMode } = this._data;
    const { nick, fallbackAvatar } = appearanceOf(player, details);
    this.nickname.label = nick;
    // An empty avatar also falls back to the system picture that appearanceOf selects.
    this.avatar.imageUrl = player.avatar || NetworkServices.avatars.systems[fallbackAvatar]?.imageId;
    // Uses playMode, the currency of the stacks, whereas the bounty below uses the currency of the
    // table.
    this.stack.labelFormat = stackText(player.chips, playMode, details);
    this.knockout.visible = !!player.knockouts;
    // The bounty stays empty until the currency is known.
    this.knockout.labelParams = [cash && player.knockouts ? money(player.knockouts.bounty, cash) : ''];

    // The country is shown only if the player has a nickname or isn't anonymous, and the operator
    // doesn't hide countries.
    const named = (player.nickname || !player.anonym) && !permitted(Permissions.HIDE_COUNTRY);
    const flag = named ? Countries.instance.getCountryIdByCode(player.location?.countryId ?? '') : '';
    this.location.visible = !!flag;
    // An empty flag isn't written as a state. The icon is hidden and keeps its last one.
    if (flag) this.location.state = flag;

    // A level of "12" becomes 12. A missing or unreadable one becomes 0.
    const level = Number(player.level) || 0;
    const levels =
      AppSettings.boolean(OnServerSettings.SHOW_VIP_LEVELS) &&
      permitted(Permissions.ORVANE_FEATURES_PLAYER_CP_LEVEL);
    // The server setting, the permission and a level of the player are all needed.
    const visible = levels && !!player.level;
    // A level that has an image shows its configured name, any other the general level caption.
    const known = ClientAppearanceManager.getLevelImageId(level);
    const labelFormat = known
      ? operatorText(ClientAppearanceManager.getLevelName(level))
      : '{locale|STR_LEVEL}';
    if (this.playerLevel) Object.assign(this.playerLevel, { visible, level });
    // Icon and name share one visibility, so they appear and disappear together.
    Object.assign(this.playerLevelName, { visible, labelFormat });
  }
}
