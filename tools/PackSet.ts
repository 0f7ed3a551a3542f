import { execFile } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { root } from './install.mjs';

/** One build's packs and fonts in a folder of their own, which other builds in this tree don't touch. */
export class PackSet {
  /** Holds "resources" and "fonts", as they stand beside the page. */
  readonly folder = mkdtempSync(join(tmpdir(), 'packs-'));
  /** Fulfilled when the last `make` has ended: with what went wrong, or with "". */
  made = Promise.resolve('');

  private readonly flags: string[];

  constructor(gallery: boolean) {
    this.flags = ['--into', this.folder, ...(gallery ? ['--gallery'] : [])];
  }

  /** Drawings are modules, so only a new process sees them as they are now. */
  make(): Promise<string> {
    const run = () =>
      new Promise<string>(resolve => {
        const script = join(root, 'tools/packs/build.mjs');
        execFile(process.execPath, [script, ...this.flags], (error, _output, faults) =>
          resolve(error ? faults || error.message : ''),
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
