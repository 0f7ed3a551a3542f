import { ACardsInDealerSmooth } from './cards/ACardsInDealerSmooth';
import { ACardsInPlayerSmooth } from './cards/ACardsInPlayerSmooth';
import { AChangeInSmooth } from './cards/AChangeInSmooth';
import { AChangeOutDown } from './cards/AChangeOutDown';
import { ADeterminateDealerSmooth } from './cards/ADeterminateDealerSmooth';
import { AFoldMobile } from './cards/AFoldMobile';
import { AJPFeeIn } from './chips/AJPFeeIn';
import { AJPPotsWinMobile } from './chips/AJPPotsWinMobile';
import { APotsIn } from './chips/APotsIn';
import { APotsWin } from './chips/APotsWin';
import { ARakeIn } from './chips/ARakeIn';
import { ASplitBoards } from './chips/ASplitBoards';
import { EmojisDistributor } from './emojis/EmojisDistributor';
import { ABurnCard } from './rows/ABurnCard';
import { AHideBurnCard } from './rows/AHideBurnCard';
import { AHideFoldCardsMove } from './rows/AHideFoldCardsMove';
import { AHideSelectCards } from './rows/AHideSelectCards';
import { AShowBurnCard } from './rows/AShowBurnCard';
import { AShowFoldCardsMove } from './rows/AShowFoldCardsMove';
import { AShowSelectCards } from './rows/AShowSelectCards';
import { ServerSpine } from './ServerSpine';
import { BombingPotsDistributor } from './spine/BombingPotsDistributor';
import { SpineUnit } from './SpineUnit';
import { ThrowableDistributor } from './throws/ThrowableDistributor';

/** Classes that configurations create by name. */
export const animationClasses = {
  ACardsInDealerSmooth,
  ACardsInPlayerSmooth,
  AChangeInSmooth,
  AChangeOutDown,
  ADeterminateDealerSmooth,
  AFoldMobile,
  AJPFeeIn,
  AJPPotsWinMobile,
  APotsIn,
  APotsWin,
  ARakeIn,
  ASplitBoards,
  ABurnCard,
  AHideBurnCard,
  AHideFoldCardsMove,
  AHideSelectCards,
  AShowBurnCard,
  AShowFoldCardsMove,
  AShowSelectCards,
  BombingPotsDistributor,
  EmojisDistributor,
  ServerSpine,
  SpineUnit,
  ThrowableDistributor,
};
