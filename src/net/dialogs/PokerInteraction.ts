import { InteractionIds } from '../vocabulary/views/InteractionIds';
import * as lobby from './PokerInteraction.lobby';
import * as messages from './PokerInteraction.messages';
import * as tables from './PokerInteraction.tables';

/** Names the dialogs of the client, and makes what each is opened with. */
export const PokerInteraction = { ...InteractionIds, ...messages, ...tables, ...lobby };
