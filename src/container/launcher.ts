// Script that loads the client's bundle and starts the client.
import { launchWhenReady } from './launch';
import { SourceLoader, type SourceFile } from './SourceLoader';
import { inContainer, lacksFramework } from './support';

const { version, label, buildDate, containerFramework } = PAGE_BUILD;

/** Other libraries are part of the bundle, or the bundle loads them when it needs them. */
const LIBS_TO_LOAD: SourceFile[] = [{ file: 'app.js', module: true }];
if (inContainer && lacksFramework()) {
  LIBS_TO_LOAD.push({ file: `../${containerFramework.file}`, required: false });
}

Object.assign(globalThis, { ClientVersion: { version, label, buildDate }, LIBS_TO_LOAD, SourceLoader });

SourceLoader.requireFiles(LIBS_TO_LOAD, () => {
  globalThis.preloadTrace('Scripts are loaded');
  launchWhenReady();
});
