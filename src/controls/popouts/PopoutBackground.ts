import { Interfaces } from '../../core/events/Interfaces';
import type { PopoutPlace } from '../../display/popout/PopoutLayouter';
import { Background } from '../../framework/components/Background';
import { capitalized } from './popoutSides';

/**
 * Background of a popout with a pointer to the anchor. The skin depends on the side on which the popout
 * opens.
 */
export class PopoutBackground extends Background {
  private _coreSkin = '';
  private _popoutLayout: PopoutPlace | undefined;

  /** Returns the skin that is drawn. */
  override get skin(): string {
    return super.skin;
  }

  override set skin(value: string) {
    this._coreSkin = value;
    super.skin = this.getPopoutSkin();
  }

  /** Draws the skin immediately, because the popout needs the size of the pointer next. */
  setPopoutDirection(place: PopoutPlace | null | undefined): void {
    this._popoutLayout = place ? { ...place } : undefined;
    super.skin = this.getPopoutSkin();
    this.redraw();
    this.drawPointerPosition();
  }

  getPointerSize(): number {
    return Interfaces.cast(this._skinEntity, 'IPointerSkin')?.getPointerSize() ?? 0;
  }

  getPopoutSkin(): string {
    const place = this._popoutLayout;
    if (!place?.pointer) return this._coreSkin;
    const sided = this._coreSkin + capitalized(place.direction);
    return [sided + capitalized(place.pointer), sided].find(skin => this.hasSource(skin)) ?? this._coreSkin;
  }

  override drawStyles(): void {
    if (this.hasSource(this.skin)) super.drawStyles();
  }

  override drawLayout(): void {
    super.drawLayout();
    this.drawPointerPosition();
  }

  private drawPointerPosition(): void {
    const skin = Interfaces.cast(this._skinEntity, 'IPointerSkin');
    if (skin) skin.pointerPosition = this._popoutLayout?.position ?? -1;
  }
}
