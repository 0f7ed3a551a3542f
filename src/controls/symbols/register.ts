import { EmoticonTextField } from './EmoticonTextField';

/** Classes that configurations create by name. */
export const symbolClasses = { EmoticonTextField };
