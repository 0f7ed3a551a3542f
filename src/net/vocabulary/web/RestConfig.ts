type Value<T> = T | ((request: unknown) => T | Promise<T>);

/** The settings for requests to one of the operator's web services. */
export interface RestConfig {
  /** The address in front of all paths. It is updated when the server's address changes. */
  BASE: string;
  /** True if a user typed the address. Stored data of the player's own server must then not be used. */
  TYPED?: boolean;
  /** Replaces "{api-version}" in paths. */
  VERSION: string;
  /** True if requests include cookies, according to `CREDENTIALS`. */
  WITH_CREDENTIALS: boolean;
  CREDENTIALS: 'include' | 'omit' | 'same-origin';
  TOKEN?: Value<string>;
  /** If there is also a password, it is used instead of the token. */
  USERNAME?: Value<string>;
  PASSWORD?: Value<string>;
  HEADERS?: Value<Record<string, string>>;
  /** Encodes parameters in paths. The default is URI encoding. */
  ENCODE_PATH?: (path: string) => string;
}

/** The authentication service. */
export const AuthRestConfig: RestConfig = {
  BASE: '/rest/public/auth',
  VERSION: '0.1',
  WITH_CREDENTIALS: false,
  CREDENTIALS: 'include',
};

/** The client's services for start-up, login, news and so on. */
export const CoreRestConfig: RestConfig = {
  BASE: '',
  VERSION: '1.0.0',
  WITH_CREDENTIALS: false,
  CREDENTIALS: 'include',
};
