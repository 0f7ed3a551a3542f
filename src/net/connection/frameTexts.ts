import { AppInfo } from '../../core/environment/AppInfo';
import { StringUtils } from '../../core/utils/StringUtils';

/** The attributes of a request; null and undefined ones are left out. Texts are escaped by the caller. */
export type RequestParams = Readonly<Record<string, string | number | boolean | null | undefined>>;

const LARGE_FRAME = 2000;

/** What must not reach the log, which players send to the support. */
const SECRETS = ['password', 'sessionId', 'deviceToken'];
const SECRET_ATTRIBUTES = new RegExp(`\\s+(?:${SECRETS.join('|')})\\s*=\\s*(?:"[^"]*"|'[^']*')`, 'g');

/** The text of a frame. Without parameters the request may be a whole element already. */
export function requestText(request: string, params?: RequestParams | null): string {
  if (!params) return request.startsWith('<') ? request : `<${request}/>`;
  let text = `<${request}`;
  for (const [name, value] of Object.entries(params)) if (value != null) text += ` ${name}="${value}"`;
  return `${text}/>`;
}

export const withoutSecrets = (text: string): string => text.replace(SECRET_ATTRIBUTES, '');

/** A request that didn't go out, for the log. */
export function requestNote(request: string, params?: RequestParams | null): string {
  const shown =
    params && Object.fromEntries(Object.entries(params).filter(([name]) => !SECRETS.includes(name)));
  return `${withoutSecrets(request)} with params: ${JSON.stringify(shown ?? null)}`;
}

/** An address, or a text that holds one, without the one-time token. */
export const withoutToken = (text: string): string =>
  text.replace(/&otp=[^&#\s'"]*/g, '').replace(/\?otp=[^&#\s'"]*&?/g, '?');

/** A frame that came, for the log: without pictures, and outside debugging without the bulk of large elements. */
export function receivedNote(text: string, paused: boolean, simplified: readonly string[]): string {
  const marks = paused ? ['paused'] : [];
  const captcha = text.length > LARGE_FRAME ? text.indexOf('CaptchaState') : -1;
  if (captcha >= 0) {
    marks.push('hidden');
    text = text.slice(0, captcha) + text.slice(captcha).replace(/>[^<]+/, '>long data');
  }
  if (!AppInfo.debugDomain && !AppInfo.debugLaunch) text = StringUtils.simplifyLargeXML(text, simplified);
  const title = marks.length ? `Data [${marks.join(', ')}]` : 'Data';
  return StringUtils.blockComments(title, text);
}
