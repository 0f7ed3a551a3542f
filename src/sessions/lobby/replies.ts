// Requests that wait for their answer.
import type { INode } from '../../core/xml/INode';
import type { Network } from '../../net/connection/Network';
import { ErrorDataParser, type ErrorRecord } from '../../net/parsers/ErrorDataParser';

export interface Expected {
  /** Texts that the answer must have, by path. */
  readonly where?: Readonly<Record<string, string>>;
  /** True if the lobby's handlers and listeners also get the answer. */
  readonly dispatch?: boolean;
  readonly refusal?: string;
}

/**
 * Sends a request and waits for its answer. Rejects with the element of the refusal, or with a text if no answer
 * arrived. Callers may ignore the promise.
 */
export function ask(
  network: Pick<Network, 'sendAsync'>,
  text: string,
  answer: string,
  { where, dispatch = false, refusal = 'Error' }: Expected = {},
): Promise<INode> {
  const checker = {
    resolveCondition: { ...where, nodeName: answer },
    rejectCondition: { nodeName: refusal },
  };
  const reply = network.sendAsync(text, null, checker, !dispatch);
  reply.catch(() => undefined);
  return reply;
}

/** Returns the server's error if that made a request fail. */
export const refusalOf = (reason: unknown): ErrorRecord | undefined =>
  (reason as INode | undefined)?.$INode ? ErrorDataParser.parseError(reason as INode) : undefined;

/** Returns the reason of a failed request, for the log. */
export function reasonText(reason: unknown): string {
  const error = refusalOf(reason);
  return error ? `${error.code} ${error.description}` : String(reason);
}
