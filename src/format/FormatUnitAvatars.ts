import { Slot } from '../core/Slot';
import type { FormatUnit } from './Formatter';

export interface DefaultAvatars {
  /**
   * Returns the image id of the avatar for anonymous players or for players without an avatar. Empty if there
   * is none.
   */
  getDefaultAvatar(anonymous: boolean): string;
}

/** "playerAvatar": a player's avatar, or the default one. */
export class FormatUnitAvatars implements FormatUnit {
  static readonly avatars = new Slot<DefaultAvatars>('default avatars');

  readonly id = 'playerAvatar';

  format(avatar?: unknown, anonymous: unknown = false): string {
    if (typeof avatar === 'string' && avatar) return avatar;
    const hidden = anonymous === true || (typeof anonymous === 'string' && anonymous !== '');
    return FormatUnitAvatars.avatars.value.getDefaultAvatar(hidden);
  }
}
