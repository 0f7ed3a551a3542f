/** Warnings of the web session. */
export const WebSessionWarning = {
  NEED_COMPLETE_PROFILE: 'NEED_COMPLETE_PROFILE',
} as const;

export type WebSessionWarning = (typeof WebSessionWarning)[keyof typeof WebSessionWarning];
