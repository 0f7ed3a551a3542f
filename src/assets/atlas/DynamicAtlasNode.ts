/** Object that can be packed. `moveTo` sets its position. */
export interface Packable {
  moveTo(x: number, y: number): void;
}

/** Rectangle of a canvas that is free, filled by one object, or cut in two. */
export class DynamicAtlasNode<T extends Packable = Packable> {
  private _children: readonly [DynamicAtlasNode<T>, DynamicAtlasNode<T>] | undefined;
  private _object: T | undefined;

  constructor(
    readonly width = 0,
    readonly height = 0,
    readonly x = 0,
    readonly y = 0,
  ) {}

  /** Finds space for an object. Returns the node that contains it. */
  insert(width: number, height: number, object: T): DynamicAtlasNode<T> | undefined {
    if (this._children) {
      const [first, second] = this._children;
      return first.insert(width, height, object) ?? second.insert(width, height, object);
    }
    if (this._object || this.width < width || this.height < height) return undefined;
    const { x, y } = this;
    const restWidth = this.width - width;
    const restHeight = this.height - height;
    if (!restWidth && !restHeight) {
      this._object = object;
      object.moveTo(x, y);
      return this;
    }
    this._children =
      restWidth > restHeight
        ? [
            new DynamicAtlasNode(width, this.height, x, y),
            new DynamicAtlasNode(restWidth, this.height, x + width, y),
          ]
        : [
            new DynamicAtlasNode(this.width, height, x, y),
            new DynamicAtlasNode(this.width, restHeight, x, y + height),
          ];
    return this._children[0].insert(width, height, object);
  }

  /** Removes an object. Two free halves become one again. */
  remove(object: T): boolean {
    if (this._object === object) {
      this._object = undefined;
      return true;
    }
    if (!this._children) return false;
    const [first, second] = this._children;
    const removed = first.remove(object) || second.remove(object);
    if (removed && first.isFree && second.isFree) this._children = undefined;
    return removed;
  }

  destructor(): void {
    this._children?.forEach(child => child.destructor());
    this._children = undefined;
    this._object = undefined;
  }

  /** True if one free rectangle has at least this size. */
  hasRoom(width: number, height: number): boolean {
    if (this._children) return this._children.some(child => child.hasRoom(width, height));
    return !this._object && this.width >= width && this.height >= height;
  }

  get isFree(): boolean {
    return !this._object && !this._children;
  }
}
