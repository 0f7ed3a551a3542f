import type { Texture } from 'pixi.js';
import { EventCallPriority } from '../../core/events/EventCallPriority';
import type { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { FigureType } from '../../core/geometry/FigureType';
import { QVLog } from '../../core/log/QVLog';
import type { AtlasFrame } from '../../display/skins/atlasFrames';
import type { SkinSource } from '../../display/skins/skinEntries';
import { SkinFillType } from '../../display/skins/SkinFillType';
import type { SkinId } from '../../display/skins/SkinId';
import { SkinSourceType } from '../../display/skins/SkinSourceType';
import { SkinType } from '../../display/skins/SkinType';
import { ImageResource } from '../packs/ImageResource';
import { ResourceManager } from '../packs/ResourceManager';
import { ResourceType } from '../packs/ResourceType';
import { AsyncImageResource } from './AsyncImageResource';
import { ClientAtlas } from './ClientAtlas';
import { LocalImageResource } from './LocalImageResource';
import { LocalScalableResource } from './LocalScalableResource';
import { LocalSpineResource } from './LocalSpineResource';
import { registerBitmapFonts } from './registerBitmapFonts';
import { ServerScalableResource } from './ServerScalableResource';
import { DEFAULT_ID, ServerSpineResource } from './ServerSpineResource';
import type { SkinConfig, VectorSkin } from './SkinConfig';
import { SENDER, TextureRegistry } from './TextureRegistry';
import { UnknownImageResource } from './UnknownImageResource';

/** Any resource that a skin can use. */
export type SharedResource = EventCaller & {
  readonly id: string;
  readonly valid: boolean;
  readonly dynamic: boolean;
};

const VECTORS: readonly string[] = [ResourceType.VECTOR_IMAGE, ResourceType.VECTOR_BUNDLE];

/**
 * Provides the resources of skins: atlases of the client, run-time textures, and resources that skins can
 * share.
 */
export class SkinsResources extends TextureRegistry {
  static readonly registerBitmapFonts = registerBitmapFonts;

  /** Atlases by theme, then by name. A skin with an image of its own uses its name. */
  private static readonly _clientAtlases = new Map<string, Map<string, ClientAtlas>>();
  private static readonly _resources = new Map<string, SharedResource>();

  // Atlases of the client

  /**
   * Returns the atlas of a skin, or undefined for vector images. Throws an error if the skin doesn't exist.
   */
  static getClientAtlas(theme: string, skin: string): ClientAtlas | undefined {
    const id = ResourceManager.getAtlasNameBySkin(theme, skin) ?? skin;
    const known = SkinsResources.findAtlas(theme, id);
    if (known) return known;
    const resource = ResourceManager.getImage(theme, id);
    if (!(resource instanceof ImageResource)) throw new Error(`Client resource not found: ${theme}.${id}`);
    if (VECTORS.includes(resource.type)) return undefined;
    return SkinsResources.addAtlas(theme, id, resource);
  }

  static hasClientAtlas(theme: string, skin: string): boolean {
    return !!SkinsResources.findAtlas(theme, ResourceManager.getAtlasNameBySkin(theme, skin) ?? skin);
  }

  /** Registers an atlas, or a texture that was created for a skin. Replaces an older one with the same id. */
  static registerClientAtlas(theme: string, id: string, source: ImageResource | Texture): void {
    SkinsResources.findAtlas(theme, id)?.dispose();
    SkinsResources.addAtlas(theme, id, source);
  }

  static uploadClientAtlas(theme: string, atlasId: string, callback?: () => void): void {
    const atlas = SkinsResources.findAtlas(theme, atlasId);
    if (atlas) atlas.upload(callback);
    else QVLog.error(`[skins][core] Upload undefined atlas '${theme}.${atlasId}'!?`, SENDER);
  }

  static disposeClientAtlas(theme: string, atlasId: string): void {
    const atlas = SkinsResources.findAtlas(theme, atlasId);
    if (atlas) atlas.dispose();
    else QVLog.error(`[skins][core] Unload undefined atlas '${theme}.${atlasId}'!?`, SENDER);
  }

  // Resources of skins. Valid resources without an owner are shared.

  static receiveServerResource(type: SkinType, url: string, config?: SkinConfig): SharedResource {
    const id = `[${type}${serverMark(type, config)}]${url}`;
    const known = SkinsResources._resources.get(id);
    if (known) return known;
    const Resource = SERVER_RESOURCES[type] ?? UnknownImageResource;
    return SkinsResources.addSkinResource(new Resource(id, url, config));
  }

  /** Returns undefined for skins that draw their frames themselves. */
  static receiveLocalResource(source: SkinSource, skinId: string): SharedResource | undefined {
    const id = `[${source.type}]${skinId}`;
    const known = SkinsResources._resources.get(id);
    if (known) return known;
    const resource = makeLocalResource(id, source);
    return resource && SkinsResources.addSkinResource(resource);
  }

  /** Creates a new resource for each call, because it draws the image for the size of one object. */
  static receiveVectorResource(
    { value, state }: SkinId,
    { type, source, sources, svgData }: ImageResource,
    atlasId: string,
  ): AsyncImageResource | undefined {
    const config: SkinConfig = { dynamicAtlasId: atlasId };
    if (type === ResourceType.VECTOR_IMAGE) {
      return source && new AsyncImageResource(value, source, config);
    }
    if (svgData) config.svgConfig = svgData;
    const image = chooseVector((sources ?? []) as HTMLImageElement[], svgData as VectorSkin, state);
    return image && new AsyncImageResource(value, image, config);
  }

  static addSkinResource<T extends SharedResource>(resource: T): T {
    const { LAST_CALL } = EventCallPriority;
    resource.addEvent(
      SimpleCall.DESTROYING,
      SkinsResources.eventResourceDestroying,
      SkinsResources,
      LAST_CALL,
    );
    resource.addEvent(SimpleCall.VALID, SkinsResources.eventResourceValidate, SkinsResources, LAST_CALL);
    if (resource.valid && !resource.dynamic) SkinsResources._resources.set(resource.id, resource);
    return resource;
  }

  static eventResourceValidate(_type: string, resource: SharedResource, valid: boolean): void {
    if (!valid) {
      SkinsResources.forget(resource);
      resource.destructor();
    } else if (!resource.dynamic) SkinsResources._resources.set(resource.id, resource);
  }

  static eventResourceDestroying(_type: string, resource: SharedResource): void {
    SkinsResources.forget(resource);
  }

  private static forget(resource: SharedResource): void {
    const { _resources } = SkinsResources;
    // Another resource with the same id may have become valid first.
    if (_resources.get(resource.id) === resource) _resources.delete(resource.id);
  }

  private static findAtlas(theme: string, id: string): ClientAtlas | undefined {
    return SkinsResources._clientAtlases.get(theme)?.get(id);
  }

  private static addAtlas(theme: string, id: string, source: ImageResource | Texture): ClientAtlas {
    let atlases = SkinsResources._clientAtlases.get(theme);
    if (!atlases) SkinsResources._clientAtlases.set(theme, (atlases = new Map()));
    const atlas = new ClientAtlas(source);
    atlases.set(id, atlas);
    return atlas;
  }
}

const SERVER_RESOURCES: Partial<
  Record<string, new (id: string, url: string, config?: SkinConfig) => SharedResource>
> = {
  [SkinType.IMAGE]: AsyncImageResource,
  [SkinType.SCALABLE]: ServerScalableResource,
  [SkinType.SPINE3D]: ServerSpineResource,
};

/** Returns a suffix for the id, because one address can have several resources. */
function serverMark(type: SkinType, config?: SkinConfig): string {
  if (type === SkinType.IMAGE) return `-${config?.sourceMask?.config ?? FigureType.RECTANGLE}`;
  if (type === SkinType.SPINE3D) return `-${config?.skeletonId || DEFAULT_ID}`;
  return '';
}

function makeLocalResource(id: string, source: SkinSource): SharedResource | undefined {
  const { type, frame, frames, skelet, data } = source;
  if (type === SkinSourceType.SIMPLE) {
    const plain = !frame?.textures && !frame?.ob && frame?.fillType !== SkinFillType.REPEAT;
    return plain ? new LocalImageResource(id, frame) : undefined;
  }
  if (type === SkinSourceType.SCALABLE) {
    return new LocalScalableResource(id, frames as AtlasFrame[], source.default);
  }
  return type === SkinSourceType.SPINE3D ? new LocalSpineResource(id, skelet, data) : undefined;
}

/**
 * Chooses the image of a bundle for a state: by the bundle's data, otherwise by the end of the file name,
 * otherwise the only image.
 */
function chooseVector(
  images: readonly HTMLImageElement[],
  data: VectorSkin | undefined,
  state = '',
): HTMLImageElement | undefined {
  const file = Object.entries(data?.statesMap ?? {}).find(([, states]) => states.includes(state))?.[0];
  const mapped = file === undefined ? undefined : images.find(({ name }) => file.endsWith(name));
  if (mapped) return mapped;
  const named = state && images.find(({ name }) => name.split('.')[0]!.split('_').at(-1) === state);
  return named || (images.length === 1 ? images[0] : undefined);
}
