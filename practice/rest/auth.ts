/*
 * Turns the optional session of a call into a required one, and answers requests for one-time
 * codes, cookie renewal and logout. Each route gets its session through sessionOf, so a call
 * without one ends with status 401 before anything is created or closed.
 */
import { type Call, type Routes, WebError } from '../web/http';
import type { WebSession } from '../accounts/Accounts';
import { sessionCookie } from './client';
import { TOKEN_REFRESH } from './sessionAnswer';

/** Returns the player's session. Fails with status 401 if the player is not logged in. */
export function sessionOf({ session }: Call): WebSession {
  if (!session) throw new WebError(401);
  return session;
}

export const AUTH_ROUTES: Routes = {
  'POST /rest/public/auth/create-otp': call => ({
    body: { accessToken: call.world.accounts.createCode(sessionOf(call).account) },
  }),
  'POST /rest/public/auth/refresh-tokens': call => ({
    headers: sessionCookie(sessionOf(call)),
    body: { tokenRefreshInterval: TOKEN_REFRESH },
  }),
  'POST /rest/public/auth/logout': call => {
    call.world.accounts.close(sessionOf(call));
    return { status: 204, headers: sessionCookie() };
  },
};
