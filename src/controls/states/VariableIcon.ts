/*
 * Draws the frame of a skin that belongs to the current state, and keeps the hit area and the size
 * in step with it. A new state or map invalidates the look; `drawStyles` then swaps the skin
 * object, and `drawLayout` places it and, with auto-sizing, takes over its size. The skin object
 * is handed back before another one is taken and when the icon is stored.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Size } from '../../core/geometry/Size';
import { HitArea } from '../../display/objects/HitArea';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SupportedBlendModes } from '../../display/skins/SupportedBlendModes';
import { unboundedAutoSizing } from '../../framework/components/autoSizing';
import { blend } from '../../framework/components/SkinnableQVComponent';
import { Style } from '../contracts/Style';
import { OverEffect } from './OverEffect';
import { StatesQVComponent } from './StatesQVComponent';

/**
 * Icon that shows one frame of its skin: the frame named `state`, or the one at that index in `statesMap`.
 */
export class VariableIcon extends unboundedAutoSizing(StatesQVComponent) {
  protected _skinEntity: SkinObject | undefined;
  private _statesMap: string[] | undefined;
  private _skinPlugin = '';
  private _overEffect: OverEffect | undefined;

  override destructor(): void {
    this._overEffect?.destructor();
    this._overEffect = this._statesMap = undefined;
    super.destructor();
  }

  override configurate(): void {
    if (this._defaultSkin && !this.hasSource(this._skin)) this._skin = this._defaultSkin;
    // An empty state becomes the first name of the map, or "0" without a map. Writing the field
    // directly avoids an invalidation, as both draw methods run below.
    this._state ||= this._statesMap?.[0] ?? '0';
    super.configurate();
    // The styles come first, because the layout needs the skin object that they create.
    this.drawStyles();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    // Without this, a repeated configuration would leave the previous effect attached to the icon.
    this._overEffect?.destructor();
    const style = this._configurator!.over(Style.OVER_EFFECT);
    this._overEffect = style && new OverEffect(this, style);
  }

  override store(): void {
    this.releaseSkin();
    super.store();
  }

  override restore(): void {
    super.restore();
    // `store` gave the skin back, so it has to be fetched again.
    this.invalidateLook();
  }

  /** The name of the plugin that draws the skin. */
  get skinPlugin(): string {
    return this._skinPlugin;
  }

  set skinPlugin(value: string) {
    this._skinPlugin = value;
    // A skin that is already shown gets the plugin at once; later ones get it in `drawStyles`.
    this.applyPlugin();
  }

  getCoreSize(scale?: number): Size | undefined {
    return this._skinEntity?.getCoreSize(scale);
  }

  /** State names, separated by "|". */
  get statesMap(): string | undefined {
    return this._statesMap?.join('|');
  }

  set statesMap(value: string | null | undefined) {
    this._statesMap = value ? String(value).split('|') : undefined;
    this.invalidateLook();
  }

  get data(): unknown {
    return this._state;
  }

  set data(value: unknown) {
    // Null and undefined keep the current state, while 3 becomes "3".
    if (value !== undefined && value !== null) this.state = String(value as string);
  }

  override drawStyles(): void {
    if (!this._skin || !this._state) return;
    this.releaseSkin();
    // With the map "a|b|c", the state "c" gives the frame "2". Without a map, the state is the
    // frame name.
    const frame = this._statesMap ? String(this._statesMap.indexOf(this._state)) : this._state;
    this._skinEntity = this.getSkin(this._skin, frame);
    this.applyPlugin();
    if (this._skinEntity) this.addElementAt(this._skinEntity, 0);
  }

  override drawLayout(): void {
    const entity = this._skinEntity;
    if (!entity) return;
    // An auto-sized icon takes the core size of the skin, or the skin's present size if there is
    // no core size.
    const { width, height } = this.isAutoSize ? (entity.getCoreSize() ?? entity) : this;
    if (!(this.hitArea instanceof HitArea)) this.hitArea = new HitArea();
    Object.assign(this.hitArea as HitArea, { width, height, interactive: this.clickable });
    this.layoutWithOutside(entity, width, height);
    // "resize" is raised only for a real change of size.
    if (width === this.width && height === this.height) return;
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }

  private releaseSkin(): void {
    // Also runs before the first skin exists; both calls then receive undefined.
    blend(this._skinEntity, SupportedBlendModes.NORMAL);
    this.storeSkin(this._skinEntity);
    this._skinEntity = undefined;
  }

  private applyPlugin(): void {
    if (this._skinPlugin && this._skinEntity)
      Object.assign(this._skinEntity, { pluginName: this._skinPlugin });
  }
}

Interfaces.mark(VariableIcon, 'ICoreSize', 'IDataElement', 'IStateElement');
