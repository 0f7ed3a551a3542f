import { Slot } from '../core/Slot';
import type { Formatter } from './Formatter';
import { FormatIds } from './formatIds';
import { FormatModuleLang } from './FormatModuleLang';
import { FormatModuleMath } from './FormatModuleMath';
import { FormatModuleText } from './FormatModuleText';
import { FormatUnitHotkey } from './FormatUnitHotkey';

/** The core format ids and the formatters that start-up registers for them. */
export const FormatsCore = {
  ...FormatIds,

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
      new FormatUnitHotkey(),
    ];
  },
};
