import { MobileGameCell } from './MobileGameCell';
import { MobileSimpleTablesCell } from './MobileSimpleTablesCell';
import { MobileWalletCell } from './MobileWalletCell';

/** What configurations make by name. */
export const lobbyCellClasses = { MobileGameCell, MobileSimpleTablesCell, MobileWalletCell };
