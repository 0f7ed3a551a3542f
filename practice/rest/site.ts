/*
 * Checks a name and password, or registers a new account, and answers with a one-time code instead
 * of a session. The client login route later exchanges that code for a session. Login and
 * registration report a refusal as a description in an ordinary reply, while pre-auth fails with
 * status 401.
 */
import { WALLETS } from '../accounts/wallets';
import { welcome } from '../promotions/bonuses';
import { readJson, type Routes, WebError } from '../web/http';
import { NICKNAME, passwordFault, text } from './client';

const refuse = (description: string) => ({ body: { description } });

/** Login routes of the operator's own site. Each returns a one-time code for the client. */
export const SITE_ROUTES: Routes = {
  'POST /web/login': async call => {
    const { username, password } = await readJson(call);
    const { accounts } = call.world;
    const account = accounts.find(text(username), text(password));
    return account ? { body: { otp: accounts.createCode(account) } } : refuse('Wrong name or password.');
  },
  'POST /web/register': async call => {
    const request = await readJson(call);
    const [name, password] = [text(request.username), text(request.password)];
    const { accounts } = call.world;
    // All checks come before the account is added, so a refused registration leaves nothing
    // behind.
    if (!NICKNAME.test(name)) return refuse('A name must have 3 to 16 letters or digits.');
    if (accounts.isTaken(name)) return refuse('This name is taken.');
    const fault = passwordFault(password);
    if (fault) return refuse(fault);
    const account = accounts.add(name, password);
    // Gives the new account the starting amount of each wallet, stored under the wallet's code.
    for (const { code, start } of WALLETS) account.cash[code] = start;
    welcome(call.world, account);
    return { body: { otp: accounts.createCode(account) } };
  },
  'POST /web/pre-auth': async call => {
    const { userId, password } = ((await readJson(call)).credential ?? {}) as Record<string, unknown>;
    const account = call.world.accounts.find(text(userId), text(password));
    if (!account) throw new WebError(401);
    return { body: { OTP: call.world.accounts.createCode(account) } };
  },
};
