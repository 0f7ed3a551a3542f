import type { Account } from './accounts/Account';
import { FACE_WALLET } from './accounts/wallets';
import { type Cents, toAmount } from './money';
import { escape, xml } from './xml';

interface Limit {
  started: number;
  /** The end of the session. */
  ends: number;
  /** The end of the break after the session. */
  rests: number;
  /** The amount that the player may still lose. Winnings increase it. */
  left: Cents;
}

const MINUTE = 60_000;

/** Session limits of the players: time and loss. They apply only to the site's own wallet. */
export class Limits {
  private readonly limits = new Map<Account, Limit>();

  set(account: Account, loss: Cents, minutes: number, restMinutes = 0): void {
    const started = Date.now();
    const ends = started + minutes * MINUTE;
    this.limits.set(account, { started, ends, rests: ends + restMinutes * MINUTE, left: loss });
  }

  /** Returns the amount that the player may still lose. */
  left(account: Account, wallet: string): Cents {
    const limit = wallet === FACE_WALLET ? this.inForce(account) : undefined;
    if (!limit) return Infinity;
    return Date.now() < limit.ends ? Math.max(0, limit.left) : 0;
  }

  /** Returns the remaining break in milliseconds, or 0 if the player may play. */
  rest(account: Account, wallet: string): number {
    return this.left(account, wallet) > 0 ? 0 : this.limits.get(account)!.rests - Date.now();
  }

  /** Records the result of a hand. */
  note(account: Account, wallet: string, gain: Cents): void {
    const limit = wallet === FACE_WALLET && this.inForce(account);
    if (limit) limit.left += gain;
  }

  toXml(account: Account, element = 'LimitsOnPokerSessions', message = ''): string {
    const limit = this.inForce(account);
    const now = Date.now();
    const left = this.left(account, FACE_WALLET);
    const ended = this.limits.get(account)?.ends ?? Infinity;
    return xml(
      element,
      {
        wallet: FACE_WALLET,
        limitExists: !!limit,
        lossAmountLeft: limit ? toAmount(left) : -1,
        lossPeriodLeftMillis: limit && Math.max(0, limit.ends - now),
        // The break starts as soon as the loss limit is reached.
        cooldownPeriodLeftMillis: this.rest(account, FACE_WALLET),
        playingTimeMillis: limit ? now - limit.started : 0,
        lastSessionDate: ended <= now ? ended : undefined,
      },
      message && xml('MessageToPlayer', {}, escape(message)),
    );
  }

  private inForce(account: Account): Limit | undefined {
    const limit = this.limits.get(account);
    return limit && Date.now() < limit.rests ? limit : undefined;
  }
}
