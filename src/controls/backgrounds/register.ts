import { LocalizedBackground } from './LocalizedBackground';
import { OrientationBackground } from './OrientationBackground';

/** What configurations make by name. */
export const backgroundClasses = { LocalizedBackground, OrientationBackground };
