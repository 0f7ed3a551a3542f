import type { TextureSource } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { readTextureAtlas, type TextureAtlas } from '../../display/skins/spine';
import { TextureUtils } from '../../display/skins/TextureUtils';

/** Atlas that all skeletons of an archive share. */
export class UniversalAtlas {
  private _source: TextureSource | undefined;
  private readonly _ready: Promise<TextureAtlas | undefined>;

  constructor(image: HTMLImageElement, text: string) {
    this._ready = this.read(image, text);
  }

  /** Returns the atlas as soon as it can be used, or undefined if it can't be read. */
  prepare(): Promise<TextureAtlas | undefined> {
    return this._ready;
  }

  /** Releases the copy in graphics memory. */
  dispose(): void {
    this._source?.unload();
  }

  toString(): string {
    return '[- UniversalAtlas -]';
  }

  private async read(image: HTMLImageElement, text: string): Promise<TextureAtlas | undefined> {
    try {
      this._source = await TextureUtils.createBaseTexture(image);
      return readTextureAtlas(text, this._source);
    } catch (error) {
      QVLog.error(`[skins][atlas] ${StringUtils.extractError(error)}`, this);
      return undefined;
    }
  }
}
