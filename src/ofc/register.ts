import { ABallonCardsSortChinese } from './animations/ABallonCardsSortChinese';
import { ABoardCardsSortChinese } from './animations/ABoardCardsSortChinese';
import { ACardsInPlayerChinese } from './animations/ACardsInPlayerChinese';
import { ACardsLayoutChineseMobile } from './animations/ACardsLayoutChineseMobile';
import { ACardsMoveChinese } from './animations/ACardsMoveChinese';
import { ACardsMovePlayerBallonChinese } from './animations/ACardsMovePlayerBallonChinese';
import { ACardsMovePlayerBoardChinese } from './animations/ACardsMovePlayerBoardChinese';
import { ACardsSwitchChinese } from './animations/ACardsSwitchChinese';
import { ADeterminateDealerChinese } from './animations/ADeterminateDealerChinese';
import { APotsInShowdown } from './animations/APotsInShowdown';
import { APotsWinOfc } from './animations/APotsWinOfc';
import { DialogNewRoundMobile } from './dialogs/DialogNewRoundMobile';
import { ChineseCardsDistributor } from './scene/ChineseCardsDistributor';
import { ChineseChipControl } from './scene/ChineseChipControl';
import { ChineseSeatMobile } from './seat/ChineseSeatMobile';
import { CardCounter } from './widgets/CardCounter';
import { CardTracker } from './widgets/CardTracker';
import { ChineseCardsControlBar } from './widgets/ChineseCardsControlBar';
import { ChineseSortButton } from './widgets/ChineseSortButton';

/** Classes that configurations create by name. */
export const openFaceClasses = {
  ABallonCardsSortChinese,
  ABoardCardsSortChinese,
  ACardsInPlayerChinese,
  ACardsLayoutChineseMobile,
  ACardsMoveChinese,
  ACardsMovePlayerBallonChinese,
  ACardsMovePlayerBoardChinese,
  ACardsSwitchChinese,
  ADeterminateDealerChinese,
  APotsInShowdown,
  APotsWinOfc,
  DialogNewRoundMobile,
  ChineseCardsDistributor,
  ChineseChipControl,
  ChineseSeatMobile,
  CardCounter,
  CardTracker,
  ChineseCardsControlBar,
  ChineseSortButton,
};
