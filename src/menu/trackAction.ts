import { AnalyticsManager } from '../core/analytics/AnalyticsManager';

/** Reports an action to analytics. It belongs to the menu, or to the sub-screen with the given id. */
export function trackAction(action: string, element: unknown, screenId?: string): void {
  const A = AnalyticsManager;
  if (A.fbAvailable) {
    A.trackEventFB(screenId ? A.FB_ACTION_SCREEN_ACTION : A.FB_ACTION_MENU_ACTION, {
      ...A.formatActionParams(action, element),
      ...(screenId && { [A.FB_CUSTOM_PARAM_SCREEN_ID]: screenId }),
    });
  }
  if (A.gaAvailable)
    A.trackEventGA(screenId ? A.GA_CATEGORY_SUBSCREEN_ACTION : A.GA_CATEGORY_MENU_ACTION, action, '');
}
