import type { PlayerInfo } from '../../net/parsers/lobby/PlayerInfoDataParser';

export interface Appearance {
  readonly nick: string;
  readonly anonymous: boolean;
  readonly country: string;
  /** The system's avatar for a player who has none. */
  readonly fallbackAvatar: 'ANONYMOUS' | 'NO_AVATAR';
}

/** Under which name a player sits at a table. At an open cash table a pseudonym is not shown at all. */
export function appearanceOf(
  { nickname, anonym, location }: Partial<NonNullable<PlayerInfo>>,
  table: { readonly anonymous?: boolean | undefined; readonly isTournament?: boolean } | undefined,
): Appearance {
  const nameless = Boolean(anonym) && !nickname;
  const anonymous = nameless || Boolean(table?.anonymous);
  if (anonym && !table?.anonymous && !table?.isTournament) {
    return { nick: '*****', anonymous, country: '', fallbackAvatar: 'NO_AVATAR' };
  }
  return {
    nick: nickname || anonym || '',
    anonymous,
    country: location?.countryId ?? '',
    fallbackAvatar: nameless ? 'ANONYMOUS' : 'NO_AVATAR',
  };
}
