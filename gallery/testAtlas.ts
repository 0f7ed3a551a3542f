/*
 * Provides skins for gallery pages without the client's own packs. loadTestAtlas decodes the two
 * pages of a fixture atlas and returns a function that looks up skins by name. TestResource wraps
 * one skin source as a resource whose arrival the caller controls, to show what happens while a
 * picture is late or when it fails.
 */
import { ImageSource } from 'pixi.js';
import description from '../tests/fixtures/atlas/skins.json';
import pageOne from '../tests/fixtures/atlas/skins_0.png?url';
import pageTwo from '../tests/fixtures/atlas/skins_1.png?url';
import { EventCaller } from '../src/core/events/EventCaller';
import { Size } from '../src/core/geometry/Size';
import type { AtlasFrame } from '../src/display/skins/atlasFrames';
import { ClientAtlasSkinData } from '../src/display/skins/ClientAtlasSkinData';
import type { SkinEntry, SkinSource } from '../src/display/skins/skinEntries';

type TestSkin = keyof typeof description.skinsInfo;

async function loadPage(address: string): Promise<ImageSource> {
  const image = Object.assign(new Image(), { src: address });
  await image.decode();
  return new ImageSource({ resource: image });
}

let loading: Promise<ImageSource[]> | undefined;
const entries = new Map<TestSkin, SkinEntry>();

/** Loads the skins of the test atlas. */
export async function loadTestAtlas(): Promise<(name: TestSkin) => SkinEntry> {
  // The promise is stored before it is awaited, so calls that overlap share the same two pages.
  const pages = await (loading ??= Promise.all([pageOne, pageTwo].map(loadPage)));
  return name => {
    let entry = entries.get(name);
    if (!entry) {
      entry = description.skinsInfo[name] as unknown as SkinEntry;
      entries.set(name, new ClientAtlasSkinData(pages, entry, name.endsWith('-x2')).info);
    }
    return entry;
  };
}

/** A resource for image and stepped skins that can become valid later, or never. */
export class TestResource extends EventCaller {
  readonly dynamic = false;
  readonly id: string;
  valid = true;
  /**
   * Resolves the promise of the latest validate call; a further call replaces it.
   */
  private answer: ((valid: boolean) => void) | undefined;

  constructor(
    private readonly source: SkinSource,
    late = false,
  ) {
    super();
    this.id = source.type;
    this.valid = !late;
  }

  get texture() {
    return this.source.frame?.texture;
  }

  /**
   * Only for sources with a list of frames, each of which must have a texture.
   */
  get textures() {
    return (this.source.frames as AtlasFrame[]).map(frame => frame.texture!);
  }

  get defaultIndex() {
    return this.source.default ?? 0;
  }

  /**
   * Stays pending until arrive is called, which is how a resource that never comes is imitated.
   */
  validate(): Promise<boolean> {
    return new Promise(resolve => (this.answer = resolve));
  }

  /**
   * Sets the state before it answers, so code that waits for the promise already sees the new
   * value. Without an earlier validate call, only the state changes.
   */
  arrive(valid: boolean): void {
    this.valid = valid;
    this.answer?.(valid);
  }

  /**
   * A source without a frame has the size zero instead of causing an error.
   */
  getCoreSize(): Size {
    return this.source.frame?.size ?? Size.ZERO;
  }

  renderSize(): void {}
}
