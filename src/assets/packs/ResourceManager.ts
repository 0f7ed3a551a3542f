/*
 * Collects the resources of loaded packs and looks them up by theme and id. The `loader` getter
 * creates the pack loader and connects its completion to `onLoadingComplete`, which stores each
 * new resource and passes it to `parseResponseData`. That method fills the indexes of images,
 * skins, colours, sounds and fonts that the getters read. All state is static, so it is shared by
 * the whole program, and a getter finds a resource only after its pack has been registered.
 */
import { EventCallPriority } from '../../core/events/EventCallPriority';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { SkinSourceType } from '../../display/skins/SkinSourceType';
import type { ColorTable } from '../../display/style/ControlsConfigurator';
import { Themes } from '../../display/style/Themes';
import { CanvasUtils } from '../images/CanvasUtils';
import { ImageResource, type AtlasDescription, type AtlasSkinEntry } from './ImageResource';
import { installMsdfFont } from './installMsdfFont';
import type { Resource } from './makeRecord';
import { ResourcesLoader, type ResourceMap } from './ResourcesLoader';
import { ResourceType } from './ResourceType';
import { SimpleResource } from './SimpleResource';

/** Colours by name. Each is "0x" and the digits of red, green, blue and alpha. */
type Colors = Record<string, string | ColorTable>;

export interface SoundRecord {
  /** Address of the sound. */
  src?: string;
  /** Set instead of the address if the sound was loaded as an audio element. */
  audioElement?: HTMLAudioElement;
  soundCategory: string;
}

/**
 * One record serves all themes. Face and style come from the first font with the id, and later
 * ones add only their size.
 */
export interface FontRecord {
  face: string;
  style: 'regular' | 'bold' | 'italic' | 'boldItalic';
  fontSizes: number[];
}

/** Skins of this atlas are treated as skins without an atlas. */
const SIMPLE_ATLAS = 'Simple';

/** All loaded resources by theme. If a theme lacks a resource, the common theme is used. */
export class ResourceManager {
  private static readonly _data: ResourceMap = new Map();
  private static readonly _themes: string[] = [];
  private static readonly _images: ImageResource[] = [];
  private static readonly _atlases = new Map<string, Map<string, string>>();
  private static readonly _colors = new Map<string, Colors>();
  /**
   * Keys don't include the theme, so a later sound with the same name replaces the earlier one.
   */
  private static readonly _sounds: Record<string, SoundRecord> = {};
  private static readonly _fonts: Record<string, FontRecord> = {};
  private static _loader: ResourcesLoader | undefined;

  /** Pack loader. Loaded resources are registered here before other listeners get the event. */
  static get loader(): ResourcesLoader {
    // The listener is added only when the loader is created, so reading this property again
    // doesn't add a second one.
    if (!ResourceManager._loader) {
      ResourceManager._loader = new ResourcesLoader();
      ResourceManager._loader.addEvent(
        SimpleCall.COMPLETE,
        (_type: string, _target: ResourcesLoader, data: ResourceMap) =>
          ResourceManager.onLoadingComplete(data),
        ResourceManager,
        EventCallPriority.FIRST_CALL,
      );
    }
    return ResourceManager._loader;
  }

  /**
   * If both lookups fail, the result is undefined without a log entry. `getJson` and `getText` log
   * an error in that case.
   */
  static getItem(theme: string, id: string): Resource | undefined {
    return ResourceManager._data.get(theme)?.get(id) ?? ResourceManager._data.get(Themes.COMMON)?.get(id);
  }

  static getSource(theme: string, id: string): Resource | undefined {
    return ResourceManager.getItem(theme, id);
  }

  /** For callers that know that the resource is an image, an atlas or a font. */
  static getImage(theme: string, id: string): ImageResource | undefined {
    return ResourceManager.getItem(theme, id) as ImageResource | undefined;
  }

  static hasSource(theme: string, id: string): boolean {
    return !!ResourceManager.getItem(theme, id);
  }

  /**
   * Returns the stored object, not a copy, so changes to it reach all callers. The type `T` isn't
   * checked.
   */
  static getJson<T = any>(theme: string, id: string): T | undefined {
    return ResourceManager.find(theme, id)?.source as T | undefined;
  }

  static getText(theme: string, id: string): string {
    return String(ResourceManager.find(theme, id)?.source ?? '');
  }

  /**
   * A `Simple` match in the theme hides a match in the common theme, because the name is tested
   * only after the search.
   */
  static getAtlasNameBySkin(theme: string, skin: string): string | undefined {
    const { _atlases } = ResourceManager;
    const id = _atlases.get(theme)?.get(skin) ?? _atlases.get(Themes.COMMON)?.get(skin);
    return id === SIMPLE_ATLAS ? undefined : id;
  }

  /**
   * Returns the shared table of the theme and puts the common table in it, under the name of the
   * common theme. The common table itself then contains a reference to itself, so code that walks
   * through nested tables must not follow that key there.
   */
  static getColors(theme: string): ColorTable {
    const common = ResourceManager.colorsOf(Themes.COMMON);
    const colors = ResourceManager.colorsOf(theme);
    colors[Themes.COMMON] = common;
    return colors;
  }

  static getThemes(): readonly string[] {
    return ResourceManager._themes;
  }

  static getSounds(): Readonly<Record<string, SoundRecord>> {
    return ResourceManager._sounds;
  }

  static getFonts(): Readonly<Record<string, FontRecord>> {
    return ResourceManager._fonts;
  }

  static getImages(): readonly ImageResource[] {
    return ResourceManager._images;
  }

  /** Registers loaded resources. If a theme already has an id, its first record stays. */
  static onLoadingComplete(loaded: ResourceMap): void {
    const { _data, _themes } = ResourceManager;
    for (const [theme, resources] of loaded) {
      let known = _data.get(theme);
      if (!known) {
        _themes.push(theme);
        _data.set(theme, (known = new Map()));
      }
      for (const [id, resource] of resources) {
        if (known.has(id)) {
          const message = StringUtils.highlightComments(`Duplicate resource id: ${theme} ${id}`);
          QVLog.error(message, ResourceManager);
          continue;
        }
        // Must come before the next call, because `parseResponseData` takes the resource from this
        // map.
        known.set(id, resource);
        ResourceManager.parseResponseData(theme, id, known);
      }
    }
  }

  /** Adds a resource to the lists for its type. */
  static parseResponseData(theme: string, id: string, resources: ReadonlyMap<string, Resource>): void {
    const resource = resources.get(id);
    if (resource instanceof ImageResource) {
      ResourceManager._images.push(resource);
      if (resource.type === ResourceType.MSDF_FONT) ResourceManager.addMsdfFont(id, resource);
      else if (resource.type === ResourceType.ATLAS) ResourceManager.addAtlas(theme, resource);
      else if (resource.type === ResourceType.FONT) ResourceManager.addFont(id, resource);
    } else if (resource instanceof SimpleResource) {
      const { source, type: soundCategory } = resource;
      if (typeof HTMLAudioElement !== 'undefined' && source instanceof HTMLAudioElement) {
        // The part of the id before the first dot is the key, so `bet.m4a` becomes `bet`.
        ResourceManager._sounds[id.split('.')[0]!] = { audioElement: source, soundCategory };
      } else if (soundCategory === ResourceType.SOUND || soundCategory === ResourceType.BACKGROUND_SOUND) {
        ResourceManager._sounds[resource.name] = { src: resource.path, soundCategory };
      }
    }
  }

  private static find(theme: string, id: string): Resource | undefined {
    const resource = ResourceManager.getItem(theme, id);
    if (!resource) QVLog.error(`Can't find element with id=${id} and theme=${theme}`, ResourceManager);
    return resource;
  }

  /**
   * Creates the table on first use, so that `getColors` and `addColor` work on the same object
   * whichever runs first.
   */
  private static colorsOf(theme: string): Colors {
    let colors = ResourceManager._colors.get(theme);
    if (!colors) ResourceManager._colors.set(theme, (colors = {}));
    return colors;
  }

  private static addMsdfFont(id: string, { xmlFontData, source }: ImageResource): void {
    if (!xmlFontData || !source) {
      QVLog.warn(`Not enough resources to create MSDF font: ${id}`, ResourceManager);
      return;
    }
    // An error here must not stop the loop in `onLoadingComplete`, which may have other resources
    // to register.
    try {
      installMsdfFont(xmlFontData, source);
    } catch (error) {
      QVLog.warn(`Problem with MSDF font!${StringUtils.extractError(error)}`, ResourceManager);
    }
  }

  private static addFont(id: string, { xmlFontData }: ImageResource): void {
    const info = xmlFontData?.getElementsByTagName('info')[0];
    if (!info) return;
    const size = Number(info.getAttribute('size'));
    const known = ResourceManager._fonts[id];
    if (known) {
      known.fontSizes.push(size);
      return;
    }
    // A missing attribute reads as 0, so it means not bold.
    const bold = Number(info.getAttribute('bold')) > 0;
    const italic = Number(info.getAttribute('italic')) > 0;
    const style = bold ? (italic ? 'boldItalic' : 'bold') : italic ? 'italic' : 'regular';
    ResourceManager._fonts[id] = { face: info.getAttribute('face') ?? '', style, fontSizes: [size] };
  }

  /**
   * Registers the skins of an atlas. If another atlas of the theme has the same skin, logs an error and keeps
   * the first one.
   */
  private static addAtlas(theme: string, resource: ImageResource): void {
    const atlas: AtlasDescription | undefined = resource.data;
    // An empty `skinsIds` still wins over `skins`, and the atlas is then refused below.
    const field = atlas?.skinsIds ? 'skinsIds' : 'skins';
    const skins = atlas?.[field];
    if (!atlas || !skins?.length) {
      const message = `Some error with resource: ${theme} ${field} data exists:${!!atlas}`;
      QVLog.warn(message, ResourceManager);
      return;
    }
    let index = ResourceManager._atlases.get(theme);
    if (!index) ResourceManager._atlases.set(theme, (index = new Map()));
    for (const skin of skins) {
      const first = index.get(skin);
      // The cards theme is exempt, so its last atlas with a skin wins. An atlas with the same id
      // as the first one isn't a conflict either.
      if (theme !== Themes.CARDS && first !== undefined && first !== atlas.id) {
        QVLog.fatal(
          `Skin ${skin} is defined twice within the theme ${theme}, by the atlases ${first} and ${atlas.id}.`,
          ResourceManager,
        );
        continue;
      }
      const entry = atlas.skinsInfo?.[skin];
      // Colours stay out of the skin index, so `getAtlasNameBySkin` doesn't find them and they
      // need their own check for duplicates.
      if (entry?.type === SkinSourceType.COLOR) ResourceManager.addColor(theme, skin, entry, resource);
      else index.set(skin, atlas.id);
    }
  }

  private static addColor(theme: string, name: string, entry: AtlasSkinEntry, resource: ImageResource): void {
    const colors = ResourceManager.colorsOf(theme);
    // `hasOwn` ignores inherited names, so a colour called `constructor` isn't taken for a
    // duplicate.
    if (Object.hasOwn(colors, name)) {
      QVLog.fatal(`Color ${name} is already exists in theme ${theme}!`, ResourceManager);
      return;
    }
    // If there is no single image, the frame tells which page holds the swatch. Without a number
    // it is page 0.
    const image = resource.source ?? resource.sources?.[entry.frame?.i ?? 0];
    if (!image || !entry.frame) return;
    const { x, y } = entry.frame.f;
    // Don't read the corner, because packing may mix the border of a swatch with its neighbours.
    const pixel = CanvasUtils.readPixel(image, x + 1, y + 1);
    // Without the padding, 5 would give one digit and shift the ones after it. The bytes 5, 10,
    // 255 and 0 give 0x050AFF00.
    colors[name] = `0x${pixel.map(byte => byte.toString(16).padStart(2, '0').toUpperCase()).join('')}`;
  }
}
