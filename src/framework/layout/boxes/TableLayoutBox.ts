/*
 * Looks up a rectangle in the root's sources and applies it, scaled, as size, position and
 * rotation. configure() splits the path into segments and parts. Measuring fills these in, reads
 * the rectangle again if the resulting path is new, and writes to the box if the path or the scale
 * has changed.
 */
import { Rectangle } from '../../../core/geometry/Rectangle';
import { XPath } from '../../../core/xml/XPath';
import { Resolution } from '../../../display/stage/Resolution';
import { BaseBox } from './BaseBox';
import type { LayoutNode } from '../LayoutNode';
import type { RedrawPolicy } from '../layoutTypes';

/** Rounds drawn rectangles. They have fractions such as 10.4999995 instead of 10.5. */
const roundDrawn = (value: number) => Math.floor(value + 0.500001);

/** Reads the angle from "rotate(45 10 20)". The other numbers are the centre. */
const angleOf = (transform: string) => Number(/^[^(]*\((\S*)\s/.exec(transform)?.[1]) || 0;

/** Box with position and size from the table layout of the theme. The parent can't change them. */
export class TableLayoutBox extends BaseBox {
  readonly type = 'tl';

  private dataId = '';
  private path: readonly (readonly string[])[] = [];
  private isRequired = true;
  private lastPath = '';
  private readonly rect = new Rectangle();
  /**
   * 0 means that the stored rectangle has not been applied yet.
   */
  private scale = 0;

  override get redrawPolicy(): RedrawPolicy {
    // Makes the parent's setBounds() arrange this box even at an unchanged size, so that a new
    // path or scale can take effect.
    return 'alwaysInParent';
  }

  override setSize(): void {}

  override setPosition(): void {}

  override clear(): void {
    super.clear();
    this.dataId = this.lastPath = '';
    this.path = [];
    this.isRequired = true;
    this.rect.setTo(0, 0, 0, 0);
    this.scale = 0;
  }

  protected override configure({ parent, data }: LayoutNode): void {
    if (parent?.container?.type !== 'simple') {
      throw new Error('TableLayoutBox can only stand in a SimpleContainer');
    }
    if (!data) {
      throw new Error('TableLayoutBox needs the data of its layout node');
    }
    this.dataId = XPath.string(data, '@id');
    this.path = XPath.string(data, '@path')
      .split('/')
      .map(segment => segment.split('+'));
    this.isRequired = XPath.boolean(data, '@required', true);
  }

  protected override drawBoxSize(): void {
    const path = this.path.map(parts => parts.map(part => this.readPart(part)).join('')).join('.');
    if (path !== this.lastPath) this.readRect(path);
    const scale = Resolution.constrainScale;
    if (scale === this.scale) return;
    this.scale = scale;
    this.storeSize(this.rect.width * scale, this.rect.height * scale);
    // The override in this class does nothing, so the position has to go through the base class.
    super.setPosition(this.rect.x * scale, this.rect.y * scale);
    this.setRotation(this.rect.rotation);
    this.dirty = true;
  }

  private readPart(part: string): string {
    if (part === '#id') return this.dataId;
    if (!part.startsWith('@')) return part;
    return String((this.owner.root!.context as Record<string, unknown>)[part.slice(1)]);
  }

  private readRect(path: string): void {
    this.lastPath = path;
    // Makes drawBoxSize() apply the new rectangle even if the scale is the same as before.
    this.scale = 0;
    const element = this.owner.root!.sources?.getRect(path);
    if (!element && this.isRequired) {
      throw new Error(`TableLayoutBox: no configuration at the path '${path}'`);
    }
    // 10.4999995 becomes 11 here, where plain rounding would give 10.
    const read = (name: string) => roundDrawn(XPath.number(element, `@${name}`, 0));
    this.rect.setTo(
      read('x'),
      read('y'),
      read('width'),
      read('height'),
      angleOf(XPath.string(element, '@transform')),
    );
  }
}
