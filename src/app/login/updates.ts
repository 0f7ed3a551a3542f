// Checks if a player who has logged in needs a newer client first.
import { UrlUtils } from '../../core/addresses/UrlUtils';
import { StoreType } from '../../core/container/CrossData';
import { VersionUtils, type VersionRecord } from '../../core/container/VersionUtils';
import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import { QVLog } from '../../core/log/QVLog';
import type { PhoneContainer, UpdateRecord } from '../../services/containers';
import { NetworkServices } from '../../services/NetworkServices';

interface StoreRelease {
  readonly version: string;
  readonly trackViewUrl: string;
}

const SENDER = 'LoginScreen';
/**
 * Typed as unknown so that includes() accepts any storeType, also undefined for a container that
 * comes from no store.
 */
const STORES: readonly unknown[] = Object.values(StoreType);
const LOOKUP_LIMIT = 10_000;

/**
 * Returns the update that the container needs, if any. A container from a store only updates to a version
 * that is in this store.
 */
export async function containerUpdate(
  container: PhoneContainer,
  offer: UpdateRecord,
): Promise<UpdateRecord | undefined> {
  // An empty label falls back too, because of ||. An offer with only current '2.0.0' gets the
  // label '2.0.0'.
  const update = { ...offer, label: offer.label || offer.current || '' };
  QVLog.info(`[application][web] Store Type ${container.storeType}`, SENDER);
  if (!STORES.includes(container.storeType)) {
    // Outside a store, the offer itself decides, except on a debug server, where no update is
    // reported.
    const needed = !NetworkServices.connection.isDebugUrl && VersionUtils.compare(container.version, update);
    return needed ? update : undefined;
  }
  // Without a lookup address nothing is loaded. A failed lookup also gives undefined, so a store
  // that can't be reached means "no update" and the caller gets no exception.
  const release = offer.itunesLookupUrl && (await loadAppStoreData(offer.itunesLookupUrl, container.appId));
  if (!release) return undefined;
  const { version, trackViewUrl } = release;
  const needed = VersionUtils.compare(container.version, { version });
  QVLog.info(needed ? '[web] Need to update from itunes' : '[web] No update from itunes', SENDER);
  // The store's values come after the spread so that they replace the offered ones: with an offer
  // of 2.0.0 and a store release 1.10.0, the player sees 1.10.0 and the store's link.
  return needed ? { ...update, version, label: version, updateApplicationUrl: trackViewUrl } : undefined;
}

/** Reloads the page with the offered version. Returns true if it does. */
export function reloadForUpdate(offer: VersionRecord & { readonly current: string }): boolean {
  const { version } = ClientVersion;
  // Only a client whose second version part is 0 follows the offer: 3.0.7 does, 3.1.0 doesn't. A
  // debug launch never does.
  const follows = !AppInfo.debugLaunch && version.split('.')[1] === '0';
  if (!follows || !VersionUtils.compare({ version }, offer)) return false;
  const address = UrlUtils.packParmsToUrl(location.href, { version: encodeURIComponent(offer.current) });
  // If adding the version changes nothing, the page already has this address. Loading it again
  // could bring back the same client and repeat this check without end, so it only warns.
  if (address === location.href) {
    const versions = `client ${version}, offered ${offer.current}`;
    QVLog.warn(`Trouble with new version, client url: ${address}, ${versions}`, SENDER);
    return false;
  }
  QVLog.error('[login] Interrupt login from version check...', SENDER);
  location.href = address;
  return true;
}

async function loadAppStoreData(lookup: string, appId: string): Promise<StoreRelease | undefined> {
  // The quotes are plain, so '${bundleId}' is literal text in the address and not a template. Only
  // its first occurrence is replaced.
  const address = lookup.replace('${bundleId}', encodeURIComponent(appId));
  QVLog.info(`[web] Start load itunes data from '${address}'`, SENDER);
  try {
    // After 10 seconds the signal aborts the request or the reading of its body. The rejection
    // ends in the catch below.
    const answer = await fetch(address, { signal: AbortSignal.timeout(LOOKUP_LIMIT) });
    if (!answer.ok) return void QVLog.error(`[web] Problem with itunes data: ${answer.status}`, SENDER);
    const body = (await answer.json()) as { results?: StoreRelease[] };
    // This check must precede reduceRight(), which throws on an empty array without a start value.
    if (!body.results?.length)
      return void QVLog.error(`[web] Invalid itunes data: ${JSON.stringify(body)}`, SENDER);
    // Goes from the last release to the first and keeps the newer one. For 1.1.0, 1.10.0, 1.2.0 it
    // starts with 1.2.0, moves to 1.10.0 and stays there. Of equal versions, the later entry is
    // kept.
    const release = body.results.reduceRight((best, next) =>
      VersionUtils.compare(best, next) ? next : best,
    );
    QVLog.info(`[web] ITunes data loaded: ${release.trackViewUrl} ${release.version}`, SENDER);
    return release;
  } catch (error) {
    return void QVLog.error(`[web] Fail to check itunes data ${String(error)}`, SENDER);
  }
}
