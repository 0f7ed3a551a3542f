import { DealerChipControl } from './DealerChipControl';
import { PokerCardsDistributor } from './PokerCardsDistributor';
import { PokerChipsDistributor } from './PokerChipsDistributor';
import { PokerPotsBuilder } from './PokerPotsBuilder';
import { PokerSeatsBuilder } from './PokerSeatsBuilder';
import { TableContent } from './TableContent';

/** Classes that configurations create by name. */
export const sceneClasses = {
  DealerChipControl,
  PokerCardsDistributor,
  PokerChipsDistributor,
  PokerPotsBuilder,
  PokerSeatsBuilder,
  TableContent,
};
