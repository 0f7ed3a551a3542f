/** Answers of the authentication service that the session treats in its own way. */
export enum AuthServiceErrors {
  STATUS_401 = 401,
  STATUS_429 = 429,
}
