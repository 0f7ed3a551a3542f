import { Texture } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { MathQV } from '../../core/utils/MathQV';
import { BaseSprite } from '../renderer/base';
import { dispatching } from './dispatching';
import { displayed } from './displayed';

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Draws a single texture. */
    ISprite: RootSprite;
  }
}

const SCALE_DECIMALS = 5;

/**
 * Base class of all objects that draw a single texture. It keeps its displayed size when the texture changes.
 * The scale is relative to the core size, not to the texture.
 */
export class RootSprite extends dispatching(displayed(BaseSprite, '#S')) {
  protected _defaultWidth: number;
  protected _defaultHeight: number;
  protected _scaleX = 1;
  protected _scaleY = 1;

  constructor(texture?: Texture | null) {
    super(texture ?? Texture.EMPTY);
    this.interactiveChildren = false;
    this._width = this._defaultWidth = texture?.orig.width || 1;
    this._height = this._defaultHeight = texture?.orig.height || 1;
  }

  protected override release(): void {
    super.release();
    this.texture = Texture.EMPTY;
  }

  override get scaleX(): number {
    return this._scaleX;
  }

  override set scaleX(value: number) {
    const scale = MathQV.round(Number(value), SCALE_DECIMALS);
    if (scale === this._scaleX) return;
    this._scaleX = scale;
    const oldWidth = this._width;
    this.stretch(Math.round(this._defaultWidth * scale), this._height);
    if (this._width !== oldWidth) this.drawSize(true, false);
  }

  override get scaleY(): number {
    return this._scaleY;
  }

  override set scaleY(value: number) {
    const scale = MathQV.round(Number(value), SCALE_DECIMALS);
    if (scale === this._scaleY) return;
    this._scaleY = scale;
    const oldHeight = this._height;
    this.stretch(this._width, Math.round(this._defaultHeight * scale));
    if (this._height !== oldHeight) this.drawSize(false, true);
  }

  get anchorX(): number {
    return this.anchor.x;
  }

  set anchorX(value: number) {
    this.anchor.x = value;
  }

  get anchorY(): number {
    return this.anchor.y;
  }

  set anchorY(value: number) {
    this.anchor.y = value;
  }

  /** Must be called again after a change of the core size or the texture. */
  override renderSize(width: number, height: number): void {
    this._scaleX = MathQV.round(width / this._defaultWidth, SCALE_DECIMALS);
    this._scaleY = MathQV.round(height / this._defaultHeight, SCALE_DECIMALS);
    this.stretch(width, height);
  }

  /** The renderer keeps a size other than 0 when the texture changes. */
  protected stretch(width: number, height: number): void {
    const { orig } = this.texture;
    this._width = width;
    this._height = height;
    this.scale.set(width / (orig.width || 1), height / (orig.height || 1));
  }
}

Interfaces.mark(RootSprite, 'IAnchored', 'ISprite');
