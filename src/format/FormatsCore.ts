import { Slot } from '../core/Slot';
import { formatExamples } from './formatExamples';
import type { Formatter } from './Formatter';
import { CoreFormatIds } from './CoreFormatIds';
import { FormatModuleCurrency } from './money/FormatModuleCurrency';
import { FormatModuleLang } from './FormatModuleLang';
import { FormatModuleMath } from './FormatModuleMath';
import { FormatModuleText } from './FormatModuleText';
import { FormatModuleTimeIntervals } from './time/FormatModuleTimeIntervals';
import { FormatUnitCurrentTime } from './time/FormatUnitCurrentTime';
import { FormatUnitDate } from './time/FormatUnitDate';
import { FormatUnitDateFormat } from './time/FormatUnitDateFormat';
import { FormatUnitHotkey } from './FormatUnitHotkey';
import { FormatUnitTime } from './time/FormatUnitTime';

/** Core format ids, and the formatters that the application registers at start-up. */
export const FormatsCore = {
  ...CoreFormatIds,

  /** Example calls with their results. */
  tests: formatExamples,

  /** Creates the formatter of HTML texts. The folder `text` provides it. */
  html: new Slot<() => Formatter>('HTML formatter'),

  /** Returns the formatters for the start of the core. */
  links(): Formatter[] {
    const html = FormatsCore.html.optional;
    return [
      new FormatModuleMath(),
      new FormatModuleText(),
      new FormatModuleLang(),
      ...(html ? [html()] : []),
      new FormatModuleTimeIntervals(),
      new FormatUnitDateFormat(),
      new FormatUnitDate(),
      new FormatUnitTime(),
      new FormatUnitCurrentTime(),
      new FormatUnitHotkey(),
    ];
  },

  /** Returns the formatters that need data of the web session. They are registered when preloading ends. */
  external(): Formatter[] {
    return [new FormatModuleCurrency()];
  },
};
