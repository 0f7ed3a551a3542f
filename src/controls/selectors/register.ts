import { ButtonsBar } from './ButtonsBar';

/** What configurations make by name. */
export const selectorClasses = { ButtonsBar };
