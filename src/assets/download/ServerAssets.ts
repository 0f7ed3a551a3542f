import { StringUtils } from '../../core/utils/StringUtils';
import { ArchiveAsset } from './ArchiveAsset';
import { AssetsUtils } from './AssetsUtils';
import { ServerAsset } from './ServerAsset';
import { ServerImageAsset } from './ServerImageAsset';

type Asset = ServerImageAsset | ArchiveAsset;

/** All downloaded files, by address. Each address is loaded once. */
export class ServerAssets {
  /** Prefix for the keys of pictures that were given as data URLs. */
  static readonly BASE64_KEY = 'base64://';

  private static readonly _store = new Map<string, Asset>();

  static receive(type: typeof ServerAsset.IMAGE, url: string): Promise<ServerImageAsset | undefined>;
  static receive(type: typeof ServerAsset.ARCHIVE, url: string): Promise<ArchiveAsset | undefined>;
  static async receive(type: string, url: string): Promise<Asset | undefined> {
    // An empty address would load the page itself.
    if (!url) return undefined;
    let asset = ServerAssets._store.get(url);
    if (asset && !asset.processing) return asset;
    if (!asset) {
      if (type === ServerAsset.IMAGE) asset = new ServerImageAsset(url);
      else if (type === ServerAsset.ARCHIVE) asset = new ArchiveAsset(url);
      else throw new Error(`Unknown kind of server asset '${type}': ${url}`);
      ServerAssets._store.set(url, asset);
    }
    if (await asset.load()) return asset;
    // Another caller may have tried the address again in the meantime. Keep its asset.
    if (ServerAssets._store.get(url) === asset) ServerAssets._store.delete(url);
    asset.destructor();
    return undefined;
  }

  /** Stores a picture given as a data URL. Returns the key for `receive`. */
  static register(dataUrl: string): string {
    const supported = [AssetsUtils.BASE64_PNG_PREFIX, AssetsUtils.BASE64_SVG_PREFIX];
    if (!supported.some(prefix => dataUrl.startsWith(prefix))) {
      throw new Error('Try to register not supported data, should be base64!..');
    }
    for (const [key, asset] of ServerAssets._store) {
      if (!key.startsWith(ServerAssets.BASE64_KEY)) continue;
      if (asset instanceof ServerImageAsset && asset.base64 === dataUrl) return key;
    }
    let key: string;
    // Ids with four digits repeat at some point. Add a digit until the key is free.
    let indexDigits = 4;
    do key = ServerAssets.BASE64_KEY + StringUtils.generateStringId({ indexDigits: indexDigits++ });
    while (ServerAssets._store.has(key));
    const asset = new ServerImageAsset(key);
    ServerAssets._store.set(key, asset);
    void asset.setLocalData(dataUrl);
    return key;
  }

  static destroy(key: string): void {
    const asset = ServerAssets._store.get(key);
    ServerAssets._store.delete(key);
    asset?.destructor();
  }
}
