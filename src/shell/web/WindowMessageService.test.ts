// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { SimpleCall } from '../../core/events/SimpleCall';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import { WindowMessageService } from './WindowMessageService';

// `undefined` reaches the service as an empty origin, and "null" is the text that browsers send
// for a hidden one. Neither is an absolute address.
it.each([
  ['the operator', 'https://poker.example', true],
  ['another site that the window has moved on to', 'https://evil.example', false],
  ['a page that hides its origin', 'null', false],
  ["a phone's browser that names none", undefined, false],
])('a login from the window of %s is accepted: %s', (_whose, origin, taken) => {
  for (const stream of ['log', 'warn'] as const) vi.spyOn(console, stream).mockReturnValue();
  CoreRestConfig.BASE = 'https://poker.example';
  const opened = new EventTarget();
  const hear = vi.fn();
  // All cases share this one instance, so the listener has to be removed at the end of each.
  const bus = WindowMessageService.instance;
  bus.registerNativeWindow(opened);
  bus.addEvent(SimpleCall.ACTION, hear);
  const say = (data: string) => opened.dispatchEvent(Object.assign(new Event('message'), { data, origin }));
  say('{"action":"AUTH","otp":"1"}');
  say('{"action":"OPEN_LINK","data":"/go/help"}');
  bus.removeEvent(SimpleCall.ACTION, hear);
  // Dispatching is synchronous, so both messages have arrived. "OPEN_LINK" passes from any origin,
  // because only the login actions are tied to the operator.
  expect(hear.mock.calls.map(([, , { action }]) => action)).toEqual([
    ...(taken ? ['AUTH'] : []),
    'OPEN_LINK',
  ]);
});
