import { EmoticonTextField } from './EmoticonTextField';

/** What configurations make by name. */
export const symbolClasses = { EmoticonTextField };
