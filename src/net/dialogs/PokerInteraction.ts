import { InteractionIds } from '../vocabulary/views/InteractionIds';
import * as lobby from './PokerInteraction.lobby';
import * as messages from './PokerInteraction.messages';
import * as tables from './PokerInteraction.tables';

/** The ids of the client's dialogs, and functions that create their settings. */
export const PokerInteraction = { ...InteractionIds, ...messages, ...tables, ...lobby };
