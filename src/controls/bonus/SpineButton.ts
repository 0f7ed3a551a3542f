import { SpineClip } from '../../assets/clips/SpineClip';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import { Screening } from '../../core/xml/Screening';
import { ActionSupport } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { HoverHint } from '../../display/popout/HoverHint';
import { hintTemplate, textToolTip } from '../../display/popout/ToolTipItem';
import { Resolution } from '../../display/stage/Resolution';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { ComplexFormat } from '../../format/ComplexFormat';
import { CaptionedComponent } from '../buttons/CaptionedComponent';

const SUB_TRACK = 1;

/**
 * Button that is drawn by one skeleton. Each state plays the animation of the same name. The caption is in
 * the slot "text", and the box "hitArea" is the clickable area. Raises "action".
 */
export class SpineButton extends CaptionedComponent {
  action = '';

  protected readonly _container = this.addChild(
    Object.assign(new InteractiveContainer(), { clickable: false }),
  );
  /** Created once. A later change of `skin` has no effect. */
  protected _skinEntity: SpineClip | undefined;
  private readonly _toolTip = new HoverHint(this);
  private _spineSkin = '';
  private _hint = '';

  override destructor(): void {
    this._toolTip.hide(true);
    SkinsManager.destructSkin(this._skinEntity);
    this._skinEntity = undefined;
    this.hitArea = null;
    super.destructor();
  }

  /** The name of a skin within the skeleton. */
  get spineSkin(): string {
    return this._spineSkin;
  }

  set spineSkin(value: string) {
    if (value === this._spineSkin) return;
    this._spineSkin = value;
    this._skinEntity?.setAnimationSkin(value);
  }

  override get enabled(): boolean {
    return super.enabled;
  }

  /** Unlike other buttons, this one resets its pointer state when it is disabled. */
  override set enabled(value: boolean) {
    if (value === super.enabled) return;
    this.clickable = value;
    if (value) this.addMouseEvents();
    else this.removeMouseEvents();
    super.enabled = value;
  }

  /** A text, a label template or a locale key. */
  get hint(): string {
    return this._hint;
  }

  set hint(value: string) {
    if (value === this._hint) return;
    this._hint = value;
    this._toolTip.hide();
  }

  /** True if texts keep their size when the skeleton is scaled. */
  get useAdaptiveScale(): boolean {
    return false;
  }

  getAnimationPath(state = this._state): string {
    return state;
  }

  /** If a state has no animation, the current animation continues. */
  override updateState(): void {
    super.updateState();
    this.playState();
  }

  // Pointer

  eventListenerActionClick(_type?: string, _target?: unknown, _data?: ClickData): void {
    if (this.responsive) this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(this.action, this));
  }

  override eventListenerOver(type?: string, target?: unknown, data?: ClickData): void {
    if (this._overState) return;
    super.eventListenerOver(type, target, data);
    const cutOff = this._textEntity?.isCutOff() ? this._textEntity.realLabel : '';
    const text = this._hint ? ComplexFormat.getLabel(hintTemplate(this._hint), this._labelParams) : cutOff;
    // The text is already formatted. Braces that are left in it are plain text, not template units.
    if (text && !AppInfo.platform('mobile'))
      this._toolTip.show(textToolTip(Screening.convertRawString(text, true)));
  }

  /** Ends a looping animation on the second track after its current round. */
  override eventListenerOut(type?: string, target?: unknown, data?: ClickData): void {
    if (data?.illegal) return;
    super.eventListenerOut(type, target, data);
    this._toolTip.hide();
    const entry = this._skinEntity?.getTrack(SUB_TRACK);
    if (!entry?.animationEnd) return;
    entry.trackTime %= entry.animationEnd;
    entry.trackLast %= entry.animationEnd;
    entry.loop = false;
  }

  // Drawing

  override drawStyles(): void {
    if (this._skinEntity || !this._skin) return;
    const clip = this.getSkin(this._skin);
    if (!(clip instanceof SpineClip)) return this.storeSkin(clip);
    this._skinEntity = clip;
    if (this._spineSkin) clip.setAnimationSkin(this._spineSkin);
    const text = this._textEntity;
    if (text) {
      text.format = `${this.sharpFormat(this._state)}.${this._state}`;
      clip.injectElement('text', text, null, Direction.CENTER, this.useAdaptiveScale);
    }
    clip.clickable = this._container.interactiveChildren = false;
    clip.addEvent(SimpleCall.START, this.eventListenerSpineStart, this);
    clip.addEvent(SimpleCall.ACTION, this.eventListenerSpineAction, this);
    // If a tween moved the track, the track number is in a list.
    clip.addEvent(SimpleCall.COMPLETE, (_type, _clip, data) =>
      this.eventListenerSpineComplete(Array.isArray(data) ? data[1] : data),
    );
    this._container.addElementAt(clip, 0);
    this.playState();
    clip.addHitAreaName('hitArea');
    this.hitArea = clip;
  }

  override drawLayout(): void {
    super.drawLayout();
    if (this.width > 0 && this.height > 0) this.layoutIt(this._skinEntity, this.width, this.height);
  }

  /**
   * Returns the text style. On a high-resolution screen, returns its variant if that has all the given
   * formats.
   */
  protected sharpFormat(...fields: string[]): string {
    const variant = this._format + SkinsManager.RETINA_POSTFIX;
    const complete = fields.every(field => QVStyleSheet.hasFormat(this.theme, variant, field));
    return complete && Resolution.stage.devicePixelRatio >= 2 ? variant : this._format;
  }

  protected eventListenerSpineComplete(track: number): void {
    if (track === 0) this.mainAnimationComplete();
    else if (track === SUB_TRACK) this.subAnimationComplete();
  }

  // Hooks

  protected mainAnimationComplete(): void {}

  protected subAnimationComplete(): void {}

  protected eventListenerSpineStart(): void {}

  protected eventListenerSpineAction(): void {}

  private playState(): void {
    const path = this.getAnimationPath();
    if (this._skinEntity?.animations.includes(path)) this._skinEntity.play(path);
  }
}

Interfaces.mark(SpineButton, 'IActionElement', 'IButton', 'IHinted');
