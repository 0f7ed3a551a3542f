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

/** Ids and formatters of the poker texts. They are registered at start-up after the core formatters. */
export const FormatsPoker = {
  ...FormatIds,

  /** Example of a call with its English result. */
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
