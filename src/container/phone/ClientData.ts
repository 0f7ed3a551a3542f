import type { VersionRecord } from '../../core/container/VersionUtils';

/** Lists are separated by commas. */
export interface ConfiguredUrls {
  readonly clientUrls: string;
  readonly dataUrls?: string;
  readonly askLoginUrl?: boolean;
}

/** What the start page says of this container; the values come from `client.json`. */
export interface ClientData {
  readonly urls: ConfiguredUrls;
  readonly appId: string;
  /** A `ClientType`. */
  readonly type: string;
  readonly siteId: string;
  /** The container's folder, ending in a slash. */
  root?: string;
  /** A `StoreType`. */
  storeType?: string | undefined;
  readonly packageType?: string;
  readonly appHtml?: string;
  readonly appsFlyer?: { readonly appId?: string };
  readonly oldAppId?: string;
}

/** "version.json". */
export interface ShippedVersion extends VersionRecord {
  /** A full address, or a path on the server. */
  readonly updateConfigUrl: string;
}
