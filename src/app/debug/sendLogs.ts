import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { NetworkServices } from '../../services/NetworkServices';
import type { SupportForm } from '../../services/support/SupportService';

/**
 * Sends the logs to support and calls `done` with the result. Clearing the returned subscriptions doesn't
 * stop the sending.
 */
export function sendLogs(
  form: SupportForm,
  initiator: string,
  done: (failure?: string) => void,
): Subscriptions {
  const answer = new Subscriptions();
  answer.on(NetworkServices.support, {
    [SimpleCall.COMPLETE]: () => (answer.clear(), done()),
    [SimpleCall.CANCEL]: (_type, _support, text: string | null) => (answer.clear(), done(text ?? '')),
  });
  void NetworkServices.support.send(form, initiator);
  return answer;
}
