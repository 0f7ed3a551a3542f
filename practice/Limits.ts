import type { Account } from './accounts/Account';
import { FACE_WALLET } from './accounts/wallets';
import { type Cents, toAmount } from './money';
import { escape, xml } from './xml';

interface Limit {
  started: number;
  /** The end of the session, and that of the rest after it. */
  ends: number;
  rests: number;
  /** What may still be lost; wins add to it. */
  left: Cents;
}

const MINUTE = 60_000;

/** How long and for how much the players have allowed themselves to play, in the site's own wallet. */
export class Limits {
  private readonly limits = new Map<Account, Limit>();

  set(account: Account, loss: Cents, minutes: number, restMinutes = 0): void {
    const started = Date.now();
    const ends = started + minutes * MINUTE;
    this.limits.set(account, { started, ends, rests: ends + restMinutes * MINUTE, left: loss });
  }

  /** What the player may still put at risk. */
  left(account: Account, wallet: string): Cents {
    const limit = wallet === FACE_WALLET ? this.inForce(account) : undefined;
    if (!limit) return Infinity;
    return Date.now() < limit.ends ? Math.max(0, limit.left) : 0;
  }

  /** How long the player still rests, in milliseconds; 0 for who may play. */
  rest(account: Account, wallet: string): number {
    return this.left(account, wallet) > 0 ? 0 : this.limits.get(account)!.rests - Date.now();
  }

  /** Books the result of a hand. */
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
        // Who has lost the limit rests from then on.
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
