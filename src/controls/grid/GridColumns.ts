import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Padding } from '../../core/geometry/Padding';
import { QVLog } from '../../core/log/QVLog';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import type { ActionData } from '../../display/objects/ActionSupport';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Visibility } from '../../display/objects/Visibility';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { TButton } from '../buttons/TButton';
import { DataGridColumnHeader } from './DataGridColumnHeader';
import { edgeEnding, type GridLooks } from './gridParts';
import type { GridStyle } from './GridStyle';

/** Action of a header or of the button, with the element that raised it. */
export interface HeaderAction {
  readonly source: TButton;
  readonly data: ActionData;
}

const hasColumns = (node: INode | null) => XPath.list(node, 'column').length > 0;

/** Returns a copy of the element with the columns, without those that the player has no permission to see. */
export function permittedColumns(node: INode): INode {
  const root = (hasColumns(node) ? node : XPath.firstChildNode(node)) ?? node;
  if (!hasColumns(root)) QVLog.error('Invalid grid config passed', GridColumns);
  const copy = XPath.clone(root)!;
  for (const key of ['permission', 'permissions']) {
    for (const column of XPath.getChildren(copy)) {
      const rule = XPath.string(column, `@${key}`);
      if (rule && !ClientPermissions.checkPermission(rule)) XPath.deleteNode(copy, 'column', key, rule);
    }
  }
  return copy;
}

/**
 * Header row of a grid. Raises "action" with a `HeaderAction`, and "change" when a column is shown or hidden.
 */
export class GridColumns extends EventCaller {
  readonly headers: DataGridColumnHeader[] = [];
  /** The visible columns, even if the header row is hidden. */
  visible: DataGridColumnHeader[] = [];
  /** The button above the scroll bar. */
  readonly button = new TButton();
  private _elements: INode[] = [];

  constructor(private readonly _grid: InteractiveContainer & GridLooks) {
    super();
    this.button.visible = false;
    this.button.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
  }

  override destructor(): void {
    for (const part of [...this.headers.splice(0), this.button]) part.destructor();
    this.visible = [];
    super.destructor();
  }

  build(config: INode, style: GridStyle): void {
    const { headers, _grid: grid } = this;
    this._elements = XPath.getChildren(config);
    for (const surplus of headers.splice(this._elements.length)) {
      surplus.removeEvents();
      surplus.removeFromParent();
      surplus.destructor();
    }
    this._elements.forEach((element, index) => {
      const header = (headers[index] ??= this.createHeader(style));
      header.selected = false;
      header.clear();
      header.action = DataGridColumnHeader.ACTION_SORT;
      ObjectUtils.applyAttributesToTarget(element, header, ['selected']);
      if (header.sorts) header.setDefaultSortVars();
      header.enabled = XPath.boolean(element, '@enabled', true);
      header.visibility.process(Visibility.SETTING, grid.headerVisible);
    });
    this.count();
  }

  /** The percentages of the visible columns in the configuration. */
  get declaredPercents(): number[] {
    return this.visible.map(header => XPath.number(this.elementOf(header), '@percentWidth', 0));
  }

  /** Sets the skins of headers and button. If there is a scroll bar, the button has the skin of that edge. */
  drawSkins(bars: Readonly<Padding> | null): void {
    const { _grid: grid, button } = this;
    const { theme, headerSkin: skin } = grid;
    const barSide = bars?.left ? '_left' : bars?.right ? '_right' : '';
    let buttonSkin = skin;
    this.count();
    for (const header of this.visible) {
      let ending = edgeEnding(grid, skin, header.index, this.visible.length);
      if (ending && ending === barSide) [buttonSkin, ending] = [skin + ending, ''];
      header.theme = theme;
      if (skin && grid.headerVisible && !XPath.exists(this.elementOf(header), '@skin')) {
        header.skin = skin + ending;
        if (ending && !QVStyleSheet.hasStyle(theme, `${skin}${ending}Text`)) header.format = `${skin}Text`;
        header.sortIconSkin = skin;
      }
    }
    const refresh = `${grid.skin}HeaderRefresh`;
    Object.assign(button, { theme, style: grid.style, skin: buttonSkin });
    if (grid.scrollBarButtonAction || grid.scrollBarButtonIcon) {
      button.icon = grid.scrollBarButtonIcon || (grid.hasSource(refresh) ? refresh : '');
    } else button.enabled = false;
    // Set skins before adding headers, because headers are drawn as soon as they are on the stage. Hidden
    // headers need no skin.
    if (!grid.headerVisible) return;
    for (const header of this.visible) if (!header.parent) grid.addElement(header);
  }

  private createHeader(style: GridStyle): DataGridColumnHeader {
    const header = new style.headerRenderer();
    header.style = this._grid.style;
    header.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    header.addEvent(SimpleCall.ENABLER, this.eventListenerEnabler, this);
    return header;
  }

  private elementOf(header: DataGridColumnHeader): INode | undefined {
    return this._elements[this.headers.indexOf(header)];
  }

  private count(): void {
    this.visible = this.headers.filter(
      ({ visibility }) =>
        visibility.value || (visibility.check(Visibility.CORE) && !visibility.check(Visibility.SETTING)),
    );
    this.visible.forEach((header, index) => (header.index = index));
  }

  private eventListenerEnabler(): void {
    this.count();
    this.callEvent(SimpleCall.CHANGE);
  }

  private eventListenerAction(_type: string, source: TButton, data: ActionData): void {
    this.callEvent(SimpleCall.ACTION, { source, data } satisfies HeaderAction);
  }
}
