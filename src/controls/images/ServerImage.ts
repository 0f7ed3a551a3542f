/*
 * Keeps up to three images: one that loads, one that is visible and one that fades out.
 * `drawProperties` compares the wanted id, which is the address or else the skin, with the ids of
 * the first two and starts a load only if neither matches. A valid image moves from `_urlEntity`
 * to `_currentEntity`, the old one moves to `_previousEntity`, and `switchEntities` fades between
 * them. Each field owns its image until its destruct method stores it or the image moves on to the
 * next field.
 */
import { gsap } from 'gsap';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Measure } from '../../core/geometry/Measure';
import { QVLog } from '../../core/log/QVLog';
import { HitArea } from '../../display/objects/HitArea';
import { MouseCall } from '../../display/objects/MouseCall';
import { HoverHint } from '../../display/popout/HoverHint';
import { textToolTip } from '../../display/popout/ToolTipItem';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SkinScaleType } from '../../display/skins/SkinScaleType';
import { SkinType } from '../../display/skins/SkinType';
import type { ImageConfig } from '../../display/style/ImageConfig';
import { StyledQVComponent } from '../../framework/components/StyledQVComponent';
import { Style } from '../contracts/Style';
import { textureOf } from './textureOf';

/**
 * Image from an address. Shows the local skin while the image loads or if it fails. Raises "valid" with the
 * result.
 */
export class ServerImage extends StyledQVComponent {
  static readonly ANIMATION_TIME = 0.3;

  /** If false, images replace each other without a cross-fade. */
  animated = true;
  /** Label template. Only shown on desktop, if the style allows it. */
  hint = '';

  /**
   * Used for settings that the style leaves open. Subclasses can replace it.
   */
  protected DEFAULT_IMAGE_CONFIG: ImageConfig = { scaleType: SkinScaleType.PROPORTIONAL };
  protected _imageType: SkinType = SkinType.IMAGE;
  protected _imageConfig: ImageConfig = {};
  /** The child index of the images. */
  protected _imagePosition = 0;
  /** The visible image, and its skin name or address. */
  protected _currentEntity: SkinObject | undefined;
  /**
   * The id tells `drawProperties` what is visible. It has to change together with
   * `_currentEntity`, or a needed image would be skipped.
   */
  protected _currentImageId = '';
  /** The image that fades out. */
  protected _previousEntity: SkinObject | undefined;
  /** The image that is loading. */
  protected _urlEntity: SkinObject | undefined;
  protected _urlImageId = '';
  /**
   * Lets the setter of `imageUrl` accept the same address again. Each new load resets it.
   */
  protected _uploadFail = false;
  private _skin = '';
  private _imageUrl = '';
  private _hitOnImageArea = false;
  private readonly _toolTip = new HoverHint(this);

  override destructor(): void {
    // A second call would store the images and end the component again.
    if (this.destroyed) return;
    this._toolTip.hide(true);
    this.destructUrlImage();
    this.destructPrevious();
    this.destructCurrent();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    // The area starts empty. `drawHitArea` gives it a size once a valid image is visible.
    this.hitArea = new HitArea(0, 0, 0, 0, this.clickable);
    if (AppInfo.desktop && this._configurator!.boolean('showTooltip')) {
      this.addEvent(MouseCall.OVER, this.showToolTip, this);
      this.addEvent(MouseCall.OUT, this.hideToolTip, this);
    }
    this.drawProperties();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const style = this._configurator!;
    this._hitOnImageArea = style.boolean('hitOnImageArea', AppInfo.desktop);
    // The cross-fade already shows the images, so they must not fade in automatically.
    this._imageConfig = {
      ...style.imageConfig(Style.IMAGE_CONFIG, this.DEFAULT_IMAGE_CONFIG),
      fadeOnValid: 0,
    };
  }

  get skin(): string {
    return this._skin;
  }

  set skin(value: string | null | undefined) {
    if ((value ?? '') === this._skin) return;
    this._skin = value ?? '';
    // While the image from the address is visible, the skin is only kept for a later failure.
    if (!this._configured || (this._imageUrl && this._imageUrl === this._currentImageId)) return;
    // Without an address, the old skin fades into the new one. With an address, the switch is
    // instant.
    this.drawProperties(!!this._imageUrl);
    this.drawLayout();
  }

  get imageUrl(): string {
    return this._imageUrl;
  }

  /** Setting the same address again retries a failed image. */
  set imageUrl(value: string | null | undefined) {
    const url = String(value ?? '');
    if (url === this._imageUrl && !this._uploadFail) return;
    this._imageUrl = url;
    if (!this._configured) return;
    this.drawProperties();
    this.drawLayout();
  }

  get valid(): boolean | undefined {
    return this._currentEntity?.valid;
  }

  showToolTip(): void {
    if (this.hint) this._toolTip.show(textToolTip(this.hint));
  }

  hideToolTip(): void {
    this._toolTip.hide();
  }

  override drawVisibility(visible: boolean): void {
    super.drawVisibility(visible);
    if (!visible) this.hideToolTip();
  }

  /**
   * Brings the images in line with the address and the skin. It can be called repeatedly, because
   * an image that is already loading or visible is left alone.
   */
  override drawProperties(instantly = false): void {
    if (this.destroyed) return;
    this.hideToolTip();
    const wanted = this._imageUrl || this._skin;
    // The test for an empty id matters: if nothing is wanted and nothing loads, both ids are
    // empty, but a visible image still has to be removed.
    if (wanted && wanted === this._urlImageId) return;
    // Any other load is out of date. If B is loading over A and A is wanted again, B is dropped
    // here and the next line leaves A in place.
    this.destructUrlImage();
    if (wanted === this._currentImageId) return;
    if (!this._imageUrl) {
      // Without an address, the old image fades out and the skin, if there is one, fades in from
      // 0.
      this.preparePreviousImage();
      if (this._skin) this.prepareDefaultImage(0);
      return this.switchEntities(instantly);
    }
    const entity = this.load();
    // An image that is valid at once raises no event to wait for.
    if (entity.valid) {
      this.prepareCurrentImage(entity);
      return this.switchEntities(instantly);
    }
    // The skin stands in at full opacity only if there is nothing else to see. Otherwise the older
    // image stays until the new one is ready.
    if (this._skin && !this._currentEntity) this.prepareDefaultImage(1);
    entity.addEvent(SimpleCall.VALID, (_type, _target, valid) =>
      this.eventListenerValid(entity, valid, instantly),
    );
  }

  override drawLayout(): void {
    if (!this.width || !this.height) return;
    // All three get the size, so the image that is loading appears correctly and the one that
    // fades out doesn't jump.
    for (const entity of [this._urlEntity, this._currentEntity, this._previousEntity]) {
      if (entity) this.drawLayoutImage(entity);
    }
    this.drawHitArea();
  }

  /** Returns the settings for the next image. */
  protected formImageConfig(): ImageConfig {
    return this._imageConfig;
  }

  protected drawLayoutImage(entity: SkinObject): void {
    entity.setSize(this.width, this.height);
  }

  protected eventListenerValid(entity: SkinObject, valid: boolean, instantly: boolean): void {
    // An image that was replaced while loading may still report its result, which must not touch
    // the newer one.
    if (entity !== this._urlEntity) return;
    this._uploadFail = !valid;
    this.callEvent(SimpleCall.VALID, valid);
    // A listener may have requested another image, or closed the view.
    if (entity !== this._urlEntity) return;
    if (valid) this.prepareCurrentImage(entity);
    else {
      QVLog.error(`[component][image] Fail to load image '${this._urlImageId}', restore to default`, this);
      this.destructUrlImage();
      // If the skin is already visible as the placeholder, it stays. Without a skin, the older
      // image stays.
      if (this._skin && this._skin !== this._currentImageId) {
        this.preparePreviousImage();
        this.prepareDefaultImage(0);
      }
    }
    this.switchEntities(instantly);
  }

  /**
   * Expects that the new image is in `_currentEntity` and the old one in `_previousEntity`. Either
   * may be missing.
   */
  protected switchEntities(instantly: boolean): void {
    this.drawHitArea();
    const { _previousEntity: previous, _currentEntity: current } = this;
    if (instantly || !this.animated) {
      this.destructPrevious();
      if (!current) return;
      // A running fade would overwrite the opacity that is set next.
      gsap.killTweensOf(current, 'alpha');
      current.alpha = 1;
      return;
    }
    // The option `overwrite` ends earlier fades of the same image, so a quick change continues
    // from the present opacity instead of having two tweens compete.
    const fade = { duration: ServerImage.ANIMATION_TIME, ease: 'sine.out', overwrite: true };
    if (previous) gsap.to(previous, { ...fade, alpha: 0, onComplete: () => this.destructPrevious() });
    if (current) gsap.to(current, { ...fade, alpha: 1 });
  }

  protected drawHitArea(): void {
    const { _currentEntity: entity, hitArea, width, height } = this;
    // Without a valid image, the area keeps its last bounds, so a failed load doesn't change it.
    if (!entity?.valid || !(hitArea instanceof HitArea)) return;
    // The trim is in pixels of the texture, so it is used only for images that aren't scaled.
    const onImage = this._hitOnImageArea && this._imageConfig.scaleType === SkinScaleType.NONE;
    const trim = onImage ? textureOf(entity)?.trim : undefined;
    // With a width of 100 and a trim at x 10 that is 60 wide, the area starts at 10 and is 60
    // wide. A trim of 140 is cut to 100, and a width of 0 counts as no trim.
    hitArea.setTo(
      trim?.x ?? 0,
      trim?.y ?? 0,
      Math.min(width, trim?.width || width),
      Math.min(height, trim?.height || height),
    );
  }

  protected destructCurrent(): void {
    this.storeSkin(this._currentEntity);
    this._currentEntity = undefined;
    this._currentImageId = '';
  }

  protected destructPrevious(): void {
    this.storeSkin(this._previousEntity);
    this._previousEntity = undefined;
  }

  /**
   * The fields are emptied before the image is stored, so an event raised meanwhile fails the
   * check in `eventListenerValid`.
   */
  protected destructUrlImage(): void {
    const entity = this._urlEntity;
    this._urlEntity = undefined;
    this._urlImageId = '';
    this.storeSkin(entity);
  }

  /**
   * Starts loading the address and records it as the image in progress. The caller has to check
   * `valid`, because the result may be ready at once.
   */
  private load(): SkinObject {
    const { sourceMask, ...unmasked } = this.formImageConfig();
    // A mask in scalable pixels changes with the stage, so it can't be part of a shared picture.
    const live = sourceMask?.config.includes(Measure.SCALABLE_PIXEL);
    // A fixed mask becomes part of the settings of the picture. A live one is left out here and
    // set on the entity below, if the entity supports it.
    const config = sourceMask && !live ? { ...unmasked, sourceMask } : unmasked;
    const entity = (this._urlEntity = SkinsManager.createSkin(this._imageType, this._imageUrl, config));
    this._urlImageId = this._imageUrl;
    this._uploadFail = false;
    this.drawLayoutImage(entity);
    if (sourceMask && live && Interfaces.check(entity, 'ISmartMask')) entity.smartMask = sourceMask.config;
    return entity;
  }

  private preparePreviousImage(): void {
    const current = this._currentEntity;
    if (!current) return;
    // Keep the older image for the fade, because the current one has nothing to show yet.
    if (!current.valid && this._previousEntity) return this.destructCurrent();
    // Only one image fades out at a time. If A still fades while C replaces B, A is stored at once
    // and B takes its place.
    this.destructPrevious();
    this._previousEntity = current;
    this._currentEntity = undefined;
    this._currentImageId = '';
  }

  /**
   * If there is no such skin, no image becomes current and the id stays as it was.
   */
  private prepareDefaultImage(alpha: number): void {
    const entity = this.getSkin(this._skin);
    if (entity) this.show(entity, this._skin, alpha);
  }

  /**
   * Moves the loaded image into the visible place, fully transparent. `switchEntities` has to
   * follow to make it appear.
   */
  private prepareCurrentImage(entity: SkinObject): void {
    this.preparePreviousImage();
    entity.removeEvents(SimpleCall.VALID);
    this.show(entity, this._urlImageId, 0);
    // Emptied without storing, because the image now belongs to `_currentEntity`. Otherwise
    // `destructUrlImage` would store the visible image.
    this._urlEntity = undefined;
    this._urlImageId = '';
  }

  /** Inserts the new image directly below the one that fades out. */
  private show(entity: SkinObject, id: string, alpha: number): void {
    this._currentEntity = entity;
    this._currentImageId = id;
    // 0 is for images that `switchEntities` reveals, 1 for the placeholder, which appears without
    // it.
    entity.alpha = alpha;
    this.drawLayoutImage(entity);
    this.addChildAt(entity, this._imagePosition);
  }
}

Interfaces.mark(ServerImage, 'ISkinned');
