/** Responses of the authentication service that the session handles in a special way. */
export enum AuthServiceErrors {
  STATUS_401 = 401,
  STATUS_429 = 429,
}
