import { CompositeDialogBuyChips } from './CompositeDialogBuyChips';
import { DialogJoinGroupWaitingList } from './DialogJoinGroupWaitingList';
import { DialogLeaveTable } from './DialogLeaveTable';
import { DialogManageTable } from './DialogManageTable';
import { DialogPassword } from './DialogPassword';
import { DialogPlayerNote } from './DialogPlayerNote';
import { DialogRakeStructure } from './DialogRakeStructure';

/** What configurations make by name. */
export const tableDialogClasses = {
  CompositeDialogBuyChips,
  DialogJoinGroupWaitingList,
  DialogLeaveTable,
  DialogManageTable,
  DialogPassword,
  DialogPlayerNote,
  DialogRakeStructure,
};
