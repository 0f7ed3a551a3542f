import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import type { Constructor } from '../../display/binding/SimpleDataRootMixin';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import type { CompositeComponent } from '../component/CompositeComponent';
import { CoreAction } from './CoreAction';

/** "internal" if the component has handled the action, "global" if the action is passed on to the owner. */
export type ActionResult = 'internal' | 'global';

const actionSource = (element: unknown) =>
  Interfaces.check(element, 'IActionElement') || Interfaces.check(element, 'IInteraction')
    ? Interfaces.cast(element, 'IEventCaller')
    : null;

/** Only logs the names of other fields, because their values may contain text that the player has typed. */
function dump({ action, subTargets = [], currentTarget, ...fields }: ActionData): string {
  return StringUtils.blockComments('action', {
    action,
    currentTarget: currentTarget && StringUtils.extractClassName(currentTarget),
    subTargets: subTargets.map(target => StringUtils.extractClassName(target)).join(', '),
    fields: Object.keys(fields).join(', '),
  });
}

/**
 * Mixin that raises the action of a component. Also passes on the actions of its elements, unless the
 * component handles them.
 */
export function ActionMixin<T extends Constructor<CompositeComponent>>(Base: T) {
  class ActionMixin extends Base {
    /** A name, which may be followed by "|" and a parameter. The description defines it as a property. */
    action = '';

    override destructor(): void {
      for (const element of this.elements.values()) {
        actionSource(element)?.removeEvent(SimpleCall.ACTION, this.eventListenerAction, this);
      }
      super.destructor();
    }

    override addComponent(component: object, name?: string, container?: string): void {
      actionSource(component)?.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
      super.addComponent(component, name, container);
    }

    override removeComponent(component: object): void {
      actionSource(component)?.removeEvent(SimpleCall.ACTION, this.eventListenerAction, this);
      super.removeComponent(component);
    }

    async eventListenerAction(_type: string, source: object, data: ActionData): Promise<void> {
      await this.generateActionEvent(data, source);
    }

    /**
     * Raises an action. The default is the action of the component. `source` is the element that has raised
     * the action.
     */
    async generateActionEvent(data: ActionData | string = this.action, source?: object): Promise<void> {
      let record = typeof data === 'string' ? ActionSupport.createAction(data) : data;
      if (source) record = ActionSupport.recallAction(record, source);
      if (!record) return;
      record = this.prepareActionData(record);
      const result = await this.processActionData(record);
      QVLog.info(`[action][mixin] Component action « ${record.action} », ${result}`, this);
      if (result === 'internal') return;
      if (AppInfo.debugLaunch) QVLog.info(`[action][mixin] Component propagate data${dump(record)}`, this);
      this.callEvent(SimpleCall.ACTION, record);
    }

    async processActionData(_data: ActionData): Promise<ActionResult> {
      return 'global';
    }

    /** Completes the action before it is processed. */
    prepareActionData(data: ActionData): ActionData {
      const bar = data.action.indexOf('|');
      if (bar >= 0 && data.action.startsWith(CoreAction.REDIRECT)) {
        data.url = data.action.slice(bar + 1);
        data.action = data.action.slice(0, bar);
      }
      return data;
    }

    /** Raises an event. If there is an action, also raises "<action>_<event>". */
    protected announce(type: string): void {
      this.callEvent(type);
      if (this.action)
        this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(`${this.action}_${type}`));
    }
  }

  Interfaces.mark(ActionMixin, 'IActionElement');
  return ActionMixin;
}
