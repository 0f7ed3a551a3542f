/** The types of clients that can be updated. */
export const UpdateType = {
  HTML5ANDROID: 'HTML5ANDROID',
  HTML5IOS: 'HTML5IOS',
  HTML5MOBILE: 'HTML5MOBILE',
  HTML5DESKTOP: 'HTML5DESKTOP',
  HTML5MAC: 'MAC',
  HTML5WIN: 'WIN',
} as const;

export type UpdateType = (typeof UpdateType)[keyof typeof UpdateType];
