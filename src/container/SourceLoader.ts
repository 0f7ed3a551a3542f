import { showLoadFailure } from './support';

export interface SourceFile {
  readonly file: string;
  /** If a required file can't be loaded, the launch stops. True by default. */
  readonly required?: boolean;
  /** Default: the client's version. */
  readonly version?: string;
  /** True for the client's own scripts, which are modules. */
  readonly module?: boolean;
}

type Loaded = (loaded?: boolean) => void;

const trace = (message: string) => globalThis.preloadTrace(message);

/** Loads the client's files, one after another. */
export class SourceLoader {
  static requireFile(file: string, complete?: Loaded, required = true, module = false): void {
    const kind = /\.(js|css|wasm)(?=\?|$)/i.exec(file)?.[1]?.toLowerCase();
    if (kind === 'js') SourceLoader.loadScript(file, complete, required, module);
    else if (kind === 'css') {
      trace(`start loading css ${file}`);
      document.head.append(Object.assign(document.createElement('link'), { rel: 'stylesheet', href: file }));
      complete?.(true);
    } else if (kind === 'wasm') {
      // The code that needs the file loads it later.
      trace(`start loading web assembly script ${file}`);
      complete?.();
    } else {
      trace(`Unknown file type to load ${file}`);
      if (!required) complete?.();
    }
  }

  /** Resolves when a required script has run. If it fails, the player sees an error. */
  static requireScript(file: string): Promise<boolean | undefined> {
    return new Promise(resolve => SourceLoader.requireFile(file, resolve));
  }

  static requireFiles(files: readonly SourceFile[], complete: () => void): void {
    const [next, ...rest] = files;
    if (!next) return complete();
    const version = (next.version ?? PAGE_BUILD.version).replaceAll('.', '_');
    const goOn = () => SourceLoader.requireFiles(rest, complete);
    SourceLoader.requireFile(`${next.file}?version=${version}`, goOn, next.required, next.module);
  }

  private static loadScript(
    file: string,
    complete: Loaded | undefined,
    required: boolean,
    module: boolean,
  ): void {
    trace(`start loading js ${file}`);
    const script = document.createElement('script');
    if (module) script.type = 'module';
    script.async = false;
    script.src = file;
    script.addEventListener('load', () => {
      trace(`complete loading js ${file}`);
      complete?.(true);
    });
    script.addEventListener('error', () => {
      trace(`error loading js ${file}`);
      if (required) showLoadFailure();
      else complete?.(false);
    });
    document.body.append(script);
  }
}
