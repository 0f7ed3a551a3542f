import type { VersionRecord } from '../../core/container/VersionUtils';

/** Lists are separated by commas. */
export interface ConfiguredUrls {
  readonly clientUrls: string;
  readonly dataUrls?: string;
  readonly askLoginUrl?: boolean;
}

/** Settings of the container in its start page. The values come from `client.json`. */
export interface ClientData {
  readonly urls: ConfiguredUrls;
  readonly appId: string;
  /** A `ClientType`. */
  readonly type: string;
  readonly siteId: string;
  /** Folder of the container, with a slash at the end. */
  root?: string;
  /** A `StoreType`. */
  storeType?: string | undefined;
  readonly packageType?: string;
  readonly appHtml?: string;
  readonly appsFlyer?: { readonly appId?: string };
  readonly oldAppId?: string;
}

/** Content of "version.json". */
export interface ShippedVersion extends VersionRecord {
  /** A full address, or a path on the server. */
  readonly updateConfigUrl: string;
}
