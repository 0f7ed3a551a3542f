import { FormatService } from '../../format/FormatService';

/** An amount as the table shows it: in its money, or as `display` says, in big blinds for one. */
export const moneyText = (amount: number, mode: string, display: string): string =>
  FormatService.format('currency', amount, mode, `display=${display}`);
