/** What a caller expects an archive entry to hold. */
export const ArchiveDataType = { JSON: 'json', IMAGE: 'image', AUDIO: 'audio', TEXT: 'text' } as const;
