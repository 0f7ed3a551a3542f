import { Interfaces } from '../../core/events/Interfaces';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import type { ActionData } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { CompositeComponent } from '../component/CompositeComponent';
import { ActionMixin } from '../mixins/ActionMixin';
import { MouseStateMixin } from '../mixins/MouseStateMixin';
import { ToggleMixin } from '../mixins/ToggleMixin';

/**
 * Composite cell that shows one row. Only reacts to touches if it has a row and isn't scrolling. Adds the row
 * to each action.
 */
export class CompositeCell extends ToggleMixin(MouseStateMixin(ActionMixin(CompositeComponent))) {
  /** The row. The description defines it as a property. */
  declare data: any;
  isLoading = false;
  rowIndex = -1;
  columnIndex = 0;
  private _scrolling = false;

  override configurate(): void {
    // The list changes the selection, not the cell.
    this.toggle = false;
    super.configurate();
    this.drawData(this.params.data);
  }

  startScrolling(): void {
    if (this._scrolling) return;
    this._scrolling = true;
    this._touchable = false;
    this.resetState();
  }

  stopScrolling(): void {
    if (!this._scrolling) return;
    this._scrolling = false;
    if (!this.params.data) return;
    this._touchable = true;
    this.updateState();
  }

  override async processMouseClick(data: ClickData): Promise<void> {
    await super.processMouseClick(data);
    if (this.action) await this.processClickAction();
  }

  async processClickAction(): Promise<void> {
    await this.generateActionEvent();
  }

  override prepareActionData(data: ActionData): ActionData {
    data.cell = this.params.data;
    return super.prepareActionData(data);
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    if (keys.has('data')) this.drawData(this.params.data);
  }

  /** Subclasses override this to calculate their own params from the row. */
  drawData(data: any): void {
    // Check the scrolling state, too, because new rows arrive while the list scrolls.
    this._touchable = Boolean(data) && !this._scrolling;
    this.params.isEmpty = ObjectUtils.isEmpty(data) || data.isWaitingForData === true;
    this.params.isLoading = false;
  }
}

Interfaces.mark(CompositeCell, 'ILoadingCell', 'IDataElement', 'ICell');
