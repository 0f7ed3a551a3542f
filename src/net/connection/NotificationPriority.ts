/** Which of two notices is shown first: the one with the higher number. */
export const NotificationPriority = {
  LOW: 0,
  MEDIUM: 1,
  HIGH: 2,
  SERVER: 3,
  IMMEDIATE: 8,
} as const;
