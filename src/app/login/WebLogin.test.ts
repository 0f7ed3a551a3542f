// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import { WindowMessageService } from '../../shell/web/WindowMessageService';
import { WebLogin } from './WebLogin';

it("sends the code of the operator's login page only to the server of this page", async () => {
  const source = { close() {} };
  // This object isn't a FullscreenWebView, so open() takes the window path, which compares each
  // message's source with this very object.
  vi.spyOn(UrlNavigator, 'open').mockResolvedValue(source);
  const actionLogin = vi.fn();
  CoreRestConfig.BASE = 'https://own';
  await new WebLogin({ actionLogin, actionCaptcha() {} }).open('login');
  const told = ['https://typed', 'https://own'].map(server => {
    CoreRestConfig.BASE = server;
    WindowMessageService.instance.callEvent('action', { action: 'AUTH', otp: '1', source });
    return actionLogin.mock.calls.length;
  });
  expect(told).toEqual([0, 1]);
});
