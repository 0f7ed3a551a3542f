import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { NetworkServices } from '../../services/NetworkServices';

declare global {
  /** Created by the operator's script. */
  var deviceFingerprint: { getBlackbox(): { blackbox?: string; finished?: boolean } } | undefined;
}

/**
 * Loads the operator's script that identifies devices, if the server asks for it. Its address is a setting,
 * and `scriptHosts` of the build must contain its host. The client doesn't wait for the script.
 */
export function loadFingerprint(): 'loading' | 'none' {
  const real = NetworkServices.session.modes.includes('REAL');
  const address = AppSettings.getSetting(`fingerprintScript/@${real ? 'production' : 'test'}`);
  if (!address || !ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_IOVATION)) return 'none';
  const script = Object.assign(document.createElement('script'), { src: address, async: true });
  script.addEventListener('error', () => QVLog.warn('[application] The fingerprint script did not load'));
  document.head.append(script);
  return 'loading';
}

/** Returns the script's current result for the login, or an empty text. */
export function fingerprintToken(): string {
  if (!ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_IOVATION)) return '';
  try {
    const found = globalThis.deviceFingerprint?.getBlackbox();
    QVLog.info(`[application] Fingerprint loaded: ${!!found}, finished: ${!!found?.finished}`);
    return found?.blackbox ?? '';
  } catch (error) {
    QVLog.warn(`[application] The fingerprint script failed: ${String(error)}`);
    return '';
  }
}
