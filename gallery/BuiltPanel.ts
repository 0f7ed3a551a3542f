import { Interfaces } from '../src/core/events/Interfaces';
import { Resolution } from '../src/display/stage/Resolution';
import { ObjectBuilder } from '../src/framework/builder/ObjectBuilder';
import { BuilderQVComponent } from '../src/framework/components/BuilderQVComponent';
import { TreeLayout } from '../src/framework/layout/TreeLayout';

/** Panel that is defined in XML: a build creates its elements, and a layout places them. */
export class BuiltPanel extends BuilderQVComponent {
  /** True, so that panels inside other panels keep their elements' names private. */
  readonly lockChildren = true;
  readonly lockInteraction = true;
  /**
   * The build of the panel. Empty if its elements are children in XML. A build or layout for the current
   * orientation has priority.
   */
  build = '';
  /** The default is the name of the build. */
  layoutId = '';
  /** The theme whose builds have priority over the common ones. */
  buildTheme = 'gallery';
  /** The part of the parent's data that this panel shows. */
  record = '';
  private isBuilt = false;
  private laidOutBy = '';

  override configurate(): void {
    if (this.record) this.setDataRoot(`${this.getDataRoot()}.${this.record}`);
    const { build, buildTheme: theme } = this;
    if (build) ObjectBuilder.build(this, theme, this.turned(build, ObjectBuilder.hasBuild));
    this.walkChildren();
    this.isBuilt = true;
    this.drawLayout();
  }

  /** Lays out immediately, so that a whole screen is ready within one frame. */
  override invalidateSize(): void {
    this.drawLayout();
  }

  /** Also chooses the layout again, because it may depend on the orientation. */
  override drawLayout(): void {
    if (this.isBuilt) this.chooseLayout();
    super.drawLayout();
  }

  private chooseLayout(): void {
    const id = this.turned(this.layoutId || this.build, (theme, id) => TreeLayout.hasIdInSource(id, theme));
    if (id === this.laidOutBy) return;
    this.laidOutBy = id;
    this._layout?.destructor();
    this._layout = new TreeLayout(id, this, this.buildTheme);
  }

  private turned(id: string, isKnown: (theme: string, id: string) => boolean): string {
    const name = id + (Resolution.isPortrait() ? 'Portrait' : 'Landscape');
    return isKnown(this.buildTheme, name) ? name : id;
  }
}

Interfaces.mark(BuiltPanel, 'IComplexElement');
