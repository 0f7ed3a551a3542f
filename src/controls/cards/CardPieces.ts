/*
 * Lends out the pictures that cards are built from and takes them back for later use. `take`
 * resolves face, size, skin and state to one texture in a shared atlas, then hands out a spare
 * image or a new one. `giveBack` returns the image to the spares of the same piece. A successful
 * `take` subscribes to the atlas once and must be matched by exactly one `giveBack`, or the atlas
 * miscounts its users.
 */
import type { Texture } from 'pixi.js';
import { ClientAtlas } from '../../assets/atlas/ClientAtlas';
import { ResourceManager } from '../../assets/packs/ResourceManager';
import { StringUtils } from '../../core/utils/StringUtils';
import { SimpleImage } from '../../display/objects/SimpleImage';
import type { SkinEntry, SkinSource } from '../../display/skins/skinEntries';
import { SkinGroup } from '../../display/skins/SkinGroup';
import { Themes } from '../../display/style/Themes';
import { CardFace } from './CardFace';

interface Piece {
  readonly atlas: ClientAtlas;
  readonly texture: Texture;
  readonly spare: SimpleImage[];
}

const atlases = new Map<string, ClientAtlas>();
/** By skin id, which is also the name of the images. */
const pieces = new Map<string, Piece>();

/**
 * Reads the state as "row x column": "2x1" gives row 2, column 1, and "2" gives row 2, column 0. A
 * STATES entry uses the row alone. A MATRIX entry falls back to the first column if the row lacks
 * the requested one.
 */
function pickFrame(info: SkinEntry, state: string): SkinSource | undefined {
  const [row = 0, column = 0] = state.split('x').map(Number);
  if (info.group === SkinGroup.STATES) return (info.skins as SkinSource[])[row];
  if (info.group !== SkinGroup.MATRIX) return info as SkinSource;
  const frames = (info.skins as SkinSource[][])[row];
  return frames?.[column] ?? frames?.[0];
}

function cut(face: string, size: string, skin: string, state: string): Piece {
  const rule = CardFace.of(face).rule(size);
  if (!rule) throw new Error('No such size');
  let atlas = atlases.get(rule.atlas);
  if (!atlas) {
    const source = ResourceManager.getImage(Themes.CARDS, `Cards${rule.atlas}`);
    if (!source) throw new Error('No such atlas');
    atlases.set(rule.atlas, (atlas = new ClientAtlas(source)));
  }
  const info = atlas.getData(rule.skinPrefix + skin)?.info;
  const texture = info && pickFrame(info, state)?.frame?.texture;
  if (!texture) throw new Error('No such piece');
  return { atlas, texture, spare: [] };
}

/** Pictures that all cards share. An atlas frees its texture when no card uses it. */
export class CardPieces {
  static take(face: string, size: string, skin: string, state = ''): SimpleImage {
    const id = `${face}.${size}.${skin}.${state}`;
    let piece = pieces.get(id);
    try {
      // `cut` throws before the map is written, so a failed lookup leaves no entry and the next
      // call tries again.
      if (!piece) pieces.set(id, (piece = cut(face, size, skin, state)));
    } catch (error) {
      const trace = StringUtils.extractError(error);
      throw new Error(`Get card skin fatal error, id: ${id}\n${trace}`, { cause: error });
    }
    piece.atlas.subscribe();
    const image = piece.spare.pop() ?? new SimpleImage(piece.texture);
    image.name = id;
    image.eventMode = 'none';
    return image;
  }

  /**
   * Finds the piece by the image's name, so a borrower must not rename it. Position and tint are
   * reset, but the size is not: the next borrower has to set it.
   */
  static giveBack(image: SimpleImage): void {
    const piece = pieces.get(image.name);
    image.removeFromParent();
    image.setPosition(0, 0);
    image.tint = 0xffffff;
    piece?.spare.push(image);
    piece?.atlas.unsubscribe();
  }
}
