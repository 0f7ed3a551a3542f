import { page } from '../../core/environment/page';
import { ApiError } from '../../net/vocabulary/errors/ApiError';
import type { RestConfig } from '../../net/vocabulary/web/RestConfig';
import { CancelableRequest } from './CancelableRequest';

type Fields = Readonly<Record<string, unknown>>;

/** One call of an endpoint. Absent values are not sent. */
export interface RestRequest {
  readonly method: 'GET' | 'POST' | 'DELETE';
  /** "{name}" is replaced by an entry of `path`. */
  readonly url: string;
  readonly path?: Fields;
  readonly cookies?: Fields;
  readonly headers?: Fields;
  readonly query?: Fields;
  /** Sent as JSON. */
  readonly body?: unknown;
  /** Sent as a multipart form. The platform sets the content type, because it contains the boundary. */
  readonly formData?: object;
  /** Texts for error statuses. They replace those of `ApiError`. */
  readonly errors?: Readonly<Record<number, string>>;
}

/**
 * Calls a web service and returns the decoded answer. Fails with an `ApiError`, a `CancelError` or an error
 * of `fetch`.
 */
export function callService<T = void>(config: RestConfig, request: RestRequest): CancelableRequest<T> {
  // Build the address now: the base may change before the request is sent.
  const url = addressOf(config, request);
  return new CancelableRequest(async signal => {
    const headers = await headersOf(config, request);
    const response = await fetch(url, {
      method: request.method,
      headers,
      body: bodyOf(request),
      // The session depends on cookies, also on servers with another origin.
      credentials: config.CREDENTIALS,
      signal,
    });
    const { status, statusText } = response;
    const text = request.errors?.[status] ?? ApiError.TEXTS[status];
    if (text === undefined && response.ok) return (await decode(response)) as T;
    const body = await decode(response).catch(() => undefined);
    // Errors are logged, and the request's body may contain a password.
    const { body: _body, cookies: _cookies, query: _query, ...described } = request;
    throw new ApiError(
      described,
      { url: url.split('?')[0]!, status, statusText, body },
      text ?? 'Generic Error',
    );
  });
}

const present = (fields: object = {}) => Object.entries(fields).filter(([, value]) => value != null);

function addressOf({ BASE, VERSION, ENCODE_PATH = encodeURI }: RestConfig, request: RestRequest): string {
  const path = request.url.replace(/{(.*?)}/g, (whole, name: string) => {
    if (name === 'api-version') return VERSION;
    return request.path && name in request.path ? ENCODE_PATH(String(request.path[name])) : whole;
  });
  const query = present(request.query).flatMap(([key, value]) => pairsOf(key, value));
  return BASE + path + (query.length ? `?${query.join('&')}` : '');
}

function pairsOf(key: string, value: unknown): string[] {
  if (value == null) return [];
  if (Array.isArray(value)) return value.flatMap(item => pairsOf(key, item));
  if (typeof value === 'object')
    return present(value).flatMap(([name, item]) => pairsOf(`${key}[${name}]`, item));
  return [`${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`];
}

async function headersOf(config: RestConfig, request: RestRequest): Promise<Record<string, string>> {
  const valueOf = async <V>(value: V | ((request: unknown) => V | Promise<V>)) =>
    typeof value === 'function' ? (value as (request: unknown) => V | Promise<V>)(request) : value;
  const [token, user, password, common] = await Promise.all([
    valueOf(config.TOKEN),
    valueOf(config.USERNAME),
    valueOf(config.PASSWORD),
    valueOf(config.HEADERS),
  ]);
  const headers: Record<string, string> = {};
  for (const [name, value] of present({ Accept: 'application/json', ...common, ...request.headers })) {
    headers[name] = String(value);
  }
  if (user && password) headers.Authorization = `Basic ${btoa(`${user}:${password}`)}`;
  else if (token) headers.Authorization = `Bearer ${token}`;
  if (request.body !== undefined) headers['Content-Type'] = 'application/json';

  const cookies = present(request.cookies).map(
    ([name, value]) => `${name}=${encodeURIComponent(String(value))}`,
  );
  // Pages can't set the "Cookie" header.
  if (page.document) for (const cookie of cookies) page.document.cookie = `${cookie}; path=/`;
  else if (cookies.length) headers.Cookie = cookies.join('; ');
  return headers;
}

function bodyOf({ body, formData }: RestRequest): BodyInit | null {
  if (!formData) return body === undefined ? null : JSON.stringify(body);
  const form = new FormData();
  for (const [name, value] of present(formData)) {
    for (const item of [value].flat()) {
      form.append(name, typeof item === 'string' || item instanceof Blob ? item : JSON.stringify(item));
    }
  }
  return form;
}

async function decode(response: Response): Promise<unknown> {
  if (response.status === 204) return undefined;
  const text = await response.text();
  if (!/^application\/(problem\+)?json/i.test(response.headers.get('Content-Type') ?? '')) return text;
  return text ? JSON.parse(text) : undefined;
}
