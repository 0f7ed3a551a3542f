/*
 * Combines an `AvatarIcon` with a status badge in its lower right corner and a hint that names the
 * status. Skins, id and address are passed through to the avatar, which holds their values.
 * `drawStyles` builds the badge and the hint from the id, the skin and the state together, and
 * `drawLayout` gives the avatar the full size and places the badge. Setting the id draws nothing
 * by itself, so the badge takes it into account at the next `drawStyles`.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { MouseCall } from '../../display/objects/MouseCall';
import { HoverHint } from '../../display/popout/HoverHint';
import { hintTemplate, textToolTip } from '../../display/popout/ToolTipItem';
import { Lang } from '../../format/locale/Lang';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Style } from '../contracts/Style';
import { OverEffect } from '../states/OverEffect';
import { VariableIcon } from '../states/VariableIcon';
import { AvatarIcon } from './AvatarIcon';

/** In the order of the frames of the badge. */
const STATUSES = 'AWAITING|REJECTED|APPROVED|CHANGED';

/** Avatar with a badge for its moderation status. */
export class LobbyAvatarIcon extends ComplexQVComponent {
  static readonly SKIN_STATES = 'States';

  hint = '';

  protected override _instantDraw = false;
  private readonly _avatar = new AvatarIcon();
  private readonly _toolTip = new HoverHint(this);
  private _statusIcon: VariableIcon | undefined;
  private _overEffect: OverEffect | undefined;
  private _state = '';

  override destructor(): void {
    // The effect, the hint and the avatar were created here, so they are ended here, before the
    // component itself.
    this._overEffect?.destructor();
    this._toolTip.hide(true);
    this._avatar.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._avatar.style = this.style;
    this._avatar.maskConfig = this._configurator!.string(Style.MASK_CONFIG);
    // The size of the first image depends on the size of the avatar.
    this._avatar.setSize(this.width, this.height);
    this.addChild(this._avatar);
    if (AppInfo.desktop) {
      this.addEvent(MouseCall.OVER, this.showToolTip, this);
      this.addEvent(MouseCall.OUT, this.hideToolTip, this);
    }
    this.invalidateStyles();
    this.invalidateSize();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const effect = this._configurator!.over(Style.OVER_EFFECT);
    // The style may be read more than once. The old effect has to end first, or two effects would
    // act on the same component.
    this._overEffect?.destructor();
    this._overEffect = effect && new OverEffect(this, effect);
  }

  get id(): string {
    return this._avatar.id;
  }

  set id(value: string) {
    this._avatar.id = value;
  }

  get imageUrl(): string {
    return this._avatar.imageUrl;
  }

  set imageUrl(value: string | null | undefined) {
    this._avatar.imageUrl = value;
  }

  get skin(): string {
    return this._avatar.skin;
  }

  set skin(value: string) {
    // The badge takes its skin from the same name, so a change has to redraw this component as
    // well as the avatar.
    if (value === this.skin) return;
    this._avatar.skin = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  get borderSkin(): string {
    return this._avatar.borderSkin;
  }

  set borderSkin(value: string) {
    this._avatar.borderSkin = value;
  }

  /** The moderation status. */
  get state(): string {
    return this._state;
  }

  set state(value: string | null | undefined) {
    // Null, undefined and an empty string all mean that there is no status.
    if ((value ?? '') === this._state) return;
    this._state = value ?? '';
    // Before the configuration the value is only kept, because the badge needs the style.
    // `configurate` requests the drawing later.
    if (this._configured) this.drawStyles();
  }

  showToolTip(): void {
    // Hides first, so that a hint still open disappears even if the new text is empty.
    this._toolTip.hide(true);
    if (this.hint) this._toolTip.show(textToolTip(hintTemplate(this.hint)));
  }

  hideToolTip(): void {
    this._toolTip.hide();
  }

  /**
   * Builds the badge anew each time. For the state "REJECTED", the badge gets the skin name
   * followed by "States", and the text of "STR_CURRENT_STATE_REJECTED" is inserted into
   * "STR_CURRENT_STATE".
   */
  override drawStyles(): void {
    this._statusIcon?.destructor();
    this._statusIcon?.removeFromParent();
    this._statusIcon = undefined;
    // Cleared before the early return, so an avatar without a badge has no hint either.
    this.hint = '';
    if (!this.id || !this._state) return;
    const icon = (this._statusIcon = new VariableIcon());
    icon.clickable = false;
    icon.style = this.style;
    icon.skin = this.skin + LobbyAvatarIcon.SKIN_STATES;
    icon.statesMap = STATUSES;
    icon.state = this._state;
    this.addChild(icon);
    this.hint = Lang.lang('STR_CURRENT_STATE', [Lang.lang(`STR_CURRENT_STATE_${this._state}`)]);
    // The new badge has no size or position yet, and the size of the avatar may not change again.
    this.drawLayout();
  }

  override drawLayout(): void {
    const { width, height, _statusIcon: icon } = this;
    if (!width || !height) return;
    super.drawLayout();
    this._avatar.setSize(width, height);
    // The style may not be read yet. Without an icon size in the style, the badge is neither
    // scaled nor moved.
    const size = this._configurator?.size(Style.ICON_SIZE);
    if (!icon || !size) return;
    icon.setSize(this.conv(size.width), this.conv(size.height));
    // An avatar of 100 by 100 with a badge of 30 by 30 puts the badge at 70, 70.
    icon.setPosition(width - icon.width, height - icon.height);
  }
}

Interfaces.mark(LobbyAvatarIcon, 'ISkinned', 'IStateElement');
