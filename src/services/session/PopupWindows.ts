import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { StringUtils } from '../../core/utils/StringUtils';
import { PopupWindowType } from '../../net/vocabulary/web/PopupWindowType';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import type { PopupWindow } from '../rest/answers';

const KEY = 'CLIENT.POPUP_WINDOWS';
const REDIRECT_PATH = /\/client-redirect(?:\/|$)/;

let instance: PopupWindows | undefined;

/**
 * The operator's web pages, and how each one opens. Uses the list of the last run until the server answers.
 */
export class PopupWindows {
  static readonly KEY = KEY;

  private readonly _windows = new Map<string, PopupWindow>();

  static get instance(): PopupWindows {
    return (instance ??= new PopupWindows());
  }

  constructor() {
    try {
      const stored = JSON.parse(AppSettings.string(KEY, '{}')) as Record<string, PopupWindow>;
      for (const [id, record] of Object.entries(stored)) if (record) this._windows.set(id, record);
    } catch {
      this._windows.clear();
    }
    this.log('storage');
  }

  parse(list: readonly Partial<PopupWindow>[] | null | undefined): void {
    this._windows.clear();
    for (const { id, frame: _theirs, ...fields } of list ?? []) {
      if (!id) continue;
      const frame = frameOf(!!fields.supportedIframe);
      this._windows.set(id, { id, ...fields, ...(frame && { frame }) });
    }
    AppSettings.setRecord(KEY, JSON.stringify(Object.fromEntries(this._windows)));
    this.log('web');
  }

  getPopupById(id: string): PopupWindow | undefined {
    return this._windows.get(id);
  }

  /**
   * Returns the record of the page that an address belongs to. Addresses of other hosts have none, even if
   * they look similar.
   */
  getPopupByUrl(url: string): PopupWindow | undefined {
    const address = parseAddress(url);
    if (!address) return undefined;
    const redirects = REDIRECT_PATH.test(address.pathname) && this.isOperatorAddress(url);
    const target = redirects ? /to=([^&]*)/i.exec(url)?.[1] : undefined;
    return (
      (target === undefined ? undefined : this._windows.get(target)) ??
      [...this._windows.values()].find(record => liesUnder(address, parseAddress(record.url)))
    );
  }

  /**
   * True if an address has the origin of the server or of one of its pages. Only these may get the player's
   * tokens.
   */
  isOperatorAddress(url: string): boolean {
    const origin = parseAddress(url)?.origin;
    const own = [CoreRestConfig.BASE, ...Array.from(this._windows.values(), record => record.url)];
    return !!origin && own.some(other => parseAddress(other)?.origin === origin);
  }

  toString(): string {
    return '[- PopupWindows -]';
  }

  private log(source: string): void {
    const title = `[${source}][session] Client Popup Window`;
    QVLog.info(StringUtils.blockComments(title, Object.fromEntries(this._windows)), this);
  }
}

function frameOf(embeddable: boolean): PopupWindowType | undefined {
  if (embeddable && !(AppInfo.isContainer3D && AppInfo.os('ios'))) return PopupWindowType.IFRAME;
  return AppInfo.isContainer3D ? PopupWindowType.IN_APP : undefined;
}

/** Relative addresses belong to the server. */
function parseAddress(url: string | undefined): URL | undefined {
  try {
    const address = url ? new URL(url, CoreRestConfig.BASE || undefined) : undefined;
    return address?.origin === 'null' ? undefined : address;
  } catch {
    return undefined;
  }
}

/** "/cashier" covers "/cashier/in" and "/cashier?a", but not "/cashiers". */
function liesUnder(address: URL, prefix: URL | undefined): boolean {
  if (address.origin !== prefix?.origin) return false;
  const [whole, start] = [address, prefix].map(url => url.pathname + url.search + url.hash) as [
    string,
    string,
  ];
  return (
    whole.startsWith(start) && (/[/?&=#]$/.test(start) || /^(?:[/?&#]|$)/.test(whole.slice(start.length)))
  );
}
