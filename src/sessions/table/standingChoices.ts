import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { ActionsConstants as C } from './state/ActionsConstants';
import type { ActionsStates } from './state/ActionsStates';
import type { GameStatus } from './state/GameStatus';
import type { TableFacts } from './state/TableFacts';
import type { TableRequests } from './TableRequests';

/** The switches of a table whose first value comes from the player's settings. */
const SETTINGS: Readonly<Record<string, string>> = {
  [C.GS_DISPLAY_BB]: PokerSettings.TABLE_STACKS_AS_BB,
  [C.GS_AUTO_MUCK]: PokerSettings.TABLE_AUTO_MUCK,
  ...C.GS_GLOBAL_SETTINGS_MAP,
};
const REQUESTS = {
  [C.GS_ASK_STRADDLE]: 'setPlayerStraddleRestraddleSetting',
  [C.GS_ASK_MULTI_BOARD]: 'setPlayerMultiTimeSetting',
} as const;

/** Settings of automatic buy-ins and rebuys. There is one set for each family of limits. */
const REBUY_KEY = /_(FIXED|NO)_LIMIT$/;

interface Session {
  readonly status: GameStatus;
  readonly details: TableFacts;
  readonly actionsStates: ActionsStates;
  readonly requests: TableRequests;
}

/** Tells the server the player's standing choices while the seat is in play. */
export function tellAnswers({ actionsStates: states, requests }: Session, ids = Object.keys(REQUESTS)): void {
  if (!states.playerActionsActive) return;
  for (const [id, request] of Object.entries(REQUESTS)) {
    const answer = ids.includes(id) && states.getGameSettingValue(id);
    if (answer) requests[request](answer);
  }
}

/** Applies changed settings to the table's switches, even if the table isn't on the screen. */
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
  // The server buys chips automatically: tell it immediately if the player wants no more.
  if (status.mySeat > -1 && keys.some(key => REBUY_KEY.test(key))) requests.actionAutoRebuy(details);
}
