import { SpineClip } from '../../assets/clips/SpineClip';
import { TButton } from '../../controls/buttons/TButton';
import type { IAutoSizeCell } from '../../controls/contracts/listMarkers';
import { AutosizeList } from '../../controls/lists/AutosizeList';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import { ActionSupport } from '../../display/objects/ActionSupport';
import type { SkinObject } from '../../display/skins/SkinObject';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { autoSizing, bounded } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { QVTextField } from '../../text/field/QVTextField';

interface RandomPrize {
  /** A label template. */
  readonly name: string;
  readonly action?: string;
}

/** A sealed bonus that waits to be opened: a moving icon, its name and, for a mouse, a button. Raises "resize". */
export class RandomBonusesListCell extends autoSizing(Background) implements IAutoSizeCell {
  static readonly CS_EXTERNAL_PADDING = 'externalPadding';
  static readonly DFT_PADDING = new PixelPadding('7', '21', '7', '3', '3');
  static readonly DFT_OFFSET_ICON = new PixelPoint('-7', '-7');
  static readonly DFT_ICON_SIZE = new PixelSize('37', '40');

  rowIndex = -1;
  selected = false;
  /** Lists write these; a bonus looks the same whatever they say. */
  columnIndex = 0;
  align = '';
  enabled = true;
  format = '';

  private readonly _title = this.addChild(
    Object.assign(new QVTextField(), {
      isAutoSize: true,
      wordWrap: true,
      useTextHint: false,
      clickable: false,
    }),
  );
  private _icon: SkinObject | undefined;
  private _button: TButton | undefined;
  private _data: RandomPrize | null = null;

  constructor() {
    super();
    this.isAutoSize = this.clickable = true;
    // The name has no height until it is on the stage.
    this._title.addEvent(SimpleCall.RESIZE, this.invalidateSize, this);
  }

  override destructor(): void {
    this.releaseIcon();
    this._data = null;
    super.destructor();
  }

  override store(): void {
    this.releaseIcon();
    super.store();
  }

  get data(): RandomPrize | null {
    return this._data;
  }

  set data(value: RandomPrize | null | undefined) {
    this._data = value ?? null;
    this.invalidateStyles();
    this.invalidateProperties();
    this.invalidateSize();
  }

  /** With any action a list answers a tap on the row. */
  get action(): string {
    return (AppInfo.mobile && this._data?.action) || 'not empty action';
  }

  startScrolling(): void {}

  stopScrolling(): void {}

  invalidateComplexLabel(): void {
    this._title.invalidateComplexLabel();
    this.invalidateSize();
  }

  getFastHeight(): number {
    if (!this._data || !this.maxWidth) return this.minHeight;
    if (!this._configurator) this.updateConfigurator();
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
    return this.height;
  }

  override drawStyles(): void {
    super.drawStyles();
    const { theme, skin, style } = this;
    const group = this.format && QVStyleSheet.hasStyle(theme, this.format) ? this.format : `${skin}Text`;
    Object.assign(this._title, { theme, format: `${group}.name` });
    this.visible = !!this._data;
    if (!AppInfo.mobile && !this._button) {
      const labelFormat = '{locale|STR_BONUS_RANDOM_BONUS_COLLECT}';
      const button = Object.assign(new TButton(), {
        theme,
        style,
        skin: `${skin}Button`,
        isAutoSize: true,
        action: 'open',
        labelFormat,
      });
      button.addEvent(SimpleCall.ACTION, this.eventListenerCollect, this);
      this._button = this.addChild(button);
    }
    const unseen = this.name === AutosizeList.SAMPLE_CELL || this.name === AutosizeList.EMPTY_CELL;
    if (!this._data || unseen) return;
    const icon = (this._icon ??= this.getSkin(`${skin}Icon`));
    if (icon) this.addChild(icon).clickable = false;
    if (icon instanceof SpineClip) icon.play('unseen');
  }

  override drawProperties(): void {
    this._title.labelFormat = this._data?.name ?? '';
  }

  override drawLayout(): void {
    const { _configurator: style, _title: title, _button: button } = this;
    if (!this._data || !style) return;
    const { CS_EXTERNAL_PADDING, DFT_PADDING, DFT_ICON_SIZE, DFT_OFFSET_ICON } = RandomBonusesListCell;
    const outer = style.padding(CS_EXTERNAL_PADDING, DFT_PADDING).convert(this.conv, this).clone();
    const inner = style.padding('padding', DFT_PADDING).convert(this.conv, this);
    const icon = style.size('iconSize', DFT_ICON_SIZE).convert(this.conv, this);
    const offset = style.point('offsetIcon', DFT_OFFSET_ICON);
    const width = bounded(this.width, this.minWidth, this.maxWidth);
    const [left, top] = [outer.left + inner.left, outer.top + inner.top];

    button?.redraw();
    title.maxWidth = width - 2 * left - icon.width - inner.right - outer.right - (button?.width ?? 0);
    title.redraw();
    const centred = (height: number) => Math.round(top + (Math.max(icon.height, title.height) - height) / 2);
    const iconY = centred(icon.height) + this.conv(offset.y);
    title.setPosition(left + icon.width + inner.gap, centred(title.height));
    this.layoutIt(this._icon, icon.width, icon.height);
    this.moveIt(this._icon, left + this.conv(offset.x), iconY);
    button?.setPosition(
      width - button.width - inner.right,
      Math.round(iconY + (icon.height - button.height) / 2),
    );

    const height = Math.max(title.y + title.height, iconY + icon.height) + outer.bottom + inner.bottom;
    const changed = width !== this.width || height !== this.height;
    this.renderSize(width, height);
    this.drawHitArea();
    this.moveIt(this._skinEntity, outer.left, outer.top);
    this.layoutIt(this._skinEntity, width - outer.left - outer.right, height - outer.top - outer.bottom);
    if (changed) this.callEvent(SimpleCall.RESIZE);
  }

  private eventListenerCollect(type: string, button: TButton): void {
    const action = this._data?.action;
    if (action) this.callEvent(type, ActionSupport.recallAction({ action }, button));
  }

  private releaseIcon(): void {
    if (this._icon instanceof SpineClip) this._icon.stop();
    this.storeSkin(this._icon);
    this._icon = undefined;
  }
}

Interfaces.mark(
  RandomBonusesListCell,
  'IDataElement',
  'IAlignHolder',
  'ICell',
  'IComplexLabelContainer',
  'IAutoSizeCell',
  'ISelectable',
  'IFormated',
  'IActionElement',
  'IEnableElement',
);
