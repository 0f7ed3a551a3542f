import * as actions from './GameStateDataParser.actions';
import * as seats from './GameStateDataParser.seats';
import * as table from './GameStateDataParser.table';
import * as tournament from './GameStateDataParser.tournament';

/** Parses the state of a table. */
export const GameStateDataParser = { ...actions, ...seats, ...tournament, ...table };
