import { ComplexInfo } from './ComplexInfo';

/** Classes that configurations create by name. */
export const infoClasses = { ComplexInfo };
