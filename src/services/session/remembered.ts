// Values that the web session keeps between runs.
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { OnServerSettings } from '../../core/settings/OnServerSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import { phoneContainer } from '../containers';
import { CredentialStore } from './CredentialStore';
import { WebSessionSetting as Setting } from './WebSessionSetting';

/** First parts of the names of settings that spend the player's money or answer for them. */
const OWN_CHOICES = [
  'autoBuyIn',
  'autoRebuy',
  InGameSettings.PREFERRED_BUY_IN_VALUE,
  InGameSettings.AUTO_JOIN_GROUP_WAITING_LIST,
  PokerSettings.TABLE_INSURANCE_ASK,
  PokerSettings.TABLE_WAIT_FOR_BB,
  PokerSettings.SNG_ALWAYS_REJECT,
  OnServerSettings.TABLE_MULTI_TIME_ASK,
  OnServerSettings.TABLE_STRADDLE_RESTRADDLE_ASK,
];

export const remembersPassword = (): boolean => AppSettings.boolean(Setting.REMEMBER_ME);

/** Without a name, forgets both name and password. */
export function rememberPlayer(username: string | undefined, password?: string): void {
  if (CoreRestConfig.TYPED) return;
  AppSettings.setRecord(Setting.USERNAME, username);
  if (username && password && remembersPassword()) void CredentialStore.set(Setting.PASSWORD, password);
  else void CredentialStore.remove(Setting.PASSWORD);
}

/** Settings belong to the device. But another player's choices about money must not apply to this player. */
export function forgetOthersChoices(playerId: string): void {
  const last = AppSettings.string(Setting.PLAYER_ID);
  if (!playerId || playerId === last) return;
  AppSettings.save();
  if (last) for (const start of OWN_CHOICES) AppSettings.removeRecords(start);
  AppSettings.setRecord(Setting.PLAYER_ID, playerId);
}

/** Servers that have not confirmed a logout yet. Each must confirm its own. */
const owedLogouts = () => AppSettings.string(Setting.LOGOUT_OWED).split(' ').filter(Boolean);
const othersOwed = () => owedLogouts().filter(server => server !== CoreRestConfig.BASE);

/**
 * Notes that the player has asked to log out. Until the server confirms it, its cookie would log in the next
 * person who starts the client. Not for a logout after an error: there the player may continue the session.
 */
export function oweLogout(): void {
  AppSettings.setRecord(Setting.LOGOUT_OWED, [...othersOwed(), CoreRestConfig.BASE].join(' '));
  AppSettings.save();
}

/** True if the current server has not confirmed the logout yet. */
export const owesLogout = (): boolean => owedLogouts().includes(CoreRestConfig.BASE);

export function settleLogout(): void {
  if (owesLogout()) AppSettings.setRecord(Setting.LOGOUT_OWED, othersOwed().join(' ') || undefined);
}

export function countLogin(): void {
  AppSettings.setRecord(Setting.LOGIN_COUNT, (AppSettings.number(Setting.LOGIN_COUNT) || 0) + 1);
}

export function loadDeviceToken(): string {
  return containerStore()?.getString(Setting.DEVICE_TOKEN) || AppSettings.string(Setting.DEVICE_TOKEN);
}

export function storeDeviceToken(token: string): void {
  AppSettings.setRecord(Setting.DEVICE_TOKEN, token);
  containerStore()?.setString(Setting.DEVICE_TOKEN, token);
}

function containerStore() {
  const container = phoneContainer();
  if (container && !container.dataManager)
    QVLog.error('[web][session] The container has no data store', 'Session');
  return container?.dataManager;
}
