// `npm start`: installs what is missing, builds, and starts the practice server with the client.
import { spawnSync } from 'node:child_process';
import { installPackages, root } from './install.mjs';

installPackages();
const run = (command, args) => {
  const done = spawnSync(command, args, { cwd: root, stdio: 'inherit' });
  if (done.status !== 0) process.exit(done.status ?? 1);
};
const options = process.argv.slice(2);
// Without the smaller forms of its files, which save nothing on one machine.
if (!options.includes('--help')) {
  console.log('Building … The first time this takes a minute or so, until all pictures are drawn.');
  run('npx', ['vite', 'build']);
}
run(process.execPath, ['--import', 'tsx', 'practice/main.ts', ...options]);
