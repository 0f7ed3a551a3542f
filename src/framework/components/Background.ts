/*
 * Keeps one skin object behind the other children and stretches it to the size of the component.
 * Drawing the styles fetches the skin, drawing the layout sizes it together with the hit area, and
 * storing gives it back until a restore draws it again. The hint works apart from this: pointer
 * events open and close it, and on mobile it is not used at all.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { PopoutStyle } from '../../display/animation/PopoutStyle';
import { HitArea } from '../../display/objects/HitArea';
import { MouseCall } from '../../display/objects/MouseCall';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SupportedBlendModes } from '../../display/skins/SupportedBlendModes';
import { HoverHint } from '../../display/popout/HoverHint';
import { hintTemplate, textToolTip, type ToolTipItem } from '../../display/popout/ToolTipItem';
import { skinned } from './skinned';
import { blend } from './SkinnableQVComponent';
import { StyledQVComponent } from './StyledQVComponent';

/** Shows one skin in its whole area and, on desktop, a hint while the pointer is over it. */
export class Background extends skinned(StyledQVComponent) {
  protected _skinEntity: SkinObject | undefined;
  private _skinPlugin = '';
  private _hint = '';
  private _toolTipStyle = PopoutStyle.HINT;
  private readonly _toolTip = new HoverHint(this);

  override destructor(): void {
    this.clearToolTip();
    this.releaseSkin();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    // Styles come first, because they create the skin that the plugin name and the layout are
    // applied to.
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._toolTipStyle = this._configurator!.popout('toolTip', PopoutStyle.HINT);
  }

  /**
   * Gives the skin back but keeps its name, so that `restore` can fetch it again.
   */
  override store(): void {
    this.releaseSkin();
    super.store();
  }

  override restore(): void {
    // Styles before size: if changes are drawn immediately, the layout needs the new skin to be
    // there.
    this.invalidateStyles();
    this.invalidateSize();
    super.restore();
  }

  /** Name of the plugin that draws the skin. */
  get skinPlugin(): string {
    return this._skinPlugin;
  }

  /**
   * Can be set at any time. Without a skin the name is only kept, and `drawStyles` applies it to
   * the next one.
   */
  set skinPlugin(value: string) {
    this._skinPlugin = value;
    this.applyPlugin();
  }

  // The hint

  /** Text, label template or locale key. */
  get hint(): string {
    return this._hint;
  }

  set hint(value: string) {
    // On mobile the text is not even stored, so `hint` stays empty there.
    if (AppInfo.mobile || value === this._hint) return;
    this._hint = value;
    if (value) this.addEvent(MouseCall.OVER, this.eventListenerOver, this);
    else this.removeEvent(MouseCall.OVER, this.eventListenerOver, this);
    // An open hint still shows the old text, so it is closed. The next time the pointer enters,
    // the new text is read.
    this.clearToolTip();
  }

  clearToolTip(): void {
    this._toolTip.hide(true);
  }

  showToolTip(): void {
    if (!AppInfo.mobile) this._toolTip.show(this.getToolTipContent(), this._toolTipStyle);
  }

  hideToolTip(instantly = false): void {
    this._toolTip.hide(instantly);
  }

  getToolTipContent(): ToolTipItem[] {
    return this._hint ? textToolTip(hintTemplate(this._hint)) : [];
  }

  /**
   * Listens for the pointer leaving only while it is over the component. `eventListenerOut`
   * removes that listener again.
   */
  eventListenerOver(): void {
    this.addEvent(MouseCall.OUT, this.eventListenerOut, this);
    this.showToolTip();
  }

  eventListenerOut(): void {
    this.removeEvent(MouseCall.OUT, this.eventListenerOut, this);
    this.hideToolTip();
  }

  /** Closes the hint, because a removed component gets no event when the pointer leaves it. */
  override eventListenerRemovedFromStage(event?: unknown): void {
    this.clearToolTip();
    super.eventListenerRemovedFromStage(event);
  }

  override drawStyles(): void {
    if (!this._skin) return;
    // The old skin goes back before the new one is requested. If none is found, the component has
    // no skin and `drawLayout` does nothing.
    this.releaseSkin();
    const entity = this.getSkin(this._skin);
    if (!entity) return;
    this._skinEntity = entity;
    // The pointer should hit the component and its hit area, not the skin.
    entity.clickable = false;
    this.applyPlugin();
    // Index 0 keeps the skin behind children that were added earlier, such as the text of a label.
    this.addChildAt(entity, 0);
  }

  override drawLayout(): void {
    const { width, height } = this;
    if (!this._skinEntity || !width || !height) return;
    this.drawHitArea();
    this.layoutIt(this._skinEntity, width, height);
  }

  protected drawHitArea(): void {
    const { width, height } = this;
    // An existing hit area is reused and only gets the new size and the current `clickable`.
    if (!(this.hitArea instanceof HitArea)) this.hitArea = new HitArea();
    Object.assign(this.hitArea as HitArea, { width, height, interactive: this.clickable });
  }

  private releaseSkin(): void {
    const entity = this._skinEntity;
    if (!entity) return;
    // Cleared first, so a second call finds nothing and the same skin is not given back twice.
    this._skinEntity = undefined;
    // The blend mode belongs to this use of the skin, so it is reset before the skin is stored.
    blend(entity, SupportedBlendModes.NORMAL);
    this.storeSkin(entity);
  }

  private applyPlugin(): void {
    if (this._skinPlugin && this._skinEntity)
      Object.assign(this._skinEntity, { pluginName: this._skinPlugin });
  }
}

Interfaces.mark(Background, 'IHinted');
