import { HijackScrollContainer } from './HijackScrollContainer';
import { InstallButton } from './InstallButton';

/** What configurations make by name. */
export const mainLobbyClasses = { HijackScrollContainer, InstallButton };
