import { AvatarIcon } from './AvatarIcon';
import { LobbyAvatarIcon } from './LobbyAvatarIcon';
import { ServerBackground } from './ServerBackground';
import { ServerIcon } from './ServerIcon';
import { ServerImage } from './ServerImage';

/** Classes that configurations create by name. */
export const imageClasses = { AvatarIcon, LobbyAvatarIcon, ServerBackground, ServerIcon, ServerImage };
