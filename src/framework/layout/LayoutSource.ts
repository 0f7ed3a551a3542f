import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Themes } from '../../display/style/Themes';

/** Layouts of a theme by id, with those of "com" as a fallback, and the drawn rectangles of its tables. */
export class LayoutSource {
  /** Sources by theme. */
  static readonly all = new Map<string, LayoutSource>();

  private readonly layouts = new Map<string, INode>();

  constructor(
    readonly theme: string,
    layouts: readonly INode[],
    private tableLayout: INode | null = null,
  ) {
    for (const layout of layouts) {
      const id = XPath.string(layout, '@id');
      if (this.layouts.has(id)) QVLog.error(`[layout] Duplicate tree layout definition '${id}'`, this);
      this.layouts.set(id, layout);
    }
  }

  /** Returns the source of a theme, or the common one. */
  static find(theme: string = Themes.COMMON): LayoutSource | undefined {
    return LayoutSource.all.get(theme) ?? LayoutSource.all.get(Themes.COMMON);
  }

  destructor(): void {
    this.layouts.clear();
    this.tableLayout = null;
  }

  getConfig(source: unknown): INode | undefined {
    if (typeof source === 'object' && source) return source as INode;
    if (typeof source !== 'string') return undefined;
    const layout = this.getLayout(source);
    if (!layout) throw new Error(`No tree layout definition exists at '${source}'`);
    return layout;
  }

  getLayout(id: string): INode | undefined {
    return this.layouts.get(id) ?? LayoutSource.all.get(Themes.COMMON)?.layouts.get(id);
  }

  hasConfig(id: string): boolean {
    return this.getLayout(id) !== undefined;
  }

  hasRect(path: string): boolean {
    return this.getRect(path) !== null;
  }

  /** Returns the rectangle at the end of a dotted path of ids. */
  getRect(path: string): INode | null {
    let rect = this.tableLayout;
    for (const id of path.split('.')) rect = rect && XPath.nodeWithAttribute(rect, 'rect', 'id', id);
    return rect;
  }

  toString(): string {
    return `[LayoutSource ${this.theme}]`;
  }
}
