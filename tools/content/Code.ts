import { posix } from 'node:path';
import type { Place } from './Tag';

const REGISTRY = 'src/app/classes.ts';

/** The client's source files. They are only searched as text, so they don't have to compile. */
export class Code {
  /** Classes that configuration can create by name. */
  readonly classes = new Set<string>();
  readonly words: ReadonlySet<string>;
  /** Names in quotes. */
  readonly literals: ReadonlySet<string>;

  constructor(private readonly files: ReadonlyMap<string, string>) {
    const whole = [...files.values()].join('\n');
    this.words = new Set(whole.match(/[A-Za-z_]\w*/g));
    this.literals = new Set(whole.match(/(?<=')[\w.#-]+(?=')/g));
    this.register(REGISTRY, 'classes');
  }

  /** Returns the first group of each match, with its file and line. */
  find(pattern: RegExp, where = /./): (Place & { value: string })[] {
    return [...this.files]
      .filter(([file]) => where.test(file))
      .flatMap(([file, text]) =>
        Array.from(text.matchAll(pattern), ({ 1: value = '', index }) => {
          return { file, value, line: text.slice(0, index).split('\n').length };
        }),
      );
  }

  values(pattern: RegExp, where?: RegExp): Set<string> {
    return new Set(this.find(pattern, where).map(({ value }) => value));
  }

  /** Adds the class names in a register file, and follows the records that it includes. */
  private register(file: string, record: string): void {
    const text = (this.files.get(file) ?? '').replace(/\/\/.*|\/\*[^]*?\*\//g, '');
    const from = new RegExp(`import {[^}]*\\b${record}\\b[^}]*} from '(\\.[^']*)'`).exec(text)?.[1];
    if (from) return this.register(`${posix.join(posix.dirname(file), from)}.ts`, record);
    const body = new RegExp(`const ${record}\\b[^=]*= {([^}]*)}`).exec(text)?.[1] ?? '';
    for (const [, spread, name = ''] of body.matchAll(/(?:^|,)\s*(\.{3})?'?(\w+)/g)) {
      if (spread) this.register(file, name);
      else this.classes.add(name);
    }
  }
}
