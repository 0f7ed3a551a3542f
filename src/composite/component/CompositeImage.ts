/*
 * Shows one skin object at a time, taken either from the theme's skins by name and state or
 * created as a picture from an address. Changing the skin, address or config goes through
 * drawSkin, which gives back the old entity, takes a new one, tints it, lays it out and raises
 * VALID. An entity that isn't valid yet is listened to, and the layout and the event are repeated
 * when it reports. With auto size the image takes the entity's natural size within its limits;
 * otherwise the entity is given the size of the image.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { DataRootMixin } from '../../display/binding/DataRootMixin';
import { DataVisibleMixin } from '../../display/binding/DataVisibleMixin';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { RootContainer } from '../../display/objects/RootContainer';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SkinType } from '../../display/skins/SkinType';
import { Resolution } from '../../display/stage/Resolution';
import type { ImageConfig } from '../../display/style/ImageConfig';
import { AutoSizeMixin, fitted } from '../../framework/components/autoSizing';
import { SimpleStateMixin } from '../mixins/SimpleStateMixin';
import type { TypeTable } from '../params/vocabulary';
import type { ElementOwner } from './ElementOwner';

const TYPES: TypeTable = {
  skin: 'string',
  url: 'string',
  config: 'string',
  tint: 'string',
  statesMap: 'array',
};
const WHITE = 0xffffff;

/**
 * Element "Image": a skin that depends on the state, or a picture from the server. Raises "valid" when
 * `valid` may have changed.
 */
export class CompositeImage extends AutoSizeMixin(
  SimpleStateMixin(DataVisibleMixin(DataRootMixin(RootContainer))),
) {
  private _skin = '';
  private _url = '';
  private _config = '';
  /**
   * Kept as written, so the getter returns what was set; drawTint extracts the colour.
   */
  private _tintText: string | number = WHITE;
  private _statesMap: readonly string[] | undefined;
  private _entity: SkinObject | undefined;

  constructor(private readonly _owner: Pick<ElementOwner, 'theme' | 'getStyle'>) {
    super();
  }

  override destructor(): void {
    // The entity is given back before the inherited destructor runs on this container and its
    // children.
    this.dropEntity();
    super.destructor();
  }

  get types(): TypeTable {
    return TYPES;
  }

  /** True if there is something to show. A picture may load late or never. */
  get valid(): boolean {
    return !!this._entity?.valid;
  }

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    if (value === this._skin) return;
    this._skin = value;
    this.drawSkin();
  }

  get url(): string {
    return this._url;
  }

  set url(value: string) {
    if (value === this._url) return;
    this._url = value;
    this.drawSkin();
  }

  /** The id of the owner's "ImageConfig" style. Pictures from an address need one. */
  get config(): string {
    return this._config;
  }

  set config(value: string) {
    if (value === this._config) return;
    this._config = value;
    this.drawSkin();
  }

  override get tint(): any {
    return this._tintText;
  }

  override set tint(value: string | number) {
    if (value === this._tintText) return;
    this._tintText = value;
    this.drawTint();
  }

  /** State names in the order of the skin's frames. */
  get statesMap(): readonly string[] | undefined {
    return this._statesMap;
  }

  set statesMap(value: readonly string[] | undefined) {
    // There is no check for an equal value here, so each assignment redraws a skin that depends on
    // the state.
    this._statesMap = value;
    this.drawState();
  }

  override drawState(): void {
    // A picture with both an address and a config doesn't depend on the state, so a state change
    // must not create it again.
    if (!this._url || !this._config) this.drawSkin();
  }

  override drawAutoSize(): void {
    this.drawLayout();
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    super.drawSize(horizontal, vertical);
    this.drawLayout();
  }

  private drawSkin(): void {
    this.dropEntity();
    // This check comes after the drop, so a late setter call on a destroyed image can't take a new
    // entity that nobody would give back.
    if (this.destroyed) return;
    try {
      // The field is set before drawTint, which reads the entity from it.
      const entity = (this._entity = this.takeEntity());
      if (entity) {
        // Only an entity that isn't valid yet needs the listener. For one that is valid already,
        // the direct call at the end does the same work.
        if (!entity.valid) entity.addEvent(SimpleCall.VALID, this.eventListenerValid, this);
        this.drawTint();
        this.addChild(entity);
      }
    } catch (error) {
      const lines = [
        '[composite][skins] Fail to get skin:',
        `  theme = '${this._owner.theme}'`,
        this._skin && `  skin = '${this._skin} [${this.state}]'`,
        this._url && `  url = '${this._url}'`,
        StringUtils.extractError(error),
      ];
      QVLog.error(lines.filter(Boolean).join('\n'), this);
    }
    // Runs also when there is no entity or its creation failed, so listeners can read `valid`
    // again and see that it is now false.
    this.eventListenerValid();
  }

  private eventListenerValid(): void {
    this.drawLayout();
    this.callEvent(SimpleCall.VALID);
  }

  private takeEntity(): SkinObject | undefined {
    // The address has priority over the skin name. An address without a config gives nothing, even
    // if a skin name is set.
    if (this._url) {
      if (!this._config) return undefined;
      return SkinsManager.createSkin(
        SkinType.IMAGE,
        this._url,
        this._owner.getStyle<ImageConfig>(this._config),
      );
    }
    if (!this._skin) return undefined;
    // With a map, the skin is requested by frame index instead of state name: for the map "up,
    // over", the state "over" gives "1", and a state that isn't in the map gives "-1".
    const state = this._statesMap ? String(this._statesMap.indexOf(this.state)) : this.state;
    return SkinsManager.getSkin(this._owner.theme, this._skin, state);
  }

  private dropEntity(): void {
    const entity = this._entity;
    this._entity = undefined;
    // The listener is removed before the skin is stored, so a skin that has been given back no
    // longer reports to this image.
    entity?.removeEvent(SimpleCall.VALID, this.eventListenerValid, this);
    SkinsManager.storeSkin(entity);
  }

  private drawTint(): void {
    const entity = Interfaces.cast(this._entity, 'ITintable');
    if (entity) entity.tint = DisplayUtils.extractColor(this._tintText, WHITE);
  }

  private drawLayout(): void {
    const entity = this._entity;
    if (!entity) return;
    if (!this._isAutoSize) {
      entity.setSize(this.width, this.height);
      return;
    }
    // A missing natural size counts as 0 before the minimum and maximum are applied.
    const natural = entity.getCoreSize(Resolution.constrainScale);
    const width = fitted(natural?.width ?? 0, this._minWidth, this._maxWidth);
    const height = fitted(natural?.height ?? 0, this._minHeight, this._maxHeight);
    entity.setSize(width, height);
    // Without this check, every layout would raise RESIZE, even at an unchanged size.
    if (width === this.width && height === this.height) return;
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(CompositeImage, 'ICompositePrimitive', 'ITintable');
