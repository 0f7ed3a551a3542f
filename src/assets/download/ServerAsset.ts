/** The kinds of assets that can be received from a server. */
export const ServerAsset = { IMAGE: 'image', ARCHIVE: 'archive' } as const;
