// `npm start`: installs missing packages, builds the client and starts the practice server with it.
import { spawnSync } from 'node:child_process';
import { installPackages, root } from './install.mjs';

installPackages();
const run = (command, args) => {
  const done = spawnSync(command, args, { cwd: root, stdio: 'inherit' });
  if (done.status !== 0) process.exit(done.status ?? 1);
};
const options = process.argv.slice(2);
// Skips the compressed files of `npm run build`, because a local server does not need them.
if (!options.includes('--help')) {
  console.log('Building … The first time, this takes about a minute, because all pictures are drawn.');
  run('npx', ['vite', 'build']);
}
run(process.execPath, ['--import', 'tsx', 'practice/main.ts', ...options]);
