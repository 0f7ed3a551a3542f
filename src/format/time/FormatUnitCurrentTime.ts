/*
 * Hands the current server time to the date unit, so patterns, named formats and time zones work
 * as they do there.
 */
import { CoreFormatIds } from '../CoreFormatIds';
import type { FormatUnit } from '../Formatter';
import { FormatService } from '../FormatService';
import { toNumber } from '../templateValue';
import { serverNow } from './TimeMeasures';

/** "currentTime": the server's time, formatted with a date pattern. */
export class FormatUnitCurrentTime implements FormatUnit {
  readonly id = CoreFormatIds.CURRENT_TIME;

  /**
   * An empty pattern counts as missing and gives the named pattern.
   */
  format(runtimeOffset?: unknown, pattern?: unknown): string {
    return FormatService.format(
      CoreFormatIds.DATE,
      pattern || 'DF_timeShort',
      serverNow(toNumber(runtimeOffset)),
    );
  }
}
