import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';

/** Data of an "action" event. The sender may add more fields. */
export interface ActionData {
  /** The name of the action. It may be followed by "|" and a parameter. */
  action: string;
  /** The components that have passed the action on, the last one first. */
  subTargets?: object[];
  /** The component that raised the action first. */
  currentTarget?: object;
  [field: string]: unknown;
}

export class ActionSupport {
  static createAction(action: string | null | undefined, subTarget?: object | null): ActionData | undefined {
    if (!action) return undefined;
    return subTarget ? { action, subTargets: [subTarget], currentTarget: subTarget } : { action };
  }

  /** Returns a copy of the action for the next owner, with this component added to `subTargets`. */
  static recallAction(
    data: ActionData | null | undefined,
    subTarget: object | null | undefined,
    newAction?: string,
  ): ActionData | undefined {
    if (!data || !subTarget) {
      const sender = subTarget ? StringUtils.extractClassName(subTarget) : '';
      QVLog.error(
        `Action recreate error:\n  subTarget: ${sender}\n  data: ${JSON.stringify(data, asText)}`,
        ActionSupport,
      );
      return undefined;
    }
    const subTargets = [subTarget, ...(data.subTargets ?? [])];
    return { ...data, action: newAction || data.action, subTargets, currentTarget: subTargets.at(-1)! };
  }
}

/** Converts display objects to text, because their references to parents would never end. */
function asText(key: string, value: unknown): unknown {
  const plain = !key || typeof value !== 'object' || value === null || Array.isArray(value);
  return plain || Object.getPrototypeOf(value) === Object.prototype ? value : String(value);
}
