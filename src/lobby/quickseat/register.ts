import { QuickSeatHeader } from './QuickSeatHeader';
import { QuickSeatMobile } from './QuickSeatMobile';
import { QuickSeatTile } from './QuickSeatTile';
import { QuickSeatTiles } from './QuickSeatTiles';
import { QuickSeatWizardMobile } from './QuickSeatWizardMobile';

/** Classes that configurations create by name. */
export const quickSeatClasses = {
  QuickSeatHeader,
  QuickSeatMobile,
  QuickSeatTile,
  QuickSeatTiles,
  QuickSeatWizardMobile,
};
