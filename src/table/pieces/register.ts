import { AnimatedContainer } from './AnimatedContainer';
import { BoardCardStack } from './BoardCardStack';
import { ChipStack } from './ChipStack';
import { DealerChip } from './DealerChip';
import { PokerCardStack } from './PokerCardStack';
import { PotChipStack } from './PotChipStack';

/** Classes that configurations create by name. */
export const pieceClasses = {
  AnimatedContainer,
  BoardCardStack,
  ChipStack,
  DealerChip,
  PokerCardStack,
  PotChipStack,
};
