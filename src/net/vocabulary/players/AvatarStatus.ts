/** The moderation status of a picture. "CHANGED" means that it hasn't been uploaded yet. */
export const AvatarStatus = {
  STATUS_AWAITING: 'AWAITING',
  STATUS_REJECTED: 'REJECTED',
  STATUS_APPROVED: 'APPROVED',
  STATUS_CHANGED: 'CHANGED',
} as const;
