/*
 * Collects the clans' cells, dialogs and tooltip in one object, keyed by class name.
 */
import { ClanCell } from './list/ClanCell';
import { DialogEditClan } from './list/DialogEditClan';
import { DialogFind } from './list/DialogFind';
import { DialogCreateTable } from './lobby/DialogCreateTable';
import { ClanMemberCell } from './members/ClanMemberCell';
import { DialogClanRole } from './members/DialogClanRole';
import { SeatToolTip } from './members/SeatToolTip';
import { ClanTransferHistoryCell } from './transfers/ClanTransferHistoryCell';
import { DialogClanTransfers } from './transfers/DialogClanTransfers';

/**
 * The shorthand makes each key equal to the imported name, so renaming a class here also changes
 * the key it is found under.
 */
export const clanClasses = {
  ClanCell,
  ClanMemberCell,
  ClanTransferHistoryCell,
  DialogClanRole,
  DialogClanTransfers,
  DialogCreateTable,
  DialogEditClan,
  DialogFind,
  SeatToolTip,
};
