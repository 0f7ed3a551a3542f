import { AnalyticsManager } from '../../core/analytics/AnalyticsManager';

const reported = new Set([0]);

/** Tells the analytics, once a run for each number, at how many tables the player plays. */
export function reportTableCount(count: number): void {
  if (reported.has(count)) return;
  reported.add(count);
  const action = `MultiTable ${count}`;
  if (AnalyticsManager.gaAvailable)
    AnalyticsManager.trackEventGA(AnalyticsManager.GA_CATEGORY_TABLE, action, '');
  if (AnalyticsManager.fbAvailable) {
    AnalyticsManager.trackEventFB(
      AnalyticsManager.FB_ACTION_TABLE_ACTION,
      AnalyticsManager.formatActionParams(action),
    );
  }
}
