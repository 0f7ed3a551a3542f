import { Interfaces } from '../src/core/events/Interfaces';
import { Resolution } from '../src/display/stage/Resolution';
import { ObjectBuilder } from '../src/framework/builder/ObjectBuilder';
import { BuilderQVComponent } from '../src/framework/components/BuilderQVComponent';
import { TreeLayout } from '../src/framework/layout/TreeLayout';

/** A panel that is written wholly in XML: a build makes its elements, a layout places them. */
export class BuiltPanel extends BuilderQVComponent {
  /** Panels inside panels keep the names of their elements to themselves. */
  readonly lockChildren = true;
  readonly lockInteraction = true;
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
    if (this.record) this.setDataRoot(`${this.getDataRoot()}.${this.record}`);
    const { build, buildTheme: theme } = this;
    if (build) ObjectBuilder.build(this, theme, this.turned(build, ObjectBuilder.hasBuild));
    this.walkChildren();
    this.isBuilt = true;
    this.drawLayout();
  }

  /** At once, so that a whole screen of panels stands within one frame. */
  override invalidateSize(): void {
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
    this._layout?.destructor();
    this._layout = new TreeLayout(id, this, this.buildTheme);
  }

  private turned(id: string, isKnown: (theme: string, id: string) => boolean): string {
    const name = id + (Resolution.isPortrait() ? 'Portrait' : 'Landscape');
    return isKnown(this.buildTheme, name) ? name : id;
  }
}

Interfaces.mark(BuiltPanel, 'IComplexElement');
