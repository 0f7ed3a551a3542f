import { XPath } from '../src/core/xml/XPath';
import { DataService } from '../src/data/DataService';
import { BuiltPanel } from './BuiltPanel';
import type { GalleryScene } from './GalleryEntry';
import { loadClient, takeConfig } from './loadClient';

/**
 * Shows a screen from a configuration. Its data is stored under the name of the screen until the screen is
 * closed.
 */
export async function showScreen(
  { root, width, height }: GalleryScene,
  config: string,
  build: string,
  data: Record<string, unknown>,
  layout = '',
): Promise<{ screen: BuiltPanel; close: () => void }> {
  await loadClient();
  takeConfig('gallery', XPath.XMLStringToJSON(config, true)!);
  DataService.setData(build, structuredClone(data));
  const screen = new BuiltPanel();
  screen.build = build;
  screen.layoutId = layout;
  screen.theme = 'gallery';
  screen.setDataRoot(build);
  root.addChild(screen);
  screen.setSize(width, height);
  return { screen, close: () => DataService.clearData(build) };
}
