import { Sprite, type Container, type Texture } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';

/** Sprite of a text. Its class distinguishes it from other objects in the container. */
export class PaintedSprite extends Sprite {
  private _altered = false;

  /** Call this before each change of scale, tint or alpha, so that they are reset for the next text. */
  alter(): this {
    this._altered = true;
    return this;
  }

  reset(): void {
    if (!this._altered) return;
    this._altered = false;
    this.scale.set(1);
    this.alpha = 1;
    this.tint = 0xffffff;
  }
}

/**
 * Fills a container with sprites and reuses those of the last text. So a changed text needs no new objects
 * and no rebuild of the scene around it.
 * Use a new painter for each drawing, because a component in a text may draw other texts at the same time.
 */
export class SpritePainter {
  private _used = 0;

  constructor(private readonly _container: Container) {
    releaseChildren(_container, child => !(child instanceof PaintedSprite));
  }

  /** Returns a sprite with this texture and its top left corner at this position. */
  sprite(texture: Texture, x: number, y: number): PaintedSprite {
    const child = this._container.children[this._used];
    let sprite: PaintedSprite;
    if (child instanceof PaintedSprite) {
      sprite = child;
      sprite.texture = texture;
      sprite.reset();
    } else {
      sprite = this._container.addChildAt(new PaintedSprite(texture), this._used);
    }
    sprite.position.set(x, y);
    this._used++;
    return sprite;
  }

  /** Adds a display object of another type above the sprites. */
  add(object: Container): void {
    this._container.addChild(object);
  }

  /** Removes the sprites that were not used. */
  end(): void {
    releaseChildren(this._container, (child, index) => index >= this._used && child instanceof PaintedSprite);
  }
}

/** Removes and destroys the objects of an earlier drawing. */
export function releaseChildren(
  { children }: Container,
  isOld: (child: Container, index: number) => boolean = () => true,
): void {
  for (let i = children.length - 1; i >= 0; i--) {
    const child = children[i]!;
    if (!isOld(child, i)) continue;
    child.removeFromParent();
    if (Interfaces.check(child, 'IDestructor')) child.destructor();
    else child.destroy({ children: true, context: true });
  }
}
