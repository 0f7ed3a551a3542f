/*
 * Turns the description of a skin into textures by writing into the description itself. The
 * constructor collects the entries to process, a switch on the entry type finds their frames, and
 * each frame is cut from its atlas page either whole or as a grid of slices. The results stay on
 * the frame as `texture` or `textures`, together with `size` in layout units, which is where
 * `BitmapImage2D` and `BitmapPattern` read them. For skeletons the frames are cut first, because
 * the skeleton is read from them afterwards.
 */
import { Rectangle as TextureRectangle, Texture, type TextureSource } from 'pixi.js';
import type { Rectangle } from '../../core/geometry/Rectangle';
import { Size } from '../../core/geometry/Size';
import {
  dataToRectangle,
  sliceSizes,
  sliceToRectangleFrame,
  sliceToRectangleOrig,
  sliceToRectangleTrim,
  type AtlasFrame,
} from './atlasFrames';
import type { SkinEntry, SkinSource } from './skinEntries';
import { SkinGroup } from './SkinGroup';
import { SkinSourceType } from './SkinSourceType';
import { readSkeleton } from './spine';

export type AtlasPages = TextureSource | readonly TextureSource[];

const QUALITY_PREFIX = 'frame@';

/**
 * Reads the description of a skin in an atlas, and creates its textures. This is done once for all objects
 * that show the skin. The textures are added to the description.
 */
export class ClientAtlasSkinData {
  readonly info: SkinEntry;

  /**
   * If there is no description, the skin is the whole image. The sizes of a double-resolution skin are
   * halved.
   */
  constructor(
    readonly source: AtlasPages,
    atlasInfo?: SkinEntry | null,
    retina = false,
  ) {
    this.info = atlasInfo ?? wholeImage(source);
    const { group, skins } = this.info;
    // With states or a matrix, the variants sit in `skins`. Flattening one level handles a plain
    // list and a list of rows alike. Otherwise the description is itself the only entry.
    const sources =
      group === SkinGroup.STATES || group === SkinGroup.MATRIX ? skins!.flat() : [this.info as SkinSource];
    for (const entry of sources) ClientAtlasSkinData.generateSkinTextures(entry, source, retina);
  }

  static generateSkinTextures(entry: SkinSource, source: AtlasPages, retina = false): void {
    const cut = (frame: AtlasFrame) => ClientAtlasSkinData.generateFrameTextures(frame, source, retina);
    switch (entry.type) {
      case SkinSourceType.SIMPLE:
        cut(entry.frame!);
        break;
      case SkinSourceType.QUALITY:
        cut(entry.frame!);
        // Collects the extra scales under their number, next to the base frame under 1: "frame@2"
        // becomes `frames[2]`. Without such a key, `frames` isn't created here.
        for (const key of Object.keys(entry)) {
          if (!key.includes(QUALITY_PREFIX)) continue;
          const frame = entry[key as `frame@${number}`]!;
          cut(frame);
          const frames = (entry.frames ??= { 1: entry.frame! }) as Record<string, AtlasFrame>;
          frames[Number(key.split('@')[1])] = frame;
        }
        break;
      case SkinSourceType.CLIP:
      case SkinSourceType.SCALABLE:
        for (const frame of entry.frames as AtlasFrame[]) {
          // Must come before the cut, which only fills in `s` if it is missing. All frames of a
          // clip thus get the size of the clip, not that of their own region.
          if (entry.type === SkinSourceType.CLIP) frame.s = entry.size!;
          cut(frame);
        }
        break;
      case SkinSourceType.SPINE:
      case SkinSourceType.SPINE3D:
        // The frames of a skeleton are cut without `retina`, so their sizes aren't halved.
        for (const frame of Object.values(entry.frames!)) {
          ClientAtlasSkinData.generateFrameTextures(frame, source);
        }
        ClientAtlasSkinData.generateSpineData(entry);
        break;
    }
  }

  static generateSpineData(entry: SkinSource): void {
    entry.data = readSkeleton(entry.frames as Record<string, AtlasFrame>, entry.skelet!);
  }

  static generateFrameTextures(frame: AtlasFrame, source: AtlasPages, retina = false): void {
    const page = pageOf(source, frame.i);
    const divider = retina ? 2 : 1;
    // An untrimmed frame may omit `s`, and then its region gives the size. With `retina`, an `s`
    // of 200x100 gives a `size` of 100x50, while `s` itself stays in pixels. `BitmapPattern`
    // derives its tile scale of 0.5 from the two.
    frame.s ??= { w: frame.f.w, h: frame.f.h };
    frame.size = new Size(frame.s.w / divider, frame.s.h / divider);
    if (!frame.l) {
      frame.texture = ClientAtlasSkinData.createSliceTexture(
        page,
        dataToRectangle(frame.f, frame.r)!,
        dataToRectangle(frame.s),
        dataToRectangle(frame.t),
        frame.r,
      );
      return;
    }
    frame.sizes = sliceSizes(frame, divider);
    // `textures` has the same rows and columns as `sizes`, so one pair of indexes addresses a
    // slice in both.
    frame.textures = frame.sizes.map((row, i) =>
      row.map((_, j) =>
        ClientAtlasSkinData.createSliceTexture(
          page,
          sliceToRectangleFrame(i, j, frame),
          sliceToRectangleOrig(i, j, frame),
          sliceToRectangleTrim(i, j, frame),
          frame.r,
        ),
      ),
    );
  }

  /** For an empty region, returns the last pixel of the page. This pixel is always transparent. */
  static createSliceTexture(
    page: TextureSource,
    region: Rectangle,
    orig?: Rectangle,
    trim?: Rectangle,
    rotation = 0,
  ): Texture {
    // An empty slice still gets a texture, so the grid has no gaps and can be indexed without
    // checks.
    if (!region.width || !region.height) {
      return new Texture({
        source: page,
        frame: new TextureRectangle(page.width - 1, page.height - 1, 1, 1),
      });
    }
    return new Texture({
      source: page,
      frame: toTextureRectangle(region),
      ...(orig && { orig: toTextureRectangle(orig) }),
      ...(trim && { trim: toTextureRectangle(trim) }),
      rotate: rotation,
    });
  }
}

const toTextureRectangle = ({ x, y, width, height }: Rectangle) => new TextureRectangle(x, y, width, height);

/**
 * A single page has no `length` and is returned whatever the index. In a list, a frame without an
 * index uses the first page.
 */
const pageOf = (source: AtlasPages, index = 0): TextureSource =>
  'length' in source ? source[index]! : source;

function wholeImage(source: AtlasPages): SkinEntry {
  const { width, height } = pageOf(source);
  return {
    type: SkinSourceType.SIMPLE,
    group: SkinGroup.NONE,
    frame: { f: { x: 0, y: 0, w: width, h: height } },
  };
}
