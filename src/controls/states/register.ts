import { VariableIcon } from './VariableIcon';

/** What configurations make by name. */
export const stateClasses = { VariableIcon };
