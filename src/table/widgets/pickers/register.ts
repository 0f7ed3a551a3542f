import { EmojisButton } from './EmojisButton';
import { ThrowButton } from './ThrowButton';

/** What configurations make by name. */
export const pickerClasses = { EmojisButton, ThrowButton };
