/*
 * Shows a winner's avatar inside a wreath, with the nickname across the avatar's lower edge.
 * configurate adds the layers, show fills them from one record, and drawLayout positions them. The
 * layout starts from the avatar: the nickname is placed by the avatar's position, and the optional
 * ground by the nickname's. show therefore requests a new layout, since another nickname may have
 * another width.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AvatarIcon } from '../../controls/images/AvatarIcon';
import { ServerImage } from '../../controls/images/ServerImage';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { NetworkServices } from '../../services/NetworkServices';
import { autoLabel, measure, middle, picture } from '../widgetParts';

interface Winner {
  /** Format of the nickname. */
  readonly format: string;
  readonly nickname: string;
  readonly avatarUrl: string;
  readonly wreathUrl: string;
  readonly goldAvatar: boolean;
}

/** Winner of a jackpot: the avatar in a wreath, and the nickname. */
export class JackpotWinAvatar extends ComplexQVComponent {
  private readonly _avatar = Object.assign(new AvatarIcon(), {
    animated: false,
    clickable: false,
    borderSkin: 'borderAvatarBounty',
    backgroundSkin: 'bgAvatarBounty',
  });
  private readonly _wreath = Object.assign(new ServerImage(), { skin: 'wreathTopGray', animated: false });
  private readonly _nickname = autoLabel({ useTextHint: true, useCutOff: true });
  /**
   * Stays undefined unless the style asks for a background, hence the optional calls in
   * drawLayout.
   */
  private _ground: Background | undefined;

  override configurate(): void {
    super.configurate();
    const style = this._configurator!;
    Object.assign(this._avatar, { style: this.style, maskConfig: style.string('maskConfig', 'ellipse|0') });
    if (style.boolean('useNicknameBackground')) this._ground = picture('jackpotGroundNick');
    // The order is the stacking order: the wreath covers the avatar, and the nickname lies above
    // its ground.
    for (const part of [this._avatar, this._wreath, this._ground, this._nickname])
      if (part) this.addChild(part);
    this.drawLayout();
  }

  show({ format, nickname, avatarUrl, wreathUrl, goldAvatar }: Winner): void {
    // The skin is set even if the record has its own wreath image.
    this._wreath.skin = goldAvatar ? 'wreathTopGold' : 'wreathTopGray';
    this._wreath.imageUrl = SkinsManager.getServerAssetUrl(wreathUrl);
    // An empty address is replaced by the default avatar before the server address is built.
    this._avatar.imageUrl = SkinsManager.getServerAssetUrl(
      avatarUrl || NetworkServices.avatars.getDefaultAvatar(),
    );
    Object.assign(this._nickname, { format, labelFormat: nickname });
    this.invalidateSize();
  }

  override drawLayout(): void {
    const { width, height, _avatar: avatar, _nickname: nickname, _configurator: style } = this;
    if (!width || !height || !style) return;
    avatar.setSize(...this.sizeOf('avatarSize'));
    avatar.setPosition(
      middle(width, avatar.width),
      middle(height, avatar.height) + this.conv(style.point('avatarOffset')?.y),
    );
    this._wreath.setSize(width, height);
    measure(nickname, width);
    // Aligns the lower edges. An avatar at y 10 with a height of 60 and a nickname 14 high give
    // 56.
    nickname.setPosition(middle(width, nickname.width), avatar.y + avatar.height - nickname.height);
    const { top, left, right, bottom } = this.paddingOf('groundPadding');
    // Wraps the measured nickname: 50 by 14 with a padding of 4 at the sides and 2 above and below
    // gives 58 by 18, starting 2 above the text.
    this._ground?.setSize(nickname.width + left + right, nickname.height + top + bottom);
    this._ground?.setPosition(middle(width, this._ground.width), nickname.y - top);
  }
}
