import type { Change, TableAction } from '../../sessions/table/state/records';
import type { GameStateDataParser } from '../../net/parsers/table/GameStateDataParser';

export type WaitingList = NonNullable<ReturnType<typeof GameStateDataParser.getWaitingList>>;

/** Manager of a table's buttons, as all table controllers use it. */
export interface IActionsManager {
  clear(): void;
  renew(): void;
  /** Without actions, hides the buttons. */
  setButtons(actions?: TableAction[]): void;
  setWaitingList(list: WaitingList): void;
  setWaitingPlayer(change: Change<'getNewWaitingPlayer'>): void;
  setWaitingListButtons(
    isAnySeatAvailable: boolean,
    buyChipsOpened: boolean,
    thisTableActionsEnabled?: boolean,
  ): void;
  setWaitingTableInfo(labelFormat?: string, ignoreIfTextEquals?: string): void;
}
