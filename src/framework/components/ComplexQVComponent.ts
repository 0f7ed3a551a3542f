/*
 * Connects a control to its style settings and passes theme, storing and label updates on to its
 * children. Settings are looked up by class name, style and theme, and they also supply the layout
 * and the pivot. The invalidate methods then either draw within the call or leave the change to
 * the next pass. Which of the two happens depends on whether the control is configured, draws
 * instantly and is not destroyed.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces } from '../../core/events/Interfaces';
import type { PixelPoint } from '../../core/geometry/PixelPoint';
import type { BaseContainer } from '../../display/renderer/base';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { passDown, passTheme, restoreChildren, storeChildren } from './passDown';
import { QVComponent } from './QVComponent';

/**
 * Base of controls that consist of other components. Once configured, it draws changes immediately, so that
 * its owner can measure it.
 */
export abstract class ComplexQVComponent extends QVComponent {
  /** True if added children get the theme. */
  protected _applyThemesProps = true;
  /**
   * True if changes are drawn immediately. Otherwise they wait for the next pass, which draws each kind once.
   */
  protected _instantDraw = true;
  /**
   * Kept as style lengths and converted at each layout, because a percentage depends on the
   * current size.
   */
  protected _stylePivot: PixelPoint | undefined;
  private _theme = '';
  private _style = '';

  get lockChildren(): boolean {
    return true;
  }

  get lockInteraction(): boolean {
    return true;
  }

  override containDataElements(): boolean {
    return true;
  }

  override configurate(): void {
    this.updateConfigurator();
  }

  /**
   * Replaces settings, layout and pivot together, so none of them is left over from an earlier
   * style.
   */
  updateConfigurator(): void {
    this._configurator = ControlsConfigurator.link(this.toClassName(), this._style, this._theme);
    this.takeLayout(this._configurator);
    this._stylePivot = this._configurator.point('pivot');
  }

  get style(): string {
    return this._style;
  }

  set style(value: string) {
    if (value === this._style) return;
    this._style = value;
    // Before `configurate` there are no settings to replace. The name is only kept and is used
    // when they are first read.
    if (this._configurator) this.updateConfigurator();
  }

  get theme(): string {
    return this._theme;
  }

  /** Sets the theme. The control keeps the settings that it has already read. */
  set theme(value: string) {
    if (value === this._theme) return;
    // The order matters: children are stored under the old theme, then get the new one, and are
    // restored and redrawn under it. A control that is not configured only passes the theme on.
    if (this._configured) this.store();
    this._theme = value;
    passTheme(this, value);
    if (!this._configured) return;
    this.restore();
    this.invalidateStyles();
  }

  invalidateComplexLabel(): void {
    if (!this.lockChildren) return;
    // A new text can change the size of a child, so the layout follows if `passDown` reports a
    // result.
    if (passDown(this, 'IComplexLabelContainer', child => child.invalidateComplexLabel())) {
      this.invalidateSize();
    }
  }

  store(): void {
    this.clearDataWatchers();
    storeChildren(this);
  }

  restore(): void {
    restoreChildren(this);
  }

  override invalidateSize(): void {
    if (this.drawsAtOnce) this.drawLayout();
    else super.invalidateSize();
  }

  /**
   * Draws the styles only. A caller whose change also affects the layout must call
   * `invalidateSize` afterwards.
   */
  override invalidateStyles(): void {
    if (this.drawsAtOnce) this.drawStyles();
    else super.invalidateStyles();
  }

  override invalidateProperties(): void {
    if (this.drawsAtOnce) this.drawProperties();
    else super.invalidateProperties();
  }

  hasSource(skin: string): boolean {
    return SkinsManager.hasSource(this._theme, skin);
  }

  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    // The theme is set before the child is added, so the child does not enter the tree with
    // another one.
    children.forEach(this.giveTheme, this);
    return super.addChild(...children);
  }

  override addChildAt<U extends BaseContainer>(child: U, index: number): U {
    this.giveTheme(child);
    return super.addChildAt(child, index);
  }

  override drawLayout(): void {
    super.drawLayout();
    // Comes after the layout and uses the current size: a pivot x of 50%w in a control 200 wide
    // becomes 100.
    this.processPivot(this._stylePivot);
  }

  processPivot(point: PixelPoint | null | undefined): void {
    if (point) this.pivot.set(this.conv(point.x), this.conv(point.y));
  }

  /**
   * Drawing before `configurate` would find no settings, and after destruction no parts, so both
   * cases go to the inherited methods.
   */
  private get drawsAtOnce(): boolean {
    return this._configured && this._instantDraw && !this.destroyed;
  }

  private giveTheme(child: unknown): void {
    if (this._applyThemesProps && Interfaces.check(child, 'IQVThemeComponent')) child.theme = this._theme;
  }
}

Interfaces.mark(
  ComplexQVComponent,
  'IQVThemeComponent',
  'IStoreComponent',
  'IComplexLabelContainer',
  'IStyled',
  'IComplexElement',
);
