import { SimpleCall } from '../src/core/events/SimpleCall';
import { installClips } from '../src/assets/clips/installClips';
import { BitmapFonts } from '../src/assets/fonts/BitmapFonts';
import { ResourceManager } from '../src/assets/packs/ResourceManager';

let loaded: Promise<void> | undefined;

/** All resource packs, loaded once for the whole gallery. */
export function loadPacks(): Promise<void> {
  loaded ??= load();
  return loaded;
}

async function load(): Promise<void> {
  installClips();
  const versions: Record<string, string> = await (await fetch('resources/versions.json')).json();
  BitmapFonts.registerDefaultSizes([20, 22, 25, 27, 30, 50], [34]);
  const { loader } = ResourceManager;
  await new Promise((resolve, reject) => {
    loader.addEvent(SimpleCall.COMPLETE, resolve);
    loader.addEvent(SimpleCall.ERROR, (_type, _loader, message: string) => reject(new Error(message)));
    loader.load(
      Object.entries(versions).map(
        ([pack, version]) => `resources/${pack}/resources.json?version=${version}`,
      ),
    );
  });
}
