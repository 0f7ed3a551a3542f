// `npm run bench`: compares important functions with alternatives and prints the ratios.
// `npm run bench -- tables visits`: runs only the files with the first word in their name, and from these
// only the figures with the second word in their name.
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
