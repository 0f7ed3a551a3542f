import { AppInfo } from '../../core/environment/AppInfo';
import { StringUtils } from '../../core/utils/StringUtils';

/** The attributes of a request. Null and undefined ones are omitted. Callers must escape the texts. */
export type RequestParams = Readonly<Record<string, string | number | boolean | null | undefined>>;

const LARGE_FRAME = 2000;

/** Attributes that must not be in the log, because players send the log to support. */
const SECRETS = ['password', 'sessionId', 'deviceToken'];
const SECRET_ATTRIBUTES = new RegExp(`\\s+(?:${SECRETS.join('|')})\\s*=\\s*(?:"[^"]*"|'[^']*')`, 'g');

/** Returns the text of a frame. Without parameters, the request may already be a complete element. */
export function requestText(request: string, params?: RequestParams | null): string {
  if (!params) return request.startsWith('<') ? request : `<${request}/>`;
  let text = `<${request}`;
  for (const [name, value] of Object.entries(params)) if (value != null) text += ` ${name}="${value}"`;
  return `${text}/>`;
}

export const withoutSecrets = (text: string): string => text.replace(SECRET_ATTRIBUTES, '');

/** Returns a log text for a request that wasn't sent. */
export function requestNote(request: string, params?: RequestParams | null): string {
  const shown =
    params && Object.fromEntries(Object.entries(params).filter(([name]) => !SECRETS.includes(name)));
  return `${withoutSecrets(request)} with params: ${JSON.stringify(shown ?? null)}`;
}

/** Removes the one-time token from an address, or from a text that contains one. */
export const withoutToken = (text: string): string =>
  text.replace(/&otp=[^&#\s'"]*/g, '').replace(/\?otp=[^&#\s'"]*&?/g, '?');

/** Returns a log text for a received frame, without pictures. Outside debugging, large elements are shortened. */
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
