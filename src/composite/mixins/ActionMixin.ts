import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import type { Constructor } from '../../display/binding/SimpleDataRootMixin';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import type { CompositeComponent } from '../component/CompositeComponent';
import { CoreAction } from './CoreAction';

/** Whether an action was handled inside the component, or goes on to its owner. */
export type ActionResult = 'internal' | 'global';

const actionSource = (element: unknown) =>
  Interfaces.check(element, 'IActionElement') || Interfaces.check(element, 'IInteraction')
    ? Interfaces.cast(element, 'IEventCaller')
    : null;

/** Other fields are only named: they may hold what the player typed. */
function dump({ action, subTargets = [], currentTarget, ...fields }: ActionData): string {
  return StringUtils.blockComments('action', {
    action,
    currentTarget: currentTarget && StringUtils.extractClassName(currentTarget),
    subTargets: subTargets.map(target => StringUtils.extractClassName(target)).join(', '),
    fields: Object.keys(fields).join(', '),
  });
}

/** Raises the component's own action, and passes on those of its elements that it doesn't handle itself. */
export function ActionMixin<T extends Constructor<CompositeComponent>>(Base: T) {
  class ActionMixin extends Base {
    /** A name, or a name and a parameter joined by "|". The description declares it as a property. */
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

    /** Without data, the own action. The source is the element that the action came from. */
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

    /** Completes the record before it is processed. */
    prepareActionData(data: ActionData): ActionData {
      const bar = data.action.indexOf('|');
      if (bar >= 0 && data.action.startsWith(CoreAction.REDIRECT)) {
        data.url = data.action.slice(bar + 1);
        data.action = data.action.slice(0, bar);
      }
      return data;
    }

    /** Raises an event, and with an own action also "<action>_<event>". */
    protected announce(type: string): void {
      this.callEvent(type);
      if (this.action)
        this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(`${this.action}_${type}`));
    }
  }

  Interfaces.mark(ActionMixin, 'IActionElement');
  return ActionMixin;
}
