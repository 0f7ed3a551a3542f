import type { RestConfig } from '../../net/vocabulary/web/RestConfig';

/** The web service for the player's avatars. */
export const ProfileRestConfig: RestConfig = {
  BASE: '/rest/public/profile',
  VERSION: '0.1',
  WITH_CREDENTIALS: false,
  CREDENTIALS: 'include',
};
