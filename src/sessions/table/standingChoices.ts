import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { ActionsConstants as C } from './state/ActionsConstants';
import type { ActionsStates } from './state/ActionsStates';
import type { GameStatus } from './state/GameStatus';
import type { TableFacts } from './state/TableFacts';
import type { TableRequests } from './TableRequests';

/** The switches of a table that begin as the player's settings say. */
const SETTINGS: Readonly<Record<string, string>> = {
  [C.GS_DISPLAY_BB]: PokerSettings.TABLE_STACKS_AS_BB,
  [C.GS_AUTO_MUCK]: PokerSettings.TABLE_AUTO_MUCK,
  ...C.GS_GLOBAL_SETTINGS_MAP,
};
const REQUESTS = {
  [C.GS_ASK_STRADDLE]: 'setPlayerStraddleRestraddleSetting',
  [C.GS_ASK_MULTI_BOARD]: 'setPlayerMultiTimeSetting',
} as const;

/** The settings of automatic buy-ins and rebuys are those that are kept for each family of limits. */
const REBUY_KEY = /_(FIXED|NO)_LIMIT$/;

interface Session {
  readonly status: GameStatus;
  readonly details: TableFacts;
  readonly actionsStates: ActionsStates;
  readonly requests: TableRequests;
}

/** The server learns the player's standing answers while the seat is in play. */
export function tellAnswers({ actionsStates: states, requests }: Session, ids = Object.keys(REQUESTS)): void {
  if (!states.playerActionsActive) return;
  for (const [id, request] of Object.entries(REQUESTS)) {
    const answer = ids.includes(id) && states.getGameSettingValue(id);
    if (answer) requests[request](answer);
  }
}

/** A setting that changes overrules the table's own switch, whether the table is on the screen or not. */
export function followSettings(session: Session, keys: readonly string[]): void {
  const { actionsStates: states, status, details, requests } = session;
  const changed = Object.keys(SETTINGS).filter(
    id =>
      keys.includes(SETTINGS[id]!) &&
      states.getGameSetting(id) > -1 &&
      !(id === C.GS_AUTO_MUCK && states.isForcedShowdown),
  );
  for (const id of changed) {
    const choice = C.GS_PROVIDER_MAP[id]
      ? C.defaultSettingValue(id)
      : Number(AppSettings.boolean(SETTINGS[id]!));
    states.setGameSetting(id, choice);
  }
  tellAnswers(session, changed);
  // What is bought by itself is the server's work: it has to know at once that the player wants no more.
  if (status.mySeat > -1 && keys.some(key => REBUY_KEY.test(key))) requests.actionAutoRebuy(details);
}
