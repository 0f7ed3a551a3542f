/*
 * Creates two backgrounds when it is configured and keeps both in a map by suffix, but attaches
 * only the one that fits the current orientation. drawStyles passes the skin settings to both, and
 * drawLayout decides which one is shown and sizes it. Both methods loop over the map, so they have
 * no effect until configurate has filled it.
 */
import { classRegistry } from '../../display/objects/classRegistry';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { skinned } from '../../framework/components/skinned';

/**
 * Background with one skin for each orientation of the stage. Appends "Portrait" or "Landscape" to the skin
 * name.
 */
export class OrientationBackground extends skinned(ComplexQVComponent) {
  private _destructSkin = false;
  private _skinPlugin = '';
  private _backgroundRenderer: new () => Background = Background;
  /** By suffix of the skin name. */
  private readonly _backgrounds = new Map<string, Background>();

  override get lockInteraction(): boolean {
    return false;
  }

  override destructor(): void {
    // A background that is not shown has no parent, so the map is what reaches both of them here.
    for (const background of this._backgrounds.values()) background.destructor();
    this._backgrounds.clear();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    for (const suffix of ['Portrait', 'Landscape']) {
      const background = new this._backgroundRenderer();
      if (this.style) background.style = this.style + suffix;
      this._backgrounds.set(suffix, background);
    }
    this.drawStyles();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const name = this._configurator!.string('backgroundRenderer');
    // The class counts only for backgrounds that configurate creates afterwards. Those already in
    // the map are not replaced.
    this._backgroundRenderer = name ? classRegistry.value.getClass(name) : Background;
  }

  get destructSkin(): boolean {
    return this._destructSkin;
  }

  set destructSkin(value: boolean) {
    this._destructSkin = value;
    this.invalidateStyles();
  }

  get skinPlugin(): string {
    return this._skinPlugin;
  }

  set skinPlugin(value: string) {
    this._skinPlugin = value;
    this.invalidateStyles();
  }

  override drawStyles(): void {
    for (const [suffix, background] of this._backgrounds) {
      background.destructSkin = this._destructSkin;
      // An empty skin stays empty instead of becoming a bare suffix. "sky" becomes "skyPortrait"
      // and "skyLandscape".
      background.skin = this._skin && this._skin + suffix;
      background.skinPlugin = this._skinPlugin;
    }
  }

  override drawLayout(): void {
    const shown = Resolution.isPortrait() ? 'Portrait' : 'Landscape';
    for (const [suffix, background] of this._backgrounds) {
      background.visible = suffix === shown;
      // The detached background keeps its old size. It gets the current one in the layout that
      // shows it again.
      if (!background.visible) background.removeFromParent();
      else {
        background.setSize(this.width, this.height);
        if (!background.parent) this.addElement(background);
      }
    }
  }
}
