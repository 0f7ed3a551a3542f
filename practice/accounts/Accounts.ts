import { randomBytes } from 'node:crypto';
import { Account, type LoginStep } from './Account';

/** The session of a logged-in player. */
export interface WebSession {
  /** Secret cookie, which only the browser knows. */
  token: string;
  /** The id that the client sends when it opens a game socket. */
  id: string;
  account: Account;
}

const secret = () => randomBytes(24).toString('base64url');

/** All accounts and the current sessions. */
export class Accounts {
  private readonly byName = new Map<string, Account>();
  private readonly sessions = new Set<WebSession>();
  /** One-time codes. Each is valid for a minute. */
  private readonly codes = new Map<string, { account: Account; until: number }>();

  add(name: string, password: string, step?: LoginStep): Account {
    const account = new Account(name, password, step);
    this.byName.set(name.toLowerCase(), account);
    return account;
  }

  get all(): Iterable<Account> {
    return this.byName.values();
  }

  find(name: string, password: string): Account | undefined {
    const account = this.byName.get(name.toLowerCase());
    return account?.knows(password) ? account : undefined;
  }

  isTaken(nickname: string): boolean {
    const wanted = nickname.toLowerCase();
    return this.byName.has(wanted) || [...this.all].some(other => other.nickname.toLowerCase() === wanted);
  }

  open(account: Account): WebSession {
    const session = { token: secret(), id: secret(), account };
    this.sessions.add(session);
    return session;
  }

  close(session: WebSession): void {
    this.sessions.delete(session);
  }

  byToken(token: string | undefined): WebSession | undefined {
    return [...this.sessions].find(session => session.token === token);
  }

  byId(id: string | undefined): WebSession | undefined {
    return [...this.sessions].find(session => session.id === id);
  }

  /** Creates a code that logs the player in once. */
  createCode(account: Account): string {
    const now = Date.now();
    for (const [code, { until }] of this.codes) if (until < now) this.codes.delete(code);
    // Includes characters that must be escaped in a URL, so that tests find missing escapes.
    const code = `${secret()}+%2B=`;
    this.codes.set(code, { account, until: now + 60_000 });
    return code;
  }

  /** Returns the account of a code without using it up. */
  byCode(code: string): Account | undefined {
    const found = this.codes.get(code);
    return found && found.until >= Date.now() ? found.account : undefined;
  }

  useCode(code: string): Account | undefined {
    const account = this.byCode(code);
    this.codes.delete(code);
    return account;
  }
}
