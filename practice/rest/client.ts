/*
 * Logs players in and serves the small requests around it, such as captchas, news and reports. A
 * login finds the account by one-time code or by name and password, then runs the handler in STEPS
 * for the account's pending step. An unfinished step throws a business error, and the client
 * repeats the whole request with the missing value added. Only when nothing throws does letIn open
 * a session and set its cookie; changing a password ends the same way.
 */
import { randomUUID } from 'node:crypto';
import type { Account } from '../accounts/Account';
import type { WebSession } from '../accounts/Accounts';
import { newsItems } from '../lobby/content';
import { businessError, type Call, readFile, readJson, type Reply, type Routes, WebError } from '../web/http';
import { sessionAnswer, siteAnswer } from './sessionAnswer';

/** The code for every second step of a login, because this server sends no emails or text messages. */
export const SECOND_FACTOR = '123456';
const PASSWORD = { minLength: 8, maxLength: 64 };
export const NICKNAME = /^[\p{L}\p{N}._-]{3,16}$/u;
const BLOCKED_FOR = 10 * 60_000;
const RETRY_AFTER = 5;

/**
 * Request fields can hold any JSON value. Everything that isn't a string becomes an empty string,
 * so callers need no type checks of their own.
 */
export const text = (value: unknown): string => (typeof value === 'string' ? value : '');

/** The additional steps of a login. Each function throws until the player has completed the step. */
const STEPS: Record<
  NonNullable<Account['step']>,
  (account: Account, request: Record<string, unknown>, call: Call) => void
> = {
  // Always throws, because a login request can't complete this step. The change-password route
  // skips this handler and deletes the step itself.
  password: () => {
    throw businessError('1011', PASSWORD);
  },
  nickname: (account, { nickname }, { world }) => {
    const wanted = text(nickname);
    if (!wanted) throw businessError('1018', { description: 'Choose a nickname.' });
    if (!NICKNAME.test(wanted)) throw businessError('1020', { description: 'This nickname is not allowed.' });
    if (world.accounts.isTaken(wanted))
      throw businessError('1019', { description: 'This nickname is taken.' });
    account.nickname = wanted;
  },
  wait: account => {
    const now = Date.now();
    // The first attempt sets the deadline and later ones keep it, since only an unset or zero
    // value is replaced. An attempt 1200 ms after the first has 3800 ms left, which is reported as
    // 4 seconds. Once the deadline is reached, nextRetry is 0 or less and the login continues.
    account.waitUntil ||= now + RETRY_AFTER * 1000;
    const nextRetry = Math.ceil((account.waitUntil - now) / 1000);
    if (nextRetry > 0) throw businessError('1023', { nextRetry, description: 'Please wait {0} seconds.' });
  },
  // Both captcha steps use the same pictures and check; only the error code tells the client which
  // one is pending.
  captcha: (_, request, call) => checkCaptcha(call, request, '1025'),
  webCaptcha: (_, request, call) => checkCaptcha(call, request, '1026'),
  code: (_, request) => checkCode(request, 'EMAIL'),
  sms: (_, request) => checkCode(request, 'SMS'),
  totp: (_, request) => checkCode(request, 'TOTP'),
  // These two steps are part of the successful answer, so they do not stop the login.
  news: () => {},
  update: () => {},
  blocked: () => {
    throw businessError('1014', { time: BLOCKED_FOR });
  },
};

/**
 * A missing code gives 3000, which tells the client what type of code to ask for. A wrong one
 * gives 3003.
 */
function checkCode({ twoFaCode }: Record<string, unknown>, twoFaType: string): void {
  if (!twoFaCode) throw businessError('3000', { twoFaType });
  if (twoFaCode !== SECOND_FACTOR) throw businessError('3003', { description: 'The code is wrong.' });
}

/**
 * The check uses up the picture even if the answer is wrong, so each new attempt needs a new
 * picture. A request without a captcha is checked as two empty strings and fails with the same
 * error code.
 */
function checkCaptcha({ world }: Call, request: Record<string, unknown>, code: string): void {
  const { hash, answer } = (request.captcha ?? {}) as Record<string, unknown>;
  if (!world.captcha.check(text(hash), text(answer)))
    throw businessError(code, { description: 'Enter the characters that you see.' });
}

/** Returns the session cookie, which scripts can't read. Without a session, it deletes the cookie. */
export const sessionCookie = (session?: WebSession): Record<string, string> => ({
  'Set-Cookie': `session=${session?.token ?? ''}; Path=/; HttpOnly; SameSite=Lax; Max-Age=${session ? 86_400 : 0}`,
});

function letIn(call: Call, account: Account): Reply {
  const session = call.world.accounts.open(account);
  return {
    headers: sessionCookie(session),
    body: { ...sessionAnswer(call, session), popUpNews: account.step === 'news' },
  };
}

const invalid = (description: string) => businessError('FIELD_VALIDATION', { items: [{ description }] });

/**
 * Returns the message to show, or undefined if the length is allowed. Both limits are included: 8
 * and 64 pass, 7 and 65 don't.
 */
export const passwordFault = (password: string): string | undefined =>
  password.length < PASSWORD.minLength || password.length > PASSWORD.maxLength
    ? `A password must have ${PASSWORD.minLength} to ${PASSWORD.maxLength} characters.`
    : undefined;

/** Routes of the client service: start-up, login and related requests. */
export const CLIENT_ROUTES: Routes = {
  'GET /client/startup': call => ({
    body: {
      ...(call.session ? sessionAnswer(call, call.session) : siteAnswer(call)),
      deviceToken: call.url.searchParams.get('dt') || randomUUID(),
    },
  }),
  'POST /client/login': async call => {
    const request = await readJson(call);
    const { accounts, switches } = call.world;
    // The password field counts as a one-time code only while preAuth is on and no otp was sent.
    // With a code, the name is ignored.
    const code = text(request.otp) || (switches.preAuth && text(request.password));
    const account = code
      ? accounts.byCode(code)
      : accounts.find(text(request.username), text(request.password));
    if (!account) throw businessError('1001', { description: 'Wrong name or password.' });
    // Throws while the step is incomplete, so everything below runs only for a login that
    // succeeds.
    if (account.step) STEPS[account.step](account, request, call);
    // Players choose a nickname only once. The other steps are repeated at every login.
    if (account.step === 'nickname') delete account.step;
    // Clears the deadline of the wait step, so that the next login has to wait again.
    account.waitUntil = 0;
    // Delete the code only after a successful login, because the client sends it again with each step.
    if (code) accounts.useCode(code);
    return letIn(call, account);
  },
  'POST /client/change-password': async call => {
    const request = await readJson(call);
    const { username, password, newPassword, newPasswordConfirm } = request;
    const account = call.world.accounts.find(text(username), text(password));
    if (!account) throw businessError('1001', { description: 'Wrong name or password.' });
    // This request logs the player in, so it must not skip the other steps.
    if (account.step && account.step !== 'password') STEPS[account.step](account, request, call);
    const fault = passwordFault(text(newPassword));
    if (fault) throw invalid(fault);
    if (newPassword !== newPasswordConfirm) throw invalid("The passwords don't match.");
    // Comes after all checks, so a refused request keeps the old password.
    account.changePassword(text(newPassword));
    if (account.step === 'password') delete account.step;
    return letIn(call, account);
  },
  'POST /client/validator': async call => {
    const { field, value } = await readJson(call);
    const reason = field === 'NEW_PASSWORD' ? passwordFault(text(value)) : undefined;
    return { body: { passed: !reason, reason } };
  },
  'GET /client/captcha': async ({ world }) => ({ body: await world.captcha.create() }),
  'GET /client/logout': call => {
    // Works without a session too: the reply still deletes the cookie.
    if (call.session) call.world.accounts.close(call.session);
    return { headers: sessionCookie(), body: {} };
  },
  'GET /client/news': ({ url: { searchParams } }) => {
    // A missing, zero or non-numeric value falls back to the default. An offset of 20 with a limit
    // of 5 returns the items at indexes 20 to 24.
    const from = Number(searchParams.get('offset')) || 0;
    const count = Number(searchParams.get('limit')) || 10;
    return { body: { list: newsItems(searchParams.getAll('types'), Date.now()).slice(from, from + count) } };
  },
  'POST /client/push-notification': async call => {
    if (!(await readJson(call)).token) throw new WebError(400);
    return { status: 204 };
  },
  'POST /client/report-issue': async call => {
    const archive = await readFile(call, 'report');
    // Without a session there is no account to keep the report, but the reply is the same.
    call.session?.account.reports.push(archive);
    return { status: 204 };
  },
};
