import { MobileGameCell } from './MobileGameCell';

/** What configurations make by name. */
export const lobbyCellClasses = { MobileGameCell };
