import type { IncomingMessage } from 'node:http';
import type { WebSession } from '../accounts/Accounts';
import type { World } from '../World';

export interface Call {
  readonly world: World;
  readonly request: IncomingMessage;
  readonly url: URL;
  /** The session of the player, if they are logged in. */
  readonly session: WebSession | undefined;
}

export interface Reply {
  status?: number;
  headers?: Record<string, string | string[]>;
  /** Objects are sent as JSON. */
  body?: object | string | Buffer;
}

/** Handles a request. Returns `undefined` if nothing exists at this address. */
export type Handler = (call: Call, ...parts: string[]) => Reply | undefined | Promise<Reply | undefined>;

/** Handlers by method and path, such as "GET /client/startup". */
export type Routes = Readonly<Record<string, Handler>>;

/** Error that becomes the response to a request. */
export class WebError extends Error implements Reply {
  constructor(
    readonly status: number,
    readonly body: object = {},
  ) {
    super(`${status}`);
  }
}

/** Returns an error that the client recognises by its code. */
export const businessError = (code: string, more: object = {}): WebError =>
  new WebError(409, { code, ...more });

const LIMIT = 12 * 1024 * 1024;

export async function readBody({ request }: Call): Promise<Buffer> {
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of request as AsyncIterable<Buffer>) {
    size += part.length;
    if (size > LIMIT) throw new WebError(413);
    parts.push(part);
  }
  return Buffer.concat(parts);
}

/** Returns the JSON object in the request body. */
export async function readJson(call: Call): Promise<Record<string, unknown>> {
  try {
    const value: unknown = JSON.parse((await readBody(call)).toString() || '{}');
    if (value && typeof value === 'object') return value as Record<string, unknown>;
  } catch (error) {
    if (error instanceof WebError) throw error;
  }
  throw new WebError(400);
}

/** Returns a file from a form. */
export async function readFile(call: Call, name: string): Promise<Buffer> {
  const body = await readBody(call);
  const type = call.request.headers['content-type'] ?? '';
  try {
    const form = await new Response(new Uint8Array(body), { headers: { 'content-type': type } }).formData();
    const part = form.get(name);
    if (part && typeof part !== 'string') return Buffer.from(await part.arrayBuffer());
  } catch {
    // Handle an invalid form like a missing file.
  }
  throw new WebError(400);
}

export function cookiesOf({ headers }: IncomingMessage): Record<string, string> {
  const pairs = (headers.cookie ?? '').split(';').map(pair => pair.trim().split('='));
  return Object.fromEntries(pairs.map(([name = '', ...value]) => [name, value.join('=')]));
}
