import { Sprite, type Container, type Texture } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';

/** Told apart from the sprites that others put into a container. */
class PaintedSprite extends Sprite {}

/**
 * Fills a container with sprites. Those of the last time are used again, so that a changed text neither makes new
 * objects nor has the scene around it rebuilt.
 */
export class SpritePainter {
  private _container!: Container;
  private _used = 0;

  begin(container: Container): void {
    this._container = container;
    this._used = 0;
    const { children } = container;
    for (let i = children.length - 1; i >= 0; i--) {
      const child = children[i]!;
      if (!(child instanceof PaintedSprite)) release(child);
    }
  }

  /** A sprite of the texture with its top left corner at the place, in the texture's own size. */
  sprite(texture: Texture, x: number, y: number): Sprite {
    let sprite = this._container.children[this._used] as Sprite | undefined;
    if (sprite instanceof PaintedSprite) {
      sprite.texture = texture;
      sprite.scale.set(1);
      sprite.alpha = 1;
      sprite.tint = 0xffffff;
    } else {
      sprite = this._container.addChildAt(new PaintedSprite(texture), this._used);
    }
    sprite.position.set(x, y);
    this._used++;
    return sprite;
  }

  /** A display object of another kind, shown above the sprites. */
  add(object: Container): void {
    this._container.addChild(object);
  }

  /** Drops the sprites that were not needed. */
  end(): void {
    const { children } = this._container;
    for (let i = children.length - 1; i >= this._used; i--) {
      const child = children[i]!;
      if (child instanceof PaintedSprite) release(child);
    }
  }
}

function release(object: Container): void {
  object.removeFromParent();
  if (Interfaces.check(object, 'IDestructor')) object.destructor();
  else object.destroy({ children: true });
}
