// Types of the table's session that the views use.
export type { ActionsStates } from '../../sessions/table/state/ActionsStates';
export type { GameDetails } from '../../sessions/table/state/GameDetails';
export type { GameStatus } from '../../sessions/table/state/GameStatus';
