import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';

/** What an "action" event carries; the raiser may add fields of its own. */
export interface ActionData {
  /** An action name, by convention followed by "|" and a parameter. */
  action: string;
  /** The components that the action passed through, the latest first. */
  subTargets?: object[];
  /** The component where it began. */
  currentTarget?: object;
  [field: string]: unknown;
}

export class ActionSupport {
  static createAction(action: string | null | undefined, subTarget?: object | null): ActionData | undefined {
    if (!action) return undefined;
    return subTarget ? { action, subTargets: [subTarget], currentTarget: subTarget } : { action };
  }

  /** A copy of the action for the next owner up, with this component put first in its way. */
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

/** Display objects have owners and parents, which would never end. */
function asText(key: string, value: unknown): unknown {
  const plain = !key || typeof value !== 'object' || value === null || Array.isArray(value);
  return plain || Object.getPrototypeOf(value) === Object.prototype ? value : String(value);
}
