import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { NetworkServices } from '../../services/NetworkServices';

declare global {
  /** What the operator's script puts on the page. */
  var deviceFingerprint: { getBlackbox(): { blackbox?: string; finished?: boolean } } | undefined;
}

/**
 * Adds the operator's script that tells devices apart, when the server asks for it. Its addresses are settings, and
 * their host must stand in the build's `scriptHosts`. Nothing waits for it.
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

/** What the script has found out so far, for the log-in; empty without it, or when it fails. */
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
