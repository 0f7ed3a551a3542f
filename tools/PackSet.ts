import { fork } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { root } from './install.mjs';

/** One build's packs and fonts in a folder of their own, which other builds in this tree don't touch. */
export class PackSet {
  /** Holds "resources" and "fonts", as they stand beside the page. */
  readonly folder = mkdtempSync(join(tmpdir(), 'packs-'));
  /** Fulfilled when the last `make` has ended: with what went wrong, or with "". */
  made = Promise.resolve('');

  /** What is being made just now, and how many things are left with it. */
  work: { left: number; now: string[] } = { left: 0, now: [] };

  private readonly flags: string[];

  constructor(gallery: boolean) {
    this.flags = ['--into', this.folder, ...(gallery ? ['--gallery'] : [])];
  }

  /** Drawings are modules, so only a new process sees them as they are now. */
  make(): Promise<string> {
    const run = () =>
      new Promise<string>(resolve => {
        const script = join(root, 'tools/packs/build.mjs');
        const build = fork(script, this.flags, { silent: true, execArgv: [] });
        const said: Promise<string>[] = [build.stderr, build.stdout].map(stream => text(stream!));
        build.on('message', work => (this.work = work as PackSet['work']));
        build.once('error', error => resolve(error.message));
        build.once('close', async code =>
          resolve(code === 0 ? '' : (await said[0]) || `It ended with ${code}`),
        );
      });
    return (this.made = this.made.then(run));
  }

  get versions(): Partial<Record<string, string>> {
    return JSON.parse(readFileSync(join(this.folder, 'resources/versions.json'), 'utf8'));
  }

  remove(): void {
    rmSync(this.folder, { recursive: true, force: true });
  }
}
