import { ObservablePoint, type PointData } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { Content } from '../../framework/components/Content';

/**
 * Container for animations. Its position is the top left corner, but it rotates and scales around its centre.
 */
export class AnimatedContainer extends Content {
  private readonly offset = new ObservablePoint({ _onUpdate: () => this.place() });

  override get pivot(): ObservablePoint {
    return this.offset;
  }

  override set pivot(value: PointData | number) {
    if (typeof value === 'number') this.offset.set(value);
    else this.offset.copyFrom(value);
  }

  override drawPosition(horizontal: boolean, vertical: boolean): void {
    this.place();
    super.drawPosition(horizontal, vertical);
  }

  override drawLayout(): void {
    this.place();
    super.drawLayout();
  }

  /** Does nothing. It only counts as a distributor so that `clear` is called together with the others. */
  distribute(): void {}

  clear(): void {
    this.setPosition(0, 0);
    this.scale.set(1);
    this.offset.set(0);
    this.rotation = 0;
    this.alpha = 1;
  }

  private place(): void {
    const { x, y } = this.offset;
    super.pivot.set(x + this.width / 2, y + this.height / 2);
    this.position.set(this.x + 2 * x + this.width / 2, this.y + 2 * y + this.height / 2);
  }
}

Interfaces.mark(AnimatedContainer, 'IDistributor');
