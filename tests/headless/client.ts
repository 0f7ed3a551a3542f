// Runs the client's services and sessions in Node, with a minimal replacement for the browser.
import { readdirSync, readFileSync } from 'node:fs';
import { WebSocket } from 'ws';
import { createServices } from '../../src/app/startup/createServices';
import type { IEventCaller } from '../../src/core/events/Interfaces';
import { openSession } from '../../src/format/testSession';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { LobbyServices } from '../../src/net/parsers/LobbyServices';
import type { LogsService } from '../../src/services/containers';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { SessionResult } from '../../src/services/session/SessionResult';
import type { LobbyNetwork } from '../../src/sessions/lobby/LobbyNetwork';

const TEXTS = new URL('../../resources/locale_com/', import.meta.url);
const plainFetch = fetch;

const logs: LogsService = { generateLogsPack: async () => new Uint8Array(4), cleanup: () => undefined };

const englishTexts = () =>
  readdirSync(TEXTS)
    .filter(name => name.startsWith('en.'))
    .map(name => JSON.parse(readFileSync(new URL(name, TEXTS), 'utf8')) as object);

/** Adds sockets to Node, and a `fetch` that keeps the server's cookie. */
export function openBrowser(): void {
  let cookie = '';
  const keepingCookie: typeof fetch = async (url, init) => {
    const answer = await plainFetch(url, { ...init, headers: { ...(init?.headers as object), cookie } });
    cookie = answer.headers.get('set-cookie')?.split(';')[0] ?? cookie;
    return answer;
  };
  Object.assign(globalThis, { WebSocket, fetch: keepingCookie });
  openSession(Object.assign({}, ...englishTexts()));
  LobbyServices.images.fill({ getServerAssetUrl: id => `/storage/${id}` });
}

/** Starts the client like a reload of the page. Cookies and settings stay. */
export function reloadClient(server: string): Promise<SessionResult> {
  createServices(server, logs);
  return NetworkServices.connection.validate();
}

export function startClient(server: string): Promise<SessionResult> {
  openBrowser();
  return reloadClient(server);
}

/** Waits for an event with data that `fits` accepts, and returns the data. */
export function next<T>(
  source: IEventCaller,
  type: string,
  fits: (data: T) => boolean = () => true,
): Promise<T> {
  return new Promise(resolve => {
    const listener = (_type: string, _source: unknown, data: T) => {
      if (!fits(data)) return;
      source.removeEvent(type, listener);
      resolve(data);
    };
    source.addEvent(type, listener);
  });
}

/** Logs in, and waits until the lobby is open. */
export async function enterLobby(username: string, password: string): Promise<LobbyNetwork> {
  const result = await NetworkServices.session.login({ username, password });
  if (!NetworkServices.session.loggedIn) throw new Error(`Login: ${JSON.stringify(result)}`);
  const lobby = NetworkServices.networks.openLobby();
  await next(lobby, NetworkCall.OPEN);
  return lobby;
}
