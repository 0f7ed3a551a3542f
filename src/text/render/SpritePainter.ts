import { Sprite, type Container, type Texture } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';

/** A sprite of a painted text; told apart from what others put into its container. */
export class PaintedSprite extends Sprite {
  private _altered = false;

  /** Comes before every change of scale, tint or alpha: only then they are set back for the next text. */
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
 * Fills a container with sprites. Those of the last time are used again, so that a changed text neither makes new
 * objects nor has the scene around it rebuilt. One painter for each drawing: a component in a text may hold texts that
 * are drawn meanwhile.
 */
export class SpritePainter {
  private _used = 0;

  constructor(private readonly _container: Container) {
    releaseChildren(_container, child => !(child instanceof PaintedSprite));
  }

  /** A sprite of the texture with its top left corner at the place, in the texture's own size. */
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

  /** A display object of another kind, shown above the sprites. */
  add(object: Container): void {
    this._container.addChild(object);
  }

  /** Drops the sprites that were not needed. */
  end(): void {
    releaseChildren(this._container, (child, index) => index >= this._used && child instanceof PaintedSprite);
  }
}

/** Removes and destroys what an earlier drawing left in a container. */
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
