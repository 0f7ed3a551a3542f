// `npm run bench`: times each hot path beside what one would use instead, in one run, and prints the ratios.
import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { measureInBrowser } from './browser';
import { measureRows, type BenchModule } from './measure';

const folder = fileURLToPath(new URL('.', import.meta.url));
const only = process.argv[2];
let slow = 0;
for (const file of readdirSync(folder).filter(
  name => name.endsWith('.bench.ts') && (!only || name.includes(only)),
)) {
  slow += await measureRows((await import(`./${file}`)) as BenchModule, console.log);
}
slow += await measureInBrowser(only, console.log);
process.exitCode = slow ? 1 : 0;
