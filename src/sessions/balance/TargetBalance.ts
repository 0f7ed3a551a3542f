import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { BigMath } from '../../core/math/BigMath';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

const AMOUNTS = ['cash', 'gb', 'tm', 'cp', 'bm', 'tickets'] as const;
const INIT_LIMIT_MS = 3000;

export interface BalanceInfoRecord {
  readonly available: number;
  readonly autoConversion?: INode | null;
}

/** The money that the player can spend on one table or tournament. Raises "change" when an answer changes it. */
export class TargetBalance extends EventCaller {
  cash = 0;
  /** Game bonuses, tournament money, comp points and bonus money. */
  gb = 0;
  tm = 0;
  cp = 0;
  bm = 0;
  tickets = 0;
  total = 0;
  /** True if the server has accepted the password of the target. */
  passwordChecked = false;
  /** The wallet from which an automatic conversion would pay. */
  source: { readonly cash: number; readonly wallet: string } | undefined;

  /** Undefined after the first answer. */
  private _waiters: Set<() => void> | undefined = new Set();

  constructor(public wallet = '') {
    super();
  }

  /** Waits up to three seconds for the first answer. */
  waitForInit(): Promise<void> {
    const waiters = this._waiters;
    if (!waiters) return Promise.resolve();
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => {
        waiters.delete(answered);
        reject(new Error('PlayerBalance initialization timed out'));
      }, INIT_LIMIT_MS);
      const answered = () => {
        clearTimeout(timer);
        resolve();
      };
      waiters.add(answered);
    });
  }

  parseTargetBalance(message: INode): boolean {
    this.initialized();
    const passwordChecked = XPath.boolean(message, '@passwordChecked');
    let changed = passwordChecked !== this.passwordChecked;
    this.passwordChecked = passwordChecked;
    this.wallet = XPath.string(message, '@wallet');
    for (const name of AMOUNTS) {
      const amount = XPath.number(message, `@${name}`) || 0;
      changed ||= amount !== this[name];
      this[name] = amount;
    }
    this.total = BigMath.sum(BigMath.sum(this.cash, this.bm), this.gb);
    // The lobby sends records, the other connections send elements.
    const converted = message.$typed ? message.$?.autoConversion : XPath.node(message, 'AutoConversion');
    this.source = sourceOf(converted as INode | null | undefined);
    if (changed) this.callEvent(SimpleCall.CHANGE);
    return changed;
  }

  parseBalanceInfo({ available, autoConversion }: BalanceInfoRecord): boolean {
    this.initialized();
    this.source = sourceOf(autoConversion);
    if (available === this.cash || Number.isNaN(available)) return false;
    this.cash = this.total = available;
    this.callEvent(SimpleCall.CHANGE);
    return true;
  }

  private initialized(): void {
    for (const answered of this._waiters ?? []) answered();
    this._waiters = undefined;
  }
}

Interfaces.mark(TargetBalance, 'IComplexData');

const sourceOf = (node: INode | null | undefined) =>
  node
    ? { cash: XPath.number(node, '@sourceCash') || 0, wallet: XPath.string(node, '@sourceWallet') }
    : undefined;
