/*
 * Shows one picture, named by the skin, and takes over its size. `drawStyles` replaces the picture
 * and `drawLayout` measures it. If the picture is still loading, its "valid" event runs
 * `drawLayout` again, so the icon first has its minimum size and grows when the picture arrives.
 * If automatic sizing is off, the picture is stretched to the size that the owner sets, and
 * "resize" isn't raised.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Size } from '../../core/geometry/Size';
import { MouseCall } from '../../display/objects/MouseCall';
import { HoverHint } from '../../display/popout/HoverHint';
import { textToolTip } from '../../display/popout/ToolTipItem';
import { AtlasName } from '../../display/skins/AtlasName';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SkinType } from '../../display/skins/SkinType';
import { Lang } from '../../format/locale/Lang';
import { autoSizing } from '../../framework/components/autoSizing';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { skinned } from '../../framework/components/skinned';

/** A limit of 0 means no limit. If the limits conflict, the maximum applies. */
const limited = (length: number, min: number, max: number) =>
  Math.min(Math.max(length, min), max || Infinity);

/**
 * Small image that fits the size of its picture. Raises "resize", and "error" if the picture fails to load.
 */
export class ServerIcon extends skinned(autoSizing(ComplexQVComponent)) {
  /** Selects the text of the tooltip, unless `specialHint` is set. */
  iconName = '';
  specialHint = '';
  /** Owners sort icons by this value. */
  priority = 1;

  protected override _instantDraw = false;
  private _iconEntity: SkinObject | undefined;
  private readonly _toolTip = new HoverHint(this);

  constructor() {
    super();
    this.isAutoSize = true;
  }

  override destructor(): void {
    this._toolTip.hide(true);
    this.releaseImage();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    if (!AppInfo.mobile) {
      this.addEvent(MouseCall.OVER, this.showToolTip, this);
      this.addEvent(MouseCall.OUT, this.hideToolTip, this);
    }
    // Drawn directly, so a picture that is already loaded has its size when this method returns.
    this.drawStyles();
    this.drawLayout();
  }

  override store(): void {
    this.releaseImage();
    // Sets the field itself, because the picture is already released and nothing has to be drawn.
    this._skin = '';
    this.isAutoSize = false;
    super.store();
  }

  getCoreSize(): Size | undefined {
    return this._iconEntity?.getCoreSize();
  }

  showToolTip(): void {
    const name = this.iconName;
    // For the name "star" this looks up "STR_ICON_star". If the translation is empty, the name
    // itself is shown.
    const text = this.specialHint || (name && Lang.lang(`STR_ICON_${name}`, null, false, true)) || name;
    if (text && !this._configurator?.boolean('disableTooltips')) this._toolTip.show(textToolTip(text));
  }

  hideToolTip(): void {
    this._toolTip.hide();
  }

  override drawVisibility(visible: boolean): void {
    super.drawVisibility(visible);
    // A hidden icon may get no event when the pointer leaves, so its hint is closed here.
    if (!visible) this.hideToolTip();
  }

  /**
   * Needs the style, so it must not run before the configuration. An empty skin only removes the
   * old picture.
   */
  override drawStyles(): void {
    this.hideToolTip();
    this.releaseImage();
    if (!this._skin) return;
    const style = this._configurator!;
    const entity = (this._iconEntity = SkinsManager.createSkin(SkinType.IMAGE, this._skin, {
      scaleType: style.string('scaleType', 'none'),
      fillType: style.string('fillType', 'center'),
      dynamicAtlasId: AtlasName.ICONS,
    }));
    // A picture that is already valid needs no listener. The layout requested below measures it.
    if (!entity.valid) entity.addEvent(SimpleCall.VALID, this.eventListenerSkinIsValid, this);
    this.addChild(entity);
    this.invalidateSize();
  }

  override drawLayout(): void {
    const entity = this._iconEntity;
    if (!entity) return;
    if (!this.isAutoSize) return entity.setSize(this.width, this.height);
    // Until the picture is valid, it counts as 0 by 0 and only the minimum has an effect.
    const core = entity.valid ? entity.getCoreSize() : undefined;
    // A width of 64 with a maximum of 48 gives 48. With a minimum of 50 and the same maximum, the
    // result is still 48.
    const width = limited(core?.width ?? 0, this.minWidth, this.maxWidth);
    const height = limited(core?.height ?? 0, this.minHeight, this.maxHeight);
    entity.setSize(width, height);
    // The picture was sized above in either case, but owners hear of a new size only if it
    // differs. This also keeps a listener that lays out the icon again from causing endless
    // events.
    if (width === this.width && height === this.height) return;
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * The layout comes first, so a listener of "error" finds the final size.
   */
  private eventListenerSkinIsValid(_type: string, _entity: unknown, valid: boolean): void {
    this.drawLayout();
    if (!valid) this.callEvent(SimpleCall.ERROR);
  }

  private releaseImage(): void {
    SkinsManager.storeSkin(this._iconEntity);
    // After this, `drawLayout` and `getCoreSize` treat the icon as having no picture.
    this._iconEntity = undefined;
  }
}

// Lets other code find out through the marker that the icon has `getCoreSize`.
Interfaces.mark(ServerIcon, 'ICoreSize');
