/*
 * Supplies display objects for skins and takes them back when they are no longer shown. A request
 * for an atlas or vector skin leads to one record per theme, name and state, which holds the id
 * and the pool of unused objects. The object's name is the key to that record, so a returned
 * object finds its pool without any other link. An atlas object holds a subscription to its atlas
 * while it is in use, and gives it up when it is pooled or destroyed. Objects of downloaded images
 * have names with the server prefix and no pool.
 */
import { gsap } from 'gsap';
import { AppInfo } from '../../core/environment/AppInfo';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { UrlUtils } from '../../core/addresses/UrlUtils';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import type { AtlasFrame } from '../../display/skins/atlasFrames';
import { AtlasName } from '../../display/skins/AtlasName';
import { BitmapImage, type BitmapImageConfig } from '../../display/skins/BitmapImage';
import { BitmapImage2D, type QualityFrames } from '../../display/skins/BitmapImage2D';
import { BitmapPattern } from '../../display/skins/BitmapPattern';
import type { ClientAtlasSkinData } from '../../display/skins/ClientAtlasSkinData';
import { ScalableImage, type ScalableImageConfig } from '../../display/skins/ScalableImage';
import type { SkinEntry, SkinSource } from '../../display/skins/skinEntries';
import { SkinFillType } from '../../display/skins/SkinFillType';
import { SkinGroup } from '../../display/skins/SkinGroup';
import type { SkinId } from '../../display/skins/SkinId';
import type { SkinObject } from '../../display/skins/SkinObject';
import type { ImageSkinResource, ScalableSkinResource } from '../../display/skins/skinResources';
import { SkinSourceType } from '../../display/skins/SkinSourceType';
import { SkinType } from '../../display/skins/SkinType';
import { Resolution } from '../../display/stage/Resolution';
import { Themes } from '../../display/style/Themes';
import type { SpineSkinResource } from '../atlas/ServerSpineResource';
import type { SkinConfig } from '../atlas/SkinConfig';
import { SkinsResources } from '../atlas/SkinsResources';
import type { UnknownImageResource } from '../atlas/UnknownImageResource';
import { clipClasses } from '../clips/clipClasses';
import { ServerSkinContainer } from '../clips/ServerSkinContainer';
import { AnimatedResource } from '../images/AnimatedResource';
import { AssetsUtils } from '../download/AssetsUtils';
import { LottieResource } from '../images/LottieResource';
import { ServerAssets } from '../download/ServerAssets';
import { ImageResource } from '../packs/ImageResource';
import { ResourceManager } from '../packs/ResourceManager';
import { ResourceType } from '../packs/ResourceType';

/** Skin that was requested, with its unused objects. */
interface KnownSkin {
  /**
   * Holds the suffixed name if the double-resolution variant was chosen, so the two resolutions of
   * a skin have separate pools.
   */
  readonly id: SkinId;
  /** Name of its objects. */
  readonly name: string;
  /** Undefined until the first object is returned. */
  pool?: SkinObject[];
}

const WHITE = 0xffffff;
/**
 * Data URLs with these prefixes are registered with `ServerAssets` instead of being resolved as
 * addresses.
 */
const DATA_ADDRESSES = [AssetsUtils.BASE64_PNG_PREFIX, AssetsUtils.BASE64_SVG_PREFIX];
const SENDER = '[- SkinsManager -]';

/**
 * Factory of all skins. Views get the object of a skin by theme, name and state, and return it when they no
 * longer show it. Objects of client skins are then reused, and those of server images are destroyed.
 */
export class SkinsManager {
  /**
   * First part of the names of client skin objects, as in `instance.dark@button:down`. Only these
   * names can lead to an atlas in `unsubscribe`.
   */
  static readonly INSTANCE = 'instance';
  /**
   * First part of the names of objects made by `createSkin`. `storeSkin` destroys an object whose
   * name starts with it and a dot.
   */
  static readonly SERVER = 'server';
  /** Suffix for the names of double-resolution skins. */
  static readonly RETINA_POSTFIX = '-x2';

  /** Skins by the name of their objects. */
  private static readonly _skinsStore = new Map<string, KnownSkin>();
  /** The same skins by theme, skin and state. This saves building a name for each request. */
  private static readonly _index = new Map<string, Map<string, Map<string, KnownSkin>>>();
  /**
   * Suffixed names by plain name, so that no string is built for each request. An entry doesn't
   * mean that the variant exists; `retinaName` checks that for the theme.
   */
  private static readonly _retinaNames = new Map<string, string>();
  /**
   * Resolved addresses by the id given to `registerServerSkin`.
   */
  private static readonly _serverImageIds = new Map<string, string>();

  // Skins of the client

  /**
   * Throws an error if the skin doesn't exist. Returns undefined for a bundle without an image for the state.
   */
  static getSkin(theme: string, skin: string, state = ''): SkinObject | undefined {
    // Lottie and animated resources get a new clip for each call. They bypass the records, the
    // pools and the atlas subscription below.
    const source = ResourceManager.getSource(theme, skin);
    if (source instanceof LottieResource) return new clipClasses.LottieClip(source, 0);
    if (source instanceof AnimatedResource) return new clipClasses.RasterClip(source, 0);
    if (source instanceof ImageResource) {
      const { type } = source;
      if (type === ResourceType.VECTOR_BUNDLE || type === ResourceType.VECTOR_IMAGE) {
        // Vector skins don't look for a double-resolution variant and don't subscribe here. If no
        // image is found, the record stays without a pool, and the next request tries again.
        const known = SkinsManager.know(theme, skin, state);
        return known.pool?.pop() ?? SkinsManager.createVector(known, source);
      }
    }
    const retinaName = SkinsManager.retinaName(theme, skin);
    const known = SkinsManager.know(theme, retinaName ?? skin, state);
    // The id has the name that was chosen above, so this is the atlas of the variant if there is
    // one.
    const atlas = SkinsResources.getClientAtlas(theme, known.id.skin!)!;
    // Subscribe even if the object comes from the pool, because `storeSkin` gave up its
    // subscription. This keeps one subscription for each object in use.
    atlas.subscribe();
    const pooled = known.pool?.pop();
    if (pooled) return pooled;
    try {
      return SkinsManager.createLocalSkin(atlas.getData(known.id.skin!, retinaName !== undefined), known.id);
    } catch (error) {
      // The caller gets no object that it could return later, so the subscription must be undone
      // here. Otherwise the atlas would count a user that doesn't exist.
      atlas.unsubscribe();
      throw error;
    }
  }

  /**
   * Resets an object and puts it into the pool of its record, from which `getSkin` takes it again.
   * Whatever isn't reset here is still set for the next user. Null and undefined are ignored.
   */
  static storeSkin(skin: SkinObject | null | undefined): void {
    if (!skin) return;
    const { name } = skin;
    if (name.startsWith(`${SkinsManager.SERVER}.`) || Interfaces.check(skin, 'IClip')) {
      SkinsManager.destructSkin(skin);
      return;
    }
    // Creates the record if there is none yet, for example if the object was made by calling
    // `createLocalSkin` directly.
    const known = SkinsManager.knownByName(name);
    // Stop tweens before the reset. A running one would go on changing the properties that are set
    // below, even after the object has a new user.
    killTweens(skin);
    if (Interfaces.check(skin, 'ITintable') && skin.tint !== WHITE) skin.tint = WHITE;
    skin.alpha = 1;
    skin.removeEvents();
    skin.removeFromParent();
    skin.setPosition(0, 0);
    if (Interfaces.check(skin, 'ISmartMask')) skin.smartMask = '';
    if (Interfaces.check(skin, 'ISprite')) skin.anchorX = skin.anchorY = 0;
    // From now on the record has a pool, even when it is empty again. `destructSkin` takes that as
    // the sign of a storable skin.
    const pool = (known.pool ??= []);
    // An object that is in the pool twice would be given to two users at once. Its subscription
    // was already given up the first time, so return before `unsubscribe`.
    if (pool.includes(skin)) {
      QVLog.error(`[skins][core] Re-storage of ${String(skin)}[${name}]`, SENDER);
      return;
    }
    pool.push(skin);
    SkinsManager.unsubscribe(known.id);
  }

  /** Destroys an object instead of keeping it for reuse. */
  static destructSkin(skin: SkinObject | null | undefined): void {
    if (!skin) return;
    // Reads the store directly, because `knownByName` would add a record for an object that is
    // about to disappear.
    const pool = SkinsManager._skinsStore.get(skin.name)?.pool;
    const id = SkinsManager.parseSkinId(skin.name);
    // This is only reported. The object is still destroyed.
    if (pool) QVLog.error(`[skins][core] Trying to destruct storable skin ${id.value}`, SENDER);
    // The index is -1 both without a pool and for an object in use. Such an object may still hold
    // its subscription, while a pooled one must leave the pool so that `getSkin` can't hand out a
    // destroyed object.
    const index = pool?.indexOf(skin) ?? -1;
    // Unused objects don't count as users of their atlas.
    if (index >= 0) pool!.splice(index, 1);
    else SkinsManager.unsubscribe(id);
    killTweens(skin);
    skin.removeFromParent();
    skin.destructor();
  }

  /**
   * Picks the picture for the state, creates its object and names it. Throws if the data, the
   * picture or the object is missing, and `getSkin` then undoes its subscription.
   */
  static createLocalSkin(data: ClientAtlasSkinData | null | undefined, id: SkinId): SkinObject {
    const { value } = id;
    if (!data) throw new Error(`No local atlas holds the skin: ${value}`);
    const source = pickSource(data.info, id);
    if (!source) throw new Error(`No skin source for: ${value}`);
    const skin = SkinsManager.getSkinObject(source, value) as SkinObject | undefined;
    if (!skin) throw new Error(`Could not make a skin for: ${value}`);
    // Must equal the key that `know` builds from the same id, or the returned object would end up
    // in the pool of another record.
    skin.name = `${SkinsManager.INSTANCE}.${value}`;
    return skin;
  }

  /** Creates the object for one picture of a skin. */
  static getSkinObject(source: SkinSource, value: string): SkinObject {
    const resource: unknown = SkinsResources.receiveLocalResource(source, value);
    const { type, frame, frames } = source;
    switch (type) {
      case SkinSourceType.QUALITY:
        return new BitmapImage2D(frame, frames as QualityFrames);
      case SkinSourceType.SIMPLE:
        // The order of these checks matters: textures come first, then a repeating fill, then
        // `ob`. Only a frame with none of them uses the resource received above.
        if (frame!.textures) return new BitmapImage2D(frame);
        if (frame!.fillType === SkinFillType.REPEAT) return new BitmapPattern(frame!);
        if (frame!.ob) return new BitmapImage2D(frame);
        return new BitmapImage(resource as ImageSkinResource, imageConfig(frame!));
      case SkinSourceType.CLIP:
        return new clipClasses.RasterClip(new clipClasses.LocalClipResource(value, source), 1);
      case SkinSourceType.SCALABLE:
        return new ScalableImage(resource as ScalableSkinResource);
      case SkinSourceType.SPINE:
        return new clipClasses.SpineClip(source);
      case SkinSourceType.SPINE3D:
        return new clipClasses.SpineClip3D(resource as SpineSkinResource);
      default:
        throw new Error(`Undefined skin type ${type}!`);
    }
  }

  /** True if the theme or the common theme has a skin or an image with this name. */
  static hasSource(theme: string, skin: string): boolean {
    return (
      !!ResourceManager.getAtlasNameBySkin(theme, skin) ||
      ResourceManager.hasSource(theme, skin) ||
      // Skins can also be created at run time.
      SkinsResources.hasClientAtlas(theme, skin)
    );
  }

  /**
   * Splits an object name into its parts. `instance.dark@button:down` gives the theme `dark`, the
   * skin `button` and the state `down`. Without a colon the state is undefined, and without an `@`
   * the skin is undefined too.
   */
  static parseSkinId(name: string): SkinId {
    const point = name.indexOf('.');
    const root = point < 0 ? name : name.slice(0, point);
    const value = point < 0 ? '' : name.slice(point + 1);
    // The rest of a server name is kept whole, so an `@` or a colon in it has no meaning.
    if (root === SkinsManager.SERVER) return { root, value, theme: Themes.COMMON, skin: value };
    const [theme = '', rest] = value.split('@');
    const [skin, state] = rest?.split(':') ?? [];
    return { root, value, theme, skin, state };
  }

  /**
   * Counterpart of `parseSkinId`. An empty state adds no colon, so the value is `dark@button`. An
   * `@` in the theme or skin, or a colon in the skin, would make the parsed parts differ from
   * these.
   */
  static generateSkinId(theme: string, skin: string, state = ''): SkinId {
    const value = `${theme}@${skin}${state && `:${state}`}`;
    return { root: SkinsManager.INSTANCE, value, theme, skin, state };
  }

  // Skins from the server

  /**
   * Creates an object for a downloaded image or animation. The value is an image id, an address or a data
   * URL.
   */
  static createSkin(type: SkinType, value: string, config?: SkinConfig): SkinObject {
    // Types without an entry in the table are rejected here, before any resource is requested.
    const make = SERVER_SKINS[type];
    if (!make) {
      const details = config ? `, ${JSON.stringify(config)}` : '';
      throw new Error(`Unknown resource type: ${type}, ${value}${details}`);
    }
    const url = SkinsManager.getServerAssetUrl(value);
    const resource = SkinsResources.receiveServerResource(type, url, config);
    const skin = make(resource, config);
    // The server prefix makes `storeSkin` destroy the object and keeps `unsubscribe` from looking
    // for an atlas.
    skin.name = `${SkinsManager.SERVER}.${resource.id}`;
    return skin;
  }

  /**
   * Resolves a value by the first rule that fits: a key of `ServerAssets`, a data URL, an address
   * or absolute path, a registered id, and finally a path in the server storage. Null and
   * undefined count as empty text.
   */
  static getServerAssetUrl(value: string | null | undefined): string {
    const text = String(value ?? '');
    let url: string;
    if (text.startsWith(ServerAssets.BASE64_KEY)) return text;
    // Like the keys above, registered data returns early and isn't passed to `cleanupUrl`.
    if (DATA_ADDRESSES.some(prefix => text.startsWith(prefix))) return ServerAssets.register(text);
    if (text.startsWith('http') || text.startsWith('/')) url = UrlNavigator.getNavigateUrl(text);
    else url = SkinsManager._serverImageIds.get(text) ?? UrlNavigator.getServerStorageUrl(text);
    // In a debug launch, the value itself replaces an address that came out empty.
    if (!url && AppInfo.debugLaunch) url = text;
    return UrlUtils.cleanupUrl(url);
  }

  /** Registers a name for an image from the server. */
  static registerServerSkin(id: string, value: string): void {
    // The value is resolved now, not on use. If it is itself a registered id, later changes to
    // that id have no effect here. Registering the same id again replaces its address.
    SkinsManager._serverImageIds.set(id, SkinsManager.getServerAssetUrl(value));
  }

  /**
   * After this, the id is resolved like any other value. Objects that were already created keep
   * their resource.
   */
  static removeServerSkin(id: string): void {
    SkinsManager._serverImageIds.delete(id);
  }

  static toString(): string {
    return SENDER;
  }

  /**
   * Uses the name of the record, so that `storeSkin` returns the object to the pool that `getSkin`
   * looks in.
   */
  private static createVector({ id, name }: KnownSkin, source: ImageResource): SkinObject | undefined {
    const resource = SkinsResources.receiveVectorResource(id, source, AtlasName.SVG);
    if (!resource) return undefined;
    const skin = new clipClasses.VectorImage2D(resource);
    skin.name = name;
    return skin;
  }

  /** Returns the name of the double-resolution variant, if the screen needs it and it exists. */
  private static retinaName(theme: string, skin: string): string | undefined {
    // A ratio of 1.5 still uses the normal skin.
    if (Resolution.stage.devicePixelRatio < 2) return undefined;
    let name = SkinsManager._retinaNames.get(skin);
    if (!name) SkinsManager._retinaNames.set(skin, (name = skin + SkinsManager.RETINA_POSTFIX));
    // The result isn't cached, because it depends on the theme and a skin may be added later.
    return SkinsManager.hasSource(theme, name) ? name : undefined;
  }

  /**
   * Finds the record through the nested maps and fills in missing levels. A new entry comes from
   * `knownByName`, so both stores share one record and one pool, even if `storeSkin` created the
   * record first.
   */
  private static know(theme: string, skin: string, state: string): KnownSkin {
    let skins = SkinsManager._index.get(theme);
    if (!skins) SkinsManager._index.set(theme, (skins = new Map()));
    let states = skins.get(skin);
    if (!states) skins.set(skin, (states = new Map()));
    let known = states.get(state);
    if (!known) {
      const id = SkinsManager.generateSkinId(theme, skin, state);
      known = SkinsManager.knownByName(`${id.root}.${id.value}`, id);
      states.set(state, known);
    }
    return known;
  }

  /**
   * The only place that creates records. Passing the id saves parsing the name. A parsed id has an
   * undefined state instead of an empty one, and `pickSource` treats both alike.
   */
  private static knownByName(name: string, id?: SkinId): KnownSkin {
    let known = SkinsManager._skinsStore.get(name);
    if (!known) {
      known = { id: id ?? SkinsManager.parseSkinId(name), name };
      SkinsManager._skinsStore.set(name, known);
    }
    return known;
  }

  /** Tells the atlas that the object no longer uses it. */
  private static unsubscribe({ root, theme, skin }: SkinId): void {
    // Server objects, names without a skin and skins outside the client atlases have no
    // subscription to give up.
    if (root !== SkinsManager.INSTANCE || !skin || !SkinsResources.hasClientAtlas(theme, skin)) return;
    SkinsResources.getClientAtlas(theme, skin)!.unsubscribe();
  }
}

const container = (resource: unknown, config?: SkinConfig) =>
  new ServerSkinContainer(resource as UnknownImageResource, config);

/**
 * Creators by type for `createSkin`. The table is initialized after the class, so `createSkin`
 * can't be called while this module is still loading.
 */
const SERVER_SKINS: Partial<Record<SkinType, (resource: unknown, config?: SkinConfig) => SkinObject>> = {
  [SkinType.IMAGE]: (resource, config) => new BitmapImage(resource as ImageSkinResource, config),
  [SkinType.SCALABLE]: (resource, config) =>
    new ScalableImage(resource as ScalableSkinResource, config as ScalableImageConfig),
  [SkinType.SPINE3D]: (resource, config) =>
    new clipClasses.SpineClip3D(resource as SpineSkinResource, config),
  [SkinType.CLIP]: container,
  [SkinType.UNKNOWN_IMAGE]: container,
};

/**
 * Stops the animations of an object. Only animated objects have the field `_gsap`, so the others need no
 * search.
 */
function killTweens(skin: SkinObject): void {
  if ('_gsap' in skin) gsap.killTweensOf(skin);
}

/**
 * Copies only values that are set, so the config has no keys with undefined values. A fill type
 * with commas becomes a list: `a,b` gives `['a', 'b']`.
 */
function imageConfig({ scaleType, fillType }: AtlasFrame): BitmapImageConfig {
  const config: BitmapImageConfig = {};
  if (scaleType) config.scaleType = scaleType;
  if (fillType) config.fillType = fillType.includes(',') ? fillType.split(',') : fillType;
  return config;
}

/** Returns the picture for the state in the id. */
function pickSource(info: SkinEntry, { value, state = '' }: SkinId): SkinSource | undefined {
  // An entry without a group is itself the picture, and its state is ignored.
  switch (info.group || SkinGroup.NONE) {
    case SkinGroup.NONE:
      return info as SkinSource;
    case SkinGroup.STATES: {
      const skins = info.skins as SkinSource[];
      // With `states`, the position of the first item that includes the state counts. Without it,
      // the state is the index itself, and an empty state gives 0, the first picture.
      const index = info.states ? info.states.findIndex(states => states.includes(state)) : Number(state);
      if (index < 0 || index >= skins.length) {
        QVLog.warn(`[skins][core] Couldn't find it in the list of skin states: ${value}`, SENDER);
      }
      // Falls back to the nearest picture. With three pictures, -1 for an unknown state gives the
      // first, and 5 gives the last. An empty list gives undefined, and `createLocalSkin` then
      // throws.
      return skins[Math.min(Math.max(index, 0), skins.length - 1)];
    }
    case SkinGroup.MATRIX: {
      // The state is the row and column: `2x3` splits into `2`, `3` and an empty rest, which gives
      // row 2 and column 3, both counted from 0.
      const [row, column] = state.split(/x(.*)/s).map(Number);
      // A missing row or column gives undefined, which `createLocalSkin` reports with the id.
      return (info.skins as SkinSource[][])[row!]?.[column!];
    }
    default:
      throw new Error(`Skins cannot be made from this kind of grouping: ${value}`);
  }
}
