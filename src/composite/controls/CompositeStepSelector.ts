import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { IList } from '../../core/lists/IList';
import type { ActionData } from '../../display/objects/ActionSupport';
import { CompositeComponent } from '../component/CompositeComponent';
import { ActionMixin } from '../mixins/ActionMixin';
import { MouseStateMixin } from '../mixins/MouseStateMixin';
import { drawSelectedItem } from './selection';
import { hasAny } from './share';

const STEPS = new Map([
  ['plus', 1],
  ['minus', -1],
]);

/**
 * Selects the next or previous item of a list with the actions "plus" and "minus" of its buttons. Raises
 * "change" and "<action>_change".
 */
export class CompositeStepSelector extends ActionMixin(MouseStateMixin(CompositeComponent)) {
  /** The description defines these as properties. */
  declare dataProvider: IList | null;
  declare selectedIndex: number;
  declare selectedItem: unknown;

  override configurate(): void {
    super.configurate();
    drawSelectedItem(this.params, undefined);
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    if (hasAny(keys, 'dataProvider', 'selectedIndex')) drawSelectedItem(this.params, undefined);
  }

  /** Actions of elements aren't passed on. */
  override async eventListenerAction(_type: string, _source: object, { action }: ActionData): Promise<void> {
    const { params } = this;
    const index = params.selectedIndex + (STEPS.get(action) ?? NaN);
    if (!(index >= 0 && index < params.dataProvider?.length)) return;
    params.selectedIndex = index;
    this.announce(SimpleCall.CHANGE);
  }
}

Interfaces.mark(CompositeStepSelector, 'IDataSelector');
