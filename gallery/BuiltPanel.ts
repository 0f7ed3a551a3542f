import { Resolution } from '../src/display/stage/Resolution';
import { ObjectBuilder } from '../src/framework/builder/ObjectBuilder';
import { ComplexQVComponent } from '../src/framework/components/ComplexQVComponent';
import { TreeLayout } from '../src/framework/layout/TreeLayout';
import type { InteractiveContainer } from '../src/display/objects/InteractiveContainer';

/** A panel that is written wholly in XML: a build makes its elements, a layout places them. */
export class BuiltPanel extends ComplexQVComponent {
  readonly elements = new Map<string, InteractiveContainer>();
  build = '';
  /** The build's name by default; a layout for the orientation goes before one for both. */
  layoutId = '';
  /** What stands in the build configuration of this theme goes before the common one. */
  buildTheme = 'gallery';
  /** The part of the parent's data that is shown here. */
  record = '';

  override configurate(): void {
    super.configurate();
    if (this.record) this.setDataRoot(`${this.getDataRoot()}.${this.record}`);
    ObjectBuilder.build(this, this.buildTheme, this.build);
    for (const child of this.children as InteractiveContainer[]) this.elements.set(child.name, child);
    const id = this.layoutId || this.build;
    const turned = id + (Resolution.isPortrait() ? 'Portrait' : 'Landscape');
    const found = TreeLayout.hasIdInSource(turned, this.buildTheme) ? turned : id;
    this._layout = new TreeLayout(found, this, this.buildTheme);
    this.drawLayout();
  }
}
