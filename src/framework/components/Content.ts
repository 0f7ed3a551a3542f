/*
 * Groups elements without drawing anything itself. Theme, style, storing and label updates go down
 * to the children that support them, and children added later still receive the theme. A size
 * change is not applied to the children: it updates the hit area, if there is one, and is
 * announced with a "resize" event.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { HitArea } from '../../display/objects/HitArea';
import type { BaseContainer } from '../../display/renderer/base';
import { DataSprite } from '../../display/binding/DataSprite';
import { passDown, passTheme, restoreChildren, storeChildren } from './passDown';

/** Plain container of elements. Passes its theme and its style to them. */
export class Content extends DataSprite {
  /** If false, the children are not destroyed with this container. */
  destroyChildren = true;
  /** True if `invalidateComplexLabel` also rebuilds the texts of the children. */
  invalidateComplexLabels = false;
  private _theme = '';
  private _style = '';
  private _fill = false;

  override destructor(): void {
    // Children must be taken out before the inherited destructor runs, otherwise they could be
    // destroyed with the container. Whoever set `destroyChildren` to false has to destroy them.
    if (!this.destroyed && !this.destroyChildren) this.removeChildren();
    super.destructor();
  }

  override containDataElements(): boolean {
    return true;
  }

  redraw(): void {}

  /** True if the whole area reacts to the pointer, even where no child is drawn. */
  get fill(): boolean {
    return this._fill;
  }

  set fill(value: boolean) {
    // Compares as booleans, because a build can pass other values: `SetterHandler` turns the text
    // '1' into the number 1, which counts as true here.
    if (Boolean(value) === this._fill) return;
    this._fill = Boolean(value);
    // Starts with the current size, and `drawLayout` keeps it up to date. Null removes the area,
    // so only the children react again.
    this.hitArea = this._fill ? new HitArea(0, 0, this.width, this.height) : null;
    if (this.hitArea instanceof HitArea) this.hitArea.interactive = this.clickable;
  }

  get theme(): string {
    return this._theme;
  }

  /**
   * The same value is passed down again too, which resets children that were given another theme
   * in the meantime.
   */
  set theme(value: string) {
    this._theme = value;
    passTheme(this, value);
  }

  get style(): string {
    return this._style;
  }

  /**
   * Reaches the children present now. `addChild` hands on only the theme.
   */
  set style(value: string) {
    this._style = value;
    passDown(this, 'IStyled', child => void (child.style = value));
  }

  override drawSize(_horizontal: boolean, _vertical: boolean): void {
    this.drawLayout();
  }

  drawLayout(): void {
    if (this.hitArea instanceof HitArea) {
      this.hitArea.width = this.width;
      this.hitArea.height = this.height;
    }
    // Raised even without a hit area, so listeners can arrange the children.
    this.callEvent(SimpleCall.RESIZE);
  }

  store(): void {
    storeChildren(this);
  }

  restore(): void {
    restoreChildren(this);
  }

  invalidateComplexLabel(): void {
    // Off by default, so the call stops here and the children keep their texts.
    if (!this.invalidateComplexLabels) return;
    passDown(this, 'IComplexLabelContainer', child => child.invalidateComplexLabel());
  }

  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    children.forEach(this.giveTheme, this);
    return super.addChild(...children);
  }

  override addChildAt<U extends BaseContainer>(child: U, index: number): U {
    this.giveTheme(child);
    return super.addChildAt(child, index);
  }

  private giveTheme(child: unknown): void {
    // An empty theme is not handed on, so a child added to a container without a theme keeps its
    // own.
    if (this._theme && Interfaces.check(child, 'IQVThemeComponent')) child.theme = this._theme;
  }
}

Interfaces.mark(Content, 'IQVRender', 'IQVThemeComponent', 'IStoreComponent', 'IComplexLabelContainer');
