/** Types of assets that can be downloaded. */
export const ServerAsset = { IMAGE: 'image', ARCHIVE: 'archive' } as const;
