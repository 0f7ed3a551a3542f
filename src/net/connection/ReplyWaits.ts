import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

/**
 * Selects an answer. `nodeName` is an element name, or several joined with "|". Each other entry is a path, such as
 * "@id", with a text that the answer must contain there.
 */
export interface ResponseCondition {
  readonly nodeName: string;
  readonly [path: string]: string | number;
}

/** The conditions for the answer to a request and for its refusal. */
export interface ResponseChecker {
  readonly resolveCondition: ResponseCondition;
  readonly rejectCondition: ResponseCondition;
}

interface ReplyWait {
  readonly resolve: (element: INode) => void;
  readonly reject: (reason: unknown) => void;
  readonly noBroadcast: boolean;
  deadline: number;
}

const RESPONSE_TIMEOUT_MS = 5000;
const PULSE_MS = 500;

/** The requests that wait for an answer, in the order of sending. */
export class ReplyWaits {
  private readonly _waits = new Map<ResponseChecker, ReplyWait>();
  private _pulse: ReturnType<typeof setInterval> | undefined;
  private _lastPulse = 0;

  add(checker: ResponseChecker, noBroadcast: boolean): Promise<INode> {
    return new Promise((resolve, reject) => {
      this.skipStandstill();
      this._pulse ??= setInterval(() => this.skipStandstill(), PULSE_MS);
      const deadline = performance.now() + RESPONSE_TIMEOUT_MS;
      this._waits.set(checker, { resolve, reject, noBroadcast, deadline });
    });
  }

  /** Settles the requests that the element answers. Returns true if no listener may see the element. */
  take(element: INode): boolean {
    if (!this._waits.size) return false;
    this.skipStandstill();
    const now = performance.now();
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
    if (!this._waits.size) this.clear();
    return taken;
  }

  fail(reason: string): void {
    const waits = [...this._waits.values()];
    this.clear();
    for (const wait of waits) wait.reject(reason);
  }

  clear(): void {
    this._waits.clear();
    clearInterval(this._pulse);
    this._pulse = undefined;
  }

  /**
   * Extends the time limits after the page was frozen: answers may have arrived, but weren't read. This happens on
   * slow phones when a new screen opens.
   */
  private skipStandstill(): void {
    const now = performance.now();
    const stood = Math.max(now - this._lastPulse - PULSE_MS, 0);
    this._lastPulse = now;
    for (const wait of this._waits.values()) wait.deadline += stood;
  }
}

/** True if an element fulfils the condition. A part of the text is enough: "12" matches the id "123". */
function checkResponseCheckerCondition(element: INode, condition: ResponseCondition | undefined): boolean {
  if (!condition) return false;
  const { nodeName, ...texts } = condition;
  if (!nodeName.split('|').includes(XPath.nodeName(element))) return false;
  return Object.entries(texts).every(([path, text]) => XPath.string(element, path).includes(String(text)));
}
