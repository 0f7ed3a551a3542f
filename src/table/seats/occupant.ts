import type { PlayerInfo } from '../../net/parsers/lobby/PlayerInfoDataParser';

export interface Appearance {
  readonly nick: string;
  readonly anonymous: boolean;
  readonly country: string;
  /** Default avatar of the system for players without an avatar. */
  readonly fallbackAvatar: 'ANONYMOUS' | 'NO_AVATAR';
}

/** Returns the name and avatar of a player at a table. Cash tables with real names hide pseudonyms. */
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
