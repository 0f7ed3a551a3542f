/*
 * Lays out the skins of the test atlas on fixed places, grouped by the class that draws them:
 * sliced images, plain images with scale types, a pattern, scalable arrows, button looks,
 * animation frames, a blended picture and two Spine objects. The helpers built on put do the
 * adding and sizing, and they return the object so that a caller can set one more property on it.
 */
import { Container } from 'pixi.js';
import { CacheContainer } from '../../src/display/objects/CacheContainer';
import type { AtlasFrame } from '../../src/display/skins/atlasFrames';
import { BitmapImage, type BitmapImageConfig } from '../../src/display/skins/BitmapImage';
import { BitmapImage2D, type QualityFrames } from '../../src/display/skins/BitmapImage2D';
import { BitmapPattern } from '../../src/display/skins/BitmapPattern';
import { ScalableImage } from '../../src/display/skins/ScalableImage';
import type { SkinSource } from '../../src/display/skins/skinEntries';
import { Spine } from '../../src/display/skins/spine';
import type { GalleryEntry } from '../GalleryEntry';
import { loadTestAtlas, TestResource } from '../testAtlas';

type Place = readonly [x: number, y: number, width: number, height: number];

/** All kinds of skins in the test atlas, in different sizes. */
export default {
  group: 'skins',
  title: 'Skins of an atlas',
  async show({ root }) {
    const skin = await loadTestAtlas();
    // Sizes the object before placing it and keeps its exact type, so pointerPosition or smartMask
    // can be set on the result.
    const put = <T extends Container & { setPosition(x: number, y: number): void }>(
      object: T,
      [x, y, width, height]: Place,
      name?: string,
    ): T => {
      root.addChild(object);
      object.setSize(width, height);
      object.setPosition(x, y);
      if (name) object.label = name;
      return object;
    };
    // The skin name also becomes the object's label, which the helper for plain images leaves out.
    const sliced = (name: Parameters<typeof skin>[0], ...place: Place) => {
      const { frame, frames } = skin(name);
      return put(new BitmapImage2D(frame, frames as QualityFrames | undefined), place, name);
    };
    const image = (source: SkinSource, config: BitmapImageConfig | null, ...place: Place) =>
      put(new BitmapImage(new TestResource(source), config), place);

    // Each hint appears twice, once with a pointer position and once with the default.
    sliced('hintAbove', 0, 0, 300, 82).pointerPosition = 40;
    sliced('hintAbove', 320, 0, 300, 120);
    sliced('hintBeside', 20, 140, 120, 160).pointerPosition = 130;
    sliced('hintBeside', 180, 140, 120, 160);
    sliced('panel', 320, 140, 300, 160);
    sliced('capsBeside', 20, 320, 200, 60);
    sliced('capsAbove', 240, 320, 60, 100);
    sliced('fill', 320, 320, 100, 60);
    sliced('glow', 450, 330, 40, 40);
    sliced('badge', 520, 320, 60, 60);

    const photo = skin('photo') as SkinSource;
    const scaleTypes = ['stretch', 'fit', 'proportional', 'none', 'fitVertical'];
    // Five boxes of 90 with a step of 110 start at x 20 and end with 460, so the next image at 570
    // carries the row on.
    scaleTypes.forEach((scaleType, index) => image(photo, { scaleType }, 20 + index * 110, 440, 90, 90));
    image(photo, { scaleType: 'proportional', fillType: 'right' }, 570, 440, 90, 90).smartMask = 'ellipse';
    image(skin('margins') as SkinSource, null, 20, 550, 100, 80);
    // Both variants get the same box, so any difference in how they are scaled shows side by side.
    image(skin('plain') as SkinSource, null, 140, 550, 120, 80);
    image(skin('plain-x2') as SkinSource, null, 280, 550, 120, 80);
    put(new BitmapPattern(skin('tile').frame!), [420, 550, 100, 80]);

    const arrow = skin('arrow') as SkinSource;
    // One source at six sizes from 10 to 60, each in a slot 70 wide.
    [10, 16, 20, 32, 40, 60].forEach((size, index) =>
      put(new ScalableImage(new TestResource(arrow)), [20 + index * 70, 650, size, size]),
    );
    // The skins of cells are a list of lists, so they are flattened to join the button looks in a
    // single row.
    const looks = [
      ...(skin('button').skins as SkinSource[]),
      ...(skin('cells').skins as SkinSource[][]).flat(),
    ];
    looks.forEach((look, index) => image(look, null, 20 + index * 70, 730, 60, 60));
    (skin('coin').frames as AtlasFrame[]).forEach((frame, index) =>
      image({ type: 'simple', frame }, null, 20 + index * 70, 810, 60, 60),
    );
    // The helper first adds both images to the root, but addChild below moves them into picture,
    // because a Pixi object has one parent. The overlay image covers only the left half, 30 of 60,
    // so the right half shows the plain fill for comparison.
    const below = sliced('fill', 0, 0, 60, 60);
    const above = sliced('fill', 0, 0, 30, 60);
    above.blendMode = 'OVERLAY';
    const picture = new Container();
    picture.addChild(below, above);
    // Drawn into one image here, with the blend already applied.
    const blended = CacheContainer.getScreenshot(picture)!;
    blended.position.set(560, 730);
    root.addChild(blended);

    // With autoUpdate off nothing moves on its own, so update(0) is needed to apply the pose once.
    const flag = new Spine({ skeletonData: skin('flag').data!, autoUpdate: false });
    flag.position.set(400, 890);
    flag.update(0);
    root.addChild(flag);
    const layers = new Spine({ skeletonData: skin('flagLayers').data!, autoUpdate: false });
    layers.position.set(520, 890);
    layers.state.setAnimation(0, 'wave', true);
    // Steps half a second into the wave animation, which must be set before. The same moment is
    // shown each time.
    layers.update(0.5);
    root.addChild(layers);
    return () => {
      // These options free the screenshot's texture and its source together with the object.
      blended.destroy({ texture: true, textureSource: true });
      flag.destroy();
      layers.destroy();
    };
  },
} satisfies GalleryEntry;
