// `npm run content`: checks that all names in configuration, drawings, texts and code exist.
import { checkContent } from './checkContent';
import { readSources } from './sources';

const faults = checkContent(await readSources());
for (const fault of faults) console.log(fault);
console.log(faults.length > 0 ? `content: ${faults.length} faults` : 'content: all references are valid');
process.exitCode = faults.length > 0 ? 1 : 0;
