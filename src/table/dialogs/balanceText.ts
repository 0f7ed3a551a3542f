import { FormatService } from '../../format/FormatService';
import type { TargetBalance } from '../../sessions/balance/TargetBalance';

export type ShownBalance = Pick<TargetBalance, 'total' | 'wallet' | 'bm' | 'source'>;

/** A template of what the player can spend, and in brackets where it comes from if that is another wallet. */
export function balanceText({ total, wallet, bm, source }: ShownBalance, ...modifiers: string[]): string {
  const text = FormatService.format('currency', total, wallet, ...modifiers);
  if (!source) return text;
  const cash = FormatService.format('currency', source.cash, source.wallet, 'display=none');
  return `${text} (${cash}${bm ? ` + {currency|${bm}|${wallet}|pocket=BM}` : ''})`;
}
