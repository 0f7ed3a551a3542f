/*
 * Lays out a row of pictures by image id and recycles their skins through a pool that all rows
 * share. A change of "icons" leads to redraw, which gives the old skins back to the pool before it
 * takes one for each id, so an id that stays gets a skin back without loading it again. A skin
 * that isn't valid yet reports later through SimpleCall.VALID, and the report either drops it or
 * repeats the layout. The mask exists only while the row is larger than the space it gets.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { QVLog } from '../../core/log/QVLog';
import { MaskSkin } from '../../display/objects/MaskSkin';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SkinType } from '../../display/skins/SkinType';
import { Resolution } from '../../display/stage/Resolution';
import { fitted } from '../../framework/components/autoSizing';
import { CompositeComponent } from '../component/CompositeComponent';

/** Unused icons by image id. All rows share them. */
const pool = new Map<string, SkinObject[]>();
/**
 * This limits the idle skins of one image id, not the whole pool. Skins returned beyond it are
 * destructed.
 */
const MAX_IDLE = 32;

/**
 * Row of server pictures. The param "icons" contains their names. Pictures are cut off if there is not enough
 * space.
 */
export class CompositeServerIcons extends CompositeComponent {
  /**
   * The skins that this row holds now, with the id under which each returns to the pool. A skin is
   * either in such a list or in the pool.
   */
  private _icons: { readonly id: string; readonly icon: SkinObject }[] = [];
  private _rowMask: MaskSkin | undefined;

  /**
   * The skins must leave the row before the base class tears it down, because the pool outlives
   * the row and may hand them to another one.
   */
  override destructor(): void {
    this.returnIcons();
    super.destructor();
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    if (keys.has('icons')) this.redraw();
  }

  override redraw(): void {
    if (!this._configured) return;
    this.returnIcons();
    const { icons } = this.params;
    const ids: readonly string[] = Interfaces.check(icons, 'IList')
      ? Array.from({ length: icons.length }, (_, index) => icons.getItemAt(index))
      : (icons ?? []);
    // An id that occurs twice gets two skins, because pop removes the first one from the pool.
    this._icons = ids.map(id => ({ id, icon: this.getIconFromPool(id) }));
    this.drawLayout();
  }

  override drawLayout(): void {
    const icons = this._icons.map(({ icon }) => icon).filter(icon => icon.valid && this.measure(icon));
    const padding = this.getStyle<PixelPadding>('padding') ?? PixelPadding.ZERO;
    const { left, right, top, bottom, gap } = padding.convert(Resolution.conv, this);
    this.visible = icons.length > 0;
    if (!icons.length) return;
    // Starting with minus one gap cancels the gap added after the last icon. Three icons of 20
    // with gap 5 and padding 2 on both sides give 4 - 5 + 75 = 74.
    const totalWidth = icons.reduce((sum, icon) => sum + icon.width + gap, left + right - gap);
    const totalHeight = Math.max(...icons.map(icon => icon.height)) + top + bottom;
    const width = this.isAutoSize ? fitted(totalWidth, this.minWidth, this.maxWidth) : this.width;
    const height = this.isAutoSize ? fitted(totalHeight, this.minHeight, this.maxHeight) : this.height;
    this.drawMask(width < totalWidth || height < totalHeight);
    this._rowMask?.setSize(width, height);
    let x = left;
    if (this.params.align === 'center') x = Math.max(left, Math.round((width - totalWidth) / 2));
    else if (this.params.align === 'right') x = width - right - totalWidth;
    for (const icon of icons) {
      icon.setPosition(x, Math.round((height - icon.height) / 2));
      x += icon.width + gap;
    }
    this.takeOwnSize(width, height);
  }

  /**
   * Sets the natural size of an icon, but not more than the style "maxIconHeight". Returns false if it has no
   * size.
   */
  private measure(icon: SkinObject): boolean {
    const size = icon.getCoreSize();
    // The scale never exceeds 1, so small pictures aren't enlarged. With a limit of 30, a picture
    // of 80 x 40 gets 0.75 and becomes 60 x 30. Without the style, the limit is infinite.
    const scale = Math.min(1, (this.getStyle<number>('maxIconHeight') ?? Infinity) / (size?.height || 1));
    if (size) icon.setSize(size.width * scale, size.height * scale);
    else QVLog.error('[composite][skins] The icon was validated before it had a size.', this);
    return size !== undefined;
  }

  private drawMask(useMask: boolean): void {
    if (useMask) this.mask = this._rowMask ??= this.addChild(new MaskSkin());
    else if (this._rowMask) {
      // The mask is detached before its skin is destructed, so the row never refers to a
      // destructed mask. The next overflow creates a new one.
      this.mask = null;
      this.removeChild(this._rowMask).destructor();
      this._rowMask = undefined;
    }
  }

  private getIconFromPool(id: string): SkinObject {
    const icon = pool.get(id)?.pop() ?? SkinsManager.createSkin(SkinType.IMAGE, id);
    if (!icon.valid) icon.addEvent(SimpleCall.VALID, this.eventListenerValid, this);
    return this.addChild(icon);
  }

  private returnIcons(): void {
    for (const { id, icon } of this._icons.splice(0)) {
      // The skin may soon belong to another row, so this row must stop listening before the skin
      // enters the pool.
      icon.removeEvent(SimpleCall.VALID, this.eventListenerValid, this);
      icon.removeFromParent();
      const idle = pool.get(id) ?? [];
      // Don't keep a picture that is still loading, because a failure would go unnoticed.
      if (icon.valid && idle.length < MAX_IDLE) pool.set(id, [...idle, icon]);
      else SkinsManager.destructSkin(icon);
    }
  }

  /**
   * The event also reports a failure, in which case the icon is still not valid. It is then taken
   * out of the list first, so that the layout and a later return don't touch the destructed skin.
   */
  private eventListenerValid(_type: string, icon: SkinObject): void {
    if (!icon.valid) {
      this._icons = this._icons.filter(shown => shown.icon !== icon);
      SkinsManager.destructSkin(icon);
    }
    this.drawLayout();
  }
}
