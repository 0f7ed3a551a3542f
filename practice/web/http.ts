import type { IncomingMessage } from 'node:http';
import type { WebSession } from '../accounts/Accounts';
import type { World } from '../World';

/** One web request. */
export interface Call {
  readonly world: World;
  readonly request: IncomingMessage;
  readonly url: URL;
  /** Of the player who is logged in. */
  readonly session: WebSession | undefined;
}

export interface Reply {
  status?: number;
  headers?: Record<string, string | string[]>;
  /** Records are sent as JSON. */
  body?: object | string | Buffer;
}

/** Answers a request; `undefined` when there is nothing at its address. */
export type Handler = (call: Call, ...parts: string[]) => Reply | undefined | Promise<Reply | undefined>;

/** By method and path, such as "GET /client/startup". */
export type Routes = Readonly<Record<string, Handler>>;

/** Thrown where a request fails: becomes its answer. */
export class WebError extends Error implements Reply {
  constructor(
    readonly status: number,
    readonly body: object = {},
  ) {
    super(`${status}`);
  }
}

/** The kinds of failure that the client knows by their codes. */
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

/** The texts of a JSON body; deeper records stay as they are. */
export async function readJson(call: Call): Promise<Record<string, unknown>> {
  try {
    const value: unknown = JSON.parse((await readBody(call)).toString() || '{}');
    if (value && typeof value === 'object') return value as Record<string, unknown>;
  } catch (error) {
    if (error instanceof WebError) throw error;
  }
  throw new WebError(400);
}

/** A part of a form with files. */
export async function readFile(call: Call, name: string): Promise<Buffer> {
  const body = await readBody(call);
  const type = call.request.headers['content-type'] ?? '';
  try {
    const form = await new Response(new Uint8Array(body), { headers: { 'content-type': type } }).formData();
    const part = form.get(name);
    if (part && typeof part !== 'string') return Buffer.from(await part.arrayBuffer());
  } catch {
    // Falls through: a broken form is as good as none.
  }
  throw new WebError(400);
}

export function cookiesOf({ headers }: IncomingMessage): Record<string, string> {
  const pairs = (headers.cookie ?? '').split(';').map(pair => pair.trim().split('='));
  return Object.fromEntries(pairs.map(([name = '', ...value]) => [name, value.join('=')]));
}
