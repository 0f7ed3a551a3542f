import { VariableIcon } from './VariableIcon';

/** Classes that configurations create by name. */
export const stateClasses = { VariableIcon };
