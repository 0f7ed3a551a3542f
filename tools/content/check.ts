// `npm run content`: checks configuration, drawings and texts against each other and against the code.
import { checkContent } from './checkContent';
import { readSources } from './sources';

const faults = checkContent(await readSources());
for (const fault of faults) console.log(fault);
console.log(
  faults.length > 0 ? `content: ${faults.length} faults` : 'content: everything that is named is there',
);
process.exitCode = faults.length > 0 ? 1 : 0;
