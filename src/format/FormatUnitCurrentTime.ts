/*
 * Gets the time from serverNow with the given offset and delegates its formatting to the date
 * formatter, which must be registered in FormatService.
 */
import { FormatIds } from './formatIds';
import type { FormatUnit } from './Formatter';
import { FormatService } from './FormatService';
import { toNumber } from './templateValue';
import { serverNow } from './TimeMeasures';

/** "currentTime": the time of the server, by a date pattern. */
export class FormatUnitCurrentTime implements FormatUnit {
  readonly id = FormatIds.CURRENT_TIME;

  format(runtimeOffset?: unknown, pattern?: unknown): string {
    // With `||`, an empty pattern also selects the default.
    return FormatService.format(
      FormatIds.DATE,
      pattern || 'DF_timeShort',
      serverNow(toNumber(runtimeOffset)),
    );
  }
}
