// `npm start`: installs what is missing, builds, and starts the practice server with the client.
import { spawnSync } from 'node:child_process';
import { installPackages, root } from './install.mjs';

installPackages();
const run = (command, args) => {
  const done = spawnSync(command, args, { cwd: root, stdio: 'inherit' });
  if (done.status !== 0) process.exit(done.status ?? 1);
};
run('npm', ['run', '--silent', 'build']);
run(process.execPath, ['--import', 'tsx', 'practice/main.ts', ...process.argv.slice(2)]);
