import { BuilderSyntax } from './BuilderSyntax';

/** Objects that a build is working on, as stacks by name. */
export class BuilderContexts {
  static readonly LEVEL_THIS = 0;
  static readonly LEVEL_MODULE = 1;
  static readonly LEVEL_ROOT = 2;

  /** Level for the next object. */
  level: number | undefined;

  private readonly _contexts = new Map<string, unknown[]>();
  private readonly _levels = [BuilderSyntax.THIS, BuilderSyntax.MODULE, BuilderSyntax.ROOT] as const;

  /** Pushes an object on all stacks up to the level. Without a level, on none. */
  pushAtLevel(level: number | undefined, object: unknown): void {
    for (const name of this.namesTo(level)) this.pushContext(name, object);
  }

  popAtLevel(level: number | undefined): void {
    for (const name of this.namesTo(level)) this.popContext(name);
  }

  pushContext(name: string, object: unknown): void {
    this.getStack(name).push(object);
  }

  popContext(name: string): unknown {
    return this.getStack(name).pop();
  }

  getStack(name: string): unknown[] {
    let stack = this._contexts.get(name);
    if (!stack) this._contexts.set(name, (stack = []));
    return stack;
  }

  clearStack(name: string): void {
    this.getStack(name).length = 0;
  }

  last(name: string): unknown {
    return this.getStack(name).at(-1);
  }

  size(name: string): number {
    return this.getStack(name).length;
  }

  private namesTo(level = -1): readonly string[] {
    return this._levels.slice(0, level + 1);
  }
}
