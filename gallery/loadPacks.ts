/*
 * Fetches the versions of the resource packs and hands the client's loader one address per pack;
 * calls during or after this work share one promise.
 */
import { loadPacks as load } from '../src/app/startup/loadPacks';
import { installClips } from '../src/assets/clips/installClips';
import { BitmapFonts } from '../src/assets/fonts/BitmapFonts';

let loaded: Promise<void> | undefined;

/** Loads all resource packs, but only once. */
export function loadPacks(): Promise<void> {
  loaded ??= loadAll();
  return loaded;
}

async function loadAll(): Promise<void> {
  installClips();
  const versions: Record<string, string> = await (await fetch('resources/versions.json')).json();
  BitmapFonts.registerDefaultSizes([20, 22, 25, 27, 30, 50], [34]);
  // An entry com: '7' becomes resources/com/resources.json?version=7, so a new version is not
  // answered from an old cached copy.
  await load(
    Object.entries(versions).map(([pack, version]) => `resources/${pack}/resources.json?version=${version}`),
  );
}
