import { Background } from './Background';
import { Content } from './Content';
import { GroundLabel } from './GroundLabel';

/** What configurations make by name. */
export const componentClasses = { Background, Content, GroundLabel };
