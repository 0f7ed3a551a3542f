/*
 * Lets the user pick a felt and a carpet, and shows the choice on a small table with five cards.
 * The offer method fills each selector from a settings node, and its listener updates the preview
 * and raises ACTION. The chosen skin is not stored here; that is left to whoever handles the
 * action. On each layout, drawLayout places the selectors beside the preview or above and below
 * it, and layOutTable then fits the table and cards to the carpet. Changes of the card settings
 * arrive through the REFRESH event and restyle the cards.
 */
import { Graphics } from 'pixi.js';
import { CardConstants } from '../../controls/cards/CardConstants';
import { CardsPool } from '../../controls/cards/CardsPool';
import type { MobileCard } from '../../controls/cards/MobileCard';
import { Label } from '../../controls/labels/Label';
import { SettingsIconSelector } from '../../controls/selectors/SettingsIconSelector';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Pixel } from '../../core/geometry/Pixel';
import { PixelSize } from '../../core/geometry/PixelSize';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { AppSettings } from '../../core/settings/AppSettings';
import { CardSetting } from '../../core/settings/CardSetting';
import { PokerSettings as S } from '../../core/settings/PokerSettings';
import { XPath } from '../../core/xml/XPath';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { DeviceOrientation } from '../../display/stage/DeviceOrientation';
import { unboundedAutoSizing } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';

/**
 * These keys serve twice: as names of the stored settings, and as the attribute that holds the
 * skin in each option.
 */
const SETTING_SKIN_TABLE = `${S.TABLE_SKIN_PREFIX}skinTable`;
const SETTING_SKIN_CARPET = `${S.TABLE_SKIN_PREFIX}skinCarpet`;
const CARD_SETTINGS: readonly string[] = [S.CARD_FOUR_COLORED, S.CARD_FACE, S.CARD_BACK];
const CARDS_VALUES = ['th', 'js', 'qd', 'kc', 'xx'];

const COLUMN_SIZE = new PixelSize('207', '500');
const ROW_SIZE = new PixelSize('721', '80');
const SEPARATOR = { width: 112, height: new Pixel('2 hl'), gap: 4 };
/**
 * Shape of the table in both layouts. The carpet has it only in the row layout, as beside the
 * column it fills the given height.
 */
const CARPET_ASPECT = 1024 / 600;
/**
 * Above 1, so the table reaches over the edges of the carpet. The mask clips the carpet alone.
 */
const TABLE_SCALE = 1.1;
/** Maximum width of the cards, as a part of the table's width. */
const CARDS_SHARE = 0.66;
/** Corner radius of the carpet. The same as for the panel around it. */
const CORNER = 10;
/** From this aspect ratio of the preview, the selectors are beside it. */
const SIDE_BY_SIDE = 1.33;

/** Selector for felts and carpets, with a preview of the table. Raises "action" with the setting. */
export class TableThemeSelector extends unboundedAutoSizing(ComplexQVComponent) {
  action = '';

  protected override _applyThemesProps = false;
  private readonly _carpet = new Background();
  private readonly _carpetShape = new Graphics();
  private readonly _table = new Background();
  private readonly _ground = new Background();
  private readonly _hand = new InteractiveContainer();
  private readonly _clothSelector = new SettingsIconSelector();
  private readonly _carpetSelector = new SettingsIconSelector();
  private readonly _clothLabel = new Label();
  private readonly _separator = new Background();
  private readonly _carpetLabel = new Label();
  private _cards: MobileCard[] = [];

  override destructor(): void {
    AppSettings.status.removeEvent(SimpleCall.REFRESH, this.eventSettingChanged, this);
    // The cards come from CardsPool, so they go back through it before the containers are
    // destroyed.
    for (const card of this._cards.splice(0)) CardsPool.destruct(card);
    super.destructor();
    // This shape is the mask of the carpet, so it goes only after the component that uses it.
    this._carpetShape.destroy();
  }

  override configurate(): void {
    super.configurate();
    const { theme } = this;
    const label = (key: string) => ({
      isAutoSize: true,
      format: 'systemLabelsFormats.tableColorLabel',
      labelFormat: `{locale|${key}}`,
    });
    Object.assign(this._carpet, { name: 'carpetPreview', theme });
    // The preview table takes the poker theme from the settings, while the other parts use the
    // theme of this component.
    Object.assign(this._table, { name: 'tablePreview', theme: `${AppSettings.string(S.THEME_POKER)}#poker` });
    Object.assign(this._ground, { theme, skin: 'settingsSelectorsBg' });
    Object.assign(this._separator, { theme, skin: 'separatorThemes' });
    Object.assign(this._clothLabel, label('STR_DLG_THEMES_WINDOW_CLOTH'));
    Object.assign(this._carpetLabel, label('STR_DLG_THEMES_WINDOW_CARPET'));
    // With -1, a stored felt that is not among the options leaves nothing selected. The carpet
    // selector falls back to its first option instead.
    this.offer(this._clothSelector, 'themesTable', 'settingTableColor', SETTING_SKIN_TABLE, this._table, -1);
    this.offer(
      this._carpetSelector,
      'themesCarpet',
      'settingCarpetColor',
      SETTING_SKIN_CARPET,
      this._carpet,
      0,
    );
    this._table.clickable = false;
    this._cards = CARDS_VALUES.map(value =>
      this._hand.addChild(Object.assign(CardsPool.create(), { value, size: CardConstants.SIZE_ULTRA })),
    );
    this.dressCards();
    this._carpet.mask = this._carpetShape;
    // The order is the drawing order: background, carpet, table, then the cards on top.
    this.addChild(
      this._ground,
      this._carpet,
      this._carpetShape,
      this._table,
      this._hand,
      this._clothSelector,
      this._carpetSelector,
    );
    this.addChild(this._clothLabel, this._separator, this._carpetLabel);
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventSettingChanged, this);
    this.drawLayout();
  }

  override get maxWidth(): number {
    return 0;
  }

  /**
   * A maximum set from outside becomes the actual width. Zero, or a value set before
   * configuration, is ignored.
   */
  override set maxWidth(value: number) {
    if (this._configured && value) this.width = value;
  }

  override drawLayout(): void {
    const { width, height: before, _configurator: style } = this;
    if (!width || !style) return;
    const column = { ...style.size('verticalSize', COLUMN_SIZE).convert(this.conv, this) };
    // Compares the space left of the column with the column's height. With a column of 207 by 500,
    // a width of 872 leaves 665, and 665 / 500 = 1.33 just places the selectors beside the
    // preview.
    const beside = (width - column.width) / column.height >= SIDE_BY_SIDE;
    this._clothLabel.visible = this._separator.visible = this._carpetLabel.visible = beside;
    if (beside) this.layOutColumn(column);
    else this.layOutRows(this.conv(style.size('horizontalSize', ROW_SIZE).height));
    // Must follow the column or row layout, because it reads the size and position they give the
    // carpet.
    this.layOutTable(this.paddingOf('cardsPadding').gap);
    // The layout methods set the height through renderSize. The event is raised only if it really
    // changed, so listeners are not called for nothing.
    if (this.height !== before) this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * Gives the carpet the space on the left and stacks both selectors with their labels on the
   * right. The component takes the height of the column.
   */
  private layOutColumn({ width, height }: { width: number; height: number }): void {
    const left = this.width - width;
    // Centres a part within the column and rounds up to whole pixels. With the column starting at
    // 665 and 207 wide, a part 112 wide lands at 665 + 47.5, so at 713.
    const centre = (part: { x: number; y: number; width: number }, y: number) =>
      Object.assign(part, { x: Math.ceil(left + (width - part.width) / 2), y: Math.ceil(y) });
    const {
      _clothLabel: clothLabel,
      _carpetLabel: carpetLabel,
      _clothSelector: cloths,
      _separator: separator,
    } = this;
    this.renderSize(this.width, height);
    Object.assign(this._carpet, { y: 0 }).setSize(left, height);
    Object.assign(this._ground, { x: left }).setSize(width, height);
    for (const selector of [cloths, this._carpetSelector]) selector.setSize(width, width);
    // The labels size themselves to their text, so they are redrawn before their width and height
    // are used.
    for (const label of [clothLabel, carpetLabel]) label.redraw();
    separator.setSize(SEPARATOR.width, this.conv(SEPARATOR.height));
    centre(clothLabel, clothLabel.height / 4);
    // From here each part is placed by the bottom edge of the one before, so the calls must keep
    // this order.
    centre(cloths, clothLabel.height);
    centre(separator, cloths.y + cloths.height + SEPARATOR.gap);
    centre(carpetLabel, separator.y + separator.height + SEPARATOR.gap);
    centre(this._carpetSelector, carpetLabel.y + carpetLabel.height);
  }

  /**
   * Stacks the felt selector, the carpet and the carpet selector over the full width. A width of
   * 721 gives a carpet 422 high, and with selectors 80 high the total is 582.
   */
  private layOutRows(rowHeight: number): void {
    const { width, _clothSelector: cloths, _carpet: carpet } = this;
    for (const selector of [cloths, this._carpetSelector]) selector.setSize(width, rowHeight);
    cloths.setPosition(0, 0);
    Object.assign(carpet, { y: Math.ceil(cloths.height) }).setSize(width, Math.round(width / CARPET_ASPECT));
    this._carpetSelector.setPosition(0, carpet.y + carpet.height);
    // Counts the height of the felt selector twice, which relies on both selectors having the same
    // height.
    this.renderSize(width, cloths.height * 2 + carpet.height);
    Object.assign(this._ground, { x: 0 }).setSize(width, this.height);
  }

  /** Centres the table on the carpet, and the cards on the table. */
  private layOutTable(gap: number): void {
    const { _carpet: carpet, _table: table, _cards: cards } = this;
    const width = carpet.width * this._configurator!.number('tableScale', TABLE_SCALE);
    const height = width / CARPET_ASPECT;
    // The mask is drawn anew for each layout. Its fill colour is never seen, as only its shape
    // matters.
    this._carpetShape.clear().roundRect(carpet.x, carpet.y, carpet.width, carpet.height, CORNER).fill(0);
    // Neither layout moves the carpet sideways, so half its width is taken as the horizontal
    // middle.
    const [middleX, middleY] = [carpet.width / 2, carpet.y + carpet.height / 2];
    table.setSize(Math.round(width), Math.round(height));
    table.setPosition(Math.ceil(middleX - width / 2), Math.ceil(middleY - height / 2));
    // Cards are lined up at full size inside the hand, which is then scaled as a whole. After the
    // loop, x includes one gap too many, hence x - gap below.
    let x = 0;
    for (const card of cards) {
      card.redraw();
      card.x = x;
      x += card.width + gap;
    }
    // Cards shrink to fit but are never enlarged. A row 540 wide on a table 600 wide may take 396,
    // so the scale is about 0.73.
    const scale = Math.min(1, (width * CARDS_SHARE) / (x - gap));
    this._hand.scale.set(scale);
    this._hand.setPosition(
      Math.ceil(middleX - ((x - gap) * scale) / 2),
      Math.ceil(middleY - (cards[0]!.height * scale) / 2),
    );
  }

  /** Connects a selector with a setting. The options are the children of a settings node. */
  private offer(
    selector: SettingsIconSelector,
    style: string,
    node: string,
    key: string,
    preview: Background,
    fallback: number,
  ): void {
    const items = XPath.getChildren(AppSettings.node(node)).map(item => XPath.getAttributes(item));
    const stored = AppSettings.string(key);
    // Each option carries its skin in an attribute named like the setting, so the stored value can
    // be looked up directly.
    const index = items.findIndex(item => item[key] === stored);
    preview.skin = stored + DeviceOrientation.LANDSCAPE;
    Object.assign(selector, {
      name: style,
      style,
      theme: this.theme,
      skin: 'settingsIconSelector',
      scrollable: false,
    });
    selector.dataProvider = new ArrayCollection(items);
    // The options must be in place first, as the index refers to them.
    selector.selectedIndex = index < 0 ? fallback : index;
    const choose = () => {
      // Without a selected item, or if it has no skin for this setting, the preview stays and no
      // action is raised.
      const skin: string | undefined = selector.selectedItem?.[key];
      if (!skin) return;
      preview.skin = skin + DeviceOrientation.LANDSCAPE;
      // The action text joins three parts, for example "set|tableSkin_skinTable|skinTable_move" if
      // the action of this component is "set".
      this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(`${this.action}|${key}|${skin}`));
    };
    // Added after the stored option is selected, so an event raised by that step does not reach
    // choose.
    selector.addEvent(SimpleCall.ACTION, choose, this);
  }

  private dressCards(): void {
    const look = {
      face: CardSetting.face(),
      back: CardSetting.back(),
      fourColored: CardSetting.fourColored(),
    };
    for (const card of this._cards) Object.assign(card, look);
  }

  /**
   * Only the three card settings matter here. A refresh without a list of keys changes nothing.
   */
  private eventSettingChanged(_type: string, _settings: unknown, keys: readonly string[] | null): void {
    if (keys?.some(key => CARD_SETTINGS.includes(key))) this.dressCards();
  }
}

Interfaces.mark(TableThemeSelector, 'IActionElement');
