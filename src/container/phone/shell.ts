// Script for both pages of the container. On the first it starts the client, on the second it provides the
// phone's services.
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
