/*
 * Builds a set of labels, a bar and backgrounds for each mission and stacks them from top to
 * bottom. A new config invalidates the styles; drawing the styles replaces all rows and then runs
 * the layout, which measures the texts for the given width. The layout ends by setting the
 * resulting height and raising the event, so a change of width alone keeps the existing parts.
 */
import { Label } from '../../controls/labels/Label';
import { ProgressBar } from '../../controls/progress/ProgressBar';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { unboundedAutoSizing } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { skinned } from '../../framework/components/skinned';
import { autoLabel, dropParts, measure, middle, picture } from '../widgetParts';
import { type Mission, pointsText, progressText } from './missionTexts';

interface MissionRow {
  readonly background: Background;
  /**
   * Undefined in the last row. Every value of a row must be a display part or undefined, because
   * `drawStyles` drops them all by `Object.values`.
   */
  readonly separator: Background | undefined;
  readonly bar: ProgressBar;
  readonly progress: Label;
  readonly points: Label;
  readonly name: Label;
  readonly description: Label;
}

const SEPARATOR_HEIGHT = 3;

/** The missions of a contest in a column. The height depends on the content. Raises "resize". */
export class MissionBasedContestsGroup extends skinned(unboundedAutoSizing(ComplexQVComponent)) {
  static readonly CS_INFO_LABEL_FORMAT = 'info';
  static readonly CS_LBP_LABEL_FORMAT = 'lbp';
  static readonly CS_PROGRESS_OFFSET = 'progressOffset';
  static readonly CS_PROGRESS_HEIGHT = 'progressHeight';
  static readonly DFT_PADDING = new PixelPadding('7', '21', '7', '3', '3');
  static readonly DFT_PROGRESS_HEIGHT = new Pixel('14');

  private _config: readonly Mission[] | null | undefined;
  private _rows: MissionRow[] = [];

  override configurate(): void {
    super.configurate();
    this.drawStyles();
  }

  get config(): readonly Mission[] | null | undefined {
    return this._config;
  }

  set config(value: readonly Mission[] | null | undefined) {
    this._config = value;
    this.invalidateStyles();
  }

  override get minWidth(): number {
    return 0;
  }

  override set minWidth(value: number) {
    // A bound from outside is taken as the actual width, since the texts need a width to wrap
    // into. Zero means no bound and leaves the width alone.
    if (value) this.width = value;
  }

  override get maxWidth(): number {
    return 0;
  }

  override set maxWidth(value: number) {
    // Takes the same path, so whichever bound is set last decides the width.
    this.minWidth = value;
  }

  override drawStyles(): void {
    dropParts(this._rows.flatMap(Object.values));
    this._rows = (this._config ?? []).map((mission, at, all) =>
      this.createRow(mission, at === all.length - 1),
    );
    this.drawLayout();
  }

  override drawLayout(): void {
    const { width, _configurator: style } = this;
    // Without a width or rows, the group keeps its former size and raises no event.
    if (!width || !style || !this._rows.length) return;
    const Group = MissionBasedContestsGroup;
    const { top, left, right, bottom, gap } = this.paddingOf();
    const offset = this.paddingOf(Group.CS_PROGRESS_OFFSET, Group.DFT_PADDING);
    const barHeight = this.conv(style.pixel(Group.CS_PROGRESS_HEIGHT, Group.DFT_PROGRESS_HEIGHT));
    const inner = width - left - right;
    let y = 0;
    const stack = (label: Label) => {
      measure(label, inner);
      label.setPosition(left, y);
      // A hidden label takes neither height nor gap, so the next part moves up into its place.
      if (label.visible) y += label.height + gap;
    };
    for (const { background, separator, bar, progress, points, name, description } of this._rows) {
      background.y = y;
      y += top;
      stack(name);
      stack(description);
      // Measured before the bar, which gets the width that this text leaves free.
      measure(progress);
      bar.setSize(inner - offset.right - progress.width, barHeight);
      bar.setPosition(left, y + offset.top);
      progress.setPosition(width - right - progress.width, bar.y + middle(barHeight, progress.height));
      // A mission without a goal still has a bar object, but it is hidden and takes no height.
      if (bar.visible) y += offset.top + barHeight + offset.bottom;
      stack(points);
      // Takes back the gap that `stack` added after the last label. A row with only a name is then
      // top + label height + bottom.
      y += bottom - gap;
      // The background was placed at the start of the row, but its height is known only now that
      // `y` has passed all the parts.
      background.setSize(width, y - background.y);
      separator?.setSize(width, SEPARATOR_HEIGHT);
      separator?.setPosition(0, y);
      y += separator?.height ?? 0;
    }
    this.renderSize(width, y);
    // Raised after the new size is set, so that listeners read the final height.
    this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * Parts are added in the order of the returned object, so the background must stay first to lie
   * behind the texts and the bar.
   */
  private createRow(mission: Mission, last: boolean): MissionRow {
    const { skin, style } = this;
    const { progressMax, progressValue, status, name = '', description = '' } = mission;
    // An empty text makes the label invisible, which is how the layout knows to skip it.
    const label = (format: string, labelFormat: string, wordWrap = true) =>
      this.addChild(
        autoLabel({ format: `${skin}.${format}`, labelFormat, wordWrap, visible: !!labelFormat }),
      );
    // A missing goal or value becomes 0, so the bar gets numbers even when it is hidden.
    const bar = { skin, style, type: 'inc', maximum: progressMax || 0, value: progressValue || 0 };
    return {
      background: this.addChild(picture(`${skin}Bg`)),
      separator: last ? undefined : this.addChild(picture(`${skin}Separator`)),
      bar: this.addChild(Object.assign(new ProgressBar(), bar, { visible: !!progressMax })),
      progress: label(
        MissionBasedContestsGroup.CS_INFO_LABEL_FORMAT,
        progressMax ? progressText(mission) : '',
        false,
      ),
      points: label(MissionBasedContestsGroup.CS_LBP_LABEL_FORMAT, pointsText(mission)),
      name: label(status === 'COMPLETED' ? 'nameCompleted' : 'name', name),
      description: label('description', description),
    };
  }
}
