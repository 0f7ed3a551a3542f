import { CompositeDialogBuyChips } from './CompositeDialogBuyChips';
import { DialogJoinGroupWaitingList } from './DialogJoinGroupWaitingList';
import { DialogLeaveTable } from './DialogLeaveTable';
import { DialogLimits } from './DialogLimits';
import { DialogManageTable } from './DialogManageTable';
import { DialogPassword } from './DialogPassword';
import { DialogPlayerNote } from './DialogPlayerNote';
import { DialogRakeStructure } from './DialogRakeStructure';
import { DialogRebuyMobile } from './DialogRebuyMobile';
import { DialogRegistrationMobile } from './DialogRegistrationMobile';

/** Classes that configurations create by name. */
export const tableDialogClasses = {
  CompositeDialogBuyChips,
  DialogJoinGroupWaitingList,
  DialogLeaveTable,
  DialogLimits,
  DialogManageTable,
  DialogPassword,
  DialogPlayerNote,
  DialogRakeStructure,
  DialogRebuyMobile,
  DialogRegistrationMobile,
};
