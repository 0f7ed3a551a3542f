/** How far the moderation of a picture is; "CHANGED" is one that hasn't been uploaded yet. */
export const AvatarStatus = {
  STATUS_AWAITING: 'AWAITING',
  STATUS_REJECTED: 'REJECTED',
  STATUS_APPROVED: 'APPROVED',
  STATUS_CHANGED: 'CHANGED',
} as const;
