import { Background } from './Background';
import { Content } from './Content';
import { GroundLabel } from './GroundLabel';

/** Classes that configurations create by name. */
export const componentClasses = { Background, Content, GroundLabel };
