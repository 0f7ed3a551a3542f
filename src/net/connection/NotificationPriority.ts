/** The priority of a notice. The one with the highest number is shown first. */
export const NotificationPriority = {
  LOW: 0,
  MEDIUM: 1,
  HIGH: 2,
  SERVER: 3,
  IMMEDIATE: 8,
} as const;
