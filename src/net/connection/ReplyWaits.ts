import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

/**
 * Which answer is meant: `nodeName` is an element name, or several joined by "|"; every other entry is a path, such as
 * "@id", and a text that the answer has there.
 */
export interface ResponseCondition {
  readonly nodeName: string;
  readonly [path: string]: string | number;
}

/** Which answers fulfil a request and which ones refuse it. */
export interface ResponseChecker {
  readonly resolveCondition: ResponseCondition;
  readonly rejectCondition: ResponseCondition;
}

interface ReplyWait {
  readonly resolve: (element: INode) => void;
  readonly reject: (reason: unknown) => void;
  readonly noBroadcast: boolean;
  readonly deadline: number;
}

const RESPONSE_TIMEOUT_MS = 5000;

/** The requests that wait for a reply, in the order in which they were sent. */
export class ReplyWaits {
  private readonly _waits = new Map<ResponseChecker, ReplyWait>();

  add(checker: ResponseChecker, noBroadcast: boolean): Promise<INode> {
    return new Promise((resolve, reject) => {
      const deadline = Date.now() + RESPONSE_TIMEOUT_MS;
      this._waits.set(checker, { resolve, reject, noBroadcast, deadline });
    });
  }

  /** Settles the waits that the element answers. True when one of them keeps it from everybody else. */
  take(element: INode): boolean {
    const now = Date.now();
    let taken = false;
    for (const [checker, wait] of this._waits) {
      const resolved = checkResponseCheckerCondition(element, checker.resolveCondition);
      if (resolved || checkResponseCheckerCondition(element, checker.rejectCondition)) {
        if (resolved) wait.resolve(element);
        else wait.reject(element);
        taken ||= wait.noBroadcast;
      } else if (wait.deadline < now) {
        wait.reject(`Promise ${checker.resolveCondition?.nodeName} rejected by timeout`);
      } else continue;
      this._waits.delete(checker);
    }
    return taken;
  }

  fail(reason: string): void {
    const waits = [...this._waits.values()];
    this._waits.clear();
    for (const wait of waits) wait.reject(reason);
  }

  clear(): void {
    this._waits.clear();
  }
}

/** The texts need only be contained: "12" matches the id "123". */
function checkResponseCheckerCondition(element: INode, condition: ResponseCondition | undefined): boolean {
  if (!condition) return false;
  const { nodeName, ...texts } = condition;
  if (!nodeName.split('|').includes(XPath.nodeName(element))) return false;
  return Object.entries(texts).every(([path, text]) => XPath.string(element, path).includes(String(text)));
}
