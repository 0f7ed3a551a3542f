type Value<T> = T | ((request: unknown) => T | Promise<T>);

/** How the requests to one of the operator's web services are made. */
export interface RestConfig {
  /** The address in front of the paths; written anew whenever the server's address changes. */
  BASE: string;
  /** Somebody has typed that address: what is remembered for the player's own server is not for this one. */
  TYPED?: boolean;
  /** Stands for "{api-version}" in paths. */
  VERSION: string;
  /** Whether cookies go along, in the way that `CREDENTIALS` says. */
  WITH_CREDENTIALS: boolean;
  CREDENTIALS: 'include' | 'omit' | 'same-origin';
  TOKEN?: Value<string>;
  /** With a password, wins over the token. */
  USERNAME?: Value<string>;
  PASSWORD?: Value<string>;
  HEADERS?: Value<Record<string, string>>;
  /** For parameters in paths, in place of URI encoding. */
  ENCODE_PATH?: (path: string) => string;
}

/** The service of tokens. */
export const AuthRestConfig: RestConfig = {
  BASE: '/rest/public/auth',
  VERSION: '0.1',
  WITH_CREDENTIALS: false,
  CREDENTIALS: 'include',
};

/** The services of the client: starting, logging in, news and so on. */
export const CoreRestConfig: RestConfig = {
  BASE: '',
  VERSION: '1.0.0',
  WITH_CREDENTIALS: false,
  CREDENTIALS: 'include',
};
