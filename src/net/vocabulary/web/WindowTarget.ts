/** The browser windows in which a link can open. */
export const WindowTarget = { BLANK: '_blank', SELF: '_self', PARENT: '_parent', TOP: '_top' } as const;
