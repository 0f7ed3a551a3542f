/*
 * Loads the packs, then fills the style sheet from their JSON: the general styles come from the
 * 'com' pack alone, the text formats from the config of each theme, stored under the name of that
 * theme.
 */
import { ResourceManager } from '../src/assets/packs/ResourceManager';
import { XPath } from '../src/core/xml/XPath';
import { QVStyleSheet } from '../src/display/style/QVStyleSheet';
import { loadPacks } from './loadPacks';

let loaded: Promise<void> | undefined;

/** The packs, and the text formats of their themes. */
export function loadStyles(): Promise<void> {
  loaded ??= load();
  return loaded;
}

async function load(): Promise<void> {
  await loadPacks();
  QVStyleSheet.initializeStyles(XPath.firstChildNode(ResourceManager.getJson('com', 'styles'))!);
  for (const theme of ['com', 'nova']) {
    const config = XPath.firstChildNode(ResourceManager.getJson(theme, 'config'));
    QVStyleSheet.initialize(theme, XPath.node(config, 'formats'));
  }
}
