/** Types of content that a caller can expect in an archive entry. */
export const ArchiveDataType = { JSON: 'json', IMAGE: 'image', AUDIO: 'audio', TEXT: 'text' } as const;
