// Requests that wait for their answer.
import type { INode } from '../../core/xml/INode';
import type { Network } from '../../net/connection/Network';
import { ErrorDataParser, type ErrorRecord } from '../../net/parsers/ErrorDataParser';

export interface Expected {
  /** Paths of the answer, and the texts that it must have there. */
  readonly where?: Readonly<Record<string, string>>;
  /** The answer also goes to the lobby's handlers and listeners. */
  readonly dispatch?: boolean;
  readonly refusal?: string;
}

/** Fails with the refusing element, or with a text when no answer came. Callers may ignore the outcome. */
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

/** The server's error, where that is why a request failed. */
export const refusalOf = (reason: unknown): ErrorRecord | undefined =>
  (reason as INode | undefined)?.$INode ? ErrorDataParser.parseError(reason as INode) : undefined;

/** Why a request failed, for the log. */
export function reasonText(reason: unknown): string {
  const error = refusalOf(reason);
  return error ? `${error.code} ${error.description}` : String(reason);
}
