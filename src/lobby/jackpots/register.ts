import { CullingContent } from './CullingContent';
import { DialogJackpotInfo } from './DialogJackpotInfo';
import { FadeJackpotIndicator } from './FadeJackpotIndicator';
import { JackpotIndicatorMobile } from './JackpotIndicatorMobile';
import { JackpotPoolCell } from './JackpotPoolCell';
import { JackpotReels } from './JackpotReels';
import { JackpotSymbol } from './JackpotSymbol';
import { JackpotWinAvatar } from './JackpotWinAvatar';
import { JackpotWinCell } from './JackpotWinCell';
import { LobbyJackpotIndicatorMobile } from './LobbyJackpotIndicatorMobile';

/** Classes that configurations create by name. */
export const jackpotClasses = {
  CullingContent,
  DialogJackpotInfo,
  FadeJackpotIndicator,
  JackpotIndicatorMobile,
  JackpotPoolCell,
  JackpotReels,
  JackpotSymbol,
  JackpotWinAvatar,
  JackpotWinCell,
  LobbyJackpotIndicatorMobile,
};
