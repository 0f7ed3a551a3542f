import {
  AtlasAttachmentLoader,
  SkeletonJson,
  SpineTexture,
  TextureAtlas,
  TextureAtlasPage,
  TextureAtlasRegion,
  type SkeletonData,
} from '@esotericsoftware/spine-pixi-v8';
import type { TextureSource } from 'pixi.js';
import type { AtlasFrame } from './atlasFrames';

// The skeleton runtime is only imported here.
export {
  EventTimeline,
  PathConstraint,
  RegionAttachment,
  Sequence,
  SkeletonBounds,
  Spine,
  SpineTexture,
  TextureRegion,
  type AnimationStateListener,
  type Attachment,
  type Bone,
  type Event as SkeletonEvent,
  type SkeletonData,
  type Slot,
  type TextureAtlas,
  type TrackEntry,
} from '@esotericsoftware/spine-pixi-v8';

/** Reads an atlas in the runtime's text format. All its pages use the same picture. */
export function readTextureAtlas(text: string, source: TextureSource): TextureAtlas {
  const atlas = new TextureAtlas(text);
  if (atlas.pages.some(page => page.pma)) source.alphaMode = 'premultiplied-alpha';
  for (const page of atlas.pages) page.setTexture(SpineTexture.from(source));
  return atlas;
}

export function readSkeletonOf(atlas: TextureAtlas, skeleton: object): SkeletonData {
  return new SkeletonJson(new AtlasAttachmentLoader(atlas)).readSkeletonData(skeleton);
}

/** Reads a skeleton. Its attachments are the given frames by name. The textures of the frames must exist. */
export function readSkeleton(frames: Record<string, AtlasFrame>, skeleton: object): SkeletonData {
  const atlas = new TextureAtlas('');
  for (const [name, frame] of Object.entries(frames)) {
    const turned = Boolean(frame.r);
    const { x = 0, y = 0, w, h } = frame.f;
    const page = findPage(atlas, frame.texture!.source, turned);
    const region = new TextureAtlasRegion(page, name);
    const original = frame.s ?? frame.f;
    const trim = frame.t ?? { x: 0, y: 0, w, h };
    region.x = turned ? -(x + h) : x;
    region.y = turned ? -(y + w) : y;
    region.width = w;
    region.height = h;
    region.originalWidth = original.w;
    region.originalHeight = original.h;
    region.offsetX = trim.x ?? 0;
    region.offsetY = original.h - (trim.y ?? 0) - trim.h;
    region.degrees = turned ? 90 : 0;
    region.u = region.x / page.width;
    region.v = region.y / page.height;
    region.u2 = (region.x + (turned ? h : w)) / page.width;
    region.v2 = (region.y + (turned ? w : h)) / page.height;
    region.texture = page.texture;
    atlas.regions.push(region);
  }
  return readSkeletonOf(atlas, skeleton);
}

/**
 * Returns the atlas page for a texture. The runtime expects regions that are rotated counter-clockwise, but
 * ours are rotated clockwise. Negative page sizes turn the page upside down and correct this.
 */
function findPage(atlas: TextureAtlas, source: TextureSource, turned: boolean): TextureAtlasPage {
  const name = `${source.uid}${turned ? ' turned' : ''}`;
  const known = atlas.pages.find(page => page.name === name);
  if (known) return known;
  const page = new TextureAtlasPage(name);
  const sign = turned ? -1 : 1;
  page.width = source.width * sign;
  page.height = source.height * sign;
  page.texture = SpineTexture.from(source);
  atlas.pages.push(page);
  return page;
}
