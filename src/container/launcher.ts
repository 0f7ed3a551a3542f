// Loads the client's bundle and launches the client.
import { launch } from './launch';
import { SourceLoader, type SourceFile } from './SourceLoader';
import { inContainerShell } from './support';

const { version, label, buildDate } = PAGE_BUILD;

/** Libraries are part of the bundle, or loaded by it when they are first needed. */
const LIBS_TO_LOAD: SourceFile[] = [{ file: 'app.js' }];

Object.assign(globalThis, { ClientVersion: { version, label, buildDate }, LIBS_TO_LOAD, SourceLoader });

SourceLoader.requireFiles(
  LIBS_TO_LOAD.filter(({ ignoreContainer3d }) => !(ignoreContainer3d && inContainerShell)),
  () => {
    globalThis.preloadTrace('Scripts are loaded');
    launch();
  },
);
