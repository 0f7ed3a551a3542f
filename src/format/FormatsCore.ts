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

/** The core format ids and the formatters that start-up registers for them. */
export const FormatsCore = {
  ...CoreFormatIds,

  /** Worked examples: calls and what they give. */
  tests: formatExamples,

  /** Makes the formatter of HTML texts, which stands on the floor of text markup. */
  html: new Slot<() => Formatter>('HTML formatter'),

  /** The formatters registered at core set-up. */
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

  /** The formatters that need the data of the web session, registered when preloading ends. */
  external(): Formatter[] {
    return [new FormatModuleCurrency()];
  },
};
