/*
 * Keeps the skin name that was assigned apart from the name that is drawn. A new skin, a new theme
 * and a call of invalidateComplexLabel all lead to updateLocalizedSkin, which derives the drawn
 * name from the stored one again, so language suffixes can't pile up.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { Lang } from '../../format/locale/Lang';
import { unboundedAutoSizing } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';

/**
 * Picture that contains text. In Spanish it shows "bannerES" if that skin exists, otherwise "bannerEN",
 * otherwise "banner".
 */
export class LocalizedBackground extends unboundedAutoSizing(Background) {
  static readonly DEFAULT_LANG_PREFIX = 'EN';

  private _coreSkin = '';

  /** The skin that is drawn. */
  override get skin(): string {
    return super.skin;
  }

  override set skin(value: string) {
    this._coreSkin = value;
    this.updateLocalizedSkin();
  }

  override get theme(): string {
    return super.theme;
  }

  override set theme(value: string) {
    super.theme = value;
    this.updateLocalizedSkin();
  }

  invalidateComplexLabel(): void {
    this.updateLocalizedSkin();
  }

  updateLocalizedSkin(): void {
    const core = this._coreSkin;
    if (!core) return;
    const variants = [core + Lang.locale.toUpperCase(), core + LocalizedBackground.DEFAULT_LANG_PREFIX];
    // The first name with a source wins, so the order of the variants is the order of preference.
    // The assignment goes through super because this class's own setter would store the suffixed
    // name and call this method again.
    super.skin = variants.find(name => this.hasSource(name)) ?? core;
  }

  override drawLayout(): void {
    const size = this.isAutoSize && this._skinEntity?.getCoreSize();
    if (size) this.setSize(size.width, size.height);
    super.drawLayout();
  }
}

Interfaces.mark(LocalizedBackground, 'IComplexLabelContainer');
