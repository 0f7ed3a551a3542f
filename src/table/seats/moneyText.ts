import { FormatService } from '../../format/FormatService';

/** Formats an amount as money, or in another unit such as big blinds, as set in `display`. */
export const moneyText = (amount: number, mode: string, display: string): string =>
  FormatService.format('currency', amount, mode, `display=${display}`);
