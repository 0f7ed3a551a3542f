export const ClanRole = {
  DIRECTOR: 'DIRECTOR',
  MANAGER: 'MANAGER',
  MEMBER: 'MEMBER',
} as const;

export type ClanRole = (typeof ClanRole)[keyof typeof ClanRole];
