// `npm run bench`: times each hot path beside what one would use instead, in one run, and prints the ratios.
// `npm run bench -- tables visits` takes only the files whose names hold the first word, and of their figures only
// those whose names hold the second.
import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { measureInBrowser } from './browser';
import { measureRows, type BenchModule } from './measure';

const folder = fileURLToPath(new URL('.', import.meta.url));
const [only, figure = ''] = process.argv.slice(2);
let slow = 0;
for (const file of readdirSync(folder).filter(
  name => name.endsWith('.bench.ts') && (!only || name.includes(only)),
)) {
  const module = (await import(`./${file}`)) as BenchModule;
  const figures = (module.figures ?? []).filter(({ name }) => name.includes(figure));
  slow += await measureRows({ ...module, figures }, console.log);
}
slow += await measureInBrowser(only, console.log);
process.exitCode = slow ? 1 : 0;
