/*
 * Turns events, errors, timings and campaign data into calls of the page's `gtag` function. The
 * public methods build a parameter object and pass it to `send`, which drops it while `created` is
 * false and otherwise logs it, if there is a log line, before the call. Campaign data takes a
 * longer path: `sendCampaign` reads the query of an address, renames the known parameters and
 * sends nothing if none is found. The format methods only build label texts and send nothing.
 */
import { QVLog } from '../log/QVLog';

type Parameters = Record<string, unknown>;

declare global {
  /** Function of the web analytics tag, if the page has one. */
  var gtag: ((command: 'event', name: string, parameters: Record<string, unknown>) => void) | undefined;
}

/** Fields of the campaign events, with the page parameters that they come from. */
const DIMENSIONS = {
  dimension1: 'utm_source',
  dimension2: 'utm_campaign',
  dimension3: 'utm_content',
  dimension4: 'utm_medium',
};

/**
 * Sent field on the left, page parameter on the right: `utm_id=5` becomes `campaignId: '5'`.
 */
const CAMPAIGN = {
  campaignName: 'utm_campaign',
  campaignSource: 'utm_source',
  campaignMedium: 'utm_medium',
  campaignKeyword: 'utm_term',
  campaignContent: 'utm_content',
  campaignId: 'utm_id',
};

/**
 * Error codes are texts here, and the comparison is strict.
 */
const ERROR_LOGIN_ATTEMPTS = '1014';
/**
 * Together with the "][" between the parts, the two limits keep a label within 9 + 2 + 98 = 109
 * characters.
 */
const MAX_CODE_LENGTH = 9;
const MAX_MESSAGE_LENGTH = 98;

/** Sends events to the web analytics tag of the page. */
export class GATracker {
  static readonly GA_ACTION_BACK_SYS = 'Back System';
  static readonly GA_ACTION_BACK_INT = 'Back Interface';
  static readonly GA_ACTION_REGISTER = 'Register';
  static readonly GA_ACTION_SHOW_ERROR = 'Show Server Error';
  static readonly GA_ACTION_UNCAUGHT_ERROR = 'Show Uncaught Error';
  static readonly GA_ACTION_SKIP = 'Skip';
  static readonly GA_ACTION_SHOW_MESSAGE_MAKE_DEPOSIT = 'ShowMessageMakeDeposit';
  static readonly GA_ACTION_SHOW_MESSAGE_BUY_CHIPS = 'ShowMessageBuyChips';
  static readonly GA_CATEGORY_SERVER_ERROR = 'Server Error';
  static readonly GA_CATEGORY_CONNECTION = 'Connection';
  static readonly GA_CATEGORY_SCREEN_ACTION = 'Screen Action';
  static readonly GA_CATEGORY_DIALOG_ACTION = 'Dialog Action';
  static readonly GA_CATEGORY_MENU_ACTION = 'Menu Action';
  static readonly GA_CATEGORY_PAGE_ACTION = 'Page Action';
  static readonly GA_CATEGORY_TABLE_ACTION = 'Table Action';
  static readonly GA_CATEGORY_SEAT_ACTION = 'Seat Action';
  static readonly GA_CATEGORY_GAME_ACTION = 'Game Action';
  static readonly GA_CATEGORY_UNCAUGHT_ERROR = 'Uncaught Error';
  static readonly GA_CATEGORY_LOGIN_ERROR = 'Login Error';
  static readonly GA_CATEGORY_GAME_ACTIONS = 'GameActions';
  static readonly GA_CATEGORY_SYSTEM_SCREEN = 'SystemScreen';
  static readonly GA_CATEGORY_GAME_APP = 'GameApp';
  static readonly GA_LABEL_INIT = 'Init';
  static readonly GA_LABEL_TUTORIAL = 'Tutorial';
  static readonly GA_TIMING_GAME_SESSION = 'Open Game Session';
  static readonly GA_TIMING_APPLICATION_COMPLETE = 'Application Complete';
  static readonly GA_TIMING_RESOURCE_LOADING = 'Resource Loading';
  static readonly GA_TIMING_INIT_CORE_RESOURCES = 'Init Core Classes';
  static readonly GA_TIMING_TUTORIAL = 'Tutorial';
  static readonly GA_TIMING_FPS = 'FPS';

  static readonly version = '4.0';

  /** True if the build has an analytics id. Set at start-up. Nothing is sent while it is false. */
  static created = false;

  /**
   * The log line is built before `send` checks `created`, so the parameters must be convertible to
   * JSON even while nothing is sent.
   */
  static track(name: string, parameters: Parameters = {}): void {
    send(name, parameters, `GTAG track ${name}: ${JSON.stringify(parameters)}`);
  }

  /**
   * An empty label is left out, but a value of 0 is kept, because only null and undefined count as
   * missing.
   */
  static trackEvent(eventCategory: string, eventAction: string, label?: string, value?: number | null): void {
    const parameters = {
      eventCategory,
      eventAction,
      ...(label && { eventLabel: label }),
      ...(value != null && { eventValue: value }),
    };
    send('event', parameters, `GTAG track event: ${JSON.stringify(parameters)}`);
  }

  static trackException(exDescription: string, exFatal = false): void {
    send('exception', { exDescription, exFatal }, `GTAG track exception: ${exDescription}`);
  }

  /**
   * The timing value is always sent, even 0. An empty name or label is left out.
   */
  static trackTiming(timingCategory: string, timingValue: number, name?: string, label?: string): void {
    const parameters = {
      timingCategory,
      timingValue,
      ...(name && { timingVar: name }),
      ...(label && { timingLabel: label }),
    };
    send('timing', parameters, `GTAG track timing: ${JSON.stringify(parameters)}`);
  }

  static setDimensions(address: string): void {
    try {
      sendCampaign('dimensions', DIMENSIONS, address);
    } catch {
      // Errors are only logged: campaign data is not important enough for more.
    }
  }

  static setCampaignParams(address: string): void {
    try {
      sendCampaign('campaign', CAMPAIGN, address);
    } catch (error) {
      QVLog.info(String(error), GATracker);
    }
  }

  /** Returns the parameters of an address without decoding them. */
  static urlParams(address: string): Record<string, string> {
    // The fragment is cut off first, so a "?" behind "#" doesn't start a query. An address without
    // a query gives an empty text and, in the end, an empty object.
    const query = address.split('#')[0]!.split('?')[1] ?? '';
    const pairs = query.split('&').map(pair => pair.split('='));
    // Entries without a name are dropped, and a name without "=" gets an empty text. If a name is
    // repeated, its last value wins.
    return Object.fromEntries(pairs.filter(([name]) => name).map(([name, value = '']) => [name!, value]));
  }

  /** Returns a label with the code and the message of an error. */
  static formatErrorForGA(code?: string | null, message?: string | null): string {
    // This code has a fixed label, whatever the message says.
    if (code === ERROR_LOGIN_ATTEMPTS) return 'Number of unsuccessful logins has been exceeded';
    try {
      const parts: string[] = [];
      // Each part is shortened on its own, so a long message can't push out the code.
      if (code) parts.push(GATracker.formatString(code, MAX_CODE_LENGTH));
      if (message) parts.push(GATracker.formatString(message, MAX_MESSAGE_LENGTH));
      return parts.join('][');
    } catch (error) {
      QVLog.info(String(error), GATracker);
      return '';
    }
  }

  /** Shortens a text, then removes its tags and all characters that labels don't need. */
  static formatString(text: string, length = 0): string {
    // A length of 0 means no limit. Cutting comes before the cleaning, so the result may be
    // shorter than the limit. A character counts as a letter if its lower and upper case differ:
    // "Ü" stays, while "#" and "!" go. Spreading the text keeps surrogate pairs together, so the
    // filter sees whole characters.
    return [...(length ? text.slice(0, length) : text).replace(/<[^>]+>/g, '')]
      .filter(char => char.toLowerCase() !== char.toUpperCase() || /[ .,0-9)(:;_|/]/.test(char))
      .join('');
  }

  static toString(): string {
    return '[- GATracker -]';
  }
}

/**
 * The one place that checks `created`, so new tracking methods should send through it. Without
 * `line` the event isn't logged.
 */
function send(name: string, parameters: Parameters, line?: string): void {
  if (!GATracker.created) return;
  if (line) QVLog.info(line, GATracker);
  // The function is looked up for each event. Events sent before the page has its tag are not kept
  // for later.
  globalThis.gtag?.('event', name, parameters);
}

function sendCampaign(name: string, members: Readonly<Record<string, string>>, address: string): void {
  const params = GATracker.urlParams(address);
  // A parameter with an empty value still counts as found. Values are passed on as they stand in
  // the address, still encoded.
  const found = Object.entries(members).filter(([, param]) => param in params);
  if (!found.length) return;
  const parameters = Object.fromEntries(found.map(([member, param]) => [member, params[param]]));
  send(name, { hitType: 'pageview', ...parameters });
}
