import { LocalizedBackground } from './LocalizedBackground';
import { OrientationBackground } from './OrientationBackground';

/** Classes that configurations create by name. */
export const backgroundClasses = { LocalizedBackground, OrientationBackground };
