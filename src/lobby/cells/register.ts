import { MobileGameCell } from './MobileGameCell';
import { MobileSimpleTablesCell } from './MobileSimpleTablesCell';
import { MobileWalletCell } from './MobileWalletCell';
import { RandomBonusesListCell } from './RandomBonusesListCell';
import { RebuyCell } from './RebuyCell';
import { RegisterCell } from './RegisterCell';

/** Classes that configurations create by name. */
export const lobbyCellClasses = {
  MobileGameCell,
  MobileSimpleTablesCell,
  MobileWalletCell,
  RandomBonusesListCell,
  RebuyCell,
  RegisterCell,
};
