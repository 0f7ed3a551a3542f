/*
 * Answers each web request from a service route or, if no route gives a reply, from the built
 * files. The request is parsed and matched to a session first, then any configured delay or fault
 * applies, then the route runs. Handlers return a reply or throw, and only the last step writes
 * the response, where JSON texts are also translated. The switches of the world are shared state,
 * and a fault is used up as it is served.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { AUTH_ROUTES } from '../rest/auth';
import { AVATAR_ROUTES } from '../rest/avatars';
import { CLIENT_ROUTES } from '../rest/client';
import { SITE_ROUTES } from '../rest/site';
import { TROUBLE } from '../storage/Storage';
import { firstLanguage } from '../language/firstLanguage';
import { translate } from '../language/translate';
import type { World } from '../World';
import { clientFile } from './clientFiles';
import { CONTAINER_PATH, CONTAINER_ROUTES, containerFile } from './container';
import { type Call, cookiesOf, type Handler, type Reply, type Routes, WebError } from './http';
import { redirect } from './pages';

/** Headers for uploaded files. An SVG may contain scripts, which must not run in the client's origin. */
const INERT = {
  'Content-Security-Policy': "sandbox; default-src 'none'; style-src 'unsafe-inline'",
  'X-Content-Type-Options': 'nosniff',
};

/**
 * Some ids stand for trouble: they fail with a status or wait before the file is read. The inert
 * headers come last so that nothing before them can replace them.
 */
const storage: Handler = async ({ world, request }, id = '') => {
  const { status, wait = 0 } = TROUBLE[id] ?? {};
  if (status) throw new WebError(status);
  if (wait) await new Promise<void>(resolve => world.pace.after(wait, resolve));
  const file = await world.storage.get(id);
  if (!file) return undefined;
  const headers = { 'Content-Type': file.type, 'Cache-Control': 'public, max-age=3600', ...INERT };
  return { headers, ...(request.method !== 'HEAD' && { body: file.body }) };
};

/**
 * If two groups define the same key, the later one wins.
 */
const ROUTES: Routes = {
  ...CLIENT_ROUTES,
  ...AUTH_ROUTES,
  ...AVATAR_ROUTES,
  ...SITE_ROUTES,
  ...CONTAINER_ROUTES,
  'GET /client-redirect': redirect,
  'GET /storage/*': storage,
};

/** Finds the handler for the whole path, or for the path with "*" as its last part. */
function route(method: string, path: string): (call: Call) => ReturnType<Handler> {
  const whole = `${method} ${path}`;
  const cut = whole.lastIndexOf('/') + 1;
  const open = `${whole.slice(0, cut)}*`;
  if (Object.hasOwn(ROUTES, whole)) return call => ROUTES[whole]!(call);
  if (Object.hasOwn(ROUTES, open)) return call => ROUTES[open]!(call, whole.slice(cut));
  return () => undefined;
}

/**
 * Returns the CORS headers. Pages from this computer or this server may send requests with the player's
 * cookie.
 */
function crossOrigin({ headers }: IncomingMessage, path: string): Record<string, string> {
  const { origin, host } = headers;
  if (path.startsWith('/storage/')) return { 'Access-Control-Allow-Origin': '*' };
  if (!origin || !URL.canParse(origin)) return {};
  const from = new URL(origin);
  const near = ['localhost', '127.0.0.1', '[::1]'].includes(from.hostname) || from.host === host;
  if (!near) return {};
  // The origin is repeated exactly, because browsers don't accept "*" for requests with
  // credentials.
  return {
    'Access-Control-Allow-Origin': origin,
    'Access-Control-Allow-Credentials': 'true',
    'Access-Control-Allow-Methods': 'GET, POST, DELETE',
    'Access-Control-Allow-Headers': 'content-type, x-client, x-client-version, x-user-agent',
    Vary: 'Origin',
  };
}

/** The folders of built files that the server also serves. */
export interface Folders {
  /**
   * Without a folder, its paths end in a 404 unless a route answers them.
   */
  client: string | undefined;
  container: string | undefined;
  /** Other sites that may show the client in a frame. */
  frameSites: readonly string[];
}

async function answer(call: Call, { client, container, frameSites }: Folders): Promise<Reply> {
  const { request, url, world } = call;
  const { faults, slow, delay } = world.switches;
  const path = url.pathname;
  // Both delays add up: 200 for all requests and 300 for this path make 500.
  const late = delay + (slow[path] ?? 0);
  if (late > 0) await new Promise<void>(resolve => world.pace.after(late, resolve));
  const fault = faults[path];
  if (fault) {
    // A fault without a count is served once, and one with 3 answers three requests before it is
    // deleted.
    fault.times = (fault.times ?? 1) - 1;
    if (fault.times <= 0) delete faults[path];
    return fault;
  }
  // Handle HEAD like GET. The body is removed later.
  const method = request.method === 'HEAD' ? 'GET' : (request.method ?? '');
  // A handler that returns nothing, such as storage for an unknown id, lets the search go on in
  // the files.
  const reply = await route(method, path)(call);
  if (reply) return reply;
  const [serve, folder] = path.startsWith(CONTAINER_PATH) ? [containerFile, container] : [clientFile, client];
  const file = method === 'GET' && folder ? await serve(call, folder) : undefined;
  if (!file) return { status: 404 };
  const guard = {
    'Content-Security-Policy': `frame-ancestors ${["'self'", ...frameSites].join(' ')}`,
    'Cross-Origin-Opener-Policy': 'same-origin-allow-popups',
    'X-Content-Type-Options': 'nosniff',
  };
  const isPage = String(file.headers?.['Content-Type']).startsWith('text/html');
  const greeting = isPage && { 'Set-Cookie': firstLanguage(call) };
  // The guard headers follow those of the file, so they win over equal names.
  return { ...file, headers: { ...file.headers, ...guard, ...greeting } };
}

/** Handles all web requests: services, storage and client files. */
export async function handleRequest(
  world: World,
  request: IncomingMessage,
  response: ServerResponse,
  folders: Folders,
): Promise<void> {
  const address = `http://${request.headers.host ?? 'localhost'}${request.url}`;
  if (!URL.canParse(address)) return void response.writeHead(400).end();
  const url = new URL(address);
  // The connection is closed without a status, so the client sees a network failure instead of an
  // HTTP error.
  if (world.switches.unreachable?.test(url.pathname)) return void request.socket.destroy();
  const session = world.accounts.byToken(cookiesOf(request).session);
  const headers = crossOrigin(request, url.pathname);
  // Preflight requests end here, before any delay, fault or route.
  if (request.method === 'OPTIONS') return void response.writeHead(204, headers).end();
  let reply: Reply;
  try {
    reply = await answer({ world, request, url, session }, folders);
  } catch (error) {
    if (!(error instanceof WebError)) console.error(error);
    // A WebError serves as the reply itself, with its own status. Any other error is logged and
    // the client only sees a 500.
    reply = error instanceof WebError ? error : { status: 500 };
  }
  const { status = 200, body } = reply;
  const language = url.searchParams.get('language') ?? '';
  // JSON.stringify calls this for every value, so nested texts are translated too, while keys and
  // numbers stay as they are.
  const say = (_key: string, value: unknown) =>
    typeof value === 'string' ? translate(value, language) : value;
  const isData = typeof body === 'object' && !Buffer.isBuffer(body);
  // The reply's headers come last, so a route can replace the JSON type or the no-store default.
  response.writeHead(status, {
    ...headers,
    ...(isData && { 'Content-Type': 'application/json', 'Cache-Control': 'no-store' }),
    ...reply.headers,
  });
  response.end(request.method === 'HEAD' ? undefined : isData ? JSON.stringify(body, say) : body);
}
