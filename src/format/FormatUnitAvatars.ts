import { Slot } from '../core/Slot';
import type { FormatUnit } from './Formatter';

export interface DefaultAvatars {
  /** The image id of the anonymous player's avatar or of the one for players without any; empty when missing. */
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
