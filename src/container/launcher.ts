// Loads the client's bundle and launches the client.
import { launchWhenReady } from './launch';
import { SourceLoader, type SourceFile } from './SourceLoader';
import { inContainer, lacksFramework } from './support';

const { version, label, buildDate, containerFramework } = PAGE_BUILD;

/** Libraries are part of the bundle, or loaded by it when they are first needed. */
const LIBS_TO_LOAD: SourceFile[] = [{ file: 'app.js', module: true }];
if (inContainer && lacksFramework()) {
  LIBS_TO_LOAD.push({ file: `../${containerFramework.file}`, required: false });
}

Object.assign(globalThis, { ClientVersion: { version, label, buildDate }, LIBS_TO_LOAD, SourceLoader });

SourceLoader.requireFiles(LIBS_TO_LOAD, () => {
  globalThis.preloadTrace('Scripts are loaded');
  launchWhenReady();
});
