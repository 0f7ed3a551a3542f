import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { NetworkServices } from '../../services/NetworkServices';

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
