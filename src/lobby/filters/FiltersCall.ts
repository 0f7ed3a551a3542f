/** Events of a `FiltersController`. */
export const FiltersCall = {
  CHANGE_MODE: 'changeMode',
  CHANGE_LOCAL: 'changeLocal',
  CHANGE_SERVER: 'changeServer',
} as const;
