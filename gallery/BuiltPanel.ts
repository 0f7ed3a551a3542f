import { Resolution } from '../src/display/stage/Resolution';
import { ObjectBuilder } from '../src/framework/builder/ObjectBuilder';
import { ComplexQVComponent } from '../src/framework/components/ComplexQVComponent';
import { TreeLayout } from '../src/framework/layout/TreeLayout';
import type { InteractiveContainer } from '../src/display/objects/InteractiveContainer';

/** A panel that is written wholly in XML: a build makes its elements, a layout places them. */
export class BuiltPanel extends ComplexQVComponent {
  readonly elements = new Map<string, InteractiveContainer>();
  /** None for a panel whose elements stand inside it. Builds and layouts for the orientation go before one for both. */
  build = '';
  /** The build's name by default. */
  layoutId = '';
  /** What stands in the build configuration of this theme goes before the common one. */
  buildTheme = 'gallery';
  /** The part of the parent's data that is shown here. */
  record = '';
  private isBuilt = false;
  private laidOutBy = '';

  override configurate(): void {
    super.configurate();
    if (this.record) this.setDataRoot(`${this.getDataRoot()}.${this.record}`);
    const { build, buildTheme: theme } = this;
    if (build) ObjectBuilder.build(this, theme, this.turned(build, ObjectBuilder.hasBuild));
    for (const child of this.children as InteractiveContainer[]) this.elements.set(child.name, child);
    this.isBuilt = true;
    this.drawLayout();
  }

  /** When the phone is turned, the same elements may stand in another layout. */
  override drawLayout(): void {
    if (this.isBuilt) this.chooseLayout();
    super.drawLayout();
  }

  private chooseLayout(): void {
    const id = this.turned(this.layoutId || this.build, (theme, id) => TreeLayout.hasIdInSource(id, theme));
    if (id === this.laidOutBy) return;
    this.laidOutBy = id;
    this.dropLayout();
    this._layout = new TreeLayout(id, this, this.buildTheme);
  }

  private turned(id: string, isKnown: (theme: string, id: string) => boolean): string {
    const name = id + (Resolution.isPortrait() ? 'Portrait' : 'Landscape');
    return isKnown(this.buildTheme, name) ? name : id;
  }
}
