/*
 * Reads the look of a grid from its style configuration. The constructor resolves what stays fixed
 * for the life of the object: the classes for cells and headers, a flag and the resizer
 * attributes. Sizes are kept in the configuration and converted by `measure` on each call, because
 * the conversion belongs to the grid that is passed in.
 */
import { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import type { QVComponent } from '../../framework/components/QVComponent';
import { ListCell } from '../lists/ListCell';
import { DataGridColumnHeader } from './DataGridColumnHeader';
import type { GridCell, GridMeasures } from './gridParts';

/**
 * Default height of both the header row and the cells.
 */
const ROW = new Pixel('18');
const GAP = new Pixel('2');
/**
 * Parsed once and shared by the styles that define no `resizers` element, so it must not be
 * modified.
 */
const RESIZERS = XPath.XMLStringToJSON(
  '<resizers previewColor="0xFFFF00" previewWidth="4" handlerWidth="8" previewAlpha="0.4"/>',
)!;

export class GridStyle {
  readonly cellRenderer: new () => GridCell;
  readonly headerRenderer: new () => DataGridColumnHeader;
  /** If true, rows show the hover and press states but are never selected. */
  readonly overDownOnly: boolean;
  /** The attributes of this element are set on each resizer. */
  readonly resizers: INode;

  constructor(private readonly _source: ControlsConfigurator) {
    // Looks up a class only if the style names one. An empty name gives undefined, which lets the
    // `??` below choose the default class.
    const named = (key: string) =>
      _source.string(key) ? ObjectBuilder.getClass(_source.string(key)) : undefined;
    this.cellRenderer = named('cellRenderer') ?? ListCell;
    this.headerRenderer = named('headerRenderer') ?? DataGridColumnHeader;
    this.overDownOnly = _source.boolean('overDownOnly');
    this.resizers = _source.node('resizers', RESIZERS);
  }

  /**
   * Converts the configured sizes with `grid.conv`. A hidden header row gets height 0, whatever
   * the style says. For the gaps, a configured 2 that converts to 0.4 becomes 1, so a separator
   * doesn't vanish on a small grid, while a configured 0 stays 0.
   */
  measure(grid: QVComponent, headerVisible: boolean): GridMeasures {
    const style = this._source;
    // A gap above 0 is at least one pixel.
    const gap = (pixel: Pixel) => (pixel.value > 0 ? Math.max(1, grid.conv(pixel)) : 0);
    // Both may be absent from the style, hence the optional access below.
    const [size, point] = [style.size('scrollBarButtonSize'), style.point('scrollBarButtonPoint')];
    return {
      padding: style.padding('padding', PixelPadding.ZERO).convert(grid.conv, grid),
      headerHeight: headerVisible ? grid.conv(style.pixel('headerHeight', ROW)) : 0,
      cellHeight: grid.conv(style.pixel('cellHeight', ROW)),
      rowGap: gap(style.pixel('separatorHeight', GAP)),
      columnGap: gap(style.pixel('separatorWidth', GAP)),
      button: {
        x: grid.conv(point?.x),
        y: grid.conv(point?.y),
        width: grid.conv(size?.width),
        height: grid.conv(size?.height),
      },
    };
  }
}
