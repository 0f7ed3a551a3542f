import { FormatService } from '../../format/FormatService';
import type { TargetBalance } from '../../sessions/balance/TargetBalance';

export type ShownBalance = Pick<TargetBalance, 'total' | 'wallet' | 'bm' | 'source'>;

/**
 * Returns the available balance as a template. If it comes from another wallet, this is added in brackets.
 */
export function balanceText({ total, wallet, bm, source }: ShownBalance, ...modifiers: string[]): string {
  const text = FormatService.format('currency', total, wallet, ...modifiers);
  if (!source) return text;
  const cash = FormatService.format('currency', source.cash, source.wallet, 'display=none');
  return `${text} (${cash}${bm ? ` + {currency|${bm}|${wallet}|pocket=BM}` : ''})`;
}
