import type { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import { xml } from '../xml';
import type { TableState } from './TableState';

const CAPTCHA_TIME = 60_000;

interface Challenge {
  hash: string;
  image: string;
  startTime: number;
  cancel: () => void;
}

/** Actions of the operator against single players at a table: chat bans and captchas. */
export class Guard {
  private readonly bans = new Map<Account, string>();
  private readonly challenges = new Map<Account, Challenge>();

  constructor(
    private readonly table: TableState,
    /** Called for a player who fails the captcha. */
    private readonly sitOut: (account: Account) => void,
  ) {}

  /** Bans a player from the chat. Without a time, the ban lasts until `unban`. */
  ban(account: Account, adminMessage?: string, milliseconds?: number): void {
    const end = milliseconds !== undefined && xml('Ban', { expirationDate: Date.now() + milliseconds });
    const ban = xml('Ban', { adminMessage }, end);
    this.bans.set(account, ban);
    this.tell(account, ban);
    if (end)
      this.table.site.pace.after(milliseconds, () => this.bans.get(account) === ban && this.unban(account));
  }

  unban(account: Account): void {
    if (this.bans.delete(account)) this.tell(account, xml('Unban'));
  }

  checkBan(account: Account): void {
    if (this.bans.has(account)) throw new Refusal('030', "You can't chat here right now.");
  }

  /** Shows a captcha. A new picture does not extend the time. Returns the solution. */
  async askCaptcha(account: Account): Promise<string> {
    const { captcha, pace } = this.table.site;
    const picture = await captcha.create();
    const running = this.challenges.get(account) ?? {
      startTime: Date.now(),
      cancel: pace.after(CAPTCHA_TIME, () => this.endCaptcha(account, 'TIMED_OUT')),
    };
    this.challenges.set(account, { ...running, ...picture });
    this.tell(account, this.captchaXml(account));
    return captcha.peek(picture.hash)!;
  }

  refreshCaptcha(account: Account): void {
    if (this.challenges.has(account)) void this.askCaptcha(account);
  }

  answerCaptcha(account: Account, answer: string): void {
    const { hash } = this.challenges.get(account) ?? {};
    if (hash)
      this.endCaptcha(account, this.table.site.captcha.check(hash, answer) ? undefined : 'WRONG_ANSWER');
  }

  /** Returns the bans and captchas for the player's game state. */
  stateOf(account: Account): string {
    return (this.bans.get(account) ?? '') + this.captchaXml(account);
  }

  private endCaptcha(account: Account, failReason: string | undefined): void {
    this.challenges.get(account)!.cancel();
    this.challenges.delete(account);
    if (failReason) this.sitOut(account);
    this.tell(account, xml('CaptchaState', { success: !failReason, failReason }));
  }

  private captchaXml(account: Account): string {
    const challenge = this.challenges.get(account);
    if (!challenge) return '';
    const { startTime, image } = challenge;
    return xml('CaptchaState', { time: CAPTCHA_TIME, startTime, elapsed: Date.now() - startTime }, image);
  }

  private tell(account: Account, change: string): void {
    this.table.tell((_, viewer) => (viewer === account ? change : ''));
  }
}
