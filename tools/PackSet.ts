import { fork } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { root } from './install.mjs';

/**
 * The packs and fonts of one build. They have their own folder, so that parallel builds don't disturb each
 * other.
 */
export class PackSet {
  /** Has the subfolders "resources" and "fonts", as the page needs them. */
  readonly folder = mkdtempSync(join(tmpdir(), 'packs-'));
  /** Resolves after the last `make`, with its error messages or an empty string. */
  made = Promise.resolve('');

  /** The resources that are being made now, and the number of resources that are left. */
  work: { left: number; now: string[] } = { left: 0, now: [] };

  private readonly flags: string[];

  constructor(gallery: boolean) {
    this.flags = ['--into', this.folder, ...(gallery ? ['--gallery'] : [])];
  }

  /** Makes the packs in a new process, because drawings are modules and can't be loaded twice. */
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
