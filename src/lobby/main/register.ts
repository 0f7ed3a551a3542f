import { HijackScrollContainer } from './HijackScrollContainer';
import { InstallButton } from './InstallButton';

/** Classes that configurations create by name. */
export const mainLobbyClasses = { HijackScrollContainer, InstallButton };
