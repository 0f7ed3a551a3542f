import { MobileCard } from './MobileCard';

/** Classes that configurations create by name. */
export const cardClasses = { MobileCard };
