/*
 * Routes analytics events to one of two services. `track`, `trackException` and `trackTiming` ask
 * the private `service` getter, which prefers the push service inside the container and otherwise
 * takes `GATracker`. `trackEventFB` and `trackEventGA` are each tied to one service and have no
 * fallback. The choice is made anew on each call from `AppInfo.isContainer3D` and `fcmService`, so
 * nothing needs to be restarted when these change.
 */
import { AppInfo } from '../environment/AppInfo';
import { GATracker } from './GATracker';

type Parameters = Record<string, unknown>;

/** Push service, which also forwards analytics events inside the phone container. */
export interface PushAnalytics {
  track(name: string, parameters?: Parameters): void;
  trackException(description: string, fatal?: boolean): void;
  trackTiming(category: string, milliseconds: number, name?: string, label?: string): void;
  /**
   * Has no counterpart in `GATracker`, which is why the type of the `service` getter leaves it
   * out.
   */
  formatActionParams(action: string, control?: unknown): Parameters;
}

/**
 * Sends analytics events to the available service: the container's push service or the page's analytics tag.
 */
export class AnalyticsManager {
  /**
   * These texts are passed on as they stand, so a changed value reaches the reports as a different
   * name.
   */
  static readonly FB_ACTION_PAGE_ACTION = 'page_action';
  static readonly FB_ACTION_DIALOG_ACTION = 'dialog_action';
  static readonly FB_ACTION_MENU_ACTION = 'menu_action';
  static readonly FB_ACTION_SCREEN_ACTION = 'screen_action';
  static readonly FB_ACTION_TABLE_ACTION = 'table_action';
  static readonly FB_ACTION_SERVER_ERROR = 'server_error';
  static readonly FB_ACTION_SHOW_NOTIFICATION = 'show_notification';
  static readonly FB_ACTION_HIDE_NOTIFICATIONS = 'hide_notifications';
  static readonly FB_ACTION_CLICK_NOTIFICATION = 'click_notification';
  static readonly FB_ACTION_CLICK_LINK_NOTIFICATION = 'click_link_notification';
  static readonly FB_ACTION_ORIENTATION = 'orientation_event';
  static readonly FB_PARAM_ITEM_ID = 'item_id';
  static readonly FB_CUSTOM_PARAM_ACTION = 'action';
  static readonly FB_CUSTOM_PARAM_SCREEN_ID = 'screen_id';
  static readonly FB_CUSTOM_PARAM_ERROR_CODE = 'error_code';
  static readonly FB_CUSTOM_PARAM_ERROR_MESSAGE = 'error_message';
  static readonly FB_CUSTOM_PARAM_DIALOG_ID = 'dialog_id';
  static readonly FB_CUSTOM_PARAM_SELECTED = 'selected';
  static readonly FB_CUSTOM_PARAM_LABEL = 'label';
  static readonly FB_ACTION_LOGIN_ERROR = 'login_error';
  static readonly FB_ACTION_CREATE_ACCOUNT_LICENSE_SUCCESS = 'create_account_license_success';
  static readonly FB_ACTION_CREATE_ACCOUNT_LICENSE_FAILED = 'create_account_license_failed';
  static readonly FB_ACTION_CREATE_ACCOUNT_COMPLETE = 'create_account_complete';
  static readonly FB_ACTION_CREATE_ACCOUNT_ERROR = 'create_account_error';
  static readonly FB_ACTION_CREATE_ACCOUNT_CONFIG_SUCCESS = 'create_account_config_success';
  static readonly FB_ACTION_CREATE_ACCOUNT_CONFIG_FAILED = 'create_account_config_failed';
  static readonly FB_ACTION_CREATE_ACCOUNT_VALIDATION_SUCCESS = 'create_account_validation_success';
  static readonly FB_PARAM_ITEM_NAME = 'item_name';
  static readonly FB_PARAM_ITEM_SHORTID = 'shortId';
  /**
   * Some of these texts, such as "Page Action" and "Server Error", also exist in `GATracker`. The
   * two lists are independent, so a change here doesn't reach the other one.
   */
  static readonly GA_CATEGORY_PAGE_ACTION = 'Page Action';
  static readonly GA_CATEGORY_DIALOG_ACTION = 'Dialog Action';
  static readonly GA_CATEGORY_MENU_ACTION = 'Menu Action';
  static readonly GA_CATEGORY_SUBSCREEN_ACTION = 'SubScreen Action';
  static readonly GA_CATEGORY_TABLE = 'Table';
  static readonly GA_CATEGORY_SYSTEM = 'System';
  static readonly GA_CATEGORY_SERVER_ERROR = 'Server Error';
  static readonly GA_CATEGORY_SHOW_NOTIFICATION = 'Show Notification';
  static readonly GA_CATEGORY_CLICK_NOTIFICATION = 'Click Notification';
  static readonly GA_CATEGORY_CLICK_LINK_NOTIFICATION = 'Click Link Notification';
  static readonly GA_TIMING_FPS = 'FPS';
  static readonly GA_ACTION_INTERNAL_CLIENT_ERROR = 'Show Internal Client Error';
  static readonly GA_CATEGORY_CREATE_ACCOUNT_SCREEN_ACTION = 'Create Account Screen Action';
  static readonly GA_CATEGORY_LOGIN_ERROR = 'Login Error';
  static readonly GA_CATEGORY_INTERNAL_CLIENT_ERROR = 'Internal Client Error';

  /** Set at start-up, together with the other services. */
  static fcmService: PushAnalytics | undefined;

  /**
   * Needs both conditions: a push service that is set outside the container isn't used.
   */
  static get fbAvailable(): boolean {
    return AppInfo.isContainer3D && !!AnalyticsManager.fcmService;
  }

  /**
   * Tells whether the tracker is switched on, not whether the page has loaded its tag.
   */
  static get gaAvailable(): boolean {
    return GATracker.created;
  }

  /**
   * While this is false, the tracking methods may still be called: the events end at `GATracker`,
   * which drops them.
   */
  static get created(): boolean {
    return AnalyticsManager.fbAvailable || AnalyticsManager.gaAvailable;
  }

  /**
   * Depends on the container alone, so the result is "-" there even if no push service is set.
   */
  static get version(): string {
    return AppInfo.isContainer3D ? '-' : GATracker.version;
  }

  /**
   * Without parameters the page's tag gets an empty object, which `GATracker.track` fills in.
   */
  static track(name: string, parameters?: Parameters): void {
    AnalyticsManager.service.track(name, parameters);
  }

  static trackException(description: string, fatal = false): void {
    AnalyticsManager.service.trackException(description, fatal);
  }

  static trackTiming(category: string, milliseconds: number, name?: string, label?: string): void {
    AnalyticsManager.service.trackTiming(category, milliseconds, name, label);
  }

  /**
   * Outside the container, or without a push service, the event is dropped and doesn't go to the
   * page's tag instead.
   */
  static trackEventFB(name: string, parameters?: Parameters): void {
    if (AnalyticsManager.fbAvailable) AnalyticsManager.fcmService!.track(name, parameters);
  }

  /**
   * Goes to the page's tag even inside the container. Whether it is sent depends on
   * `GATracker.created` alone.
   */
  static trackEventGA(category: string, action: string, label?: string, value?: number | null): void {
    GATracker.trackEvent(category, action, label, value);
  }

  /**
   * Call this only when `fcmService` is set. Unlike `trackEventFB` it makes no check, and a
   * missing service throws an error.
   */
  static formatActionParams(action: string, control?: unknown): Parameters {
    return AnalyticsManager.fcmService!.formatActionParams(action, control);
  }

  /** Always empty: controls need no label in the reports, because the action says enough. */
  static formatLabel(_control?: unknown): string {
    return '';
  }

  /**
   * The code and the message are joined by "][", so "7" and "Hi" give "7][Hi". If one is missing,
   * the other stands alone.
   */
  static formatError(code?: string | null, message?: string | null): string {
    return GATracker.formatErrorForGA(code, message);
  }

  /** The page's tag sends nothing until `GATracker.created` is true. */
  private static get service(): Omit<PushAnalytics, 'formatActionParams'> {
    // Picks exactly one service, so an event sent through this getter isn't counted twice.
    return AnalyticsManager.fbAvailable ? AnalyticsManager.fcmService! : GATracker;
  }
}
