// The one script of both of the container's pages: starts the client on the first, and serves it on the second.
import { ContainerConsole } from '../../core/container/ContainerConsole';
import { toJson } from '../../core/utils/toJson';
import type { ClientData } from './ClientData';
import { ContainerApplication } from './ContainerApplication';
import { ContainerMain } from './ContainerMain';

window.addEventListener('error', ({ message, filename, lineno, colno, error }) => {
  const lines = ['Uncaught error:', message, `${filename}[${lineno}:${colno}]`, toJson(error)];
  ContainerConsole.error(lines.join('\n    '), 'Container');
});

const client = (document as { ClientData?: ClientData }).ClientData;
Object.assign(
  globalThis,
  client ? { containerMain: new ContainerMain(client) } : { Container3D: new ContainerApplication() },
);
