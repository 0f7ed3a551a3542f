import { ComplexInfo } from './ComplexInfo';

/** What configurations make by name. */
export const infoClasses = { ComplexInfo };
