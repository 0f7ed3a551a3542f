/*
 * Combines two labels, a royalty badge and the name of a combination, into one centred group. The
 * setters only store the texts and invalidate the component, and the draw methods then pass them
 * on to the labels. The layout measures both labels and shifts the group if it would cross an edge
 * of the table, whose resizing triggers a new layout.
 */
import type { BoundsRect } from '../../controls/content/BoundsRect';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { GroundLabel } from '../../framework/components/GroundLabel';

const groundLabel = () => Object.assign(new GroundLabel(), { isAutoSize: true, visible: false });

/**
 * Shows the name of a row's combination, with its royalty before it. Centred on the origin, but always inside
 * the table.
 */
export class RoyaltyCombination extends ComplexQVComponent {
  skin = '';

  protected override _applyThemesProps = false;

  private readonly combination = groundLabel();
  private readonly badge = groundLabel();
  private text = '';
  private _labelRoyalty: string | undefined;
  private tableBounds: BoundsRect | undefined;

  override destructor(): void {
    // The bounds are shared with the table, so the listener has to be removed here, or they would
    // keep calling this object.
    this.tableBounds?.removeEvent(SimpleCall.RESIZE, this.invalidateSize, this);
    this.tableBounds = undefined;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.clickable = false;
    this.drawStyles();
    this.addChild(this.combination, this.badge);
    this.drawProperties();
    this.drawLayout();
  }

  override get label(): string {
    return this.text;
  }

  override set label(value: string) {
    this.text = value;
    this.changed();
  }

  get labelRoyalty(): string | undefined {
    return this._labelRoyalty;
  }

  set labelRoyalty(value: string | undefined) {
    this._labelRoyalty = value;
    this.changed();
  }

  setTableBounds(bounds: BoundsRect): void {
    // Leaves the previous bounds first, so that only one listener exists at a time.
    this.tableBounds?.removeEvent(SimpleCall.RESIZE, this.invalidateSize, this);
    this.tableBounds = bounds;
    bounds.addEvent(SimpleCall.RESIZE, this.invalidateSize, this);
  }

  override setSize(): void {}

  override drawStyles(): void {
    const { skin, style, theme } = this;
    // With a royalty, the name uses a special look that fits the badge, provided that the skin has
    // a source for it.
    const joined = !!this._labelRoyalty && this.hasSource(`${skin}RoyaltyCombination`);
    const look = joined
      ? { style: `${style}RoyaltyCombination`, skin: `${skin}RoyaltyCombination` }
      : { style, skin: `${skin}Combination` };
    Object.assign(this.combination, { theme }, look);
    Object.assign(this.badge, { theme, style: `${style}Royalty`, skin: `${skin}Royalty` });
  }

  override drawProperties(): void {
    Object.assign(this.combination, { label: this.text, visible: !!this.text });
    Object.assign(this.badge, { label: this._labelRoyalty ?? '', visible: !!this._labelRoyalty });
  }

  override drawLayout(): void {
    const { combination, badge, tableBounds: bounds, x } = this;
    if (!this._configurator) return;
    const { gap } = this.paddingOf();
    // The name is drawn first because the badge takes over its height.
    combination.redraw();
    badge.minHeight = badge.maxHeight = combination.height;
    badge.redraw();
    const badgeWidth = badge.visible ? badge.width : 0;
    const half = (combination.width + badgeWidth) / 2;
    let shift = 0;
    if (bounds) {
      // Keeps one pixel free at the edge. With a table from 0 to 200, x = 180 and half = 40, the
      // group ends 21 too far right, so it shifts by -21.
      const beyond = x + half + 1 - (bounds.x + bounds.width);
      shift = beyond > 0 ? -beyond : Math.max(0, bounds.x - (x - half - 1));
    }
    badge.x = shift - Math.floor(half);
    // Without a badge the name starts at the left end of the group, and the gap is omitted too.
    combination.x = badge.x + (badgeWidth && badgeWidth + gap);
    this.renderSize(half * 2, combination.height);
  }

  /**
   * Styles are included because the look of the name depends on whether there is a royalty.
   */
  private changed(): void {
    this.invalidateStyles();
    this.invalidateProperties();
    this.invalidateSize();
  }
}

Interfaces.mark(RoyaltyCombination, 'ITableBoundsDependent');
