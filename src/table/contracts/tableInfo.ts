// What the views know of their table's session.
export type { ActionsStates } from '../../sessions/table/state/ActionsStates';
export type { GameDetails } from '../../sessions/table/state/GameDetails';
export type { GameStatus } from '../../sessions/table/state/GameStatus';
