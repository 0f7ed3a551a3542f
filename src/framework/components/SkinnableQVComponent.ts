import { Sprite, type BLEND_MODES, type Container } from 'pixi.js';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces } from '../../core/events/Interfaces';
import type { BaseContainer } from '../../display/renderer/base';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SupportedBlendModes } from '../../display/skins/SupportedBlendModes';
import { passTheme, restoreChildren, storeChildren } from './passDown';
import { QVComponent } from './QVComponent';

const NO_TINT = -1;

/** Component that shows skins of its theme. All of them get its tint and blend mode. */
export abstract class SkinnableQVComponent extends QVComponent {
  static readonly DEFAULT_TINT = 0xffffff;

  /** True if returned skins are destroyed. Otherwise they are kept for other components. */
  destructSkin = false;
  private _theme = '';
  private _blendName = '';
  private _skinTint = NO_TINT;

  static canBlandMode(element: unknown): element is { blendMode: string } {
    return element instanceof Sprite || Interfaces.check(element, 'IBlendable');
  }

  static canTint(element: unknown): element is { tint: number } {
    return element instanceof Sprite || Interfaces.check(element, 'ITintable');
  }

  get lockChildren(): boolean {
    return true;
  }

  get lockInteraction(): boolean {
    return false;
  }

  /** Returns the skins to their pools before the children are destroyed. */
  override destructor(): void {
    if (!this.destroyed) this.store();
    super.destructor();
  }

  get theme(): string {
    return this._theme;
  }

  set theme(value: string) {
    if (value === this._theme) return;
    this._theme = value;
    passTheme(this, value);
  }

  store(): void {
    storeChildren(this);
  }

  restore(): void {
    restoreChildren(this);
  }

  /** A name of `SupportedBlendModes`, or empty. */
  override get blendMode(): BLEND_MODES {
    return this._blendName as BLEND_MODES;
  }

  override set blendMode(value: string) {
    if (value === this._blendName) return;
    this._blendName = value;
    for (const child of this.children) blend(child, value);
  }

  /** Colour as 0xRRGGBB, or -1 for none. */
  override get tint(): number {
    return this._skinTint;
  }

  override set tint(value: number) {
    const color = Number(value);
    if (color === this._skinTint) return;
    this._skinTint = color;
    for (const child of this.children) tint(child, color);
  }

  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    // Colour the child after adding it, because its old parent removes the colour. The old parent may be this
    // component.
    const first = super.addChild(...children);
    children.forEach(this.colour, this);
    return first;
  }

  override addChildAt<U extends BaseContainer>(child: U, index: number): U {
    super.addChildAt(child, index);
    this.colour(child);
    return child;
  }

  // The renderer's `removeChildAt` calls this method, too.
  override removeChild<U extends Container[]>(...children: U): U[0] {
    children.forEach(this.bleach, this);
    return super.removeChild(...children);
  }

  override removeChildren(beginIndex = 0, endIndex = this.children.length): Container[] {
    this.children.slice(beginIndex, endIndex).forEach(this.bleach, this);
    return super.removeChildren(beginIndex, endIndex);
  }

  hasSource(skin: string): boolean {
    return SkinsManager.hasSource(this._theme, skin);
  }

  getSkin(skin: string, state = ''): SkinObject | undefined {
    return SkinsManager.getSkin(this._theme, skin, state);
  }

  storeSkin(skin: SkinObject | null | undefined): void {
    if (!skin) return;
    this.bleach(skin);
    if (this.destructSkin) SkinsManager.destructSkin(skin);
    else SkinsManager.storeSkin(skin);
  }

  private colour(child: unknown): void {
    if (this._blendName) blend(child, this._blendName);
    if (this._skinTint >= 0) tint(child, this._skinTint);
  }

  private bleach(child: unknown): void {
    if (this._blendName) blend(child, SupportedBlendModes.NORMAL);
    if (this._skinTint >= 0) tint(child, SkinnableQVComponent.DEFAULT_TINT);
  }
}

/** Sets the blend mode of a child. Our own objects take its name, plain sprites take the renderer's value. */
export function blend(child: unknown, name: string): void {
  if (Interfaces.check(child, 'IBlendable')) child.blendMode = name;
  else if (child instanceof Sprite) child.blendMode = SupportedBlendModes.getBlendMode(name);
}

function tint(child: unknown, color: number): void {
  if (SkinnableQVComponent.canTint(child)) child.tint = color;
}

Interfaces.mark(
  SkinnableQVComponent,
  'IQVThemeComponent',
  'IStoreComponent',
  'ITintable',
  'IBlendable',
  'IComplexElement',
);
