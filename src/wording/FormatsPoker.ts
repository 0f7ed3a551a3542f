import { FormatIds } from '../net/vocabulary/keys/FormatIds';
import type { Formatter } from '../format/Formatter';
import { FormatUnitAvatars } from '../format/FormatUnitAvatars';
import { FormatModuleCells } from './FormatModuleCells';
import { FormatModuleCountries } from './FormatModuleCountries';
import { FormatModuleLobby } from './FormatModuleLobby';
import { FormatModuleTable } from './FormatModuleTable';
import { FormatModuleTourney } from './FormatModuleTourney';
import { FormatModuleWindowTitle } from './FormatModuleWindowTitle';
import { FormatUnitTimeEvent } from './FormatUnitTimeEvent';

/** The poker format ids and the formatters that start-up registers for them, behind those of the core. */
export const FormatsPoker = {
  ...FormatIds,

  /** A worked example: a call and what it gives in English. */
  tests: [{ format: ['tableHand', '1234', '#'], result: '#1234' }],

  links(): Formatter[] {
    return [
      new FormatModuleTable(),
      new FormatModuleTourney(),
      new FormatModuleLobby(),
      new FormatModuleWindowTitle(),
      new FormatUnitTimeEvent(),
      new FormatModuleCells(),
      new FormatModuleCountries(),
      new FormatUnitAvatars(),
    ];
  },
};
