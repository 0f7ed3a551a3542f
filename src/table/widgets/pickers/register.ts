import { EmojisButton } from './EmojisButton';
import { ThrowButton } from './ThrowButton';

/** Classes that configurations create by name. */
export const pickerClasses = { EmojisButton, ThrowButton };
