import { AnalyticsManager } from '../../core/analytics/AnalyticsManager';

const reported = new Set([0]);

/** Reports to the analytics at how many tables the player plays. Each number is reported once per run. */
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
