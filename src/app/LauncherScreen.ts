import type { InteractiveContainer } from '../display/objects/InteractiveContainer';
import { Resolution } from '../display/stage/Resolution';
import { Themes } from '../display/style/Themes';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import { ComplexQVComponent } from '../framework/components/ComplexQVComponent';
import { DataService } from '../data/DataService';
import { TreeLayout } from '../framework/layout/TreeLayout';

const DATA_ROOT = 'launcher';

/** What the player sees while the client loads. */
export class LauncherScreen extends ComplexQVComponent {
  /** What the layout places, by name. */
  readonly elements = new Map<string, InteractiveContainer>();
  private loaded = 0;

  override configurate(): void {
    super.configurate();
    this.setDataRoot(DATA_ROOT);
    ObjectBuilder.build(this, Themes.COMMON, 'Launcher');
    for (const child of this.children as InteractiveContainer[]) this.elements.set(child.name, child);
    this.turn();
  }

  /** Takes the layout for the way the stage is held. */
  turn(): void {
    this.dropLayout();
    const id = Resolution.isPortrait() ? 'LauncherPortrait' : 'LauncherLandscape';
    this._layout = new TreeLayout(id, this, Themes.COMMON);
    this.drawLayout();
  }

  /** The locale key of what is going on. */
  set status(key: string) {
    DataService.setData(`${DATA_ROOT}.status`, key);
  }

  /** How much is loaded, from 0 to 1. */
  set progress(part: number) {
    this.loaded = part;
    this.drawProgress();
  }

  override drawLayout(): void {
    super.drawLayout();
    this.drawProgress();
  }

  private drawProgress(): void {
    const used = this.elements.get('used');
    const active = this.elements.get('active');
    if (!used || !active) return;
    active.visible = this.loaded > 0;
    active.setPosition(used.x, used.y);
    active.setSize(Math.max(used.height, Math.round(used.width * this.loaded)), used.height);
  }
}
